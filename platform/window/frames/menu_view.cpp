/*
 * Measures, lays out, hit-tests, scrolls and paints one menu on the screen, either the bar of a
 * top-level window or the content of a popup. Layout has to come first: it fills m_rects with
 * places relative to the menu's area, which the hit test, the selection and the drawing then read.
 * GetArea says where that area lies in the window, and m_scroll shifts the items up in it. The
 * items themselves are looked up by the menu handle when needed, since the program may change them
 * in between. The owner window hears of a new selection and is asked to measure and draw
 * owner-drawn items.
 */
#include "platform/window/frames/menu_view.h"

#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/system_colours.h"

namespace {

constexpr int kPopupBorder = 2;
constexpr int kMarkWidth = 24;  // left of an item's text
constexpr int kArrowWidth = 16; // right of it
constexpr int kKeyGap = 16;     // between a text and the name of its key
constexpr int kBarGap = 12;     // around a title of the bar
constexpr int kOwnerMarks = 13; // what the layer adds to an item that the program measures

// While the program is asked for an item's size it is not told which menu holds it.
HMENU measuredMenu;

// "Save\tCtrl+S" gives "Save" and "Ctrl+S"; without a tab the second part is empty.
std::pair<CString, CString> SplitKey(const CString &text) {
    const int tab = text.Find('\t');
    return tab < 0 ? std::pair(text, CString()) : std::pair(text.Left(tab), text.Mid(tab + 1));
}

} // namespace

// Passes an owner-drawn item on to the virtual methods of its CMenu. The menu comes from
// measuredMenu when measuring and from hwndItem when drawing, where DrawOwnerItem has put its
// handle. False means that the item is not a menu's or that no menu was found.
bool HandleMenuItem(UINT message, LPARAM lParam) {
    if (message == WM_MEASUREITEM) {
        auto *item = reinterpret_cast<MEASUREITEMSTRUCT *>(lParam);
        CMenu *menu = item->CtlType == ODT_MENU ? CMenu::FromHandle(measuredMenu) : nullptr;
        return menu && (menu->MeasureItem(item), true);
    }
    auto *item = reinterpret_cast<DRAWITEMSTRUCT *>(lParam);
    CMenu *menu = item->CtlType == ODT_MENU ? CMenu::FromHandle(HMENU(item->hwndItem.value)) : nullptr;
    return menu && (menu->DrawItem(item), true);
}

const CMenuItem *CMenuView::GetItem(int position) const {
    const auto menu = FindMenu(m_menu);
    // Checked against the current items and against GetCount(), because the menu may have changed
    // since the layout. The pointer leads into the menu's own vector, so it must not be kept while
    // items are inserted or removed.
    return menu && position >= 0 && position < std::min(int(menu->items.size()), GetCount()) ? &menu->items[position]
                                                                                             : nullptr;
}

CSize CMenuView::MeasureItem(const CMenuItem &item) const {
    const int lineHeight = GetSystemMetrics(SM_CYMENU);
    if (item.Is(MF_OWNERDRAW)) {
        MEASUREITEMSTRUCT measure;
        measure.CtlType = ODT_MENU;
        measure.itemID = int(item.id);
        measure.itemHeight = lineHeight;
        measure.itemData = item.data;
        measuredMenu = m_menu;
        SendMessage(m_owner, WM_MEASUREITEM, 0, LPARAM(&measure));
        // A width of 80 from the program becomes 92 on the bar and 93 in a popup.
        return {measure.itemWidth + (m_isBar ? kBarGap : kOwnerMarks), measure.itemHeight};
    }
    if (item.Is(MF_SEPARATOR))
        return {0, lineHeight / 2};
    const auto getWidth = [](const CString &text) {
        CRect rect;
        CDC screen;
        screen.SelectObject(&GetMenuFont());
        screen.DrawText(text, &rect, DT_SINGLELINE | DT_CALCRECT);
        return rect.Width();
    };
    const auto [label, key] = SplitKey(item.text);
    if (m_isBar)
        return {getWidth(label) + kBarGap, lineHeight};
    // A label of 50 with a key of 40 takes 24 + 50 + 16 + 40 + 16 = 146; without a key it takes
    // 90.
    return {kMarkWidth + getWidth(label) + (key.IsEmpty() ? 0 : kKeyGap + getWidth(key)) + kArrowWidth, lineHeight};
}

