/*
 * Coordinates what spans all registers of one database: new, open and save, transactions, memory
 * and views. Loading clears the document, reads lists and registers in a fixed order, then checks
 * and if necessary repairs the result; any failure clears it again. A transaction runs from
 * BeginTransaction to Commit, which stores the user's changes, lets the transient states derive
 * further ones and stores those in a second round. Mode and earlier modified state are kept in
 * members between the two calls.
 */
#include "db/registers_document.h"

#include "core/program/errors.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/document/database_repair.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/index/index_suspension.h"
#include "db/printing/printer_paper_config_list.h"
#include "db/progress_loan.h"
#include "db/text/global_codes.h"
#include "db/transaction.h"
#include "db/view_redraw_lock.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/require.h"
#include "platform/data/base/scopes.h"

#include <algorithm>
#include <ctime>

namespace {

constexpr WORD kMark = 0xFD0C;
constexpr WORD kVersion = 6;
constexpr int kListBuckets = 103;
constexpr int kSmallLimit = 100;

// The constructor enters each document and the destructor removes it, so no pointer here outlives
// its document.
std::vector<CRegistersDocument *> g_openDocuments;

} // namespace

CRegistersDocument::CRegistersDocument() : m_settings(std::make_unique<CDocSettings>()) {
    auto printerPaperConfigs = std::make_unique<CPrinterPaperConfigList>();
    auto textStyles = std::make_unique<CTextStyleList>();
    // The plain pointers are taken before ownership moves to m_configLists. They stay valid there,
    // since the vector holds the lists by unique_ptr.
    m_printerPaperConfigs = printerPaperConfigs.get();
    m_textStyles = textStyles.get();
    // The order of these calls is the order of the lists in the file, where a list is known by
    // position alone.
    AddConfigList(std::move(printerPaperConfigs));
    AddConfigList(std::move(textStyles));
    g_openDocuments.push_back(this);
}

CRegistersDocument::~CRegistersDocument() { std::erase(g_openDocuments, this); }

const std::vector<CRegistersDocument *> &CRegistersDocument::GetOpenDocuments() { return g_openDocuments; }

int CRegistersDocument::GetRecordCount() const {
    int count = 0;
    for (const CRegister *reg : m_registers)
        count += reg->GetRecordCount();
    return count;
}

// Returns the number of the register, which is its position here and in the file. Only a pointer
// is kept, so the register must stay alive while the document uses it.
int CRegistersDocument::AddRegister(CRegister &reg) {
    m_registers.push_back(&reg);
    return GetRegisterCount() - 1;
}

void CRegistersDocument::AddConfigList(std::unique_ptr<CConfigItemKind> list) {
    list->m_owner = this;
    m_configLists.push_back(std::move(list));
}

void CRegistersDocument::SetSmallMemoryLimits(BOOL isSecondary) {
    m_isSecondary = isSecondary;
    if (!isSecondary)
        return;
    // Reaches just the registers added so far, with limits of 100 and 50.
    for (CRegister *reg : m_registers)
        reg->m_records.SetLimits(kSmallLimit, kSmallLimit / 2);
}

void CRegistersDocument::ResolveFieldCode(CString &out, const CString &code, const CStringArray &options, int flags) {
    out = ResolveGlobalFieldCode(code, options, flags);
}

// New, open, save.

void CRegistersDocument::DeleteContents() {
    for (CRegister *reg : m_registers)
        reg->ResetContents();
    for (const auto &list : m_configLists)
        list->RemoveAll();
    m_stringMap.RemoveAll();
    m_flags = 0;
    m_isRebuilt = m_wasDamaged = FALSE;
    m_changeCounter = m_indexSuspensions = 0;
    m_storedSize = m_storedRecordCount = 0;
    m_lastTrim = 0;
    ResetHistory();
}

BOOL CRegistersDocument::OnNewDocument() {
    const BOOL isMade = CDocument::OnNewDocument();
    UpdateAllViewsAndHistory();
    ResetHistory();
    ResetTransientStates();
    CreateDefaultIndexes();
    // Last, so that creating defaults and indexes does not leave a new database marked as changed.
    SetModifiedFlag(FALSE);
    return isMade;
}

