#pragma once

#include "db/index/run_keys.h"
#include "db/index/text_beginnings.h"
#include "db/lists/custom_column.h"
#include "db/lists/entry_compare_data.h"
#include "db/lists/entry_match_data.h"
#include "db/record_numbers.h"
#include "db/storage/entry_no_array.h"

class CProgress;

// A named list of those records of a register that pass a filter, always sorted. Users see those with a display name;
// "d-..." and "s-..." serve the program, "subset" holds the results of the last search. Records that are equal stand in
// the order of their numbers, so that what follows every change ends as what is built anew.
//
// An immediate index follows every store, committed edit and deletion at once, and holds a record that is open for edit
// at the place of its old values. A deferred one is brought up to date when the transaction ends; until then it stands
// by the committed values.
//
//   BYTE 8D | BYTE 3 | entries (entry_no_array.h) | section { WORD immediate | sort order | filter | text name
//     | text display name | text search name | columns | DWORD normal image | DWORD disabled image | running keys
//     | WORD named | DWORD kind number }
class CRegisterIndex {
public:
    struct CDefinition {
        CString name;
        CString description = {}; // terms are expanded
        CEntryCompareData sortOrder = {};
        CEntryMatchData filter = CEntryMatchData::Everything();
        BOOL immediate = FALSE;
        CCustomColumnArray columns = {}; // none: those of the sort order
        BOOL listFlag = FALSE;
        int kindNumber = -1;
    };
    explicit CRegisterIndex(CRegister &reg); // to be loaded
    CRegisterIndex(CRegister &reg, const CDefinition &definition);
    void Serialize(CArchive &archive); // what can't be loaded leaves it reset
    void Reset();                      // no entries, no images, the columns of its definition

    // --- Contents
    void SetCriteria(const CEntryCompareData &sortOrder, const CEntryMatchData &filter,
                     CRegisterIndex *source = nullptr);
    // A source holds all records that can pass the filter; without one the register is read.
    void Rebuild(CRegisterIndex *source = nullptr, CProgress *progress = nullptr, BOOL forceTrim = FALSE);
    void SetEntries(std::span<const int> recordNos); // sorted
    BOOL TakesAllRecords() const { return m_filter.m_conditions.IsEmpty() && m_filter.m_matchAny; }

    // --- Searching. Versions as above: which values the entries stand by.
    int FindRecordPosition(int recordNo, ValueVersion version = CurrentValue) const; // -1 when absent
    enum MatchFlags { WarnWhenLengthy = 2 };
    int FindMatch(const CEntryMatchData &filter, int start = 0, int excludedRecord = kNoRecord, int flags = 0,
                  ValueVersion version = CurrentValue);
    // The entries from low to high that can pass the filter, as far as the sort order tells; FALSE when none can. All
    // pass when it says so.
    BOOL NarrowRange(const CEntryMatchData &filter, int &low, int &high, ValueVersion version = CurrentValue,
                     BOOL *allPass = nullptr) const;

    // --- Upkeep
    int InsertRecord(int recordNo, ValueVersion version);  // its position, or -1 when it does not pass the filter
    BOOL RemoveRecord(int recordNo, ValueVersion version); // FALSE when it was not there

    // --- Running keys, made when they are asked for
    void EnsureRunKeys(int lastPosition) { m_runKeys.Ensure(m_entries, lastPosition); }
    const CRunKeys &GetRunKeys() const { return m_runKeys; }

    // --- The idle check for duplicates, some hundred entries a step; TRUE while there is more to do
    void ResetCheck() { m_checkPosition = -1; }
    BOOL CheckStep(BOOL &repairRequested);

    // --- The record that its list showed last, kept with the settings of the database; kNoRecord for none
    void SavePosition(int recordNo);
    int LoadPosition() const;

    CRegister &GetRegister() const { return m_register; }

    CString m_name; // empty: the default index
    CString m_displayName, m_searchName;
    CEntryCompareData m_sortOrder;
    CEntryMatchData m_filter;
    BOOL m_immediate = FALSE;
    CEntryNoArray m_entries;
    CCustomColumnArray m_columns;
    int m_kindNumber = -1;                        // picture in the View list
    int m_normalImage = -1, m_disabledImage = -1; // of the button that picks from it
    BOOL m_isNamed = TRUE;
    BOOL m_listFlag = FALSE; // of its definition; not stored
    bool m_isInFile = false; // with this order and filter

private:
    void Store(CArchive &archive);
    void Load(CArchive &archive);
    void TakeFrom(CRegisterIndex &source);
    int FindPlace(int recordNo, ValueVersion version) const; // where it stands or would stand
    BOOL AskAboutDuplicate(int position);
    bool IsImmediateBy(ValueVersion version) const; // every entry stands by these values, whatever is being changed
    // Null unless a search may keep what it reads until the record leaves.
    CTextBeginnings *GetBeginnings(ValueVersion version) const;

    CRegister &m_register;
    CCustomColumnArray m_defaultColumns;
    CRunKeys m_runKeys;
    int m_checkPosition = -1;
    mutable CTextBeginnings m_beginnings; // of the field that the index is sorted by first
};
