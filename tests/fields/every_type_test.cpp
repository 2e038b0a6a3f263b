// What holds for every type of field, tried on random records.

#include "fields/base/field_replace.h"
#include "fields/base/sort_key_context.h"
#include "tests/core/stored_bytes.h"
#include "tests/fields/fake_registers.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

// A hundred people and three hundred dogs, drawn from a fixed seed so that the same records come
// up in each run. The helpers compare and match through the field values themselves, and that is
// the yardstick for sort keys, stored forms and index ranges.
class EveryType : public testing::Test {
protected:
    // Random links reach record numbers 0 to 99, so both registers need at least a hundred records
    // for the links to lead somewhere.
    EveryType() {
        m_database.people.AddRandom(100, m_random);
        m_dogs.AddRandom(300, m_random);
    }

    // The reference lasts only as long as value holds it; the next Load into the same pointer may
    // end it. Two values that are needed together therefore take two pointers, as in Compare.
    const CFieldValue &Get(CFieldValuePtr &value, int recordNo, int fieldId) {
        return *value.Load(m_dogs, recordNo, fieldId);
    }
    int Compare(int a, int b, const CFieldCompareData &order) {
        CFieldValuePtr first, second;
        return Get(first, a, order.m_fieldId).Compare(Get(second, b, order.m_fieldId), m_dogs, order, CurrentValue);
    }
    CString Describe(const CFieldCompareData &order) {
        CString label, text;
        m_dogs.GetFieldLabel(label, order.m_fieldId);
        order.Describe(text, m_dogs);
        return label + ", " + text;
    }
    CString Describe(const CFieldMatchData &condition) {
        CString label, text;
        m_dogs.GetFieldLabel(label, condition.m_fieldId);
        condition.Describe(text, m_dogs);
        return label + ", " + text;
    }
    // Returns the record numbers in sorted order. The sort key only points to the context, which
    // has to live until SortRecords is done.
    std::vector<int> Sort(const CFieldCompareData &order) {
        CSortKeyContext keys = MakeKeys(order);
        std::vector<int> records(m_dogs.GetCount());
        std::iota(records.begin(), records.end(), 0);
        const CSortKey key{&keys, order.m_ascending};
        SortRecords(records, {&key, 1});
        return records;
    }
    // Fills in a key for each record and calls Finish once, before anything is compared. The value
    // pointer is used again for each record, so Fill gets a value that is good only until the next
    // turn.
    CSortKeyContext MakeKeys(const CFieldCompareData &order) {
        CSortKeyContext keys(order, m_dogs, m_dogs.GetCount());
        CFieldValuePtr value;
        for (int recordNo = 0; recordNo < m_dogs.GetCount(); ++recordNo)
            keys.Fill(recordNo, &Get(value, recordNo, order.m_fieldId));
        keys.Finish();
        return keys;
    }

    // No record that matches may lie outside the range, and in an index of that order the bounds can be searched for.
    void CheckIndexRange(const CFieldMatchData &condition) {
        // A condition that can give no range has nothing to check. Either bound may be null, which
        // leaves that side open.
        CIndexRange range;
        if (!condition.GetIndexRange(range))
            return;
        const int fieldId = condition.m_fieldId;
        CFieldValuePtr value;
        const auto compare = [&](int recordNo, const CFieldValue &key) {
            return Get(value, recordNo, fieldId).CompareToKey(key, m_dogs, *range.order, CurrentValue);
        };
        for (int recordNo = 0; recordNo < m_dogs.GetCount(); ++recordNo)
            if (Get(value, recordNo, fieldId).Matches(m_dogs, condition, CurrentValue)) {
                // Only this direction is asked for: records inside the range need not match, as
                // the range merely narrows the search.
                ASSERT_TRUE(!range.low || compare(recordNo, *range.low) >= 0) << Describe(condition) << " " << recordNo;
                ASSERT_TRUE(!range.high || compare(recordNo, *range.high) <= 0)
                    << Describe(condition) << " " << recordNo;
            }
        for (const auto &order : m_dogs.ListOrders()) {
            // Only orders that the condition accepts and that have the options of the range's
            // order are sorted the way the bounds expect.
            if (!condition.CanNarrowIndex(*order) || !order->HasSameOptions(*range.order))
                continue;
            const std::vector<int> sorted = Sort(*order);
            // Along the sorted records the result against a bound may only rise, as in -1, -1, 0,
            // 1. A fall would make a binary search stop in the wrong place.
            for (const CFieldValue *key : {range.low.get(), range.high.get()})
                for (std::size_t i = 1; key && i < sorted.size(); ++i)
                    ASSERT_LE(compare(sorted[i - 1], *key), compare(sorted[i], *key)) << Describe(condition);
        }
    }

