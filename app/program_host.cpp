/*
 * Connects the lower layers of the program to its windows. Those layers call through host
 * variables for messages, configuration items, text samples, the engine, the form view and the
 * main document, and the constructor of CProgramHost supplies the functions for them. The
 * functions look up the main window, document or list view at the time of the call, so they follow
 * whatever is open then. Several return a neutral answer or do nothing when there is no such
 * window.
 */
#include "app/program_host.h"

#include "app/app_command_line.h"
#include "app/config_data/config_data.h"
#include "app/config_item_tables.h"
#include "app/contact_links.h"
#include "app/keldo_app.h"
#include "app/main_frame.h"
#include "app/splash/logo_message_wnd.h"
#include "core/program/commands.h"
#include "db/registers_document.h"
#include "formview/printing/printer_device.h"
#include "formview/reports/message_report_dlg.h"
#include "formview/reports/text_message_dlg.h"
#include "pictures/picture.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/desktop/desktop.h"
#include "recordui/list/record_list_view.h"
#include "recordui/list/update_hint.h"
#include "recordui/window/record_windows_host.h"
#include "text/details/details_options.h"
#include "text/styles/style_sample.h"
#include "ui/controls/choices/choice_dlg.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/messages/progress_wnd.h"
#include "ui/framework/views/pane_wnd.h"

