/*
 * Checks the field whose value is the number of another record: how it sorts, matches, prints, is
 * replaced and is stored. The fixture builds a small family of dogs in a register without an
 * engine; the tests make orders and conditions, from an empty value or by hand, and run them on
 * those records. An order or a condition can hold a nested one for a field of the linked record,
 * so control goes from the link to the linked record and on to the nested object. The register
 * counts the values it loads, and several expectations rest on that count.
 */
#include "fields/base/sort_key_context.h"
#include "fields/links/dynamic_reference.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_match_data.h"
#include "fields/links/reference_replace.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_field_value.h"
#include "fields/text/text_match_data.h"
#include "tests/core/stored_bytes.h"
#include "tests/fields/fake_registers.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

class Links : public testing::Test {
protected:
    // Records 0 to 2 are the fathers Ace, Rex and one without a name; records 3 to 5 are the
    // puppies, each linked to the record three below its own. The tests write these numbers out,
    // so the register has to be empty at the start and the order of the calls has to stay.
    Links() {
        // The empty string only marks the third father: he gets a name field without a value, not
        // an empty text.
        for (const char *father : {"Ace", "Rex", ""})
            m_dogs.Add(*father ? CTextFieldValue(kName, father) : CTextFieldValue(kName));
        for (int father : {0, 1, 2})
            m_dogs.Add(CReferenceFieldValue(kFather, father));
    }
    // The puppies, by father's name or by the number of their father.
    std::vector<int> SortPuppies(const CFieldCompareData &order) {
        CSortKeyContext keys(order, m_dogs, m_dogs.GetCount());
        CFieldValuePtr value;
        for (int i = 0; i < m_dogs.GetCount(); ++i)
            keys.Fill(i, value.Load(m_dogs, i, kFather));
        keys.Finish();
        // Filling and finishing the keys may load values. From here on the count covers the
        // sorting alone, which has to do with the keys.
        m_dogs.m_valuesLoaded = 0;
        // Record 0 has no father. The start order is the reverse of 3, 4, 5, 0, so a sort that
        // does nothing is noticed.
        std::vector<int> records{0, 5, 4, 3};
        const CSortKey key{&keys, order.m_ascending};
        SortRecords(records, {&key, 1});
        EXPECT_EQ(m_dogs.m_valuesLoaded, 0);
        return records;
    }
    CString Describe(const CFieldMatchData &condition) {
        CString text;
        condition.Describe(text, m_dogs);
        return text;
    }

    CFakeDatabase m_database;
    CFakeRegister &m_dogs = m_database.dogs;
    // A father field without a link. It also makes orders and conditions, even for kOwner, because
    // the field number is passed to those calls.
    const CReferenceFieldValue m_none{kFather};
};

TEST_F(Links, SortByTheNameOfTheLinkedRecord) {
    // With FALSE the order goes through the link to the name of the father; SortByThemselves
    // passes TRUE and gets an order by record numbers.
    const auto order = m_none.CreateCompareData(kFather, m_dogs, FALSE);
    CString text;
    order->Describe(text, m_dogs);
    EXPECT_EQ(text, "Name, ascending");
    // Puppy 5 has a father without a name and record 0 has no father. These two stay at the end in
    // both directions; only the puppies of Ace and Rex change places below.
    EXPECT_EQ(SortPuppies(*order), (std::vector{3, 4, 5, 0}));
    order->SetAscending(FALSE);
    order->Describe(text, m_dogs);
    EXPECT_EQ(text, "Name, descending");
    EXPECT_EQ(SortPuppies(*order), (std::vector{4, 3, 5, 0})) << "Rex, Ace, nameless, no father";

    m_dogs.m_valuesLoaded = 0;
    EXPECT_EQ(CReferenceFieldValue(kFather, 1).Compare(CReferenceFieldValue(kFather, 1), m_dogs, *order, CurrentValue),
              0);
    EXPECT_EQ(m_dogs.m_valuesLoaded, 0) << "the same father need not be read";
}

TEST_F(Links, SortByThemselves) {
    const auto order = m_none.CreateCompareData(kFather, m_dogs, TRUE);
    order->SetAscending(FALSE);
    EXPECT_EQ(SortPuppies(*order), (std::vector{5, 4, 3, 0}));
}