    // The order of these members matters: the generator is ready before the constructor draws from
    // it, and m_dogs refers into the database above it.
    std::mt19937 m_random{1};
    CFakeDatabase m_database;
    CFakeRegister &m_dogs = m_database.dogs;
};

TEST_F(EveryType, SortsFromTheCacheAsByComparing) {
    for (const auto &order : m_dogs.ListOrders())
        for (BOOL ascending : {TRUE, FALSE}) {
            order->SetAscending(ascending);
            SCOPED_TRACE(Describe(*order).GetString());
            const CSortKeyContext keys = MakeKeys(*order);
            // Random pairs must give the very same result from the keys as from the values, in
            // both directions, ties included.
            for (int i = 0; i < 3000; ++i) {
                const int a = m_random() % m_dogs.GetCount(), b = m_random() % m_dogs.GetCount();
                ASSERT_EQ(keys.Compare(a, b, ascending), Compare(a, b, *order)) << a << " " << b;
            }
            const std::vector<int> sorted = Sort(*order);
            for (std::size_t i = 1; i < sorted.size(); ++i) {
                const int result = Compare(sorted[i - 1], sorted[i], *order);
                // Equal records stay in order of record number, in a descending sort too.
                ASSERT_TRUE(result < 0 || (result == 0 && sorted[i - 1] < sorted[i])) << i;
            }
        }
}

TEST_F(EveryType, IsStoredAndLoaded) {
    // Works on a copy of the array. Storing what was loaded must give the same bytes again, so no
    // detail may get lost even where IsEqual would overlook it.
    const auto check = [this](auto array, auto describe) {
        const std::vector<BYTE> bytes = Store([&](CArchive &archive) { array.Serialize(archive); });
        decltype(array) loaded;
        const auto load = [&](CArchive &archive) { loaded.Serialize(archive); };
        ASSERT_EQ(Load(bytes, load), "");
        EXPECT_TRUE(loaded.IsEqual(array) && loaded.FitsRegister(m_dogs));
        EXPECT_EQ(Hex(Store([&](CArchive &archive) { loaded.Serialize(archive); })), Hex(bytes));
        for (int i = 0; i < array.GetSize(); ++i)
            EXPECT_EQ(describe(*array[i]), describe(*loaded[i]));
        // Cut off at any length, the data must give an error and leave the array empty, though it
        // still held the elements of an earlier load.
        for (std::size_t length = 0; length < bytes.size(); ++length) {
            ASSERT_NE(Load({bytes.begin(), bytes.begin() + length}, load), "") << length;
            ASSERT_TRUE(loaded.IsEmpty());
        }
    };
    CFieldCompareDataArray orders;
    for (auto &order : m_dogs.ListOrders()) {
        // Directions alternate along the array, so that both get stored.
        order->SetAscending(orders.GetSize() % 2);
        orders.Add(std::move(order));
    }
    CFieldMatchDataArray conditions;
    for (auto &condition : m_dogs.ListConditions(m_random))
        conditions.Add(std::move(condition));
    check(orders, [this](const CFieldCompareData &order) { return Describe(order); });
    check(conditions, [this](const CFieldMatchData &condition) { return Describe(condition); });
}

