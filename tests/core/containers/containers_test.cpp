/*
 * Checks the containers by round trips, exact bytes and damaged input. Store and Load run a
 * Serialize call against a vector of bytes; Load returns an empty text on success and otherwise a
 * short text for what was thrown. The expected bytes pin the stored layout, so a changed layout
 * fails here even if the new code can read what it writes. The sorting test instead compares
 * QuickSort with std::sort and limits its comparisons.
 */
#include "core/containers/bit_array.h"
#include "core/containers/byte_buffer.h"
#include "core/containers/sorting.h"
#include "core/containers/string_maps.h"
#include "core/containers/vectors.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <random>

namespace {

TEST(ItemVector, StoredForm) {
    CSignedDWordVector vector, loaded;
    vector.Add(5);
    vector.Add(-2);
    std::vector<BYTE> bytes = Store([&](CArchive &archive) { vector.Serialize(archive); });
    EXPECT_EQ(Hex(bytes), "03 FD 00 00 04 00 00 00 02 00 00 00 05 00 00 00 FE FF FF FF AC 9D");
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Load(bytes, load), "");
    EXPECT_EQ(loaded, vector);

    // Offset 11 is the top byte of the count, which turns from 2 into 0x01000002, far more items
    // than the bytes hold. Offset 12 turns the item 5 into 6, still a valid number, so only a
    // check of the contents can notice it.
    const struct {
        int offset;
        BYTE value;
        const char *thrown;
    } damages[] = {{0, 4, "8051/1"}, {2, 1, "8094/2"}, {4, 2, "8021/4"}, {12, 6, "8014/3"}, {11, 1, "archive 3"}};
    for (const auto &damage : damages) {
        std::vector<BYTE> damaged = bytes;
        damaged[damage.offset] = damage.value;
        EXPECT_EQ(Load(damaged, load), damage.thrown);
        // The good load above left two items in loaded, so the first failed load has to empty it.
        EXPECT_TRUE(loaded.IsEmpty());
    }
}

TEST(ItemVector, FindFirstDuplicate) {
    const struct {
        std::initializer_list<LONG> items;
        int position; // -1 = none
    } rows[] = {{{}, -1}, {{3, 1, 2}, -1}, {{3, 1, 2, 1, 3}, 3}, {{INT32_MIN, 0, INT32_MAX, 0, INT32_MIN}, 3}};
    // The position is that of the earliest repeat: in 3, 1, 2, 1, 3 the second 1 stands at 3,
    // before the second 3 at 4. The extreme values would overflow a comparison made by
    // subtraction.
    for (const auto &row : rows) {
        CSignedDWordVector vector;
        for (LONG item : row.items)
            vector.Add(item);
        int position = -1;
        // True means that nothing repeats, and position then keeps the caller's -1.
        EXPECT_EQ(vector.FindFirstDuplicate(position), row.position < 0);
        EXPECT_EQ(position, row.position);
    }
}

TEST(FieldIdArray, LooksUpWithAndWithoutTable) {
    CFieldIdArray ids{41, 2, 88};
    // BuildLookup runs after the body, so the first pass searches without a table and the second
    // with one.
    for (int pass = 0; pass < 2; ++pass, ids.BuildLookup()) {
        EXPECT_EQ(ids.IndexOf(88), 2);
        EXPECT_EQ(ids.IndexOf(3), -1);
        EXPECT_EQ(ids.IndexOf(1000), -1);
    }
    // This moves 88 from index 2 to 3, which a table left over from before the insertion would get
    // wrong.
    ids.InsertAt(0, 3);
    EXPECT_EQ(ids.IndexOf(88), 3);
    // 2 is there already, so only 5 is appended; 7 is absent, so only 41 goes.
    ids.AddMissing({2, 5});
    ids.RemoveAll({41, 7});
    EXPECT_EQ(ids, (CFieldIdArray{3, 2, 88, 5}));
    EXPECT_FALSE(ids.Remove(41));
}

TEST(FieldIdArray, StoredForm) {
    CFieldIdArray ids{2, 88}, loaded;
    ids.BuildLookup();
    std::vector<BYTE> bytes = Store([&](CArchive &archive) { ids.Serialize(archive); });
    EXPECT_EQ(Hex(bytes), "01 02 00 02 00 58 00 01 00");
    const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
    EXPECT_EQ(Load(bytes, load), "");
    EXPECT_EQ(loaded, ids);
    bytes[5] = 89;
    EXPECT_EQ(Load(bytes, load), "archive 1") << "no such field";
}

