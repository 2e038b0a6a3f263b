#pragma once

#include "platform/data/base/scopes.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/desktop/command_line.h"
#include "platform/window/frames/doc_template.h"
#include "platform/window/frames/recent_files.h"

enum : UINT { // commands that the layer handles
    ID_FILE_NEW = 57600,
    ID_FILE_OPEN = 57601,
    ID_FILE_SAVE = 57603,
    ID_FILE_SAVE_AS = 57604,
    ID_FILE_MRU_FIRST = 57616,
    ID_FILE_MRU_LAST = 57631,
    ID_APP_EXIT = 57665,
    ID_HELP_FINDER = 57667,
    ID_HELP = 57670,
    ID_DEFAULT_HELP = 57671,
};
enum : UINT { HELP_CONTEXT = 1, HELP_FINDER = 0xB };

// The application object: start, loop and end, the document, and the messages and questions that no window asks.
class CWinApp : public CWinThread {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CWinApp();

    // Runs the program; its exit code.
    int Start(int argc, char **argv);
    virtual BOOL InitInstance() { return TRUE; } // FALSE ends the program, by way of ExitInstance
    virtual int ExitInstance();

    const CString &GetAppName() const { return m_appName; }
    void SetAppName(const CString &name) { m_appName = name; }
    const std::vector<CString> &GetArguments() const { return m_arguments; }

    void SetDocTemplate(std::unique_ptr<CSingleDocTemplate> docTemplate) { m_template = std::move(docTemplate); }
    CSingleDocTemplate *GetDocTemplate() const { return m_template.get(); }
    BOOL ProcessShellCommand(const CCommandLineInfo &info);
    CRecentFiles &GetRecentFiles() { return m_recentFiles; }

    void ReportException(const CException &exception) override;
    virtual int DoMessageBox(const CString &text, UINT type, UINT helpId);
    virtual BOOL DoPromptFileName(CString &path, UINT titleId, BOOL open);
    virtual void WinHelp(std::uintptr_t data, UINT command = HELP_CONTEXT, const char *window = nullptr);
    void EnableModeless(BOOL enable); // the program's other windows, while a message is up

    void OnFileNew();
    void OnFileOpen();
    void OnOpenRecentFile(UINT id);
    void OnUpdateRecentFileMenu(CCmdUI *ui);
    void OnAppExit();
    void OnHelp(); // asks the windows that the user works in, from the inside out
    void OnHelpFinder();

private:
    CString m_appName;
    std::vector<CString> m_arguments;
    std::unique_ptr<CSingleDocTemplate> m_template;
    CRecentFiles m_recentFiles;
    const CValueScope<CDocumentHost> m_documentHost;
};

CWinApp *AfxGetApp();
int AfxMessageBox(const CString &text, UINT type = 0, UINT helpId = 0);