BOOL CRegistersDocument::OnOpenDocument(const CString &path) {
    DeleteContents();
    UpdateAllViewsAndHistory();
    const BOOL isOpen = CDocument::OnOpenDocument(path);
    if (!isOpen)
        UpdateAllViewsAndHistory();
    ResetHistory();
    // A secondary document gets no default items or indexes and no printer check.
    if (!m_isSecondary) {
        if (isOpen)
            CheckPrinterConfigs();
        ResetTransientStates();
        CreateDefaultIndexes();
    }
    if (!isOpen)
        SetModifiedFlag(FALSE); // whatever the empty database has got
    else if (m_isRebuilt)
        SetModifiedFlag();
    return isOpen;
}

void CRegistersDocument::CheckPrinterConfigs() {
    if (g_engineHost.isResettingPrinters())
        m_printerPaperConfigs->RemoveAll();
    else
        checked_cast<CPrinterPaperConfigList &>(*m_printerPaperConfigs).VerifyPrinterPaperConfigs();
}

void CRegistersDocument::ReportSaveLoadException(const CString &path, const CException *exception, BOOL saving,
                                                 UINT defaultTextId) {
    // Format errors have their own text, and an empty one shows no box; other exceptions go to the
    // base class.
    const auto *damage = DynamicDownCast<CFileFormatException>(exception);
    if (!damage)
        return CDocument::ReportSaveLoadException(path, exception, saving, defaultTextId);
    if (const CString text = damage->GetErrorMessage(path); !text.IsEmpty())
        WarningBoxText(nullptr, GetDocumentTypeName(), "%s", text.GetString());
}

void CRegistersDocument::ResetTransientStates() {
    for (const auto &list : m_configLists)
        list->AddDefaultItems(this);
    for (CRegister *reg : m_registers)
        reg->OnReset();
}

void CRegistersDocument::CreateDefaultIndexes() {
    for (CRegister *reg : m_registers)
        reg->GetPrototype().CreateDefaultIndexes();
}

void CRegistersDocument::Serialize(CArchive &archive) {
    if (archive.IsStoring())
        return SerializeContents(archive);
    // Whatever fails, including a repair or a refusal by the user, the contents are cleared before
    // the exception goes on, so no half-loaded database stays behind.
    try {
        DeleteContents();
        m_checkedRegister = -1;
        SerializeContents(archive);
        m_wasDamaged = !CheckLoadedDatabase(*this);
        if (m_wasDamaged && !RepairDatabase(*this, RepairReason::AfterLoading))
            ThrowUserException();
    } catch (...) {
        DeleteContents();
        throw;
    }
}

void CRegistersDocument::SerializeContents(CArchive &archive) {
    WORD mark = kMark, version = kVersion;
    SerializeValues(archive, mark);
    if (mark != kMark)
        ThrowFileFormatError(8056, 1);
    SerializeValues(archive, version);
    if (version > kVersion)
        ThrowFileFormatError(8099, 2);

    std::vector<CConfigItemKind *> lists;
    for (const auto &list : m_configLists)
        lists.push_back(list.get());
    // Version 0 has no document lists, versions 1 to 5 a count without a mark, version 6 both.
    // When storing, version is 6.
    SerializeLists(archive, lists, {.hasMark = version >= 6, .fixedCount = version >= 1 ? -1 : 0});
    for (CRegister *reg : m_registers)
        reg->Serialize(archive);
    if (version >= 3)
        SerializeValues(archive, m_flags);
    if (version >= 4)
        m_stringMap.SerializeStringMap(archive);

    // The archive buffers its data; without the flush the file position would not be the stored
    // size.
    archive.Flush();
    m_storedSize = archive.GetFile()->GetPosition();
    m_storedRecordCount = GetRecordCount();
    // Asked after everything is read, because the indexes must be read past before they can be
    // dropped.
    if (version < 2)
        DropOldIndexes(archive.GetFileName());
}

// A list beyond those that this program knows is read and forgotten.
void CRegistersDocument::SerializeLists(CArchive &archive, std::span<CConfigItemKind *const> lists,
                                        const CListFormat &format) {
    // Formats without a mark keep this value. DeleteContents has set m_flags to 0 and the stored
    // flags are read after all lists, so on loading such lists count as present.
    BYTE isPresent = !(m_flags & WithoutLists);
    if (format.hasMark)
        SerializeValues(archive, isPresent);
    if (!isPresent)
        return;
    // A fixedCount of -1 is replaced by the count read just below. With 7 lists in the file and 5
    // known here, the last two go into temporary lists, which keeps the reading position right for
    // what follows.
    WORD count = WORD(archive.IsStoring() ? lists.size() : format.fixedCount);
    if (format.fixedCount < 0)
        SerializeValues(archive, count);
    for (WORD i = 0; i < count; ++i)
        if (i < lists.size())
            lists[i]->Serialize(archive);
        else
            CConfigItemListBase(kListBuckets, CConfigItem::kClass).Serialize(archive);
}

