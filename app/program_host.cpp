#include "app/program_host.h"

#include "app/app_command_line.h"
#include "app/contact_links.h"
#include "app/splash/logo_message_wnd.h"
#include "db/registers_document.h"
#include "formview/printing/printer_device.h"
#include "formview/reports/message_report_dlg.h"
#include "pictures/picture.h"
#include "platform/window/frames/win_app.h"
#include "recordui/list/record_list_view.h"
#include "recordui/list/update_hint.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/messages/progress_wnd.h"
#include "ui/framework/views/pane_wnd.h"

namespace {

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
        m_window.Show(nullptr, options.icon, options.caption, options.message, flags);
    }
    void SetMessage(const CString &text) override { m_window.SetMessage("%s", text.GetString()); }
    void SetRange(int position, int total) override { m_window.SetRangeAndPos(position, total); }
    void SetPosition(int position) override { m_window.SetPos(position); }
    bool IsCancelled() const override { return m_window.IsCancelled(); }
    void ForbidCancel() override { m_window.RemoveButton(); }

private:
    CProgressWnd m_window;
};

} // namespace

void CProgramHost::BeginWaitCursor() { m_waitCursors.push_back(std::make_unique<CWaitCursor>()); }
void CProgramHost::EndWaitCursor() { m_waitCursors.pop_back(); }

std::unique_ptr<CProgress> CProgramHost::ShowProgress(const CProgressOptions &options) {
    return std::make_unique<CShownProgress>(options);
}

bool CProgramHost::IsPromptSwitchedOff(const char *promptKey) { return !CheckMessagePrompt(promptKey); }

void CProgramHost::ShowReport(const CString &caption, const CStringArray &lines) {
    ShowErrorWarningReport(CRegistersDocument::GetOpenDocuments().front(), caption, lines,
                           kReportNeverAsks | kTallReport);
}

CRecordHistoryElement CProgramHost::GetShownPlace(const CRegistersDocument &document) {
    const CRecordListView *view = CRecordListView::Find(document);
    return view ? view->GetShownPlace() : CRecordHistoryElement();
}

BOOL CProgramHost::ShowPlace(CRegistersDocument &document, const CRecordHistoryElement &place) {
    CRecordListView *view = CRecordListView::Find(document);
    return view && view->GetRegister().GetId() == place.registerNo &&
           view->GoToRecord(&place.indexName, place.recordNo);
}

BOOL CProgramHost::ActivateRegisterView(CRegistersDocument &document, int registerNo) {
    CRecordListView *view = CRecordListView::Find(document);
    auto *panes =
        view && view->GetRegister().GetId() == registerNo ? DynamicDownCast<CPaneWnd>(view->GetParent()) : nullptr;
    if (!panes)
        return FALSE;
    const int pane = panes->FindPane(view);
    if (pane == panes->GetActivePane())
        return TRUE;
    if (!panes->ActivatePane(pane))
        return FALSE;
    view->OnUpdate(nullptr, kEverythingChanged, nullptr);
    view->FocusList();
    return TRUE;
}

void CProgramHost::RedrawShownList(CRegistersDocument &document) {
    if (CRecordListView *view = CRecordListView::Find(document))
        view->RedrawList();
}

void CProgramHost::OpenWebLink(const CRecord &contact, const CString &address) {
    OpenContactLink(EContactLink::web, contact, address);
}

void CProgramHost::OpenMailLink(const CRecord &contact, const CString &address) {
    OpenContactLink(EContactLink::mail, contact, address);
}

BOOL CProgramHost::CheckPrinterConfig(CString &configText) { return ::CheckPrinterConfig(configText); }
BOOL CProgramHost::IsResettingPrinters() { return g_commandLine.m_resetPrinters; }
