#pragma once

#include "db/engine_host.h"
#include "platform/window/desktop/desktop.h"

// The engine's window on the program. Record windows, pickers and questions about records answer "cancelled" until
// their windows exist.
class CProgramHost : public CEngineHost {
public:
    void BeginWaitCursor() override;
    void EndWaitCursor() override;
    std::unique_ptr<CProgress> ShowProgress(const CProgressOptions &options) override;
    void ShowReport(const CString &caption, const CStringArray &lines) override;

    CRecordHistoryElement GetShownPlace(const CRegistersDocument &document) override;
    BOOL ShowPlace(CRegistersDocument &document, const CRecordHistoryElement &place) override;
    BOOL ActivateRegisterView(CRegistersDocument &document, int registerNo) override;
    void RedrawShownList(CRegistersDocument &document) override;

    void OpenWebLink(const CRecord &contact, const CString &address) override;
    void OpenMailLink(const CRecord &contact, const CString &address) override;
    BOOL IsResettingPrinters() override;

private:
    std::vector<std::unique_ptr<CWaitCursor>> m_waitCursors;
};
