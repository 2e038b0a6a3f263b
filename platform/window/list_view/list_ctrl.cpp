/*
 * Keeps rows of text cells under a header control and shows them, drawing them itself or having
 * the parent do so. Inserting, deleting, resizing and scrolling all end in Layout, which places
 * the header, brings the scroll position into range, sets the bars and invalidates the window.
 * Painting and hit testing then work out places from m_top, m_left, m_rowsTop and m_rowHeight
 * through GetItemRect. Mouse and keys move the one focused row through SetFocusedItem, which tells
 * the parent by WM_NOTIFY. The parent's handlers run in the midst of these methods and may destroy
 * the window, hence the CWndRef guards.
 */
#include "platform/window/list_view/list_ctrl.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/desktop/system_metrics.h"

namespace {

constexpr const char *kWindowClass = "ListView";
constexpr UINT kHeaderId = 0;
constexpr int kRoomAroundText = 3, kSideStep = 16;

void UpdateBar(CWnd &window, int bar, int count, int page, int position) {
    // The style bit tells whether the bar is there now. ShowScrollBar is called just for a change,
    // so that a layout that alters nothing does not start another one.
    if (bool(window.GetStyle() & (bar == SB_VERT ? WS_VSCROLL : WS_HSCROLL)) != (count > page))
        window.ShowScrollBar(bar, count > page);
    if (count <= page)
        return;
    SCROLLINFO info;
    // nMax is the last index, not the count: 30 rows with a page of 10 give 29, and the thumb then
    // ends at 29 - 10 + 1 = 20, the same limit that Layout sets for m_top.
    info.nMax = count - 1, info.nPage = page, info.nPos = position;
    window.SetScrollInfo(bar, info);
}

} // namespace

const CRuntimeClass CListCtrl::kClass{"CListCtrl", &CWnd::kClass};
const CMessageMap CListCtrl::messageMap{&CWnd::messageMap,
                                        {
                                            on::Create<&CListCtrl::OnCreate>(),
                                            on::Message<&CListCtrl::OnSetFont>(WM_SETFONT),
                                            on::Paint<&CListCtrl::OnPaint>(),
                                            on::Size<&CListCtrl::OnSize>(),
                                            on::Notify<&CListCtrl::OnColumnChanged>(HDN_ITEMCHANGED, kHeaderId),
                                            on::SetFocus<&CListCtrl::OnFocusChanged>(),
                                            on::KillFocus<&CListCtrl::OnFocusChanged>(),
                                            on::HScroll<&CListCtrl::OnHScroll>(),
                                            on::VScroll<&CListCtrl::OnVScroll>(),
                                            on::MouseWheel<&CListCtrl::OnMouseWheel>(),
                                            on::LButtonDown<&CListCtrl::OnLButtonDown>(),
                                            on::LButtonDblClk<&CListCtrl::OnLButtonDblClk>(),
                                            on::MouseMove<&CListCtrl::OnMouseMove>(),
                                            on::KeyDown<&CListCtrl::OnKeyDown>(),
                                            on::GetDlgCode<&CListCtrl::OnGetDlgCode>(),
                                        }};

CListCtrl::CListCtrl(std::unique_ptr<CHeaderCtrl> header) : m_header(std::move(header)) {}

BOOL CListCtrl::Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
    RegisterWindowClass(kWindowClass, {.backgroundColour = COLOR_WINDOW, .redrawOnResize = true, .doubleClicks = true});
    // The object can be created anew after its window is gone, so rows and focus of the earlier
    // window go. Layout then brings m_top back to 0, as there are no rows.
    m_rows.clear();
    m_focused = -1;
    if (!CreateEx(WS_EX_CLIENTEDGE, kWindowClass, "", style | WS_CLIPCHILDREN, rect, parent, id))
        return FALSE;
    // Needs the window: its style, its id and its parent decide the row height.
    MeasureRows();
    return TRUE;
}

// An answer of -1 to WM_CREATE makes the creation fail, so a list never stays without its header.
int CListCtrl::OnCreate(CREATESTRUCT *) { return m_header->Create(this, kHeaderId) ? 0 : -1; }

// --- Content

int CListCtrl::InsertColumn(int column, const CString &title, int width) {
    column = m_header->InsertItem(column, title, width);
    // Cells from the new column on move one to the right. A row too short to have a cell there
    // stays short. With the first column nothing moves: a row inserted before there were columns
    // keeps its text in cell 0, which now belongs to that column.
    for (std::vector<CString> &cells : m_rows)
        if (column < std::ssize(cells) && GetColumnCount() > 1)
            cells.emplace(cells.begin() + column);
    Layout();
    return column;
}