TEST(BitArray, CountsItsBits) {
    CBitArray bits;
    bits.SetSize(10);
    bits.SetBit(3);
    // Setting bit 3 again must not count twice; with bit 9 and the added bit 10 the count is
    // three.
    bits.SetBit(3);
    bits.SetBit(9);
    bits.Add(true);
    EXPECT_EQ(bits.GetSetCount(), 3);
    // Shrinking drops bits 9 and 10 from the count, and clearing bit 0, which is clear already,
    // must not lower it further.
    bits.SetSize(9);
    bits.ClearBit(0);
    EXPECT_EQ(bits.GetSetCount(), 1);
    bits.ClearAll();
    bits.SetSize(20);
    EXPECT_EQ(bits.GetSetCount(), 0);
    EXPECT_FALSE(bits[3]);
}

TEST(ByteBuffer, StoredForm) {
    CByteBuffer buffer, loaded;
    buffer.SetSize(2);
    // Byte 0 is not written here but expected as 00 below, so SetSize has to clear new bytes.
    buffer.GetData()[1] = 7;
    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { buffer.Serialize(archive); });
    EXPECT_EQ(Hex(bytes), "01 02 00 00 00 00 07");
    EXPECT_EQ(Load(bytes, [&](CArchive &archive) { loaded.Serialize(archive); }), "");
    EXPECT_EQ(loaded, buffer);
}

TEST(StringMaps, StoredFormAndComparison) {
    const auto reverse = [](const CString &text) {
        return CString(std::string(text.View().rbegin(), text.View().rend()));
    };
    CNamedStringMap map, loaded;
    map.SetAt("Rex", "abc");
    loaded.SetAt("Rex", "old");
    loaded.SetAt("Max", "stays");
    // The function is applied to the values and not to the keys: abc goes out as 63 62 61, while
    // Rex keeps its order.
    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { map.SerializeStringMap(archive, reverse); });
    EXPECT_EQ(Hex(bytes), "01 00 03 52 65 78 03 63 62 61");
    // Loading merges into the map: Rex is overwritten, and Max, which the bytes don't mention,
    // remains.
    EXPECT_EQ(Load(bytes, [&](CArchive &archive) { loaded.SerializeStringMap(archive); }), "");
    EXPECT_EQ(*loaded.Find("Rex"), "cba");
    loaded.SetAt("Rex", "abc");
    EXPECT_FALSE(StringMapsEqual(map, loaded));
    loaded.RemoveKey("Max");
    EXPECT_TRUE(StringMapsEqual(map, loaded));

    CStringIntMap numbers, others;
    numbers.SetAt("a", 1);
    others.SetAt("b", 1);
    EXPECT_FALSE(StringToValueMapsEqual(numbers, others));
    others = numbers;
    EXPECT_TRUE(StringToValueMapsEqual(numbers, others));
}

TEST(QuickSort, SortsEveryOrder) {
    std::mt19937 random(1);
    for (int size : {0, 1, 2, 8, 9, 100, 5000})
        for (int pattern = 0; pattern < 6; ++pattern) {
            std::vector<int> items(size);
            std::iota(items.begin(), items.end(), 0);
            if (pattern == 1)
                std::reverse(items.begin(), items.end());
            if (pattern == 2)
                std::shuffle(items.begin(), items.end(), random);
            if (pattern == 3)
                std::fill(items.begin(), items.end(), 7);
            if (pattern == 4)
                std::reverse(items.begin() + size / 2, items.end()); // up, then down
            if (pattern == 5)
                for (int &item : items)
                    item %= 3;
            std::vector<int> expected = items;
            std::sort(expected.begin(), expected.end());
            long comparisons = 0;
            // QuickSort sees indexes only; the two functions reach the items, so a swap must take
            // effect before the next comparison.
            QuickSort(
                size,
                [&](int a, int b) {
                    ++comparisons;
                    return (items[a] > items[b]) - (items[a] < items[b]);
                },
                [&](int a, int b) { std::swap(items[a], items[b]); });
            EXPECT_EQ(items, expected) << size << " " << pattern;
            // For 5000 items the limit is 300100, while comparing every pair would take about 12.5
            // million, so a pattern that makes the sort quadratic fails.
            EXPECT_LT(comparisons, 60L * size + 100) << size << " " << pattern;
        }
}

} // namespace
