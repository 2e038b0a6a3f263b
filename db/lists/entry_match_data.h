#pragma once

#include "fields/base/field_match_data.h"
#include "fields/base/field_value_ptr.h"

// Which records are wanted: those that meet all conditions, or any one of them. So without conditions "all" takes
// nothing and "any" takes everything.
//
//   WORD FD12 | WORD 0 | the conditions (fields/base/field_match_data.h) | DWORD any
class CEntryMatchData {
public:
    static CEntryMatchData Everything() {
        CEntryMatchData filter;
        filter.m_matchAny = TRUE;
        return filter;
    }
    CEntryMatchData &Add(std::unique_ptr<CFieldMatchData> condition) {
        m_conditions.Add(std::move(condition));
        return *this;
    }
    void Clear() { *this = CEntryMatchData(); }

    // Reads single fields, whether or not the record is in memory.
    BOOL Matches(CFieldRegister &reg, int recordNo, ValueVersion version = CurrentValue) const;
    // For many records in a row, which are read into the same values.
    using CHolders = std::vector<CFieldValuePtr>;
    BOOL Matches(CFieldRegister &reg, int recordNo, ValueVersion version, CHolders &holders) const;
    BOOL IsEqual(const CEntryMatchData &other) const {
        return !m_matchAny == !other.m_matchAny && m_conditions.IsEqual(other.m_conditions);
    }
    void Serialize(CArchive &archive);

    CFieldMatchDataArray m_conditions;
    BOOL m_matchAny = FALSE;
};