BOOL CListCtrl::SetColumnWidth(int column, int width) {
    if (width == LVSCW_AUTOSIZE_USEHEADER)
        return m_header->SetItemWidth(column, m_header->GetTitleWidth(column));
    // Width starts as LVSCW_AUTOSIZE, which is -1, so the first text that is not empty replaces it
    // and wider ones raise it. Each row is measured, which takes time in a long list.
    if (width == LVSCW_AUTOSIZE)
        for (int row = 0; Has(row); ++row)
            if (const CString text = GetItemText(row, column); !text.IsEmpty())
                width = std::max(width, GetRowFont().GetMetrics().GetPixelWidth(text) + 2 * CHeaderCtrl::kTextMargin);
    return m_header->SetItemWidth(column, width);
}

int CListCtrl::InsertItem(int row, const CString &text) {
    row = std::clamp(row, 0, GetItemCount());
    m_rows.insert(m_rows.begin() + row, std::vector{text});
    // The focus stays with its row: with row 3 focused, inserting at 2 makes it 4 and inserting at
    // 4 leaves it 3. A focus of -1 is below any clamped row and stays.
    m_focused += m_focused >= row;
    Layout();
    return row;
}

BOOL CListCtrl::DeleteItem(int row) {
    if (!Has(row))
        return FALSE;
    m_rows.erase(m_rows.begin() + row);
    // With row 3 focused, deleting 3 gives -1, deleting 1 gives 2 and deleting 5 leaves 3. The
    // parent gets no LVN_ITEMCHANGED for this.
    m_focused = m_focused == row ? -1 : m_focused - (m_focused > row);
    Layout();
    return TRUE;
}

CString CListCtrl::GetItemText(int row, int column) const {
    return Has(row) && column >= 0 && column < std::ssize(m_rows[row]) ? m_rows[row][column] : CString();
}

BOOL CListCtrl::SetItemText(int row, int column, const CString &text) {
    if (!Has(row) || column < 0 || column >= GetColumnCount())
        return FALSE;
    // A row begins with one cell, so it is brought to full length before a later cell is written.
    m_rows[row].resize(GetColumnCount());
    m_rows[row][column] = text;
    const CRect rect = GetItemRect(row);
    InvalidateRect(&rect);
    return TRUE;
}

// A row that does not exist leaves the focus as it is, so -1 does not clear it.
void CListCtrl::SetFocusedItem(int row) {
    if (!Has(row))
        return;
    // Scrolls as little as possible. With a page of 10 and m_top 0, row 12 gives clamp(0, 3, 12) =
    // 3, which puts it last on the page; with m_top 5, row 2 gives 2. The layout behind it also
    // invalidates the window, which repaints the old and the new focused row even when nothing
    // scrolls.
    ScrollTo(std::clamp(m_top, row - GetPageSize() + 1, row), m_left);
    // The new row is stored before the notice goes out, so a parent that asks for GetFocusedItem
    // in its handler gets the new one.
    if (std::exchange(m_focused, row) != row)
        Notify(LVN_ITEMCHANGED, row);
}

// SendMessage returns after the parent has handled the notice, so it may lie on the stack. The row
// is -1 for a double click beside the rows.
void CListCtrl::Notify(int code, int row) const {
    NMLISTVIEW notice{{m_hWnd, UINT(GetDlgCtrlID()), code}, row, m_pressPoint};
    GetParent()->SendMessage(WM_NOTIFY, notice.idFrom, LPARAM(&notice));
}

// --- Places

const CFont &CListCtrl::GetRowFont() const { return GetFont() ? *GetFont() : GetDefaultGuiFont(); }
// Counts rows that fit wholly. The least value of 1 keeps the ranges for scrolling in order when
// the window is lower than a row.
int CListCtrl::GetPageSize() const { return std::max(1, (GetClientRect().bottom - m_rowsTop) / m_rowHeight); }

CRect CListCtrl::GetItemRect(int row) const {
    return {{-m_left, m_rowsTop + (row - m_top) * m_rowHeight}, {GetWholeWidth(), m_rowHeight}};
}

int CListCtrl::HitTest(CPoint client) const {
    // Division rounds towards zero, so a point in the header, a little above the rows, gives m_top
    // as well. PtInRect sorts that out, as it does points right of the last column.
    const int row = m_top + (client.y - m_rowsTop) / m_rowHeight;
    return Has(row) && GetItemRect(row).PtInRect(client) ? row : -1;
}

