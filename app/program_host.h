#pragma once

#include "platform/window/desktop/desktop.h"
#include "recordui/window/record_windows_host.h"

// The engine's window on the program.
class CProgramHost : public CRecordWindowsHost {
public:
    void BeginWaitCursor() override;
    void EndWaitCursor() override;
    std::unique_ptr<CProgress> ShowProgress(const CProgressOptions &options) override;
    bool IsPromptSwitchedOff(const char *promptKey) override;
    void ShowReport(const CString &caption, const CStringArray &lines) override;

    CRecordHistoryElement GetShownPlace(const CRegistersDocument &document) override;
    BOOL ShowPlace(CRegistersDocument &document, const CRecordHistoryElement &place) override;
    BOOL ActivateRegisterView(CRegistersDocument &document, int registerNo) override;
    void RedrawShownList(CRegistersDocument &document) override;

    void OpenWebLink(const CRecord &contact, const CString &address) override;
    void OpenMailLink(const CRecord &contact, const CString &address) override;
    BOOL CheckPrinterConfig(CString &configText) override;
    BOOL IsResettingPrinters() override;

private:
    std::vector<std::unique_ptr<CWaitCursor>> m_waitCursors;
};
