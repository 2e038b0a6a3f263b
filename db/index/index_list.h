#pragma once

#include "db/index/register_index.h"
#include "db/storage/entry_no_set.h"

// The indexes of a register, and the records that must be sorted anew in the deferred ones.
//
// A record is touched when it has changed or when one has that it links to: it leaves the deferred indexes by its
// committed values and returns by the current ones.
//
//   WORD count | the indexes
class CIndexList {
public:
    explicit CIndexList(CRegister &reg) : m_register(reg) {}

    int GetSize() const { return int(m_indexes.size()); }
    CRegisterIndex &operator[](int position) const { return *m_indexes[position]; }
    CRegisterIndex *Find(const CString &name) const; // whatever its case; null when there is none

    enum AddFlags { DontBuild = 1, DontMarkModified = 2 };
    CRegisterIndex &Add(std::unique_ptr<CRegisterIndex> index, int flags = 0);
    BOOL Remove(const CString &name, BOOL markModified); // FALSE for the default index and for an unknown name
    void RemoveAll();
    // "d-uniq", through which records with equal unique fields are found; it shows these columns and the unique fields.
    CRegisterIndex &CreateUniqueIndex(const CCustomColumnArray &columns, int flags = 0);
    // Among unfiltered ones, that whose order leaves the fewest entries to search; null when no order helps.
    CRegisterIndex *ChooseSourceIndex(const CEntryMatchData &filter, BOOL immediate) const;

    enum Group { AllIndexes, ImmediateIndexes, DeferredIndexes };
    void InsertRecord(int recordNo, Group group, ValueVersion version = CurrentValue);
    void RemoveRecord(int recordNo, Group group, ValueVersion version = CurrentValue);
    void Rebuild(Group group, CProgress *progress = nullptr, BOOL forceTrim = FALSE);

    // --- Touched records
    void Touch(int recordNo) { m_touched.Add(recordNo); }
    int GetTouchedCount() const { return m_touched.GetSize(); }
    void TakeTouchedOutOfIndexes(BOOL forceTrim); // those that are not out yet
    void PutTouchedIntoIndexes(BOOL forceTrim);   // those that still exist; then none is touched
    void ClearTouched();

    // --- The idle check of one index after the other
    void RestartCheck() { m_checkedIndex = -1; }
    BOOL StepCheck(BOOL &repairRequested); // TRUE while there is more to do

    void Serialize(CArchive &archive);

    BOOL m_hasChanged = FALSE; // the list itself; whoever shows it clears this

private:
    void MarkChanged();

    CRegister &m_register;
    std::vector<std::unique_ptr<CRegisterIndex>> m_indexes;
    CEntryNoSet m_touched, m_takenOut;
    int m_checkedIndex = -1;
};