void CListCtrl::MeasureRows() {
    MEASUREITEMSTRUCT item{.CtlType = ODT_LISTVIEW, .CtlID = UINT(GetDlgCtrlID())};
    // A proposal from the font; an owner-drawing parent may replace it in its answer to
    // WM_MEASUREITEM.
    item.itemHeight = GetRowFont().GetMetrics().GetTextMetric().tmHeight + kRoomAroundText;
    if (GetStyle() & LVS_OWNERDRAWFIXED)
        GetParent()->SendMessage(WM_MEASUREITEM, item.CtlID, LPARAM(&item));
    // The height is a divisor in GetPageSize and HitTest, so it must not be 0.
    m_rowHeight = std::max(item.itemHeight, 1);
    Layout();
}

LRESULT CListCtrl::OnSetFont(WPARAM wParam, LPARAM lParam) {
    Default();
    m_header->SendMessage(WM_SETFONT, wParam, lParam);
    // The parent of an owner-drawn list is asked for the height at creation and not again for a
    // new font.
    GetStyle() & LVS_OWNERDRAWFIXED ? Layout() : MeasureRows();
    return 0;
}

// A bar that comes or goes changes the size, which leads here again.
void CListCtrl::Layout() {
    // Until the header has its window there is nothing to place; rows and columns may change
    // before that.
    if (!IsWindow(m_header->m_hWnd))
        return;
    HDLAYOUT layout{GetClientRect(), {}};
    m_header->SendMessage(HDM_LAYOUT, 0, LPARAM(&layout));
    m_rowsTop = layout.room.top;
    // Callers may ask for any position, as it is limited here: 30 rows with a page of 10 turn -3
    // into 0 and 25 into 20. m_rowsTop has to be set before, because GetPageSize uses it.
    m_top = std::clamp(m_top, 0, std::max(0, GetItemCount() - GetPageSize()));
    m_left = std::clamp(m_left, 0, std::max(0, GetWholeWidth() - layout.room.Width()));
    // Just the left edge moves, so the header scrolls with the cells and still reaches the right
    // border.
    layout.header.left -= m_left;
    m_header->MoveWindow(layout.header);
    UpdateBar(*this, SB_VERT, GetItemCount(), GetPageSize(), m_top);
    UpdateBar(*this, SB_HORZ, GetWholeWidth(), GetClientRect().Width(), m_left);
    Invalidate();
}

void CListCtrl::ScrollTo(int top, int left) {
    m_top = top, m_left = left;
    Layout();
}

// The row must exist. Cells are joined by tabs once there is some text: "a", "", "b" gives two
// tabs between a and b, while "", "b" gives b alone.
CSpokenItem CListCtrl::GetSpokenItem(int row) const {
    CSpokenItem item{.rect = GetItemRect(row), .selected = row == m_focused};
    for (const CString &cell : m_rows[row])
        item.text += (item.text.IsEmpty() ? "" : "\t") + cell;
    return item;
}

// --- The user

void CListCtrl::OnHScroll(UINT code, int position, CWnd *) {
    const int page = GetClientRect().Width();
    // The furthest position is negative when all columns fit; Layout makes 0 of it.
    ScrollTo(m_top, GetScrollTarget(code, position, m_left, kSideStep, page, GetWholeWidth() - page));
}

void CListCtrl::OnVScroll(UINT code, int position, CWnd *) {
    ScrollTo(GetScrollTarget(code, position, m_top, 1, GetPageSize(), GetItemCount() - GetPageSize()), m_left);
}

BOOL CListCtrl::OnMouseWheel(UINT, short turn, CPoint) {
    // Turning away from the user is positive and scrolls up: a turn of 240 at 3 lines a notch
    // takes 240 / 120 * 3 = 6 rows off m_top.
    ScrollTo(m_top - turn / WHEEL_DELTA * GetWheelLines(), m_left);
    return TRUE;
}

void CListCtrl::OnLButtonDown(UINT, CPoint at) {
    const CWndRef self(this);
    SetFocus();
    // Moving the focus runs handlers of other windows, which may destroy this one. After that no
    // member may be touched.
    if (!self)
        return;
    // Both are set before SetFocusedItem, whose notice carries the point.
    m_pressPoint = at;
    m_mayDrag = HitTest(at) >= 0;
    SetFocusedItem(HitTest(at));
}

