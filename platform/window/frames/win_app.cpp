#include "platform/window/frames/win_app.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "platform/window/frames/frame_wnd.h"

const CRuntimeClass CWinApp::kClass{"CWinApp", &CWinThread::kClass};
const CMessageMap CWinApp::messageMap{
    &CWinThread::messageMap,
    {
        on::Command<&CWinApp::OnFileNew>(ID_FILE_NEW),
        on::Command<&CWinApp::OnFileOpen>(ID_FILE_OPEN),
        on::CommandRange<&CWinApp::OnOpenRecentFile>(ID_FILE_MRU_FIRST, ID_FILE_MRU_LAST),
        on::Update<&CWinApp::OnUpdateRecentFileMenu>(ID_FILE_MRU_FIRST),
        on::Command<&CWinApp::OnAppExit>(ID_APP_EXIT),
        on::Command<&CWinApp::OnHelp>(ID_HELP),
        on::Command<&CWinApp::OnHelpFinder>(ID_HELP_FINDER),
        on::Command<&CWinApp::OnHelpFinder>(ID_DEFAULT_HELP),
    }};

CWinApp *AfxGetApp() { return DynamicDownCast<CWinApp>(AfxGetThread()); }

int AfxMessageBox(const CString &text, UINT type, UINT helpId) {
    CWinApp *application = AfxGetApp();
    return application ? application->DoMessageBox(text, type, helpId) : System().messageBox(text, {}, type);
}

static int AskSaveChanges(CDocument &document) {
    CString question;
    question.FormatMessage(kSaveChangesText, {document.GetTitle()});
    return AfxMessageBox(question, MB_YESNOCANCEL | MB_ICONEXCLAMATION);
}

static void UpdateFrameTitle() {
    if (auto *frame = DynamicDownCast<CFrameWnd>(AfxGetMainWnd()))
        frame->UpdateTitle();
}

CWinApp::CWinApp()
    : m_documentHost(g_documentHost,
                     {
                         .askSaveChanges = AskSaveChanges,
                         .promptFileName = [this](CString &path, UINT titleId,
                                                  bool open) { return DoPromptFileName(path, titleId, open); },
                         .reportError = [](const CString &text) { AfxMessageBox(text, MB_OK | MB_ICONEXCLAMATION); },
                         .titleChanged = UpdateFrameTitle,
                         .addToRecentFiles = [this](const CString &path) { m_recentFiles.Add(path); },
                     }) {}

int CWinApp::Start(int argc, char **argv) {
    for (int i = 1; i < argc; ++i)
        m_arguments.push_back(PathFromDisk(argv[i]));
    if (InitInstance())
        Run();
    else if (m_pMainWnd)
        m_pMainWnd->DestroyWindow();
    return ExitInstance();
}

int CWinApp::ExitInstance() {
    m_recentFiles.Save();
    return CSettingsStore::Get().Save() ? 0 : 1;
}

BOOL CWinApp::ProcessShellCommand(const CCommandLineInfo &info) {
    if (info.m_nShellCommand == CCommandLineInfo::fileNothing)
        return TRUE;
    const BOOL open = info.m_nShellCommand == CCommandLineInfo::fileOpen;
    return m_template && m_template->OpenDocumentFile(open ? info.m_strFileName : CString());
}

void CWinApp::ReportException(const CException &exception) {
    DoMessageBox(exception.GetErrorMessage(), MB_ICONHAND, 0);
}

int CWinApp::DoMessageBox(const CString &text, UINT type, UINT) {
    EnableModeless(FALSE);
    const int answer = System().messageBox(text, m_appName, type);
    EnableModeless(TRUE);
    return answer;
}

void CWinApp::EnableModeless(BOOL enable) {
    auto *frame = DynamicDownCast<CFrameWnd>(m_pMainWnd);
    if (!frame)
        return;
    if (enable)
        frame->EndModalState();
    else
        frame->BeginModalState();
}

BOOL CWinApp::DoPromptFileName(CString &path, UINT titleId, BOOL open) {
    const CString extension = m_template ? m_template->GetLine(CSingleDocTemplate::extension).Mid(1) : CString();
    CFileDialog dialog(open, extension, path, open ? OFN_FILEMUSTEXIST : OFN_OVERWRITEPROMPT);
    dialog.m_title.LoadString(titleId);
    if (m_template)
        dialog.m_filters = {{m_template->GetLine(CSingleDocTemplate::filterName), "*." + extension}};
    if (dialog.DoModal() != IDOK)
        return FALSE;
    path = dialog.GetPathName();
    return TRUE;
}

void CWinApp::WinHelp(std::uintptr_t, UINT, const char *) {}

void CWinApp::OnFileNew() {
    if (m_template)
        m_template->OpenDocumentFile({});
}

void CWinApp::OnFileOpen() {
    CString path;
    if (m_template && DoPromptFileName(path, 0, TRUE))
        m_template->OpenDocumentFile(path);
}

void CWinApp::OnOpenRecentFile(UINT id) {
    const int index = int(id - ID_FILE_MRU_FIRST);
    if (m_template && index < m_recentFiles.GetCount())
        m_template->OpenDocumentFile(CString(m_recentFiles[index]));
}

void CWinApp::OnUpdateRecentFileMenu(CCmdUI *ui) { m_recentFiles.UpdateMenu(*ui); }

void CWinApp::OnAppExit() {
    if (m_pMainWnd)
        m_pMainWnd->PostMessage(WM_CLOSE);
}

void CWinApp::OnHelp() {
    CWnd *const first[] = {CWnd::GetCapture(), CWnd::GetFocus(), GetModalOwner()};
    for (CWnd *window : first)
        for (; window; window = window->GetParent())
            if (window->SendMessage(WM_COMMANDHELP))
                return;
    OnHelpFinder();
}

void CWinApp::OnHelpFinder() { WinHelp(0, HELP_FINDER); }
