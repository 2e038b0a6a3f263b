#pragma once

#include "db/record/record.h"
#include "db/storage/allocation_map.h"
#include "db/storage/entry_no_set.h"

// What one register remembers of the open transaction: which records were added and changed, and how they were before.
// CRegistersDocument::Commit runs the phases, each for all registers before the next:
//
//            commit                                           roll-back
//   phase 0  old links are forgotten by their targets         -
//   phase 1  few changes: touched records leave the indexes   -
//   phase 2  new links, history lines, added records indexed  old versions and numbers come back
//   phase 3  many changes: deferred indexes are rebuilt       -
//   phase 4  touched records return to the indexes            -
class CRegisterTransaction {
public:
    static constexpr int kPhases = 5;

    explicit CRegisterTransaction(CRegister &reg) : m_register(reg) {}

    bool IsOpen() const { return m_isOpen; }
    int GetChangeCount() const { return m_added.GetSize() + m_changed.GetSize(); }

    void Begin(int mode);
    void CommitAll(int phase, BOOL commit, BOOL forceTrim);
    void Reset();

    // --- Records being made. They have a number, but no index knows them yet.
    void OnCreated(CRecord &record);
    void Store(CRecord &record);
    void Cancel(CRecord &record);

    // --- Records being edited
    bool IsRecordOpen(int recordNo) const {
        return m_newNumbers.Contains(recordNo) || m_openForEdit.Contains(recordNo);
    }
    CRecord *BeginEdit(int recordNo); // the copy to change; null when the record is open already
    void CommitEdit(CRecord &copy);
    void CancelEdit(CRecord &copy);

    CEntryNoSet m_newNumbers, m_openForEdit;      // not stored yet; out as a copy
    CEntryNoSet m_added, m_changed;               // a record stands in one of them at most
    CEntryNoSet m_pendingAdded, m_pendingChanged; // not yet handed to CRegTransientState::Propagate

private:
    void SettleChanges(CRecord &record);
    void KeepOldVersion(std::unique_ptr<CRecord> record);
    // Hands them over, from memory and from the paging file; then none is left.
    template <class Use> void ForEachOldVersion(int firstError, BOOL forceTrim, Use use);
    void ForgetOldLinks(BOOL forceTrim);
    void CommitRecords(BOOL forceTrim);
    void RestoreRecords(BOOL forceTrim);
    void AppendHistory(CRecord &record);

    CRegister &m_register;
    bool m_isOpen = false;
    int m_mode = 0;
    bool m_rebuildsIndexes = false; // chosen in phase 1
    CRegisterAllocationMap m_oldNumbers;
    std::vector<std::unique_ptr<CRecord>> m_beforeEdit;  // stored records whose copies are open
    std::vector<std::unique_ptr<CRecord>> m_oldVersions; // of changed records, as the transaction found them
    std::vector<std::int64_t> m_pagedVersions;           // the same, in the paging file
};