void CListCtrl::OnLButtonDblClk(UINT, CPoint at) { Notify(NM_DBLCLK, HitTest(at)); }

void CListCtrl::OnMouseMove(UINT keys, CPoint at) {
    const CPoint way = at - m_pressPoint;
    m_mayDrag = m_mayDrag && keys & MK_LBUTTON;
    // The exchange comes last, so it is reached when the mouse has gone far enough, and it ends
    // the waiting: one press starts at most one drag. A move without the left button also ends it,
    // even if the release was not seen here.
    if ((std::abs(way.x) > GetSystemMetrics(SM_CXDRAG) || std::abs(way.y) > GetSystemMetrics(SM_CYDRAG)) &&
        std::exchange(m_mayDrag, false))
        Notify(LVN_BEGINDRAG, m_focused);
}

void CListCtrl::OnKeyDown(UINT key, UINT, UINT) {
    if (key == VK_LEFT || key == VK_RIGHT)
        return OnHScroll(key == VK_LEFT ? SB_LINEUP : SB_LINEDOWN, 0, nullptr);
    // Paging keeps one row of the old page in sight: with 10 rows a page, VK_NEXT goes from row 3
    // to 12.
    const int page = std::max(GetPageSize() - 1, 1), last = GetItemCount() - 1;
    const std::pair<UINT, int> targets[] = {{VK_UP, m_focused - 1},
                                            {VK_DOWN, m_focused + 1},
                                            {VK_PRIOR, m_focused - page},
                                            {VK_NEXT, m_focused + page},
                                            {VK_HOME, 0},
                                            {VK_END, last}};
    // Targets may lie outside the list until they are clamped; without a focused row, VK_DOWN
    // gives 0 and VK_UP gives -2, which becomes 0. An empty list has last at -1, which would be no
    // valid range for the clamp.
    for (const auto &[targetKey, row] : targets)
        if (key == targetKey && last >= 0)
            return SetFocusedItem(std::clamp(row, 0, last));
}

// --- Painting

void CListCtrl::OnFocusChanged(CWnd *) { Invalidate(); }

void CListCtrl::OnPaint() {
    CPaintDC dc(this);
    const CWndRef self(this);
    // Goes on past the page to a last row that is partly visible. Self is asked before each row,
    // because an owner-drawing parent runs inside DrawRow.
    for (int row = m_top; self && Has(row) && GetItemRect(row).top < dc.m_paintRect.bottom; ++row) {
        // Whatever a row changes in the context, by the parent too, is undone before the next one.
        const int saved = dc.SaveDC();
        dc.SelectObject(&GetRowFont());
        dc.IntersectClipRect(GetItemRect(row));
        DrawRow(dc, row);
        dc.RestoreDC(saved);
    }
}

void CListCtrl::DrawRow(CDC &dc, int row) {
    const CRect rect = GetItemRect(row);
    const bool selected = row == m_focused, focused = selected && GetFocus() == this;
    if (GetStyle() & LVS_OWNERDRAWFIXED) {
        const UINT state = (selected ? UINT(ODS_SELECTED) : 0) | (focused ? UINT(ODS_FOCUS) : 0);
        DRAWITEMSTRUCT item{ODT_LISTVIEW, UINT(GetDlgCtrlID()), row, 0, state, m_hWnd, &dc, rect};
        GetParent()->SendMessage(WM_DRAWITEM, item.CtlID, LPARAM(&item));
        return;
    }
    if (selected)
        dc.FillSolidRect(rect, GetSysColor(focused ? COLOR_HIGHLIGHT : COLOR_BTNFACE));
    dc.SetBkMode(TRANSPARENT);
    // Disabled goes before focused. A selected row without the keyboard focus has the button
    // colour behind it and keeps the normal text colour.
    dc.SetTextColor(GetSysColor(!IsWindowEnabled() ? COLOR_GRAYTEXT
                                : focused          ? COLOR_HIGHLIGHTTEXT
                                                   : COLOR_WINDOWTEXT));
    for (int column = 0; column < GetColumnCount(); ++column) {
        // The header counts from its own left edge, and rect.left is already moved by -m_left, so
        // the sum follows the scrolling.
        CRect cell({rect.left + m_header->GetItemLeft(column), rect.top}, {GetColumnWidth(column), m_rowHeight});
        cell.DeflateRect(CHeaderCtrl::kTextMargin, 0);
        if (!cell.IsRectEmpty())
            dc.DrawText(GetItemText(row, column), &cell, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
}