CSize CMenuView::Layout() {
    m_rects.clear();
    const auto menu = FindMenu(m_menu);
    if (!menu)
        return {};
    // A copy, because a handler of WM_MEASUREITEM may change the menu during the loop.
    const std::vector<CMenuItem> items = menu->items; // the program is asked for their sizes
    std::vector<CSize> sizes;
    int widest = 0;
    for (const CMenuItem &item : items) {
        sizes.push_back(MeasureItem(item));
        widest = std::max(widest, sizes.back().cx);
    }
    CPoint at;
    for (const CSize &size : sizes) {
        if (m_isBar) {
            m_rects.push_back(CRect(at, CSize(size.cx, GetSystemMetrics(SM_CYMENU))));
            at.x += size.cx;
        } else {
            // Popup items share the widest width and stack up: heights of 20, 10 and 20 start at
            // 0, 20 and 30, m_height becomes 50, and the popup is 54 high with its borders.
            m_rects.push_back(CRect(at, CSize(widest, size.cy)));
            at.y += size.cy;
        }
    }
    m_height = at.y;
    return m_isBar ? CSize(at.x, GetSystemMetrics(SM_CYMENU))
                   : CSize(widest + 2 * kPopupBorder, at.y + 2 * kPopupBorder);
}

CRect CMenuView::GetArea() const {
    const auto node = FindNode(m_window);
    if (!node)
        return {};
    if (m_isBar) {
        const CRect client = node->GetClientInWindow();
        // The bar lies directly above the client area: with a client top of 42 and a menuHeight of
        // 20 it runs from 22 to 42.
        return {client.left, client.top - node->menuHeight, client.right, client.top};
    }
    CRect area(POINT{}, node->rect.Size());
    area.DeflateRect(kPopupBorder, kPopupBorder);
    return area;
}

bool CMenuView::Contains(CPoint screen) const {
    const auto node = FindNode(m_window);
    return node && (GetArea() + node->rect.TopLeft()).PtInRect(screen);
}

CRect CMenuView::GetScreenRect(int position) const {
    const auto node = FindNode(m_window);
    return node ? m_rects[position] + CPoint(0, -m_scroll) + GetArea().TopLeft() + node->rect.TopLeft() : CRect();
}

int CMenuView::HitTest(CPoint screen) const {
    // Needed first, since items scrolled out of view still have rectangles, which lie outside the
    // area.
    if (!Contains(screen))
        return -1;
    for (int i = 0; i < GetCount(); ++i)
        if (GetScreenRect(i).PtInRect(screen))
            return i;
    return -1;
}

void CMenuView::Select(int position) {
    if (position == m_selected)
        return;
    m_selected = position;
    if (position >= 0 && !m_isBar) { // into view
        const CRect &rect = m_rects[position];
        // Scrolls no further than needed: in an area 100 high, an item from 120 to 140 allows
        // offsets from 40 to 120, so 0 becomes 40 and 130 becomes 120.
        ScrollTo(std::clamp(m_scroll, rect.bottom - GetArea().Height(), rect.top));
    }
    Redraw();
    const CMenuItem *item = GetItem(position);
    // The id is in the lower 32 bits and the flags are above it. Clearing the selection sends
    // nothing.
    if (item)
        SendMessage(m_owner, WM_MENUSELECT, WPARAM(item->id) | WPARAM(item->flags) << 32, LPARAM(m_menu.value));
}

void CMenuView::ScrollTo(int offset) {
    // Items 300 high in an area of 200 allow offsets from 0 to 100; if they all fit, only 0 is
    // left.
    offset = std::clamp(offset, 0, std::max(0, m_height - GetArea().Height()));
    if (std::exchange(m_scroll, offset) != offset)
        Redraw();
}

void CMenuView::Redraw() const {
    const auto node = FindNode(m_window);
    if (!node)
        return;
    // The bar is painted at once, and DrawMenuBar finds this view again through FindOpenMenu if it
    // is the tracked one. A popup waits for its WM_PAINT.
    if (m_isBar)
        return DrawMenuBar(*node);
    InvalidateNode(*node, nullptr, false);
}

