#pragma once

#include "db/record/packed_record.h"
#include "platform/data/files/archive.h"

class CEntryNoSet;
class CProgress;

// A check for inconsistencies that the user can choose.
struct CCheckChoice {
    CString text;
    UINT flag;
};

// What a kind of record derives from all of its records. The register owns it and tells it of every change; a kind
// that keeps nothing uses this base.
//
//   BYTE A4 | BYTE 0 | section, empty
class CRegTransientState {
public:
    explicit CRegTransientState(CRegister &reg) : m_register(reg) {}
    virtual ~CRegTransientState() = default;
    virtual void Serialize(CArchive &archive);
    virtual void LoadOldFormat(CArchive &) {} // a register stored without this object

    // --- A transaction. Modes are those of CRegistersDocument::BeginTransaction.
    virtual void BeginTransaction(int /*mode*/) { m_isActive = true; }
    virtual void RollBackTransaction() { m_isActive = false; }
    virtual void NotifyCommit(int /*mode*/, const CEntryNoSet & /*added*/, const CEntryNoSet & /*changed*/) {}
    // May change more records, which are then handed to the next round.
    virtual void Propagate(int /*mode*/, const CEntryNoSet & /*added*/, const CEntryNoSet & /*changed*/) {}
    virtual void CommitTransaction(int /*mode*/) { m_isActive = false; }

    // --- One record
    virtual void OnRecordStored(int /*recordNo*/) {}
    virtual void OnRecordChanged(int /*recordNo*/) {}
    virtual void OnRecordRemoving(int /*recordNo*/) {} // those that link to it are told one by one, as changed
    virtual void OnRecordRemoved(int /*recordNo*/) {}

    // --- After loading and repair. FALSE: what was loaded differs from that record's links; Rebuild follows.
    virtual BOOL AgreesWith(int /*recordNo*/, const CPackedLinks & /*links*/) const { return TRUE; }
    virtual void Rebuild() {}

    // --- Checks for inconsistencies. Running returns FALSE when the user cancelled.
    virtual void ListChecks(std::vector<CCheckChoice> & /*choices*/) const {}
    virtual BOOL RunChecks(CProgress &progress, UINT flags, CStringArray &findings);

protected:
    CRegister &m_register;
    bool m_isActive = false; // a transaction is open
};
