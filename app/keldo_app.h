#pragma once

#include "app/program_host.h"
#include "platform/window/desktop/first_instance.h"
#include "platform/window/frames/win_app.h"

class CMainDoc;

// The program: from an empty process to a herd on the screen, and back.
class CKeldoApp : public CWinApp {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL InitInstance() override;
    int Run() override;
    int ExitInstance() override;
    BOOL PreTranslateMessage(MSG *message) override;
    BOOL IsIdleMessage(const MSG &message) override;
    BOOL OnIdle(int count) override;
    int DoMessageBox(const CString &text, UINT type, UINT helpId) override;
    BOOL DoPromptFileName(CString &path, UINT titleId, BOOL open) override;
    void WinHelp(std::uintptr_t data, UINT command = HELP_CONTEXT, const char *window = nullptr) override;

    CMainDoc *GetMainDocument() const;
    // Asked before the open database is closed for it; what is wrong is told.
    static bool CanBeOpened(const CString &path);

private:
    void SetWords();
    void LoadSettings();
    BOOL CheckScreen();
    void RunInstallation();
    BOOL OpenFirstDatabase();
    void Welcome();
    void OnOtherInstance(const CString &path);
    void OpenWhenIdle(const CString &path);
    bool MayOpenDatabase();
    void DoWhatWaits();
    void SaveSettings();
    void OnTestCommand() {}

    CProgramHost m_host;
    CFirstInstance m_instance;
    CString m_pathToOpen;
    bool m_isAskedToEnd = false;
    bool m_hasToldOfSettings = false;
    std::int64_t m_settingsTime = 0; // when they are saved next
    int m_exitCode = 0;
};
