/*
 * Checks the running keys of an index, where the key at a position is made from the key before it
 * and the record there. A small record kind serves as a cash book sorted by name, whose keys are
 * balances, so an expected list can be added up by hand. The tests ask an index for keys up to a
 * position, change the records, and see which keys are still valid. They also store and load
 * indexes, with a matching key size, with another one, and from damaged bytes.
 */
#include "db/transaction.h"
#include "fields/text/text_compare_data.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

#include <algorithm>

namespace {

constexpr int kAmount = field::UserCount1;

// A line of a cash book, whose running key is the balance so far, in every byte of it.
template <int keySize> class TBooking : public CRecord {
public:
    explicit TBooking(CRegister &reg) : CRecord(reg) {}
    TBooking *Clone() const override { return new TBooking(*this); }
    // Makes the one index, with an empty name and sorted by the name field. The fixture finds it
    // by that empty name.
    void CreateDefaultIndexes() override {
        CRegisterIndex::CDefinition byName{.name = {}, .immediate = TRUE};
        byName.sortOrder.Add(std::make_unique<CTextFieldCompareData>(field::Name));
        GetRegister().m_indexes.Add(std::make_unique<CRegisterIndex>(GetRegister(), byName), 0);
    }

    int GetRunKeyKind() const override { return 0; }
    int GetRunKeySize() const override { return keySize; }
    // Starts the chain at the first entry. All bytes get the same value, so reading one of them is
    // enough to know the key.
    void RunKeyFirst(int, std::span<BYTE> key, int recordNo) const override {
        std::ranges::fill(key, Amount(recordNo));
    }
    // Adds the amount of this record to the previous balance. A balance is kept in a byte and
    // would wrap beyond 255; the amounts in the tests stay below that.
    void RunKeyNext(int, std::span<BYTE> key, RunKey previous, int recordNo) const override {
        std::ranges::fill(key, BYTE(previous[0] + Amount(recordNo)));
    }

private:
    BYTE Amount(int recordNo) const { return BYTE(GetRegister().GetRecord(recordNo).GetInt(kAmount, 0)); }
};

template <int keySize> struct TCashBook {
    // Fills the schema it is given and returns the same object, so that it can run inside the
    // initialiser of the register.
    static const CRecordSchema &Define(CRecordSchema &schema) {
        schema.m_makeRecord = [](CRegister &reg) -> std::unique_ptr<CRecord> {
            return std::make_unique<TBooking<keySize>>(reg);
        };
        schema.m_titleField = field::Name;
        schema.AddField({FieldGroup::Text, field::Name, kSortField, "Name\nName\nName\nName\n10"});
        schema.AddField({FieldGroup::Integer, kAmount, 0, "Amount\nAmount\nAmount\nAmount\n5"});
        schema.Finish();
        return schema;
    }
    TCashBook() { bookings.GetPrototype().CreateDefaultIndexes(); }

    // Stores one line in a transaction of its own, so the index is up to date when the call
    // returns. The result is the record number, not the position in the index.
    int Book(const char *name, int amount) {
        CTransaction transaction(document, CTransaction::Bulk);
        CRecord &record = *bookings.CreateRecord();
        const int recordNo = record.GetRecordNo();
        record.SetText(field::Name, name);
        record.SetInt(kAmount, amount);
        bookings.StoreNewRecord(record);
        transaction.Commit();
        return recordNo;
    }

    // The order of these members matters: the register is built from the document and from the
    // schema, which Define fills at that moment.
    CRecordSchema schema;
    CRegistersDocument document;
    CRegister bookings{document, Define(schema)};
};

class CRunKeysTest : public CKennelTest {
protected:
    using Balances = std::vector<int>;

    // The amounts 1, 10 and 100 make a balance tell which lines are in it: 111 has all three. The
    // name "b" is left free for a line to be put in between later.
    CRunKeysTest() {
        m_book.Book("a", 1);
        m_middle = m_book.Book("c", 10);
        m_book.Book("d", 100);
    }
    // Lists the keys that are valid now without causing any to be made.
    static Balances ListValid(const CRegisterIndex &index) {
        Balances balances;
        for (int i = 0; i < index.GetRunKeys().GetValidCount(); ++i)
            balances.push_back(index.GetRunKeys()[i].back());
        return balances;
    }
    Balances ListUpTo(int position) {
        m_index.EnsureRunKeys(position);
        return ListValid(m_index);
    }
    static std::vector<BYTE> Save(CRegisterIndex &index) {
        return Store([&](CArchive &archive) { index.Serialize(archive); });
    }
    static std::string Open(CRegisterIndex &index, const std::vector<BYTE> &bytes) {
        return Load(bytes, [&](CArchive &archive) { index.Serialize(archive); });
    }

