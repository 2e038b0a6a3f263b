/*
 * Runs an import from a file or the clipboard out of one dialog. OnOK saves the options and calls
 * Import, which opens a reader and goes through its passes under a redraw lock and in one bulk
 * transaction. Each pass is reviewed and then does its deferred jobs, and its results are added to
 * one COutcome. That outcome decides between commit and rollback, which messages follow, and
 * whether the dialog closes.
 */
#include "exchange/import/driver/import_file_dlg.h"

#include "core/program/messages.h"
#include "core/terms/import_lookup.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/progress_loan.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "db/view_redraw_lock.h"
#include "exchange/refresh_timer.h"
#include "pictures/picture.h"
#include "platform/data/base/scopes.h"
#include "platform/window/desktop/on_screen.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/messages/progress_wnd.h"
#include "ui/framework/windows/window_functions.h"

namespace {

enum : int { kClipboardRadio = 39784, kPathEdit, kFileRadio, kAutomaticRadio = 40440, kOptionsButton = 40447 };

// A message over the importer while it waits; without a message only the cursor tells. The bar needs steps.
class CWaiting : public CProgress {
public:
    CWaiting(CWnd *owner, const char *heading, const CString &message, int steps) {
        // No window is made then, which is why SetPosition asks for its handle first.
        if (message.IsEmpty())
            return;
        AddDefaultPicture(m_window.m_background);
        m_window.m_destroyLink.Register();
        // The brackets make a CString of the last two parts first, as two plain character pointers
        // can't be added.
        m_window.Show(owner, CEngineHost::kWaitingIcon, {}, heading + ("...\n\n" + message),
                      CProgressWnd::kIcon | (steps > 0 ? UINT(CProgressWnd::kBar) : 0));
        m_window.SetRangeAndPos(0, steps);
        PutOnScreen(m_window); // cancelling handles no messages
    }

    void SetPosition(int position) override {
        if (m_window.m_hWnd && m_timer.IsDue())
            m_window.SetPos(position);
    }

private:
    CWaitCursor m_cursor;
    CProgressWnd m_window;
    CRefreshTimer m_timer;
};

const char *GetAdvice(int changes) {
    // The limits themselves belong to the lower step: 250 changes give no advice and so no window,
    // 251 "a few seconds", 2000 still the same, 2001 "a few minutes".
    return changes > 20'000
               ? "As you have imported a very large amount of data, this step may take many minutes. Please be patient."
           : changes > 2000 ? "As you have imported a lot of data, this step may take a few minutes. Please be patient."
           : changes > 250  ? "This step may take a few seconds."
                            : "";
}

// Without a foreign word there is nothing to ask, and the answer is yes. Otherwise No is the
// default button.
BOOL ConfirmLetters(const CString &foreignWord) {
    return foreignWord.IsEmpty() ||
           AskYesNoDefaultNo(nullptr, 0,
                             "This text has letters that ~AppName~ can't keep, as in '%s'. They would be replaced or "
                             "left out, and two names could become the same.\n\nDo you want to import it all the same?",
                             foreignWord.GetString());
}

} // namespace

const CMessageMap CImportFileDlg::messageMap{&CMyDialog::messageMap,
                                             {
                                                 on::Command<&CImportFileDlg::OnOptions>(kOptionsButton),
                                             }};

CImportFileDlg::CImportFileDlg(CRegistersDocument &document, UINT templateId, int registerNo, CStoredOptions stored,
                               CWnd *parent)
    : CMyDialog(templateId, parent), m_document(document), m_register(document.GetRegister(registerNo)),
      m_stored(std::move(stored)) {
    document.ActivateRegisterView(registerNo);
}

int CImportFileDlg::DoModal() {
    ErrorBox("ImportLegalWarning", 0,
             "Please make sure that you may use the data you are about to import. Other people's records can be "
             "protected by copyright and by data protection law.");
    return CMyDialog::DoModal();
}

BOOL CImportFileDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    UpdateControlStates();
    GotoDlgCtrl(GetDlgItem(GetOptions().m_fromClipboard ? kClipboardRadio : kPathEdit));
    // FALSE keeps Windows from moving the focus, which has just been set, to the first control.
    return FALSE;
}

void CImportFileDlg::DoDataExchange(CDataExchange *exchange) {
    CImportOptions &options = GetOptions();
    CMyDialog::DoDataExchange(exchange);
    // A template may do without the choice of source; the import is then from a file, whatever the
    // stored options say.
    if (GetDlgItem(kClipboardRadio))
        DDX_RadioBool(exchange, kClipboardRadio, options.m_fromClipboard);
    else
        options.m_fromClipboard = FALSE;
    DDX_FileEditCreate(exchange, kPathEdit, m_fileButton, "This is the file that is to be imported.", m_fileKinds,
                       {.title = "Import File", .okText = "Select"});
    // The path is checked only if it will be used: with the clipboard chosen it may be empty or
    // name a file that is gone.
    DDX_Path(exchange, kPathEdit, options.m_path, kAnyFile, {},
             options.m_fromClipboard ? 0 : kMustBeGiven | kMustExist | kIsFile);
    DDX_RadioBool(exchange, kAutomaticRadio, m_manner.isAutomatic);
}

void CImportFileDlg::UpdateControlStates() {
    CMyDialog::UpdateControlStates();
    const BOOL isFile = !GetDlgItem(kFileRadio) || IsDlgButtonChecked(kFileRadio);
    EnableDlgItemOf(this, kPathEdit, isFile);
    m_fileButton.EnableWindow(isFile);
}

