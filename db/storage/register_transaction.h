#pragma once

#include "db/record/record.h"
#include "db/storage/allocation_map.h"
#include "db/storage/entry_no_set.h"

// What one register remembers of the open transaction: which records were added and changed, and how they were before.
// To commit, CRegistersDocument runs the phases, each for all registers before the next:
//
//   Unlink    targets forget the old links
//   Withdraw  few changes: touched records leave the indexes
//   Settle    new links, history lines, added records indexed
//   Rebuild   many changes: the deferred indexes are built anew; the transaction is over
//   Return    touched records stand in the indexes again
//
// Rolling back brings old versions and numbers back.
class CRegisterTransaction {
public:
    explicit CRegisterTransaction(CRegister &reg) : m_register(reg) {}

    bool IsOpen() const { return m_isOpen; }
    int GetChangeCount() const { return m_added.GetSize() + m_changed.GetSize(); }

    void Begin(int mode);
    enum Phase { Unlink, Withdraw, Settle, Rebuild, Return };
    void Commit(Phase phase, BOOL forceTrim);
    void RollBack(BOOL forceTrim);
    void End() { m_isOpen = false; }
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
    void AppendHistory(CRecord &record);

    CRegister &m_register;
    bool m_isOpen = false;
    int m_mode = 0;
    bool m_rebuildsIndexes = false; // chosen by Withdraw
    CRegisterAllocationMap m_oldNumbers;
    std::vector<std::unique_ptr<CRecord>> m_beforeEdit;  // stored records whose copies are open
    std::vector<std::unique_ptr<CRecord>> m_oldVersions; // of changed records, as the transaction found them
    std::vector<std::int64_t> m_pagedVersions;           // the same, in the paging file
};
