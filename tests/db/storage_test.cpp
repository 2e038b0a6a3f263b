/*
 * Tests the map of used record numbers and the array that keeps numbers in an order. The map is
 * checked in memory and with archives built by hand, most of which contain one contradiction. The
 * array goes through random changes beside a plain vector that takes the same ones, then through
 * storing and loading.
 */
#include "db/storage/allocation_map.h"
#include "db/storage/entry_no_array.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// --- Which numbers are used

std::vector<BYTE> StoreMap(std::initializer_list<LONG> head, std::initializer_list<DWORD> words) {
    // Of the four head numbers, the first counts the used numbers, the third is the index of the
    // last word and the fourth the highest used number. The words hold one bit per number: {3, 9,
    // 1, 40} with {3, 0x100} has bits 0, 1 and 32 + 8 = 40.
    return Store([&](CArchive &archive) {
        archive << BYTE(0x8E) << BYTE(0);
        archive.BeginCrcSection();
        for (LONG number : head)
            archive << number;
        for (DWORD word : words)
            archive << word;
        archive.EndCrcSection();
    });
}

TEST(AllocationMap, NumbersAreGivenOutFromThePlaceOfTheLastOne) {
    CRegisterAllocationMap map;
    for (int i = 0; i < 100; ++i)
        EXPECT_EQ(map.AllocateEntryNo(), i);
    map.Free(40);
    map.Free(1);
    // The number freed last comes first, then the search goes up: 2 to 39 and 41 to 99 are taken,
    // so 40 and 100 follow.
    EXPECT_EQ(map.AllocateEntryNo(), 1);
    EXPECT_EQ(map.AllocateEntryNo(), 40);
    EXPECT_EQ(map.AllocateEntryNo(), 100);

    for (int i = map.GetCount(); i < kRecordLimit; ++i)
        ASSERT_GE(map.AllocateEntryNo(), 0);
    EXPECT_EQ(map.AllocateEntryNo(), -1);
    map.Free(5);
    map.Free(kRecordLimit - 1);
    EXPECT_EQ(map.AllocateEntryNo(), kRecordLimit - 1);
    EXPECT_EQ(map.AllocateEntryNo(), 5); // begins again in front
}

TEST(AllocationMap, FindsTheNextUsedNumber) {
    CRegisterAllocationMap map;
    EXPECT_EQ(map.FindNextUsed(0), kNoRecord);
    // 31 and 32 are the last bit of one 32-bit word and the first of the next.
    for (int recordNo : {0, 31, 32, 500, 1000})
        map.SetUsed(recordNo);
    map.Free(1000);
    std::vector<int> found;
    // The search includes its starting number, so without the step past a find it would return the
    // same one for ever.
    for (int n = 0; (n = map.FindNextUsed(n)) != kNoRecord; ++n)
        found.push_back(n);
    EXPECT_EQ(found, (std::vector<int>{0, 31, 32, 500}));
    EXPECT_FALSE(map.IsUsed(1000));
    EXPECT_FALSE(map.IsUsed(kNoRecord));
}

TEST(AllocationMap, RefusesWhatCannotBe) {
    const struct {
        std::vector<BYTE> bytes;
        const char *error;
    } cases[] = {
        {StoreMap({0, 0, -1, -1}, {}), ""},
        {StoreMap({3, 9, 1, 40}, {3, 0x100}), ""},
        {StoreMap({-1, 9, 1, 40}, {3, 0x100}), ""}, // not counted
        {StoreMap({kRecordLimit + 1, 0, 0, 0}, {1}), "8001/3"},
        {StoreMap({1, kRecordLimit, 0, 0}, {1}), "8001/4"},
        {StoreMap({1, 0, -2, 0}, {1}), "8018/5"},
        {StoreMap({1, 0, 0x8000, 0}, {1}), "8001/6"},
        {StoreMap({1, 0, 0, -2}, {1}), "8018/7"},
        {StoreMap({1, 0, 0, kRecordLimit}, {1}), "8001/8"},
        {StoreMap({2, 0, 0, 0}, {1}), "8018/10"},       // other count
        {StoreMap({1, 0, 0, 3}, {0x10}), "8018/10"},    // a number above the highest
        {StoreMap({1, 1, 0, 0xFFFFF}, {1}), "8018/10"}, // a highest number beyond the words
        {StoreMap({1, 0, 0x7FFF, 0}, {1}), "archive 3"},
    };
    for (const auto &[bytes, error] : cases) {
        CRegisterAllocationMap map;
        EXPECT_EQ(Load(bytes, [&](CArchive &archive) { map.Serialize(archive); }), error) << Hex(bytes);
        // A refused map must end up empty, not half read.
        EXPECT_TRUE(*error == 0 || map.FindNextUsed(0) == kNoRecord);
    }
    EXPECT_EQ(Hex(StoreMap({1, 1, 0, 0xFFFFF}, {1})),
              "8E 00 01 00 00 00 01 00 00 00 00 00 00 00 FF FF 0F 00 01 00 00 00 67 A5");
}

// --- Numbers in an order

TEST(EntryNoArray, BehavesLikeOneRow) {
    std::mt19937 random(1);
    CEntryNoArray entries;
    std::vector<int> row;
    for (int i = 0; i < 20000; ++i) {
        // Steps 0 to 8000 only insert. After that about three in five remove, when the remainder
        // is 2, 3 or 4, so the row shrinks to some 5600.
        const bool removes = i > 8000 && random() % 5 > 1;
        // An insertion may go behind the last entry, a removal may not. The added 1 also keeps the
        // first step, with an empty row, from dividing by 0.
        const int position = int(random() % (row.size() + (removes ? 0 : 1)));
        if (removes) {
            entries.RemoveAt(position);
            row.erase(row.begin() + position);
        } else {
            entries.InsertAt(position, i);
            row.insert(row.begin() + position, i);
        }
        const int probe = int(random() % row.size());
        ASSERT_EQ(entries[probe], row[probe]);
    }
    EXPECT_EQ(entries.GetNumbers(), row);
    std::vector<int> walked;
    for (int recordNo : entries)
        walked.push_back(recordNo);
    EXPECT_EQ(walked, row);
    EXPECT_EQ(entries.Find(row.back()), int(row.size()) - 1);
    EXPECT_EQ(entries.Find(-5), -1);

    CEntryNoArray loaded;
    EXPECT_EQ(Load(Store([&](CArchive &archive) { entries.Serialize(archive); }),
                   [&](CArchive &archive) { loaded.Serialize(archive); }),
              "");
    EXPECT_EQ(loaded.GetNumbers(), row);
    loaded.Add(kNoRecord);
    // The bytes are complete before loading begins, so one array can be both source and target.
    // kNoRecord can be stored but is refused on reading, which leaves the array empty.
    EXPECT_EQ(Load(Store([&](CArchive &archive) { loaded.Serialize(archive); }),
                   [&](CArchive &archive) { loaded.Serialize(archive); }),
              "8000/3");
    EXPECT_TRUE(loaded.IsEmpty());
}

} // namespace
