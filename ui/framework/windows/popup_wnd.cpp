#include "ui/framework/windows/popup_wnd.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

// --- CPopupPart

BOOL CPopupPart::CreatePopup(CWnd *owner, const CRect &rect, DWORD exStyle) {
    CString className;
    className.Format("Popup%d", m_backgroundColour);
    const BOOL registered = RegisterWindowClass(
        className, {.backgroundColour = m_backgroundColour, .redrawOnResize = true, .doubleClicks = true});
    m_popupOwner = owner ? owner->m_hWnd : HWND();
    if (!registered ||
        !m_popup->CreateEx(exStyle, className, "", WS_POPUP | WS_VISIBLE | WS_BORDER, rect, owner, 0, nullptr))
        return FALSE;
    m_popup->SetFocus();
    return TRUE;
}

// Posted, so that the owner hears of it when the popup has gone.
void CPopupPart::Notify(CWnd *owner, UINT message, WPARAM wParam, LPARAM lParam) {
    if (std::exchange(m_notified, true))
        return;
    if (owner && IsWindow(owner->m_hWnd))
        owner->PostMessage(message, wParam, lParam);
}

void CPopupPart::CloseChosen() { m_popup->DestroyWindow(); }
void CPopupPart::CloseCancelled() { m_popup->DestroyWindow(); }

void CPopupPart::HandlePopupKey(UINT key) {
    if (key == VK_RETURN)
        CloseChosen();
    else if (key == VK_ESCAPE)
        CloseCancelled();
}

void CPopupPart::HandleFocusLoss(const CWnd *receiver) {
    const HWND window = receiver ? receiver->m_hWnd : HWND();
    if (!m_closeOnFocusLoss || window == m_popup->m_hWnd || std::ranges::count(m_ownedWindows, window))
        return;
    if (m_chooseOnFocusLoss)
        CloseChosen();
    else
        CloseCancelled();
}

// --- CPopupWnd

const CMessageMap CPopupWnd::messageMap{&CWnd::messageMap,
                                        {
                                            on::KeyDown<&CPopupWnd::OnKeyDown>(),
                                            on::KillFocus<&CPopupWnd::OnKillFocus>(),
                                        }};

void CPopupWnd::OnKeyDown(UINT key, UINT, UINT) {
    Default();
    HandlePopupKey(key);
}

void CPopupWnd::OnKillFocus(CWnd *receiver) {
    Default();
    HandleFocusLoss(receiver);
}

// --- CPopupButton

const CMessageMap CPopupButton::messageMap{&CFieldButton::messageMap,
                                           {
                                               on::KillFocus<&CPopupButton::OnKillFocus>(),
                                               on::LButtonUp<&CPopupButton::OnLButtonUp>(),
                                           }};

BOOL CPopupButton::DrawItem(DRAWITEMSTRUCT *item) {
    CDC &dc = *item->dc;
    const bool disabled = item->itemState & ODS_DISABLED;
    dc.DrawFrameControl(item->rcItem, DFC_BUTTON,
                        DFCS_BUTTONPUSH | (item->itemState & ODS_SELECTED ? UINT(DFCS_PUSHED) : 0) |
                            (disabled ? UINT(DFCS_INACTIVE) : 0));
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(disabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT));
    dc.DrawText(GetWindowText(), &item->rcItem, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    return TRUE;
}

// The popup closes when the focus leaves it by way of its button.
void CPopupButton::OnKillFocus(CWnd *receiver) {
    Default();
    if (const CWnd *popup = GetParent())
        popup->PostMessage(WM_KILLFOCUS, receiver ? WPARAM(receiver->m_hWnd) : 0);
}

void CPopupButton::OnLButtonUp(UINT, CPoint) {
    const HWND popup = GetParent() ? GetParent()->m_hWnd : HWND();
    Default(); // the click may end both
    if (IsWindow(popup))
        CWnd::FromHandle(popup)->SetFocus();
}

// --- Place

CRect FitPopupRect(POINT origin, POINT above, SIZE size) {
    const CRect area = GetWorkArea();
    CRect rect(origin, size);
    if (rect.bottom > area.bottom)
        rect = CRect(CPoint(origin.x, above.y - size.cy), size);
    return FitRectInside(rect, area);
}
