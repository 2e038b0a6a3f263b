// What any window can do with the controls it holds.

#include "platform/window/dialogs/dialog_keys.h"

#include <charconv>

// Reads and sets the text, numbers, check marks and focus of a window's controls, and brings the
// controls in line with their commands. Access by id goes through GetDlgItem and then a message,
// so an id without a control is ignored on setting and reads as empty or zero.
// UpdateDialogControls points one command object at one child after another, and CControlCmdUI
// turns the answers into changes to that child.
void CWnd::SetDlgItemText(int id, const char *text) {
    if (CWnd *item = GetDlgItem(id))
        item->SetWindowText(text);
}

CString CWnd::GetDlgItemText(int id) const {
    const CWnd *item = GetDlgItem(id);
    return item ? item->GetWindowText() : CString();
}

void CWnd::SetDlgItemInt(int id, int value) { SetDlgItemText(id, std::to_string(value).c_str()); }

int CWnd::GetDlgItemInt(int id, BOOL *translated) const {
    CString text = GetDlgItemText(id);
    text.Trim();
    const std::string_view digits = text;
    int value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // The whole trimmed text must be a number that fits an int: "12" gives 12, while "12a", an
    // empty text or a value out of range gives 0. Only translated tells these from a real 0.
    const bool isNumber = error == std::errc() && end == digits.data() + digits.size();
    if (translated)
        *translated = isNumber;
    return isNumber ? value : 0;
}

void CWnd::CheckDlgButton(int id, UINT check) {
    if (const CWnd *item = GetDlgItem(id))
        item->SendMessage(BM_SETCHECK, check);
}

UINT CWnd::IsDlgButtonChecked(int id) const {
    const CWnd *item = GetDlgItem(id);
    return item ? UINT(item->SendMessage(BM_GETCHECK)) : 0;
}

void CWnd::CheckRadioButton(int firstId, int lastId, int checkedId) {
    for (int id = firstId; id <= lastId; ++id)
        CheckDlgButton(id, id == checkedId);
}

CWnd *CWnd::GetNextDlgTabItem(CWnd *control, BOOL previous) const {
    const auto dialog = FindNode(m_hWnd), from = control ? FindNode(control->m_hWnd) : nullptr;
    const CNode *next = dialog ? FindTabStop(*dialog, from.get(), previous) : nullptr;
    return next ? FromHandle(next->handle) : nullptr;
}

void CWnd::NextDlgCtrl() const { const_cast<CWnd *>(this)->GotoDlgCtrl(GetNextDlgTabItem(GetFocus())); }

void CWnd::GotoDlgCtrl(CWnd *control) {
    if (const auto node = control ? FindNode(control->m_hWnd) : nullptr)
        FocusControl(*node);
}

void CControlCmdUI::Enable(BOOL on) {
    CCmdUI::Enable(on);
    if (!on && CWnd::GetFocus() == m_pOther)
        m_pOther->GetParent()->NextDlgCtrl(); // or the keyboard would be lost
    m_pOther->EnableWindow(on);
}

void CControlCmdUI::SetCheck(int check) { m_pOther->SendMessage(BM_SETCHECK, check); }

void CControlCmdUI::SetText(const CString &text) {
    // An equal text is not set again, so repeated updates cause no needless WM_SETTEXT.
    if (m_pOther->GetWindowText() != text)
        m_pOther->SetWindowText(text);
}

void CWnd::UpdateDialogControls(CCmdTarget *target, BOOL disableIfNoHandler, CCmdUI *ui) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return;
    CControlCmdUI plain;
    CCmdUI &update = ui ? *ui : plain;
    // A copy that shares ownership, since handlers run by DoUpdate may add or destroy children
    // during the loop.
    const auto children = node->children;
    for (const auto &child : children) {
        if (child->dead)
            continue;
        update.m_pOther = FromHandle(child->handle);
        update.m_nID = child->id;
        const LRESULT code = child->behaviour->OnMessage(WM_GETDLGCODE, 0, 0);
        // Only controls that report themselves as push buttons are disabled for want of a handler;
        // others stay usable.
        const bool isPushButton = code & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON);
        update.DoUpdate(target, disableIfNoHandler && isPushButton);
    }
}
