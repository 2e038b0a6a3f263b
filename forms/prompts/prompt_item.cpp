/*
 * Handles the controls of an item as one block: they are destroyed, enabled, measured and moved
 * together through the handles in m_controls. Positions are relative to the parent window. MoveTo
 * and AlignTo measure with GetRect and shift with MoveBy.
 */
#include "forms/prompts/prompt_item.h"

#include "ui/framework/windows/window_functions.h"

#include <utility>

// The list is emptied before the first window goes, so a call that comes back here meanwhile finds
// nothing to destroy. IsWindow skips handles whose windows went with their parent.
void CPromptItem::DestroyControls() {
    for (const HWND control : std::exchange(m_controls, {}))
        if (IsWindow(control))
            CWnd::FromHandle(control)->DestroyWindow();
}

void CPromptItem::Enable(BOOL enable) {
    for (const HWND control : m_controls)
        CWnd::FromHandle(control)->EnableWindow(enable);
}

void CPromptItem::SetFocus() {
    for (const HWND control : m_controls)
        if (CWnd *window = CWnd::FromHandle(control); window->GetStyle() & WS_TABSTOP)
            return window->GetParent()->GotoDlgCtrl(window);
}

CRect CPromptItem::GetRect() const {
    CRect all;
    for (const HWND control : m_controls)
        all.UnionRect(all, GetWindowRectInParent(CWnd::FromHandle(control)));
    return all;
}

static void MoveBy(HWND control, CPoint distance, int widening = 0) {
    CWnd *window = CWnd::FromHandle(control);
    CRect rect = GetWindowRectInParent(window) + distance;
    rect.right += widening;
    window->MoveWindow(rect);
}

void CPromptItem::MoveTo(CPoint topLeft) {
    // Measured once, before the loop, because moving a control changes GetRect.
    const CPoint distance = topLeft - GetRect().TopLeft();
    for (const HWND control : m_controls)
        MoveBy(control, distance);
}

void CPromptItem::AlignTo(int labelWidth, int restWidth) {
    if (m_labelWidth == 0 || m_controls.size() < 2)
        return;
    // With a label part of 60 in a width of 200, a restWidth of 180 widens the last control by 180
    // - 140 = 40. This comes before the shift below, which changes the width while m_labelWidth
    // still holds the old value.
    MoveBy(m_controls.back(), {}, restWidth - (GetRect().Width() - m_labelWidth));
    for (std::size_t i = 1; i < m_controls.size(); ++i)
        MoveBy(m_controls[i], {labelWidth - m_labelWidth, 0});
    m_labelWidth = labelWidth;
}