void CMenuView::Draw(CDC &dc) const {
    const auto node = FindNode(m_window);
    if (!node)
        return;
    const CRect area = GetArea();
    dc.FillSolidRect(m_isBar ? area : CRect(POINT{}, node->rect.Size()),
                     GetSysColor(m_isBar ? COLOR_MENUBAR : COLOR_MENU));
    if (!m_isBar) {
        CRect edge(POINT{}, node->rect.Size());
        dc.DrawEdge(edge, EDGE_RAISED, BF_RECT);
    }
    const int saved = dc.SaveDC();
    // Keeps half-scrolled items off the border. RestoreDC takes back this clipping and the font
    // and colours that DrawItem sets.
    dc.IntersectClipRect(area);
    for (int i = 0; i < GetCount(); ++i)
        DrawItem(dc, i);
    dc.RestoreDC(saved);
}

void CMenuView::DrawOwnerItem(CDC &dc, const CMenuItem &item, const CRect &rect, bool selected) const {
    DRAWITEMSTRUCT draw;
    draw.CtlType = ODT_MENU;
    draw.itemID = int(item.id);
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = (selected ? ODS_SELECTED : 0u) | (item.Is(MF_GRAYED | MF_DISABLED) ? ODS_GRAYED : 0u) |
                     (item.Is(MF_CHECKED) ? ODS_CHECKED : 0u);
    draw.hwndItem = HWND(m_menu.value);
    draw.dc = &dc;
    draw.rcItem = rect;
    draw.itemData = item.data;
    // Whatever the program changes in the device context must not reach the items drawn after this
    // one.
    const int saved = dc.SaveDC();
    SendMessage(m_owner, WM_DRAWITEM, 0, LPARAM(&draw));
    dc.RestoreDC(saved);
}

void CMenuView::DrawItem(CDC &dc, int position) const {
    const CMenuItem *item = GetItem(position);
    const CRect rect = m_rects[position] + CPoint(0, -m_scroll) + GetArea().TopLeft();
    if (!item || !dc.RectVisible(rect))
        return;
    const bool selected = position == m_selected, greyed = item->Is(MF_GRAYED | MF_DISABLED);
    dc.SelectObject(&GetMenuFont());
    dc.SetBkMode(TRANSPARENT);
    // Grey wins over the highlight colour: a selected item that is greyed keeps its grey text and
    // gets only a frame below, not a filled bar.
    dc.SetTextColor(GetSysColor(greyed ? COLOR_GRAYTEXT : selected ? COLOR_HIGHLIGHTTEXT : COLOR_MENUTEXT));
    if (item->Is(MF_OWNERDRAW)) {
        DrawOwnerItem(dc, *item, rect, selected);
    } else if (item->Is(MF_SEPARATOR)) {
        CRect line(rect.left, rect.top + rect.Height() / 2 - 1, rect.right, rect.bottom);
        dc.DrawEdge(line, EDGE_ETCHED, BF_TOP);
    } else {
        const COLORREF highlight = GetSysColor(COLOR_HIGHLIGHT);
        if (selected && greyed)
            dc.Draw3dRect(rect, highlight, highlight);
        else if (selected)
            dc.FillSolidRect(rect, highlight);
        const auto [label, key] = SplitKey(item->text);
        CRect text(rect.left + (m_isBar ? 0 : kMarkWidth), rect.top, rect.right - (m_isBar ? 0 : kArrowWidth),
                   rect.bottom);
        dc.DrawText(label, &text, DT_SINGLELINE | DT_VCENTER | (m_isBar ? DT_CENTER : DT_LEFT));
        dc.DrawText(key, &text, DT_SINGLELINE | DT_VCENTER | DT_RIGHT);
        if (item->Is(MF_CHECKED))
            dc.DrawFrameControl(CRect(CPoint(rect.left + 5, rect.top + (rect.Height() - 13) / 2), CSize(13, 13)),
                                DFC_MENU, item->Is(MF_RADIOMARK) ? DFCS_MENUBULLET : DFCS_MENUCHECK);
    }
    // Drawn for owner-drawn items as well. It starts 13 pixels from the right edge, inside the 16
    // that the text leaves free.
    if (item->Is(MF_POPUP) && !m_isBar)
        dc.DrawFrameControl(CRect(CPoint(rect.right - 13, rect.top + (rect.Height() - 9) / 2), CSize(9, 9)), DFC_MENU,
                            DFCS_MENUARROW);
}