// Each byte changed in turn. What still loads and fits the register must work: so all operators of all types are tried,
// too.
TEST_F(EveryType, DamageIsRefusedOrHarmless) {
    // store and load are the functions for one kind of object. use gets only what loaded without
    // error and also fits the register, since other objects may name fields that are not there.
    const auto forEachDamage = [this](auto &object, auto store, auto load, auto use) {
        std::vector<BYTE> bytes = Store([&](CArchive &archive) { store(archive, object); });
        for (BYTE &byte : bytes) {
            const BYTE whole = byte;
            // Adds 1 to 16, where small numbers such as operators turn into their neighbours, then
            // goes on in steps of 37 up to 238. That is 22 changes for a byte instead of 255.
            for (int change = 1; change < 256; change += change < 16 ? 1 : 37) {
                byte = BYTE(whole + change);
                // Has the type that load returns. It is declared outside the lambda to outlive the
                // call of Load.
                decltype(load(std::declval<CArchive &>(), FALSE)) loaded;
                const std::string error = Load(bytes, [&](CArchive &archive) { loaded = load(archive, FALSE); });
                // Either an error or an object, never both and never neither.
                ASSERT_EQ(error.empty(), bool(loaded));
                if (loaded && loaded->FitsRegister(m_dogs))
                    use(*loaded);
            }
            // Put back before the next byte is changed, so that one byte at a time is wrong.
            byte = whole;
        }
    };
    int used = 0;
    for (auto &order : m_dogs.ListOrders())
        forEachDamage(*order, StoreFieldCompareData, LoadFieldCompareData, [&](CFieldCompareData &loaded) {
            ++used;
            Describe(loaded);
            const std::vector<int> sorted = Sort(loaded);
            // Whatever options the damage produced, the first sorted record may not come after the
            // last.
            ASSERT_LE(Compare(sorted.front(), sorted.back(), loaded), 0);
        });
    for (auto &condition : m_dogs.ListConditions(m_random))
        forEachDamage(*condition, StoreFieldMatchData, LoadFieldMatchData, [&](CFieldMatchData &loaded) {
            ++used;
            Describe(loaded);
            CheckIndexRange(loaded);
        });
    // Without this the test would also pass if nearly all damaged data were refused and nothing
    // tried.
    EXPECT_GT(used, 100);
}

TEST_F(EveryType, IsFoundByWhatItEquals) {
    for (const CFakeRegister::Field &field : m_dogs.GetFields())
        for (int recordNo = 0; recordNo < 20; ++recordNo) {
            CFieldValuePtr value, other;
            CFieldMatchDataArray conditions;
            Get(value, recordNo, field.id).AddEqualityCondition(conditions, m_dogs);
            // Some values have no condition to offer for equality and are passed over.
            if (conditions.IsEmpty())
                continue;
            SCOPED_TRACE(Describe(*conditions[0]).GetString());
            EXPECT_TRUE(value->Matches(m_dogs, *conditions[0], CurrentValue));
            CheckIndexRange(*conditions[0]);
            // What is equal must match, but a match need not be equal.
            for (int i = 0; i < m_dogs.GetCount(); ++i)
                EXPECT_TRUE(!value->IsEqual(Get(other, i, field.id)) ||
                            other->Matches(m_dogs, *conditions[0], CurrentValue))
                    << i;
        }
}

TEST_F(EveryType, IsCopiedAndReplaced) {
    for (const CFakeRegister::Field &field : m_dogs.GetFields()) {
        SCOPED_TRACE(field.label);
        const std::unique_ptr<CFieldValue> value = field.makeRandom(field.id, m_random);
        const std::unique_ptr<CFieldValue> copy = m_dogs.CreateFieldValue(field.id);
        // The new value is still without content, so it must differ from the random one before it
        // is assigned.
        EXPECT_FALSE(copy->IsEqual(*value));
        copy->Assign(*value);
        EXPECT_TRUE(copy->IsEqual(*value) || value->GetClass() == FieldClass::None);

        const std::unique_ptr<CFieldReplace> rule = value->CreateReplace(field.id);
        if (!rule)
            continue;
        // The rule looks for the value it was made from and puts no value in its place. It works
        // once; the second time there is nothing left to find.
        rule->m_replaceWithNoValue = TRUE;
        EXPECT_TRUE(copy->ApplyReplace(*rule));
        EXPECT_FALSE(copy->HasValue());
        EXPECT_FALSE(copy->ApplyReplace(*rule)) << "a rule for a value does not find none";
        // Clone hands over a plain pointer, which the unique_ptr here takes charge of.
        EXPECT_TRUE(std::unique_ptr<CFieldReplace>(rule->Clone())->IsEqual(*rule));
    }
}

} // namespace