    TCashBook<2> m_book;
    // Bound after m_book has been built, as it is declared after it; the index must already exist
    // by then.
    CRegisterIndex &m_index = *m_book.bookings.FindIndex("");
    int m_middle;
};

TEST_F(CRunKeysTest, KeysAreMadeAsFarAsAskedAndOutdatedFromAChangeOn) {
    EXPECT_EQ(ListUpTo(1), (Balances{1, 11}));
    // A position beyond the last entry is allowed and makes the keys of all entries.
    EXPECT_EQ(ListUpTo(99), (Balances{1, 11, 111}));

    m_book.Book("b", 5);
    // "b" goes to position 1, so the key before it survives. The rest is made anew: 1 + 5 = 6, 6 +
    // 10 = 16, 16 + 100 = 116.
    EXPECT_EQ(ListValid(m_index), Balances{1});
    EXPECT_EQ(ListUpTo(99), (Balances{1, 6, 16, 116}));

    m_book.bookings.DeleteRecordByNumber(m_middle);
    // "c" stood at position 2, so the two keys before it stay and the next becomes 6 + 100 = 106.
    EXPECT_EQ(ListValid(m_index), (Balances{1, 6}));
    EXPECT_EQ(ListUpTo(99), (Balances{1, 6, 106}));

    m_index.Rebuild();
    EXPECT_EQ(ListValid(m_index), Balances{});
}

TEST_F(CRunKeysTest, KeysAreStoredButNotTakenAtAnotherSize) {
    // Two of three keys are made, to show that a partly filled list is stored and loaded as it is.
    m_index.EnsureRunKeys(1);
    const std::vector<BYTE> stored = Save(m_index);
    CRegisterIndex same(m_book.bookings);
    ASSERT_EQ(Open(same, stored), "");
    EXPECT_EQ(ListValid(same), (Balances{1, 11}));
    EXPECT_EQ(Save(same), stored);

    // Its keys have four bytes instead of two. The three lines give it the record numbers 0 to 2,
    // which the stored entries refer to.
    TCashBook<4> wider;
    for (const char *name : {"a", "b", "c"})
        wider.Book(name, 2);
    CRegisterIndex other(wider.bookings);
    // Another key size is no error: the index loads, and its keys are left out and made again on
    // demand from the amounts of the new register.
    ASSERT_EQ(Open(other, stored), "");
    EXPECT_EQ(ListValid(other), Balances{});
    other.EnsureRunKeys(2);
    EXPECT_EQ(ListValid(other), (Balances{2, 4, 6}));
}

TEST_F(CRunKeysTest, DogsHaveNone) {
    AddDog({.name = "Rex"});
    CRegisterIndex &byName = *m_dogs.FindIndex("");
    // Asking for a key is harmless for a kind that has none; the list stays empty.
    byName.EnsureRunKeys(0);
    EXPECT_EQ(ListValid(byName), Balances{});
    const std::vector<BYTE> stored = Save(byName);
    EXPECT_EQ(Hex(std::vector(stored.end() - 16, stored.end() - 8)), "FF FF 00 00 00 00 00 00");
}

TEST_F(CRunKeysTest, AnIndexThatCannotBeLoadedIsReset) {
    m_index.EnsureRunKeys(2);
    // Columns and images get values unlike the defaults, so that the reset shows.
    m_index.m_columns = {kAmount, kAmount};
    m_index.m_normalImage = m_index.m_disabledImage = 7;
    std::vector<BYTE> stored = Save(m_index);
    // One flipped bit in the last byte makes the load fail. The index then has to be empty with
    // default settings, not left with what was read so far.
    stored.back() ^= 1;
    EXPECT_NE(Open(m_index, stored), "");
    EXPECT_EQ(m_index.m_entries.GetSize(), 0);
    EXPECT_EQ(ListValid(m_index), Balances{});
    EXPECT_TRUE(m_index.m_columns.IsEqual({field::Name}));
    EXPECT_EQ(m_index.m_normalImage, -1);
}

} // namespace
