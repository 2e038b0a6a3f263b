/*
 * Runs the record windows for adding and editing, each inside one document transaction. Both
 * functions refuse when a transaction is already open, work on a record made or opened for
 * editing, and let the result of the modal window decide between commit and rollback. The caller
 * receives a redraw lock that outlives the call.
 */
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "db/view_redraw_lock.h"
#include "platform/data/system/system.h"

BOOL CRegister::AddRecord(const CAddOptions &options, CLock &lock, int *recordNo) {
    // Set at once, so that every early return leaves kNoRecord; the real number follows after a
    // commit.
    if (recordNo)
        *recordNo = kNoRecord;
    if (m_document.IsTransactionOpen())
        return FALSE;
    CTransaction transaction(m_document);
    CString error;
    BOOL isStored = FALSE;
    int newNumber = kNoRecord;
    if (CRecord *record = CreateRecord(options.basedOn, options.values, options.valueFlags, &error)) {
        newNumber = record->GetRecordNo();
        CString caption = CapitaliseName("New " + m_schema.m_singular); // but names stay as they were typed
        if (options.basedOn)
            caption += " (based on " + options.basedOn->GetTitle() + ")";
        if (const auto window =
                g_engineHost.createRecordWindow(*record, {TRUE, options.windowFlags, caption, options.parent}))
            isStored = window->RunModal();
        // Taken after the window has closed; a lock that the caller already holds is kept.
        if (!lock)
            lock = std::make_unique<CViewRedrawLock>(&m_document);
        // The record must be finished while the transaction is still open. If no window could be
        // made, isStored is FALSE and the new record is rolled back.
        EndNewRecord(*record, isStored);
    } else {
        WarningBox(nullptr, 0, "%s", error.GetString());
    }
    transaction.End(isStored);
    if (isStored && recordNo)
        *recordNo = newNumber;
    return isStored;
}

BOOL CRegister::ShowRecordDetails(int recordNo, int windowFlags, CWnd *parent, CLock &lock,
                                  const CString &captionAddition) {
    if (m_transaction.IsRecordOpen(recordNo)) {
        InfoBox(nullptr, 0, "The details of %s are already open.", GetRecordTitle(recordNo).GetString());
        return FALSE;
    }
    if (m_document.IsTransactionOpen())
        return FALSE;
    CTransaction transaction(m_document);
    CRecord &copy = *BeginEdit(recordNo);
    CString caption = CapitaliseName(m_schema.m_singular + " Details");
    AppendWithSeparator(caption, captionAddition, " - ");
    BOOL isConfirmed = FALSE, hasChanged = FALSE;
    if (const auto window = g_engineHost.createRecordWindow(copy, {FALSE, windowFlags, caption, parent})) {
        isConfirmed = window->RunModal();
        // Confirming without a change counts as no change of this record.
        hasChanged = isConfirmed && window->HasChanged();
    } else {
        System().beep();
    }
    lock = std::make_unique<CViewRedrawLock>(&m_document);
    // Comes before the pending changes are counted, so that this record's own change is included
    // in the decision below.
    EndEdit(copy, hasChanged);
    // The window may have changed linked records too; after Cancel they are as they were.
    const BOOL isCommitted = isConfirmed && m_document.GetPendingChangeCount() > 0;
    transaction.End(isCommitted);
    return isCommitted;
}
