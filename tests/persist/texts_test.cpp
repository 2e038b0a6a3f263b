/*
 * Checks the encoding of lists of texts and numbers, and the packing of long texts, by exact
 * results, by round trips and with damaged input. Encode carries the tests of correct lists: it
 * decodes what it has just encoded, so each expected text also proves the way back. The packing
 * tests guard memory as well, since a short packed text can unpack to megabytes.
 */
#include "core/files/files.h"
#include "core/texts/numbers.h"
#include "persist/list_text.h"
#include "persist/packed_text.h"

#include <gtest/gtest.h>

namespace {

CString Encode(const CStringArray &items) {
    const CString text = EncodeStringList(items);
    CStringArray decoded;
    EXPECT_TRUE(DecodeStringList(text.View(), decoded));
    EXPECT_EQ(decoded, items);
    return text;
}

TEST(ListText, EncodesAndComesBack) {
    EXPECT_EQ(Encode({}), "a0,");
    EXPECT_EQ(Encode({""}), "a1,0,");
    EXPECT_EQ(Encode({"x", "x"}), "a2,2:1,xx");
    EXPECT_EQ(Encode({"x", "x", "x"}), "a3,3:1,xxx");
    // Form "r" stores equal neighbours once: four items in one run, which is four of length 1,
    // then a single "x". Three equal items still use form "a".
    EXPECT_EQ(Encode({"x", "x", "x", "x"}), "r4,1,4:1,x");
    EXPECT_EQ(Encode({"x", "x", "x", "x", "x", "y"}), "r6,2,5:1,1,xy");
    EXPECT_EQ(Encode({"ab", "cd", "e"}), "a3,2:2,1,abcde");
    // As the lengths come first, items may hold commas, digits or a whole encoded list without
    // escaping.
    EXPECT_EQ(Encode({"a", "2,3", Encode({"x", "y"})}), "a3,1,3,9,a2,3a2,2:1,xy");
    EXPECT_EQ(Encode({CString("\0\xFF", 2)}).GetLength(), 7);
}

TEST(ListText, RefusesWhatIsDamaged) {
    CStringArray items;
    EXPECT_TRUE(DecodeStringList("r0,x", items));
    EXPECT_TRUE(DecodeStringList("r3,1,3:2,ab", items));
    EXPECT_EQ(items, (CStringArray{"ab", "ab", "ab"}));
    // Some of these would pass if numbers wrapped at 32 bits: 4294967297 would become 1 and make a
    // valid "a1,1,x". Others promise huge results from a few characters, such as a billion empty
    // items.
    for (const char *text : {"", "a", "a0", "A0,", "a-1,1,x", "a2,3,abc", "a1,3,abcd", "a2,1:3,abc", "a2,3:1,abc",
                             "a1,+1,x", "a1,1:,x", "a1,:1,x", "r1,0,", "r2,2,1,x", "a1000000000,1000000000:0,",
                             "r1000000,1,1000000:100,", "a1,4294967295,x", "a3,2:2147483647,2,ab", "a4294967297,1,x"}) {
        EXPECT_FALSE(DecodeStringList(text, items)) << text;
        EXPECT_TRUE(items.IsEmpty()) << text;
    }
    EXPECT_FALSE(DecodeStringList("r3,1,2:2,ab", items));
    EXPECT_EQ(items.GetSize(), 2) << "it keeps those it has";
}

TEST(ListText, Numbers) {
    CUIntArray values{5, 12, 0xFFFFFFFF};
    EXPECT_EQ(EncodeIntList(values), "3,5,12,4294967295");
    EXPECT_EQ(EncodeIntList({}), "0");
    // The empty field is skipped and the number beyond the count ignored, so 7 alone is read.
    EXPECT_TRUE(DecodeIntList("1,,7,8", values));
    EXPECT_EQ(values, (CUIntArray{7}));
    for (const char *text : {"", "x", "2,5", "-1", "1,-1", "2000000000,1"}) {
        EXPECT_FALSE(DecodeIntList(text, values)) << text;
        EXPECT_TRUE(values.IsEmpty());
    }
}

TEST(PackedText, PacksWhereThatHelps) {
    const CString letters('a', 100);
    EXPECT_EQ(PackStoredText(""), "");
    EXPECT_EQ(PackStoredText(letters.Left(99)), "u" + letters.Left(99));
    // The 101 is one more than the 100 letters; the limit of 16777216 below counts the same way.
    EXPECT_EQ(PackStoredText(letters), "c13,101,?*R,4+1^9!!!I#QFZ1!!");
    std::string noise;
    // A fixed start value gives the same noise in each run. Packing doesn't shorten it, so it
    // stays "u" despite its 200 characters.
    for (unsigned i = 0, state = 1; i < 200; ++i, state = state * 1103515245 + 12345)
        noise += char(state >> 16);
    EXPECT_EQ(PackStoredText(CString(noise)), "u" + CString(noise));

    std::string text;
    for (int length = 100; length < 40000; length = length * 5 / 4 + 1) {
        while (int(text.size()) < length)
            text += "Rex " + std::to_string(text.size());
        EXPECT_EQ(UnpackStoredText(PackStoredText(CString(text))), CString(text));
    }
}

// Packed to a thousandth, small files would take all memory.
TEST(PackedText, NoneTakesMoreThan16Megabytes) {
    const CString longest('a', (1 << 24) - 1), longer = longest + "a";
    EXPECT_EQ(PackStoredText(longest)[0], 'c');
    EXPECT_EQ(UnpackStoredText(PackStoredText(longest)), longest);
    EXPECT_EQ(PackStoredText(longer), "u" + longer);
    CString tooLong = PackStoredText(longest);
    tooLong.Replace(",16777216,", ",16777217,");
    EXPECT_EQ(UnpackStoredText(tooLong), "");
}

TEST(PackedText, ManyTogetherDontTakeAllMemory) {
    // The hundred long texts would unpack to about 1.7 billion bytes, yet each short form between
    // them must arrive whole.
    const CString bomb = PackStoredText(CString('a', (1 << 24) - 1)), form("Name: Rex, Father: Max, Mother: Bess");
    CNamedStringMap texts;
    for (int i = 0; i < 200; ++i)
        texts.SetAt(FormatIntText(i), i % 2 ? bomb : PackStoredText(form));
    UnpackStoredTexts(texts);
    std::int64_t total = 0;
    for (int i = 0; i < 200; ++i) {
        total += texts.Find(FormatIntText(i))->GetLength();
        if (i % 2 == 0) {
            EXPECT_EQ(*texts.Find(FormatIntText(i)), form);
        }
    }
    EXPECT_LT(total, 200'000'000);
}

TEST(PackedText, WhatIsDamagedIsEmpty) {
    EXPECT_EQ(UnpackStoredText("c13,101,?*R,4+1^9!!!I#QFZ1!!"), CString('a', 100));
    for (const char *text : {"", "c", "c0,5,", "c4,0,", "c4,5", "xabc", "c13,101,?*R,4+1^9!!!I#QFZ1!", "c13,101,x",
                             "c13,4000000000,?*R,4+1^9!!!I#QFZ1!!", "c13,50,?*R,4+1^9!!!I#QFZ1!!"})
        EXPECT_EQ(UnpackStoredText(text), "") << text;
}

} // namespace
