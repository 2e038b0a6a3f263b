#pragma once

#include "db/lists/custom_column.h"
#include "db/lists/entry_compare_data.h"
#include "db/lists/entry_match_data.h"

// A search that the user has given a name.
//
//   WORD 1 | text name | filter | order | columns; version 0 has field ids for columns
class CSavedSearch : public CPersistentObject {
public:
    CSavedSearch *Clone() const override { return new CSavedSearch(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Clear() { *this = CSavedSearch(); }
    BOOL FitsRegister(CRegister &reg) const;
    void Serialize(CArchive &archive) override;

    CString m_name;
    CEntryMatchData m_filter;
    CEntryCompareData m_sortOrder;
    CCustomColumnArray m_columns;
};

// What users call saved searches, and those that tag the records found.
CString SavedSearchKindName(BOOL forTags); // "Favourite Search"
CString SavedSearchKindPlural(BOOL forTags);
CString SavedSearchShortName(BOOL forTags);
inline CString SavedSearchKindExtra(BOOL /*forTags*/) { return {}; } // what their organiser adds about them
