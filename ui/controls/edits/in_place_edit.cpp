#include "ui/controls/edits/in_place_edit.h"

#include "platform/window/core/message_map.h"
#include "ui/framework/windows/window_functions.h"

const CMessageMap CInPlaceEditBase::messageMap{&CMyEdit::messageMap,
                                               {
                                                   on::KeyDown<&CInPlaceEditBase::OnKeyDown>(),
                                                   on::Char<&CInPlaceEditBase::OnChar>(),
                                                   on::KillFocus<&CInPlaceEditBase::OnKillFocus>(),
                                                   on::GetDlgCode<&CInPlaceEditBase::OnGetDlgCode>(),
                                               }};

// Not End and Home, which move the caret.
static bool IsNavigationKey(UINT key) {
    return key == VK_PRIOR || key == VK_NEXT || (key >= VK_LEFT && key <= VK_DOWN);
}

CInPlaceEditBase::CInPlaceEditBase(CWnd *parent, const CRect &cell, DWORD style, UINT id, const CString &text,
                                   UINT firstKey)
    : m_arrowsEnd(firstKey != kArrowsMoveCaret), m_startingText(text) {
    if (!CWnd::Create("Edit", text, style | WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL, cell, parent, id))
        return;
    SetFont(parent->GetFont());
    SetFocus();
    if (firstKey == kArrowsMoveCaret || firstKey == VK_RETURN || firstKey == VK_BACK)
        SetSel(text.GetLength(), text.GetLength());
    else
        SetSel(0, -1);
    const bool isOther = firstKey == 0 || firstKey == kArrowsMoveCaret || firstKey == VK_RETURN || firstKey == VK_TAB ||
                         (firstKey >= VK_SPACE && firstKey <= VK_DOWN);
    if (!isOther)
        SendMessage(WM_CHAR, firstKey);
}

// Commands of the window around it would act on the old text.
BOOL CInPlaceEditBase::PreTranslateMessage(MSG *message) {
    return message->message == WM_SYSCHAR || CMyEdit::PreTranslateMessage(message);
}

void CInPlaceEditBase::End(UINT key) {
    m_endKey = key;
    GetParent()->SetFocus();
}

void CInPlaceEditBase::OnKeyDown(UINT key, UINT, UINT) {
    if (IsNavigationKey(key) && (m_arrowsEnd || GetModifierKeyFlags() & MK_CONTROL))
        End(key);
    else
        Default();
}

void CInPlaceEditBase::OnChar(UINT character, UINT, UINT) {
    if (character == VK_ESCAPE)
        SetWindowText(m_startingText);
    if (character == VK_ESCAPE || character == VK_TAB || character == VK_RETURN)
        return End(character);
    Default();
    Grow();
}

// With its text, as far as the parent reaches.
void CInPlaceEditBase::Grow() {
    const CFont *font = GetFont();
    const CFontMetrics &metrics = (font ? *font : GetDefaultGuiFont()).GetMetrics();
    CRect rect = GetWindowRectInParent(this);
    const int right =
        std::min(rect.left + metrics.GetPixelWidth(GetWindowText() + "  "), GetParent()->GetClientRect().right);
    if (right <= rect.right)
        return;
    rect.right = right;
    MoveWindow(rect);
}

void CInPlaceEditBase::OnKillFocus(CWnd *) {
    Default();
    if (!std::exchange(m_ended, true)) // a message about the text may bring the focus back and take it again
        EndEdit();
}