namespace {

constexpr UINT kNewDatabaseDialog = 410;

// Gives the engine's progress interface a window: each call is passed on to m_window, which is a
// member and so lasts as long as this object.
class CShownProgress : public CProgress {
public:
    explicit CShownProgress(const CEngineHost::CProgressOptions &options) {
        UINT flags = CProgressWnd::kBar;
        if (options.canCancel)
            flags |= CProgressWnd::kButton;
        m_window.m_messageWidth = CLogoMessageWnd::ComputeWidth();
        m_window.m_destroyLink.Register(); // a question about the database takes its place
        if (options.icon == CEngineHost::kWaitingIcon ||
            options.icon == CEngineHost::kProgramIcon) // not of a file's bytes
            AddDefaultPicture(m_window.m_background);
        // Shown last, after width, link and background picture have been set.
        m_window.Show(nullptr, options.icon, options.caption, options.message, flags);
    }
    // The text goes in as an argument of \"%s\", so a percent sign in it, as in \"50% done\", is
    // not read as a format.
    void SetMessage(const CString &text) override { m_window.SetMessage("%s", text.GetString()); }
    void SetRange(int position, int total) override { m_window.SetRangeAndPos(position, total); }
    void SetPosition(int position) override { m_window.SetPos(position); }
    bool IsCancelled() const override { return m_window.IsCancelled(); }
    void ForbidCancel() override { m_window.RemoveButton(); }

private:
    CProgressWnd m_window;
};

void PrintMessage(const CString &title, const CString &text, CWnd *parent) {
    PrintInfo(checked_cast<CKeldoApp &>(*AfxGetApp()).GetMainDocument(), title, text, parent);
}

// --- Of the engine

void ShowReport(const CString &caption, const CStringArray &lines) {
    // Needs at least one open document, since the report is attached to the first.
    ShowErrorWarningReport(CRegistersDocument::GetOpenDocuments().front(), caption, lines,
                           kReportNeverAsks | kTallReport);
}

// Without a list view for the document the answer is a default-made place.
CRecordHistoryElement GetShownPlace(const CRegistersDocument &document) {
    const CRecordListView *view = CRecordListView::Find(document);
    return view ? view->GetShownPlace() : CRecordHistoryElement();
}

// Works only within the register that the list is showing: a place in another one gives FALSE and
// the list is not switched.
BOOL ShowPlace(CRegistersDocument &document, const CRecordHistoryElement &place) {
    CRecordListView *view = CRecordListView::Find(document);
    return view && view->GetRegister().GetId() == place.registerNo &&
           view->GoToRecord(&place.indexName, place.recordNo);
}

BOOL ActivateRegisterView(CRegistersDocument &document, int registerNo) {
    CRecordListView *view = CRecordListView::Find(document);
    // Stays null if there is no view, if it shows another register or if its parent is not a
    // CPaneWnd; each of these ends in FALSE.
    auto *panes =
        view && view->GetRegister().GetId() == registerNo ? DynamicDownCast<CPaneWnd>(view->GetParent()) : nullptr;
    if (!panes)
        return FALSE;
    const int pane = panes->FindPane(view);
    // An active pane counts as success straight away, without the full update and change of focus
    // below.
    if (pane == panes->GetActivePane())
        return TRUE;
    if (!panes->ActivatePane(pane))
        return FALSE;
    // Updated only after the pane has been activated, and the focus goes to the list once its
    // contents are current.
    view->OnUpdate(nullptr, kEverythingChanged, nullptr);
    view->FocusList();
    return TRUE;
}

void RedrawShownList(CRegistersDocument &document) {
    if (CRecordListView *view = CRecordListView::Find(document))
        view->RedrawList();
}

CEngineHost MakeEngineHost() {
    // Starts from the entries for the record windows, so whatever is not replaced below stays as
    // they set it.
    CEngineHost host = MakeRecordWindowsHost();
    // The caller holds the wait cursor through a shared pointer, and it ends when the last holder
    // lets go.
    host.showWaitCursor = [] { return std::make_shared<CWaitCursor>(); };
    host.showProgress = [](const auto &options) { return std::make_unique<CShownProgress>(options); };
    // CheckMessagePrompt answers the opposite question, hence the negation.
    host.isPromptSwitchedOff = [](const char *promptKey) { return !CheckMessagePrompt(promptKey); };
    host.showReport = ShowReport;
    host.getShownPlace = GetShownPlace;
    host.showPlace = ShowPlace;
    host.activateRegisterView = ActivateRegisterView;
    host.redrawShownList = RedrawShownList;
    host.openWebLink = [](auto &contact, auto &address) { OpenContactLink(EContactLink::web, contact, address); };
    host.openMailLink = [](auto &contact, auto &address) { OpenContactLink(EContactLink::mail, contact, address); };
    host.checkPrinterConfig = CheckPrinterConfig;
    // Read at each call rather than now, so the host need not be made after the command line is
    // parsed.
    host.isResettingPrinters = [] { return g_commandLine.m_resetPrinters; };
    return host;
}

// --- Of the forms on the screen

CMainFrame *FindMainFrame() { return DynamicDownCast<CMainFrame>(AfxGetMainWnd()); }

// Without a main frame there is no queue, and the message is dropped.
void QueueMessage(const CString &promptKey, const CString &text) {
    if (CMainFrame *frame = FindMainFrame())
        frame->QueueFrameMessage(promptKey, text);
}

int TrackDropDownMenu(CIconPopupMenu &menu) { return FindMainFrame() ? FindMainFrame()->TrackDropDownMenu(menu) : -1; }

// Wraps one form in a temporary document and saves that under the path. The form must be in its
// register and the flags set before saving; the document ends with this function.
void SaveAsDatabase(const CFormViewHost::CExportedForm &form, const CString &path) {
    constexpr DWORD kHoldsOneForm = 2;
    CMainDoc document;
    document.SetSmallMemoryLimits(TRUE);
    document.m_flags |= kHoldsOneForm | kMergeSource;
    document.GetRegister(form.registerNo).m_forms.SetItem(form.name, form.text, form.picture);
    document.OnSaveDocument(path);
}

// --- Of the document

int AskForSampleData() {
    CWnd *frame = AfxGetMainWnd();
    CChoiceDlg dialog(kNewDatabaseDialog, frame);
    // The first choice means yes and any other no. Cancel is passed on only while the main window
    // is visible; otherwise it counts as no.
    if (dialog.DoModal() == IDOK)
        return dialog.m_selectedChoice == 0 ? IDYES : IDNO;
    return frame && frame->IsWindowVisible() ? IDCANCEL : IDNO; // at the start there is no other to go on with
}

void ShowAnimalList() {
    // Posted, so the caller carries on before the list is shown.
    if (CWnd *window = AfxGetMainWnd())
        window->PostMessage(WM_COMMAND, command::ShowAnimalList);
}

void FollowWords() {
    // Done even without a main frame, as these labels do not depend on one.
    RelabelDetailsOptions();
    if (CMainFrame *frame = FindMainFrame())
        frame->FollowWords();
}

} // namespace

// Auto save is sent and has finished when the call returns, whereas closing is posted and waits
// for the message loop, so the code that asked for it can return first.
CProgramHost::CProgramHost()
    : m_messages(g_messageHost, {.show = ShowMessageBox, .print = PrintMessage}),
      m_configItems(g_configItemHost, MakeConfigItemHost()), m_textSamples(g_textSampleHost, {DrawStyleSample}),
      m_engine(g_engineHost, MakeEngineHost()),
      m_formView(g_formViewHost, {QueueMessage, TrackDropDownMenu, SaveAsDatabase}),
      m_mainDoc(g_mainDocHost,
                {
                    .wantsSampleData = AskForSampleData,
                    .showAnimalList = ShowAnimalList,
                    .isSplashVisible = IsSplashVisible,
                    .sendAutoSave = [](auto &&...) { AfxGetMainWnd()->SendMessage(WM_COMMAND, command::AutoSave); },
                    .followWords = FollowWords,
                    .closeProgram = [] { AfxGetMainWnd()->PostMessage(WM_CLOSE); },
                }) {}