// Refusing throws, which makes loading fail. After consent, m_isRebuilt has OnOpenDocument mark
// the database as modified.
void CRegistersDocument::DropOldIndexes(const CString &fileName) {
    if (!AskYesNoDefaultNo(nullptr, 0,
                           "%s was written by an old version of the program, for which indexes will need to be "
                           "rebuilt.\n\nThis may take many minutes.\n\nDo you want to continue?",
                           fileName.GetString()))
        ThrowUserException();
    for (CRegister *reg : m_registers)
        reg->m_indexes.RemoveAll();
    m_isRebuilt = TRUE;
}

// Transactions.

void CRegistersDocument::BeginTransaction(int mode) {
    // Transactions do not nest; callers test IsTransactionOpen first.
    Require(!m_isTransactionOpen);
    const CViewRedrawLock lock(this);
    m_transactionMode = mode;
    // Remembered so that a rollback can take back the modified flag, but not one that was set
    // before.
    m_wasModified = IsModified();
    for (CRegister *reg : m_registers)
        reg->GetTransientState().BeginTransaction(mode);
    BeginRegisters();
}

// Also opens the second round inside Commit, where the states are not told of a new transaction.
void CRegistersDocument::BeginRegisters() {
    m_isTransactionOpen = true;
    for (CRegister *reg : m_registers)
        reg->m_transaction.Begin(m_transactionMode);
}

// One answer may have changed thousands of records.
static std::unique_ptr<CProgress> ShowLengthyCommit(const CRegistersDocument &document) {
    constexpr int kLengthyWork = 1000; // records
    // With 999 changes a plain CProgress is returned and no window asked for; from 1000 on the
    // host shows one.
    if (document.GetPendingChangeCount() < kLengthyWork)
        return std::make_unique<CProgress>();
    auto progress = g_engineHost.showProgress({.caption = "Storing Changes..."});
    progress->Start(0, GetCommitSteps(document));
    return progress;
}

namespace {

class CBrokenCommit : public CException {
public:
    CString GetErrorMessage() const override {
        return "Something went wrong while your changes were stored: links or lists may be incomplete.\n\n"
               "Please choose Repair Database from the Database menu before you go on.";
    }
};

// The changes stay, although only some of them have reached links and lists: a repair goes by the records alone.
void EndBrokenCommit(CRegister &reg) {
    reg.m_transaction.Reset();
    reg.m_indexes.ClearTouched();
    reg.GetTransientState().CommitTransaction(CTransaction::Bulk);
}

} // namespace

void CRegistersDocument::Commit(BOOL commit, BOOL forceTrim) {
    Require(m_isTransactionOpen);
    const CViewRedrawLock lock(this);
    m_checkedRegister = -1;
    m_isTransactionOpen = false;
    if (commit) {
        try {
            // The states are notified first, while the sets of added and changed records still
            // describe what the user did.
            for (CRegister *reg : m_registers)
                reg->GetTransientState().NotifyCommit(m_transactionMode, reg->m_transaction.m_added,
                                                      reg->m_transaction.m_changed);
            CommitRegisters(forceTrim);
            // The registers are opened again so that the changes made by Propagate are recorded
            // too; the second CommitRegisters stores them.
            BeginRegisters();
            Propagate();
            m_isTransactionOpen = false;
            const auto progress = ShowLengthyCommit(*this);
            const CProgressLoan loan(*progress);
            CommitRegisters(forceTrim);
            for (CRegister *reg : m_registers)
                reg->GetTransientState().CommitTransaction(m_transactionMode);
        } catch (const CException &) {
            // No rollback here: the transactions are reset in every register, and the caller gets
            // CBrokenCommit in place of the original exception.
            m_isTransactionOpen = false;
            for (CRegister *reg : m_registers)
                EndBrokenCommit(*reg);
            m_pagingFile.Close();
            throw CBrokenCommit();
        }
    } else {
        // All states roll back before any record does, and no register's transaction ends until
        // every register has rolled back.
        for (CRegister *reg : m_registers)
            reg->GetTransientState().RollBackTransaction();
        for (CRegister *reg : m_registers)
            reg->m_transaction.RollBack(forceTrim);
        for (CRegister *reg : m_registers)
            reg->m_transaction.End();
        // Changes from before this transaction are still unsaved, so their flag remains.
        if (!m_wasModified)
            SetModifiedFlag(FALSE);
    }
    m_pagingFile.Close();
}

