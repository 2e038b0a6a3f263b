#pragma once

#include "fields/base/field_compare_data.h"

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
