/*
 * Two dialogs with choices that the caller sets up before they open: one takes a single choice
 * from radio buttons of the template, the other takes a set of bits from check boxes that it
 * partly makes itself. Both get their buttons ready before CMyDialog::OnInitDialog runs and set
 * their prompts after it. DoDataExchange carries the answer to m_selectedChoice or m_checked.
 */
#include "ui/controls/choices/choice_dlg.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

// --- One choice

enum : int { kFirstChoice = 40029, kChoicePrompt };

CChoiceDlg::CChoiceDlg(UINT templateId, CWnd *parent) : CMyDialog(templateId, parent) { m_helpDisabled = TRUE; }

void CChoiceDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Radio(exchange, kFirstChoice, m_selectedChoice);
}

static std::vector<CWnd *> ListRadioButtons(CWnd *first) {
    std::vector<CWnd *> buttons;
    // Follows the order of the controls in the dialog and stops at the first that is no radio
    // button, so the choices must stand together there.
    for (CWnd *button = first; button && button->SendMessage(WM_GETDLGCODE) & DLGC_RADIOBUTTON;
         button = button->GetNextWindow())
        buttons.push_back(button);
    if (buttons.size() > CChoiceDlg::kMostChoices)
        buttons.resize(CChoiceDlg::kMostChoices);
    return buttons;
}

BOOL CChoiceDlg::OnInitDialog() {
    const std::vector<CWnd *> buttons = ListRadioButtons(GetDlgItem(kFirstChoice));
    const int count = int(buttons.size());
    // Bit i disables choice i: a value of 5 disables choices 0 and 2.
    const auto isEnabled = [this](int choice) { return !(m_disabledChoices >> choice & 1); };
    std::vector<CString> texts;
    for (int i = 0; i < count; ++i) {
        buttons[i]->EnableWindow(isEnabled(i));
        // A button shows a single & as an underline below the next letter, so each one in an
        // argument is doubled.
        const auto getArgument = [&](int place) { return ReplaceChar(m_arguments[i][place], '&', "&&"); };
        texts.emplace_back().Format(ExpandFormatTerms(buttons[i]->GetWindowText()), getArgument(0).GetString(),
                                    getArgument(1).GetString());
    }
    // Looks for an enabled choice from the selected one onwards, then from the start. With four
    // choices, 1 selected and 1 to 3 disabled, the first loop ends at 4 and the second finds 0. If
    // all are disabled, the result is -1.
    int proposed = std::clamp(m_selectedChoice, 0, count);
    while (proposed < count && !isEnabled(proposed))
        ++proposed;
    for (int i = 0; i < count && proposed == count; ++i)
        if (isEnabled(i))
            proposed = i;
    m_selectedChoice = proposed < count ? proposed : -1;

    CMyDialog::OnInitDialog();
    for (int i = 0; i < count; ++i) // after the terms of the dialog: the arguments may hold anything
        buttons[i]->SetWindowText(texts[i]);
    if (!m_prompt.IsEmpty())
        SetDlgItemText(kChoicePrompt, m_prompt);
    if (m_selectedChoice < 0)
        return TRUE;
    buttons[m_selectedChoice]->SetFocus();
    // FALSE tells Windows to keep the focus set here instead of choosing a control itself.
    return FALSE;
}

// --- Any number of them

enum : int { kCheckPrompt = 39110, kFirstOption, kSecondOption, kHelpButton = 57670 };

CCheckChoiceDlg::CCheckChoiceDlg(UINT templateId, CWnd *parent) : CMyDialog(templateId, parent) {
    m_helpDisabled = TRUE;
}

void CCheckChoiceDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    for (int i = 0; i < int(m_options.size()); ++i)
        DDX_CheckFlag(exchange, kFirstOption + i, m_checked, m_options[i].bit);
    const auto isTicked = [this](const COption &option) { return (m_checked & option.bit) != 0; };
    // The answer is checked only when it is being saved, and only if the caller gave a message for
    // an empty one.
    if (!exchange->m_bSaveAndValidate || m_noneMessage.IsEmpty() || std::ranges::any_of(m_options, isTicked))
        return;
    WarningBox(nullptr, 0, "%s", m_noneMessage.GetString());
    exchange->Fail();
}

// The first option is in the source; the others stand where the second one would.
int CCheckChoiceDlg::MakeOptions() {
    CWnd *previous = GetDlgItem(kFirstOption), *second = GetDlgItem(kSecondOption);
    CRect rect = GetWindowRectInParent(second);
    // The distance between the two boxes of the template sets the spacing of all the others:
    // bottoms at 40 and 54 give 14, so three options make the dialog grow by 28.
    const int step = rect.bottom - GetWindowRectInParent(previous).bottom;
    // Its place has been measured, and its id is needed again for the first box made below.
    second->DestroyWindow();
    previous->SetWindowText(m_options[0].text);
    previous->EnableWindow(!(m_options[0].bit & m_disabled));
    for (int i = 1; i < int(m_options.size()); ++i) {
        CWnd button;
        const DWORD disabled = m_options[i].bit & m_disabled ? WS_DISABLED : 0;
        button.Create("Button", m_options[i].text, WS_CHILD | WS_VISIBLE | BS_AUTOCHECKBOX | disabled, rect, this,
                      kFirstOption + i);
        // The Tab key follows this order, so each box is put right behind the one before.
        button.SetWindowPos(previous, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        // Detach keeps the window alive when the local object goes out of scope.
        previous = FromHandle(button.Detach());
        rect.OffsetRect(0, step);
    }
    return (int(m_options.size()) - 1) * step;
}

BOOL CCheckChoiceDlg::OnInitDialog() {
    // MakeOptions reads the first option, so it must not run without any.
    const int growth = m_options.empty() ? 0 : MakeOptions();
    for (int id : {int(IDOK), int(IDCANCEL), int(kHelpButton)})
        if (CWnd *button = GetDlgItem(id))
            button->MoveWindow(GetWindowRectInParent(button) + CPoint(0, growth));
    CRect rect = GetWindowRect();
    rect.bottom += growth;
    MoveWindow(rect);

    CMyDialog::OnInitDialog();
    SetDlgItemText(kCheckPrompt, m_prompt);
    // Goes backwards, so the focus lands on the last option that is enabled.
    for (int i = int(m_options.size()); i-- > 0;)
        if (CWnd *option = GetDlgItem(kFirstOption + i); option->IsWindowEnabled()) {
            option->SetFocus();
            return FALSE;
        }
    return TRUE;
}
