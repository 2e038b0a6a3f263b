/*
 * Pins the codes that CTokenCodedText makes of texts whose words are numbered in a CTokenStore.
 * The Encode helper codes a text, checks the code by skipping and unpacking it, and returns its
 * start in hex. A word's number is its place in the store, so the expected bytes depend on the
 * texts coded and the words filled in before them.
 */
#include "core/containers/token_store.h"

#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

namespace {

std::string Encode(const CString &text, CTokenStore &store) {
    CTokenCodedText coded;
    coded.Encode(text, store);
    const auto *bytes = reinterpret_cast<const BYTE *>(coded.GetCode().data());
    const int length = int(coded.GetCode().size());
    // A code tells its own length: bytes beyond it are ignored, and one byte too few gives 0.
    EXPECT_EQ(CTokenCodedText::SkipPacked(bytes, length + 5), length);
    EXPECT_EQ(CTokenCodedText::SkipPacked(bytes, length - 1), 0);
    CString decoded;
    EXPECT_EQ(CTokenCodedText::Unpack(bytes, length, store, &decoded), length);
    EXPECT_EQ(decoded, text);
    return Hex(coded.GetCode().substr(0, 16));
}

void Fill(CTokenStore &store, int count) {
    // Each number written is the current count, so it is a new word as long as the store holds no
    // such numeral yet.
    while (store.GetCount() < count)
        store.Add(std::to_string(store.GetCount()));
}

TEST(TokenStore, CodesTexts) {
    CTokenStore store;
    EXPECT_EQ(Encode("Rex of Hill", store), "03 00 01 02");
    EXPECT_EQ(Encode("Hill's Rex", store), "23 02 27 03 20 00");
    EXPECT_EQ(Encode("", store), "00");
    EXPECT_EQ(Encode(" ", store), "02 04 04") << "two empty words";

    Fill(store, 0x123);
    // New is 0x123, Rex is 0 and one is 0x124; at twelve bits each they give 12 30 00 12 4, filled
    // up with a zero half byte.
    EXPECT_EQ(Encode("New Rex one", store), "83 12 30 00 12 40");
    EXPECT_EQ(Encode("New-Rex", store), "62 23 01 2D 00 00");
    Fill(store, 0x1234);
    EXPECT_EQ(Encode("Newer Rex", store), "42 34 12 00 00");
}

TEST(TokenStore, WhatItCannotCodeStaysWhole) {
    CTokenStore store;
    EXPECT_EQ(Encode(CString(' ', 31), store), "A0 1F 00 20 20 20 20 20 20 20 20 20 20 20 20 20") << "32 words";
    EXPECT_EQ(Encode("a " + CString('x', 255), store).substr(0, 8), "A0 01 01");
    // The length needs 17 bits: the low sixteen follow as 45 23, and the top one turns the first
    // byte from A0 into A1.
    EXPECT_EQ(Encode(CString('x', 0x12345), store).substr(0, 8), "A1 45 23");
    EXPECT_EQ(store.GetCount(), 0) << "such texts add no words";
    // One place is left. The text "new words" needs two and must take neither, so that "one one"
    // can still get the last number, 0xFFFF.
    Fill(store, CTokenStore::kMaxWords - 1);
    EXPECT_EQ(Encode("new words", store).substr(0, 8), "A0 09 00");
    EXPECT_EQ(Encode("one one", store), "42 FF FF FF FF");
}

TEST(TokenStore, StoredForm) {
    CTokenStore store, loaded;
    store.Add("Rex");
    store.Add("");
    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { store.Serialize(archive); });
    EXPECT_EQ(Hex(bytes).substr(0, 38), "02 FD 01 00 02 00 00 00 03 52 65 78 00");
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Load(bytes, load), "");
    EXPECT_EQ(loaded.Find("Rex"), 0);
    EXPECT_EQ(loaded.Find(""), 1);

    // Offset 6 raises the count from 2 to 0x10002, above the limit of 0x10000 words. Offset 9
    // turns Rex into Tex, a word as good as any, so only a check of the contents finds it.
    const struct {
        int offset;
        BYTE value;
        const char *thrown;
    } damages[] = {{0, 3, "8067/1"}, {2, 2, "8111/2"}, {6, 1, "8003/3"}, {9, 'T', "8024/5"}};
    for (const auto &damage : damages) {
        std::vector<BYTE> damaged = bytes;
        damaged[damage.offset] = damage.value;
        EXPECT_EQ(Load(damaged, load), damage.thrown);
    }
    // The same word twice would have two numbers, so loading refuses it.
    const std::vector<BYTE> twice = {2, 0xFD, 1, 0, 2, 0, 0, 0, 1, 'a', 1, 'a', 0, 0};
    EXPECT_EQ(Load(twice, load), "8024/4");
}

TEST(TokenStore, DamagedCodesDontDecode) {
    CTokenStore store;
    store.Add("Rex");
    // SkipPacked is given no store, so it can't tell that the first code names word 1 where only
    // word 0 exists; Unpack has to refuse, with or without a text to fill.
    for (std::initializer_list<BYTE> code : {std::initializer_list<BYTE>{0x01, 0x01}, {0x20}, {0xC1, 0x00}, {0xE0}}) {
        CString text;
        EXPECT_EQ(CTokenCodedText::SkipPacked(code.begin(), int(code.size())), int(code.size()));
        EXPECT_EQ(CTokenCodedText::Unpack(code.begin(), int(code.size()), store, &text), 0);
        EXPECT_EQ(CTokenCodedText::Unpack(code.begin(), int(code.size()), store, nullptr), 0);
    }
}

} // namespace
