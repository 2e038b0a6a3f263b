#include "ui/controls/edits/edit_text_dlg.h"

#include "core/program/machine.h"

enum : int { kEdit = 39904, kTip = 39933 };

void CEditTextDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kEdit, m_edit);
    DDX_Text(exchange, kEdit, m_text);
}

BOOL CEditTextDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    m_anchors.AddAnchor(kEdit, kRightMoves | kBottomMoves);
    m_anchors.AddAnchor(kTip, kTopMoves | kBottomMoves);
    for (int button : {IDOK, IDCANCEL})
        m_anchors.AddAnchor(button, kLeftMoves | kRightMoves | kTopMoves | kBottomMoves);
    if (m_font)
        m_edit.SetFont(m_font);
    m_edit.SetReadOnly(m_readOnly);
    m_edit.SetLimitText(GetMaxEditTextLength());
    m_edit.SetFocus();
    m_edit.SetSel(-1, -1);
    return FALSE;
}
