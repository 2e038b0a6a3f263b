#pragma once

#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/dialogs/my_dialog.h"

// Where a long trial of the program writes its lines, the newest in view, until the developer halts it.
class CTestLogDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CTestLogDlg(CWnd *parent = nullptr);
    void DoDataExchange(CDataExchange *exchange) override;
    BOOL OnInitDialog() override;

    [[gnu::format(printf, 2, 3)]] void Log(const char *format, ...);
    void AddLogLine(const CString &text); // a full list begins anew
    BOOL IsInterrupted() const { return m_interrupted; }

private:
    void OnHaltTest();

    CMyListBox m_list;
    BOOL m_interrupted = FALSE;
    int m_widestLine = 0;
};
