#include "ui/framework/windows/note_popup.h"

#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/dialogs/control_metrics.h"
#include "ui/framework/windows/window_functions.h"

const CMessageMap CNotePopupWnd::messageMap{&CPopupWnd::messageMap,
                                            {
                                                on::Paint<&CNotePopupWnd::OnPaint>(),
                                                on::Command<&CNotePopupWnd::OnOK>(IDOK),
                                            }};

void CNotePopupWnd::Show(CWnd *owner, CPoint at, const CString &text) { new CNotePopupWnd(owner, at, text); }

CNotePopupWnd::CNotePopupWnd(CWnd *owner, CPoint at, const CString &text) : m_text(text) {
    constexpr int kLeastWidth = 390;
    const CSize margin(GetSystemMetrics(SM_CXEDGE), GetSystemMetrics(SM_CYEDGE));
    const int width = std::max(kLeastWidth, GetSystemMetrics(SM_CXSCREEN) * 3 / 10);
    CDC dc;
    CRect measured(0, 0, width, 0);
    dc.DrawText(text, &measured, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
    m_textRect = CRect(CPoint(margin.cx, margin.cy), CSize(width, measured.Height()));

    const CSize label = dc.GetTextExtent("OK"), room = GetOkTextSize();
    const CSize button(label.cx + room.cx, label.cy + room.cy);
    const CRect buttonRect(CPoint(m_textRect.right - button.cx, m_textRect.bottom + margin.cy), button);

    CRect rect(0, 0, buttonRect.right + margin.cx, buttonRect.bottom + margin.cy);
    AdjustWindowRectEx(&rect, WS_POPUP | WS_BORDER, FALSE, WS_EX_TOOLWINDOW);
    rect.OffsetRect(at - buttonRect.CenterPoint());
    if (!CreatePopup(owner, FitRectInside(rect, GetWorkArea()), WS_EX_TOOLWINDOW))
        return;
    m_okButton.Create("OK", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, buttonRect, this, IDOK);
    AddOwnedWindow(m_okButton.m_hWnd);
}

void CNotePopupWnd::OnPaint() {
    CPaintDC dc(this);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_INFOTEXT));
    dc.DrawText(m_text, &m_textRect, DT_WORDBREAK | DT_NOPREFIX);
}