void CImportFileDlg::OnOK() {
    // Messages may still be handled during an import, and a second one must not start inside the
    // first. OnCancel refuses for the same time, as Import still uses the dialog.
    if (m_isImporting || !UpdateData(TRUE))
        return;
    SaveOptions();
    SetDlgItemText(IDCANCEL, "&Close");
    if (Import())
        EndDialog(IDOK);
}

void CImportFileDlg::OnCancel() {
    if (!m_isImporting)
        CMyDialog::OnCancel();
}

// --- The import

BOOL CImportFileDlg::Import() {
    const CValueScope importing(m_isImporting, true);
    const CAtScopeEnd forgetTables([] { ClearImportLookupTables(); }); // the user may mend them before he tries again
    // The order of these objects matters when Import is left early: they go in reverse, so the
    // transaction is rolled back while the lists still draw nothing, and the redraw then shows the
    // restored records.
    std::optional<CViewRedrawLock> lock(std::in_place, &m_document);
    CTransaction transaction(m_document, CTransaction::Bulk);

    std::unique_ptr<CImportReader> reader = CreateReader();
    // The wait cursor lives only until the source has been opened, so it is gone before a warning
    // appears.
    if (const CString error = (CWaitCursor(), reader->OpenSource()); !error.IsEmpty()) {
        // Ended before the message, so that no transaction stays open while the user reads it.
        transaction.RollBack();
        WarningBox(nullptr, 0, "%s", error.GetString());
        return FALSE;
    }
    if (!ConfirmLetters(reader->GetForeignWord())) {
        transaction.RollBack();
        return FALSE;
    }
    const COutcome outcome = RunPasses(*reader);
    reader.reset();

    // Both are needed: a pass that was broken off may have made changes too, and those must be
    // rolled back.
    EndTransaction(transaction, outcome.isCompleted && outcome.hasChanges);
    if (outcome.isCompleted && !outcome.hasChanges)
        TellWhyNothingChanged(outcome);
    if (outcome.isCompleted && m_manner.showsFinalStatistics && outcome.updated + outcome.added > 0)
        InfoBox("FinalImportStats", 0, "%d record(s) were updated, %d record(s) were added", outcome.updated,
                outcome.added);
    // This holds for a cancelled import as well, since its changes have just been taken back.
    if (outcome.hasChanges)
        m_document.UpdateAllViewsAndHistory();
    // Released before the notes are shown, so that the list behind them is drawn again.
    lock.reset();
    if (outcome.isCompleted)
        outcome.notes.Show(m_document, this);
    // FALSE keeps the dialog open for another try, also after a completed import that changed
    // nothing.
    return outcome.isCompleted && outcome.hasChanges;
}

// The cases go from the most basic cause on. The text for automatic mode says that all records are
// in the database already, so it is not used when the notes tell of something left out.
void CImportFileDlg::TellWhyNothingChanged(const COutcome &outcome) const {
    if (!outcome.hasValues)
        WarningBox("EmptyImportError", 0, "The imported data appears to be empty or is not in the expected format.");
    else if (m_manner.isAutomatic && !outcome.notes.HasLeftOut())
        InfoBox(nullptr, 0,
                "Nothing had to be changed: all of these records are in the database already.\n\nAutomatic mode fills "
                "their empty fields only. To replace other values, choose manual mode.");
    else
        InfoBox(nullptr, 0, "No record has been added or changed.");
}

CImportFileDlg::COutcome CImportFileDlg::RunPasses(CImportReader &reader) {
    COutcome outcome;
    CPeopleFinder people(m_document.GetRegister(kContactRegister), GetOptions());
    // After a pass that was broken off the reader is not asked for another.
    for (int pass = 0; outcome.isCompleted && reader.NextPass(pass); ++pass) {
        CImportReviewDlg review(this, m_document, reader, GetOptions(), m_manner, outcome.notes, people);
        // The deferred jobs run only after a review that went through; if either fails, the import
        // counts as not completed. The totals below are added in both cases.
        outcome.isCompleted = review.Review() && RunDeferredJobs(review);
        outcome.notes.Keep("", "");
        outcome.hasChanges |= review.HasChanges();
        outcome.hasValues |= review.HasSeenValues();
        outcome.updated += review.GetUpdatedTotal();
        outcome.added += review.GetAddedTotal();
    }
    return outcome;
}

BOOL CImportFileDlg::RunDeferredJobs(CImportPass &pass) {
    constexpr int kNoticeableJobs = 500;
    const int count = pass.GetPendingJobCount();
    // Up to 500 jobs show just the wait cursor; from 501 on there is a window whose bar counts the
    // jobs.
    CWaiting waiting(this, "Linking", count > kNoticeableJobs ? "Please wait" : "", count);
    return pass.RunDeferredJobs([&](int done) { waiting.SetPosition(done); });
}

// Ends the transaction either way, with a notice suited to the number of pending changes. That
// number must be read before End, while the changes are still pending.
void CImportFileDlg::EndTransaction(CTransaction &transaction, bool commit) {
    GotoDlgCtrl(GetDlgItem(IDCANCEL));
    // Paints the dialog now, as the work that follows may keep it from handling its messages for
    // long.
    UpdateWindow();
    // A rollback gets 0 steps and therefore no bar.
    CWaiting waiting(this, commit ? "Building record indexes" : "Cancelling operation",
                     GetAdvice(m_document.GetPendingChangeCount()), commit ? GetCommitSteps(m_document) : 0);
    // Declared after the window, so the loan ends before the window it refers to is destroyed.
    const CProgressLoan loan(waiting);
    transaction.End(commit, true);
}
