/*
 * Edits a copy of the remembered answers, one prompt at a time. Selecting a prompt loads its state
 * into the radio buttons and the answer list, and each change there is written to the copy at
 * once. The caller fetches the copy with GetAnswers after OK.
 */
#include "ui/framework/messages/message_prompts_dlg.h"

#include "core/texts/texts.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/messages/message_box_dlg.h"
#include "ui/framework/windows/window_functions.h"

enum : int {
    kShow = 39909,
    kHide,
    kAnswers,
    kGroup,
    kPrompts,
    kDescription,
    kRestoreDefaults,
};

const CMessageMap CMessagePromptsDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Control<&CMessagePromptsDlg::ShowPrompt>(LBN_SELCHANGE, kPrompts),
        on::Control<&CMessagePromptsDlg::StoreAnswer>(LBN_SELCHANGE, kAnswers),
        on::CommandRange<&CMessagePromptsDlg::OnChooseShow>(kShow, kHide),
        on::Command<&CMessagePromptsDlg::RestoreDefaults>(kRestoreDefaults),
    }};

CMessagePromptsDlg::CMessagePromptsDlg(CWnd *parent, const CStringIntMap &answers)
    : CMyDialog(569, parent), m_answers(answers) {}

void CMessagePromptsDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kPrompts, m_promptList);
    DDX_Control(exchange, kAnswers, m_answerList);
}

BOOL CMessagePromptsDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    FillPrompts();
    // FALSE keeps the focus that FillPrompts has set.
    return FALSE;
}

void CMessagePromptsDlg::FillPrompts() {
    m_promptList.ResetContent();
    for (const CMessagePrompt &prompt : GetMessagePrompts())
        m_promptList.SetItemDataPtr(m_promptList.AddString(prompt.title), const_cast<CMessagePrompt *>(&prompt));
    m_promptList.SetCurSel(0);
    m_promptList.SetFocus();
    // ShowPrompt ignores the prompt it already shows; without this reset, restored defaults would
    // not appear for it.
    m_prompt = nullptr;
    // SetCurSel sends no LBN_SELCHANGE, so this has to be called by hand.
    ShowPrompt();
}

void CMessagePromptsDlg::ShowPrompt() {
    const int selected = m_promptList.GetCurSel();
    const auto *prompt = selected < 0 ? nullptr : static_cast<CMessagePrompt *>(m_promptList.GetItemDataPtr(selected));
    if (!prompt || prompt == m_prompt)
        return;
    m_prompt = prompt;

    const CPromptAnswer answer = LookupMessagePrompt(m_answers, *prompt);
    const CMessageBoxButtons buttons = GetMessageBoxButtons(prompt->type, prompt->extendedFlags);
    // The first button is the fallback if the remembered one is not in the box.
    m_answer = 0;
    m_answerList.ResetContent();
    for (UINT id : buttons.ids) {
        CString label = GetMessageBoxButtonLabel(id);
        RemoveChar(label, '&');
        const int place = m_answerList.AddString(id == buttons.defaultId ? label + "*" : label);
        m_answerList.SetItemData(place, std::intptr_t(id));
        if (id == answer.button)
            m_answer = place;
    }
    m_answerList.SetCurSel(m_answer);
    CheckRadioButton(kShow, kHide, answer.show ? kShow : kHide);
    m_answerList.EnableWindow(!answer.show);
    SetDlgItemText(kDescription, "Message Description:\n" + prompt->description);
}

void CMessagePromptsDlg::OnChooseShow() {
    m_answerList.EnableWindow(IsDlgButtonChecked(kHide));
    // Puts the selection back on the known place before StoreAnswer reads it.
    m_answerList.SetCurSel(m_answer);
    StoreAnswer();
}

// While the message is shown, m_answer is left alone, so the button chosen earlier is stored along
// with the new state. A list without a selection gives -1, which becomes place 0. Needs a current
// prompt, which is why ShowMessagePromptsDialog refuses to open with none.
void CMessagePromptsDlg::StoreAnswer() {
    const bool show = IsDlgButtonChecked(kShow);
    if (!show)
        m_answer = std::max(0, m_answerList.GetCurSel());
    RememberMessagePrompt(m_answers, m_prompt->key, {show, UINT(m_answerList.GetItemData(m_answer))});
}

// A key without an entry counts as shown with its default button, so emptying the copy is enough.
void CMessagePromptsDlg::RestoreDefaults() {
    m_answers.RemoveAll();
    FillPrompts();
}
