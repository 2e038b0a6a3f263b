#pragma once

#include "fields/base/field_compare_data.h"
#include "fields/base/field_value_ptr.h"

// An order of records: the first component decides, the next breaks ties. Records without a value come after the
// others, in both directions.
//
//   WORD FD11 | WORD 0 | the components (fields/base/field_compare_data.h)
class CEntryCompareData {
public:
    CEntryCompareData &Add(std::unique_ptr<CFieldCompareData> component) {
        m_components.Add(std::move(component));
        return *this;
    }
    // -1, 0 or 1; both records are read in that version.
    int Compare(CFieldRegister &reg, int recordA, int recordB, ValueVersion version) const;
    BOOL IsEqual(const CEntryCompareData &other) const { return m_components.IsEqual(other.m_components); }
    void Serialize(CArchive &archive);

    CFieldCompareDataArray m_components;
};

// One record beside many others. What it holds is read once, the others into the same values; meanwhile no record may
// change.
class CRecordComparison {
public:
    CRecordComparison(const CEntryCompareData &order, CFieldRegister &reg, int recordNo, ValueVersion version)
        : m_order(order), m_register(reg), m_recordNo(recordNo), m_version(version),
          m_parts(order.m_components.GetSize()) {}
    int CompareTo(int other); // -1: the record stands in front of the other

private:
    struct CPart {
        CFieldValuePtr own, other;
        bool isRead = false;
    };
    const CEntryCompareData &m_order;
    CFieldRegister &m_register;
    const int m_recordNo;
    const ValueVersion m_version;
    std::vector<CPart> m_parts;
};
