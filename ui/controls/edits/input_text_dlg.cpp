#include "ui/controls/edits/input_text_dlg.h"

#include "core/program/messages.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

enum : int { kPrompt = 39519, kEdit, kProblem };

const CMessageMap CInputTextDlg::messageMap{&CMyDialog::messageMap,
                                            {
                                                on::Control<&CInputTextDlg::OnTextChange>(EN_CHANGE, kEdit),
                                            }};

CInputTextDlg::CInputTextDlg(UINT templateId, CWnd *parent) : CMyDialog(templateId, parent) { m_helpDisabled = TRUE; }

CString CInputTextDlg::Validate(const CString &text) const {
    if (text.IsEmpty() && !m_emptyAllowed) {
        CString message;
        message.LoadString(m_emptyMessageId);
        return message;
    }
    const bool mustBeListed = !m_allowedCharacters.IsEmpty();
    const CString &list = mustBeListed ? m_allowedCharacters : m_forbiddenCharacters;
    for (char character : text.View())
        if ((list.Find(character) >= 0) != mustBeListed)
            return CString("You may not use the ") + character + " character here";
    return {};
}

void CInputTextDlg::DoDataExchange(CDataExchange *exchange) {
    constexpr int kMostCharacters = 32767;
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kEdit, m_edit);
    DDX_TextLength(exchange, kEdit, m_text, 0, kMostCharacters);
    if (!exchange->m_bSaveAndValidate)
        return;
    if (const CString problem = Validate(m_text); !problem.IsEmpty()) {
        WarningBox(nullptr, 0, "%s", problem.GetString());
        exchange->Fail();
    }
}

void CInputTextDlg::OnTextChange() {
    const CString problem = Validate(GetWindowTextTrimmed(&m_edit));
    SetDlgItemText(kProblem, problem);
    EnableDlgItemOf(this, IDOK, problem.IsEmpty());
}

BOOL CInputTextDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    if (!m_okCaption.IsEmpty())
        SetDlgItemText(IDOK, m_okCaption);
    if (!m_cancelCaption.IsEmpty())
        SetDlgItemText(IDCANCEL, m_cancelCaption);
    SetDlgItemText(kPrompt, m_prompt);
    OnTextChange();
    m_edit.SetFocus();
    m_edit.SetSel(0, -1);
    return FALSE;
}