TEST_F(Links, ReadEachLinkedRecordOnce) {
    for (int i = 0; i < 100; ++i)
        m_dogs.Add(CReferenceFieldValue(kFather, i % 2));
    const auto order = m_none.CreateCompareData(kFather, m_dogs, FALSE);
    CSortKeyContext keys(*order, m_dogs, m_dogs.GetCount());
    CFieldValuePtr value;
    for (int i = 6; i < m_dogs.GetCount(); ++i)
        keys.Fill(i, value.Load(m_dogs, i, kFather));
    // Fill has needed the father fields themselves. Reset here, the count shows what Finish reads
    // from the linked records: two names for a hundred links.
    m_dogs.m_valuesLoaded = 0;
    keys.Finish();
    EXPECT_EQ(m_dogs.m_valuesLoaded, 2);
}

TEST_F(Links, MatchAFieldOfTheLinkedRecord) {
    const int smith = m_database.people.Add(CTextFieldValue(kSurname, "Smithson"));
    // A person without any field: the link to it exists, but there is no surname behind it.
    const int nobody = m_database.people.Add();
    auto nested = std::make_unique<CTextFieldMatchData>(kSurname, CFieldMatchData::SpecificValue);
    nested->m_pattern = "smith";
    CReferenceFieldMatchData condition(kOwner, CFieldMatchData::SpecificValue);
    condition.SetNested(std::move(nested));
    EXPECT_EQ(Describe(condition), "Surname, 'smith', left match, ignore case");

    const auto matches = [&](const CReferenceFieldValue &owner) {
        return owner.Matches(m_dogs, condition, CurrentValue);
    };
    EXPECT_TRUE(matches({kOwner, smith}));
    EXPECT_FALSE(matches({kOwner, nobody}) || matches(CReferenceFieldValue(kOwner)));
    // Any value asks only for a link. The nested condition is still set and this owner does not
    // meet it, yet the record is found.
    condition.m_kind = CFieldMatchData::AnyValue;
    EXPECT_TRUE(matches({kOwner, nobody}));
    condition.m_kind = CFieldMatchData::NoValue;
    EXPECT_TRUE(matches(CReferenceFieldValue(kOwner)));

    // An owner without surname is found, too.
    condition.m_kind = CFieldMatchData::SpecificValue;
    condition.SetNested(std::make_unique<CTextFieldMatchData>(kSurname));
    EXPECT_TRUE(matches({kOwner, nobody}));
    // A missing owner is not an owner without surname: with no link there is no record that could
    // meet the nested condition.
    EXPECT_FALSE(matches({kOwner, smith}) || matches(CReferenceFieldValue(kOwner)));
    EXPECT_EQ(Describe(condition), "Surname, No Value");
}

TEST_F(Links, NarrowOnlyIndexesOfTheSameLinkedField) {
    const auto condition = m_none.CreateMatchData(kOwner, m_dogs, FALSE);
    const auto through = [](int linkedFieldId) {
        return CReferenceFieldCompareData(kOwner, std::make_unique<CTextFieldCompareData>(linkedFieldId));
    };
    // An index helps only if it is sorted through the owner by the field that the nested condition
    // tests. Sorted by forenames, owners with a fitting surname are scattered over it.
    EXPECT_TRUE(condition->CanNarrowIndex(through(kSurname)));
    EXPECT_FALSE(condition->CanNarrowIndex(through(kForenames)));
    EXPECT_FALSE(condition->CanNarrowIndex(CDynamicReferenceFieldCompareData(kOwner)));
    EXPECT_FALSE(through(kSurname).HasSameOptions(through(kForenames)));
}

TEST_F(Links, Texts) {
    CString text = "old";
    CReferenceFieldValue(kFather, 1).FormatText(text, m_dogs);
    EXPECT_EQ(text, "Rex");
    const auto byName = m_none.CreateCompareData(kFather, m_dogs, FALSE);
    CReferenceFieldValue(kFather, 0).FormatSortText(text, m_dogs, byName.get());
    EXPECT_EQ(text, "Ace");
    const CDynamicReferenceFieldCompareData dynamic(kFather);
    // The text left by the call above has to be emptied for these orders. The casts give both
    // entries one type, which a braced list in a loop needs.
    for (const CFieldCompareData *order :
         {static_cast<const CFieldCompareData *>(&dynamic), (const CFieldCompareData *)nullptr}) {
        CReferenceFieldValue(kFather, 0).FormatSortText(text, m_dogs, order);
        EXPECT_EQ(text, "");
    }
}

