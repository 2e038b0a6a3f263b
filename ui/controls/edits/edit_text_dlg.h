#pragma once

#include "ui/controls/edits/my_edit.h"
#include "ui/framework/dialogs/my_dialog.h"

// A long text in a window that can be as large as the screen (sources 567 and 568).
class CEditTextDlg : public CMyDialog {
public:
    explicit CEditTextDlg(UINT templateId, CWnd *parent = nullptr) : CMyDialog(templateId, parent) {}

    void SetText(const CString &text) { m_text = text; }
    const CString &GetText() const { return m_text; } // lines end with "\r\n"

    CFont *m_font = nullptr; // of the edit box, when given
    BOOL m_readOnly = FALSE;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CMyEdit m_edit;
    CString m_text;
};
