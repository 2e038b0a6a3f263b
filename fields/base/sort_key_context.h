#pragma once

#include "fields/base/field_compare_data.h"
#include "fields/base/field_value.h"

#include <span>

// The cached sort keys of one field while indexes are built. Fill it for every record that may be sorted, in any order,
// then finish it; from then on no record is read. Indexes whose components differ only in direction can share one.
class CSortKeyContext {
public:
    CSortKeyContext(const CFieldCompareData &component, CFieldRegister &reg, int recordCount,
                    ValueVersion version = CurrentValue);

    int GetFieldId() const { return m_component->m_fieldId; }
    BOOL Serves(const CFieldCompareData &component) const; // whatever its direction
    void Fill(int recordNo, const CFieldValue *value);     // null: the record has none
    void Finish();

    bool HasValue(int recordNo) const { return !m_noValue[recordNo]; }
    int Compare(int recordA, int recordB, BOOL ascending) const;
    // A number that stands in the wanted order. Records without a value come last in both.
    std::uint32_t GetPlace(int recordNo, BOOL ascending) const {
        const int key = m_noValue[recordNo] ? CKeyCache::kLast + 1 : m_keys->Get(recordNo);
        const std::uint32_t place = std::uint32_t(key) ^ 0x80000000;
        return ascending || key >= CKeyCache::kLast ? place : ~place;
    }

private:
    std::unique_ptr<CFieldCompareData> m_component; // ascending
    CFieldRegister &m_register;
    ValueVersion m_version;
    std::unique_ptr<CKeyCache> m_keys;
    std::vector<bool> m_noValue;
};

struct CSortKey {
    const CSortKeyContext *keys;
    BOOL ascending;
};
// Sorts record numbers by the first key, equal ones by the next; those equal in all stand by number.
void SortRecords(std::span<int> records, std::span<const CSortKey> order);