TEST_F(Links, ReplaceRules) {
    // The value is a copy, so each call starts afresh; -1 stands for a value without a link.
    const auto apply = [](const CReferenceFieldReplace &rule, CReferenceFieldValue value) {
        const BOOL changed = value.ApplyReplace(rule);
        return std::pair(changed, value.HasValue() ? value.m_recordNo : -1);
    };
    const CReferenceFieldValue five(kFather, 5), six(kFather, 6);
    CReferenceFieldReplace rule(kFather);
    rule.m_newRecord = 9;
    EXPECT_EQ(apply(rule, m_none), std::pair(TRUE, 9));
    // Until now the rule found fields without a link. Now it looks for record 5, and m_newRecord
    // keeps its 9.
    rule.SetFromValue(five);
    EXPECT_EQ(apply(rule, five), std::pair(TRUE, 9));
    EXPECT_EQ(apply(rule, six), std::pair(FALSE, 6));
    rule.m_findKind = CFieldReplace::FindAnyValue;
    // A value that is found but already holds the new record reports no change.
    EXPECT_EQ(apply(rule, {kFather, 9}), std::pair(FALSE, 9));
    rule.m_newRecord = CReferenceFieldValue::kNoRecord;
    EXPECT_EQ(apply(rule, six), std::pair(TRUE, -1));
}

TEST_F(Links, StoredFormsHoldNoFurtherLinks) {
    const auto stored = [](auto &object, auto store) {
        return Store([&](CArchive &archive) { store(archive, object); });
    };
    CReferenceFieldCompareData order(kFather, std::make_unique<CTextFieldCompareData>(kName));
    EXPECT_EQ(Hex(stored(order, StoreFieldCompareData)),
              "90 00 03 83 00 2D 00 01 85 00 90 00 01 83 00 22 00 01 84 00 00 00 00 00");
    // The nested order is itself one for a link. Loading refuses that, so a stored order cannot
    // lead from link to link.
    order.SetNested(std::make_unique<CDynamicReferenceFieldCompareData>(kFather));
    EXPECT_EQ(Load(stored(order, StoreFieldCompareData), [](CArchive &archive) { LoadFieldCompareData(archive); }),
              "8010/2");
    CReferenceFieldMatchData condition(kFather);
    condition.SetNested(std::make_unique<CDynamicReferenceFieldMatchData>(kFather));
    EXPECT_EQ(Load(stored(condition, StoreFieldMatchData), [](CArchive &archive) { LoadFieldMatchData(archive); }),
              "8012/2");
    // Begins like the bytes expected above, with 45 for kFather, but has 86 where they have 85.
    EXPECT_EQ(Load({0x90, 0, 3, 0x83, 0, 45, 0, 1, 0x86}, [](CArchive &archive) { LoadFieldCompareData(archive); }),
              "8053/1");
    EXPECT_EQ(Load({0x8F, 0, 3, 0x88, 1, 45, 0, 0, 0x8B}, [](CArchive &archive) { LoadFieldMatchData(archive); }),
              "8054/1");
}

TEST_F(Links, OrdersAndConditionsMustFitTheRegister) {
    EXPECT_TRUE(CTextFieldCompareData(kName).FitsRegister(m_dogs));
    EXPECT_FALSE(CTextFieldCompareData(kFather).FitsRegister(m_dogs));
    EXPECT_FALSE(CTextFieldCompareData(kSurname).FitsRegister(m_dogs)) << "a field of people";
    EXPECT_FALSE(CDynamicReferenceFieldMatchData(kName).FitsRegister(m_dogs));
    EXPECT_TRUE(CDynamicReferenceFieldMatchData(kFather).FitsRegister(m_dogs));
    // The nested part has to fit the register that the link leads to. kName is a field of dogs and
    // would pass if it were looked up there, but the owner is a person, so only kSurname fits.
    for (int linkedFieldId : {kName, kSurname}) {
        const CReferenceFieldCompareData order(kOwner, std::make_unique<CTextFieldCompareData>(linkedFieldId));
        EXPECT_EQ(order.FitsRegister(m_dogs), linkedFieldId == kSurname);
        CReferenceFieldMatchData condition(kOwner);
        condition.SetNested(std::make_unique<CTextFieldMatchData>(linkedFieldId));
        EXPECT_EQ(condition.FitsRegister(m_dogs), linkedFieldId == kSurname);
    }
}

} // namespace