void CRegistersDocument::CommitRegisters(BOOL forceTrim) {
    using enum CRegisterTransaction::Phase;
    // Phases form the outer loop: with registers A and B, Unlink runs for A and B before Withdraw
    // starts for A. No register may run ahead, since links lead from one to another.
    for (const auto phase : {Unlink, Withdraw, Settle, Rebuild, Return})
        for (CRegister *reg : m_registers)
            reg->m_transaction.Commit(phase, forceTrim);
}

// What one state derives from the changes may be new changes, which all of them see in the next round.
void CRegistersDocument::Propagate() {
    bool isPending = true;
    while (isPending) {
        for (CRegister *reg : m_registers) {
            // The pending sets are emptied before the state sees them, so what it changes now
            // lands in fresh sets. If A's state changes a record of B, B handles it later in the
            // same pass; a change from B to A needs another pass.
            const CEntryNoSet added = std::exchange(reg->m_transaction.m_pendingAdded, {});
            const CEntryNoSet changed = std::exchange(reg->m_transaction.m_pendingChanged, {});
            reg->GetTransientState().Propagate(m_transactionMode, added, changed);
        }
        // The loop ends after a pass that leaves nothing pending, so a state must stop making
        // changes once its results are up to date.
        isPending = std::any_of(m_registers.begin(), m_registers.end(), [](const CRegister *reg) {
            return !reg->m_transaction.m_pendingAdded.IsEmpty() || !reg->m_transaction.m_pendingChanged.IsEmpty();
        });
    }
}

int CRegistersDocument::GetPendingChangeCount() const {
    int count = 0;
    for (const CRegister *reg : m_registers)
        count += reg->m_transaction.GetChangeCount();
    return count;
}

void CRegistersDocument::SuspendIndexEntries() {
    for (CRegister *reg : m_registers)
        SuspendTouched(*reg);
}

void CRegistersDocument::EndIndexSuspension() {
    // Suspensions are counted: from 2 the first call leaves 1 and returns, the second reaches 0
    // and ends them in every register.
    if (--m_indexSuspensions > 0)
        return;
    for (CRegister *reg : m_registers)
        EndSuspension(*reg, CProgressLoan::Get());
}

// Memory and what is shown.

BOOL CRegistersDocument::TrimMemory(int idleCount) {
    const std::int64_t now = std::time(nullptr);
    // Idle calls work at most once within the same second; a count of 0 skips this test and leaves
    // m_lastTrim alone.
    if (idleCount > 0 && std::exchange(m_lastTrim, now) == now)
        return FALSE;
    BOOL wantsMore = FALSE;
    // Each register gets its step, even when an earlier one already wants more.
    for (CRegister *reg : m_registers)
        wantsMore |= reg->IdleStep(idleCount);
    return wantsMore;
}

void CRegistersDocument::TrimAllRegisters(BOOL force) {
    for (CRegister *reg : m_registers)
        reg->TrimUnpackedRecords(force);
}

void CRegistersDocument::UpdateAllViewsAndHistory(CDocumentView *sender, LPARAM hint, CObject *object) {
    {
        // Holds during the view update alone; the inner block ends it before the shown place is
        // recorded in the history.
        const CValueScope updating(m_history.m_isUpdating, true);
        UpdateAllViews(sender, hint, object);
    }
    m_history.RecordHistoryPosition(g_engineHost.getShownPlace(*this));
}

BOOL CRegistersDocument::ActivateRegisterView(int registerNo) {
    return registerNo >= 0 && registerNo < GetRegisterCount() && g_engineHost.activateRegisterView(*this, registerNo);
}

int CRegistersDocument::GetActiveRegisterIndex() const { return g_engineHost.getShownPlace(*this).registerNo; }

void CRegistersDocument::ClearHistoryFields() {
    if (!AskYesNoDefaultNo(nullptr, 0,
                           "This will clear the history field for every record in the database.\n\n"
                           "Are you sure you want to continue?"))
        return;
    {
        // The block makes the lock and the progress window go before the views are updated.
        const auto progress = g_engineHost.showProgress({.message = "Clearing History Fields...", .canCancel = true});
        progress->Start(0, GetRecordCount());
        const CViewRedrawLock lock(this);
        // After a cancel the remaining registers are left out, but fields already cleared stay
        // cleared.
        for (CRegister *reg : m_registers)
            if (!reg->ClearHistoryField(*progress))
                break;
    }
    UpdateAllViewsAndHistory();
}
