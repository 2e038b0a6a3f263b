/*
 * Scrolls, measures and paints a list whose items may differ in height. The vertical position is
 * the index of the top item, the horizontal one a number of pixels. Scroll messages, a new size,
 * font or extent end in OnItemsChanged, which brings both positions back into range, updates the
 * bars and redraws. Painting and hit testing add up item heights from the top item, so they agree
 * on where an item lies.
 */
#include "platform/window/controls/item_view.h"

#include "platform/window/desktop/system_metrics.h"

CItemView::CItemView(CNode &node, std::shared_ptr<CItems> items)
    : CControl(node),
      m_items(std::move(items)), m_hasBar{bool(node.style & WS_HSCROLL), bool(node.style & WS_VSCROLL)} {
    // m_hasBar has already kept which bars were asked for; from here on the style bits are
    // separate from that wish, and the wheel goes by the bits.
    node.style &= ~(WS_HSCROLL | WS_VSCROLL);
}

LRESULT CItemView::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
    case LB_GETTOPINDEX:
        return m_top;
    case LB_SETTOPINDEX:
        return SetTop(int(wParam));
    case LB_GETITEMRECT:
        if (!Items().Has(int(wParam)))
            return -1;
        *reinterpret_cast<RECT *>(lParam) = GetItemRect(int(wParam));
        return 0;
    case LB_SETHORIZONTALEXTENT:
        m_extent = int(wParam);
        OnItemsChanged();
        return 0;
    case LB_SETTABSTOPS: {
        const int unit = GetFont().GetMetrics().GetTextMetric().tmAveCharWidth;
        const int *stops = reinterpret_cast<const int *>(lParam);
        m_tabStops.assign(stops, stops + wParam);
        // Stops arrive in quarters of the average letter width: 32 with letters 6 pixels wide
        // becomes 48.
        for (int &stop : m_tabStops)
            stop = stop * unit / 4;
        Redraw();
        return TRUE;
    }
    case WM_SETFONT:
        CControl::OnMessage(message, wParam, lParam);
        // The heights have to be forgotten before OnItemsChanged, which measures the items again.
        Items().ForgetHeight();
        OnItemsChanged();
        return 0;
    case WM_SIZE:
        OnItemsChanged();
        return 0;
    case WM_HSCROLL:
    case WM_VSCROLL:
        OnScroll(message == WM_VSCROLL, GetScrollCode(wParam), GetScrollPosition(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        if (!(m_node.style & WS_VSCROLL))
            break;
        // The cast restores the sign, as a delta of -120 would otherwise read as 65416. A delta of
        // 240 at 3 lines a notch moves the top up by 6.
        SetTop(m_top - std::int16_t(HIWORD(wParam)) / WHEEL_DELTA * GetWheelLines());
        return TRUE;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

// Counts the items that fit whole, but at least 1, so that paging always has a step. A room of 50
// with heights of 20 gives 2.
int CItemView::GetPageSize(int first) const {
    int room = m_node.GetClientSize().cy, count = 0;
    while (first + count < Items().GetCount() && (room -= Items().GetHeight(first + count)) >= 0)
        ++count;
    return std::max(1, count);
}

// Fills the room backwards from the end: 10 items of 20 in a room of 50 give 8. A last item taller
// than the room is still its own top, and an empty list gives 0.
int CItemView::GetLastTop() const {
    int room = m_node.GetClientSize().cy, top = Items().GetCount();
    while (top > 0 && (room -= Items().GetHeight(top - 1)) >= 0)
        --top;
    return std::max(0, std::min(top, Items().GetCount() - 1));
}

void CItemView::OnItemsChanged() {
    const CSize room = m_node.GetClientSize();
    m_left = std::clamp(m_left, 0, std::max(0, m_extent - room.cx));
    if (m_hasBar[SB_HORZ])
        UpdateBar(SB_HORZ, m_extent, room.cx, m_left);
    // The top is corrected before GetPageSize counts from it.
    m_top = std::min(m_top, GetLastTop());
    if (m_hasBar[SB_VERT])
        UpdateBar(SB_VERT, Items().GetCount(), GetPageSize(m_top), m_top);
    Redraw();
}

int CItemView::SetTop(int index) {
    const int top = std::clamp(index, 0, GetLastTop());
    if (top != m_top) {
        m_top = top;
        OnItemsChanged();
    }
    return m_top;
}

void CItemView::EnsureVisible(int index) {
    if (!Items().Has(index))
        return;
    // Walks back from the item while those before it still fit. A visible item reaches m_top and
    // nothing moves, one above becomes the top, and one below ends up as the last whole item. With
    // heights of 20, a room of 50 and top 0, item 5 gives top 4.
    int top = index, room = m_node.GetClientSize().cy - Items().GetHeight(index);
    while (top > m_top && (room -= Items().GetHeight(top - 1)) >= 0)
        --top;
    SetTop(top);
}

void CItemView::OnScroll(int bar, UINT code, int position) {
    const CSize room = m_node.GetClientSize();
    const int at = bar ? m_top : m_left;
    const int line = bar ? 1 : GetFont().GetMetrics().GetTextMetric().tmAveCharWidth;
    const int page = bar ? GetPageSize(m_top) : room.cx;
    const int last = bar ? GetLastTop() : std::max(0, m_extent - room.cx);
    const int target = GetScrollTarget(code, position, at, line, page, last);
    if (target == at)
        return;
    (bar ? m_top : m_left) = target;
    OnItemsChanged();
}

CRect CItemView::GetItemRect(int index) const {
    int y = 0;
    for (int i = m_top; i < index; ++i)
        y += Items().GetHeight(i);
    // Items above the top get a negative y: item 1 under top 3 with heights of 20 starts at -40.
    for (int i = index; i < m_top; ++i)
        y -= Items().GetHeight(i);
    return CRect(-m_left, y, std::max(m_node.GetClientSize().cx, m_extent - m_left), y + Items().GetHeight(index));
}

// Below the last item this returns the item count, which is no valid index. A point on a border
// belongs to the lower item: y 20 with heights of 20 gives the second.
int CItemView::HitTest(CPoint client) const {
    if (client.y < 0)
        return std::max(0, m_top - 1);
    int index = m_top;
    for (int y = client.y; index < Items().GetCount() && (y -= Items().GetHeight(index)) >= 0;)
        ++index;
    return index;
}

void CItemView::Paint() {
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    BeginText(dc, WM_CTLCOLORLISTBOX);
    const int bottom = std::min(dc.m_paintRect.bottom, m_node.GetClientSize().cy);
    for (int i = m_top; i < Items().GetCount(); ++i) {
        const CRect rect = GetItemRect(i);
        if (rect.top >= bottom)
            break;
        UINT state = IsSelected(i) ? UINT(ODS_SELECTED) : 0;
        if (IsFocused(i))
            state |= ODS_FOCUS;
        // Items above the area to paint are passed over without drawing.
        if (rect.bottom > dc.m_paintRect.top)
            Items().Draw(dc, i, rect, state, m_tabStops);
        // Tested after each item, before the next one uses the node again.
        if (m_node.IsGone())
            return;
    }
}
