/*
 * Holds the ground that controls share: standard reactions to messages, redrawing, text set-up,
 * scroll bars, talk with the parent and drawing through the Qt style. Messages pass through
 * CControl::OnMessage, which routes painting to the derived class and redraws after changes that
 * show. Helpers that reach foreign handlers answer whether the control still exists, and callers
 * have to stop when it does not. Styled parts are prepared with PrepareOption and then drawn with
 * DrawStyled.
 */
#include "platform/window/controls/control.h"

#include "platform/window/drawing/whole_pixels.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOption>

LRESULT CControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_ERASEBKGND) // with the painting, which knows the colours
        return TRUE;
    if (message == WM_PAINT)
        return Paint(), 0;
    // The base class goes first, so that the redrawing below shows the new state.
    const LRESULT result = CBehaviour::OnMessage(message, wParam, lParam);
    switch (message) {
    case WM_SETTEXT:
    case WM_SETFONT:
    case WM_ENABLE:
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
    case WM_SYSCOLORCHANGE:
        Redraw();
    }
    return result;
}

void CControl::Redraw(const CRect &client) {
    // Callers count from the client area, but the region to invalidate counts from the window's
    // corner, borders included.
    const QRegion region = ToQt(client + m_node.GetClientInWindow().TopLeft());
    InvalidateNode(m_node, &region, true);
}

void CControl::BeginText(CDC &dc, UINT colourMessage) {
    dc.SelectObject(&GetFont());
    EraseControl(m_node, colourMessage, dc);
    dc.SetBkMode(TRANSPARENT);
    // Set last, so that a disabled control is grey whatever text colour was chosen while erasing.
    if (!m_node.enabled)
        dc.SetTextColor(GetSysColor(COLOR_GRAYTEXT));
}

void CControl::UpdateBar(int bar, int count, int page, int position) {
    const bool wanted = count > page;
    CWnd &window = *CWnd::FromHandle(m_node.handle);
    // Changes the bar only when it has to, since showing or hiding it alters the client area and
    // may lead back here.
    if (wanted != HasStyle(bar == SB_VERT ? WS_VSCROLL : WS_HSCROLL))
        window.ShowScrollBar(bar, wanted);
    if (!wanted)
        return;
    SCROLLINFO info;
    // With 11 items and a page of 10, the range is 0 to 10 and the bar can move by one.
    info.nMax = count - 1;
    info.nPage = page;
    info.nPos = position;
    window.SetScrollInfo(bar, info);
}

int GetScrollTarget(UINT code, int position, int at, int line, int page, int last) {
    // Indexed by the scroll code, from SB_LINEUP to SB_ENDSCROLL; larger codes count as the last
    // and stay put. With at = 5, page = 10 and last = 12, a page down gives 15, which is clamped
    // to 12. If all fits on one page, last may be negative, and the target is 0.
    const int targets[] = {at - line, at + line, at - page, at + page, position, position, 0, last, at};
    return std::clamp(targets[std::min<UINT>(code, SB_ENDSCROLL)], 0, std::max(0, last));
}

bool CControl::TakeFocus() {
    SetFocusTo(m_node.handle);
    return !m_node.IsGone();
}

bool CControl::SendToParent(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *answer) {
    // A window without a parent turns to its owner.
    const LRESULT result = SendMessage(m_node.parent ? m_node.parent->handle : m_node.owner, message, wParam, lParam);
    if (answer)
        *answer = result;
    return !m_node.IsGone();
}

bool CControl::SendDrawItem(CDC &dc, DRAWITEMSTRUCT &item) {
    item.CtlID = m_node.id;
    item.hwndItem = m_node.handle;
    item.dc = &dc;
    // The handler may change the font, colours and clipping at will; the saved state undoes all of
    // it before the next item.
    const int saved = dc.SaveDC();
    dc.SelectObject(&GetFont());
    dc.IntersectClipRect(item.rcItem);
    const bool alive = SendToParent(WM_DRAWITEM, m_node.id, LPARAM(&item));
    dc.RestoreDC(saved);
    return alive;
}

void PrepareOption(QStyleOption &option, CSize size, bool enabled, QStyle::State added) {
    option.rect = QRect(QPoint(), ToQt(size));
    option.palette = QApplication::palette();
    option.palette.setCurrentColorGroup(enabled ? QPalette::Active : QPalette::Disabled);
    option.state = added | QStyle::State_Active;
    option.state.setFlag(QStyle::State_Enabled, enabled);
    // Many Qt styles draw the focus frame only with this flag, as if the focus had come by the
    // keyboard.
    option.state.setFlag(QStyle::State_KeyboardFocusChange, added & QStyle::State_HasFocus);
}

// Each part stands at (0, 0) of its option: the style misplaces pieces of it elsewhere.
template <class Draw> static void DrawAt(CDC &dc, POINT at, QStyleOption &option, CWholePixels::EKind kind, Draw draw) {
    QPainter *painter = dc.GetPainter();
    if (!painter)
        return;
    const CWholePixels pixels(*painter, option.rect.translated(ToQt(at)), kind);
    // The style sees the rectangle fitted to whole pixels. The old one is put back afterwards, so
    // that the caller can use the option again.
    const QRect rect = std::exchange(option.rect, pixels.GetRect());
    draw(*QApplication::style(), painter);
    option.rect = rect;
}

static CWholePixels::EKind GetKind(QStyle::PrimitiveElement element) {
    switch (element) {
    case QStyle::PE_IndicatorCheckBox:
    case QStyle::PE_IndicatorRadioButton:
        return CWholePixels::indicator;
    case QStyle::PE_IndicatorArrowUp:
    case QStyle::PE_IndicatorArrowDown:
    case QStyle::PE_IndicatorArrowLeft:
    case QStyle::PE_IndicatorArrowRight:
    case QStyle::PE_IndicatorBranch:
        return CWholePixels::sign;
    default:
        return CWholePixels::frame;
    }
}

void DrawStyled(CDC &dc, POINT at, QStyle::ControlElement element, QStyleOption &option) {
    DrawAt(dc, at, option, CWholePixels::frame,
           [&](QStyle &style, QPainter *painter) { style.drawControl(element, &option, painter); });
}

void DrawStyled(CDC &dc, POINT at, QStyle::PrimitiveElement element, QStyleOption &option) {
    DrawAt(dc, at, option, GetKind(element),
           [&](QStyle &style, QPainter *painter) { style.drawPrimitive(element, &option, painter); });
}
