/*
 * Keeps the columns of a list, finds their widths and turns mouse and keyboard input into dragged
 * dividers, a focused cell and notices to the parent. Columns are placed in content coordinates,
 * so client positions have the horizontal offset added before they are compared. RecalcColumns
 * must follow the adding of columns, because it finds the widths and places that drawing and hit
 * testing read. A drag lives in m_drag from the press until the capture is lost; a changed width
 * is then stored under the column's key.
 */
#include "ui/controls/lists/column_list_wnd.h"

#include "platform/window/core/message_map.h"
#include "ui/controls/lists/column_extents.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <climits>

const CRuntimeClass CColumnListWnd::kClass{"CColumnListWnd", &CListWnd::kClass};
const CMessageMap CColumnListWnd::messageMap{&CListWnd::messageMap,
                                             {
                                                 on::LButtonDown<&CColumnListWnd::OnLButtonDown>(),
                                                 on::LButtonDblClk<&CColumnListWnd::OnLButtonDblClk>(),
                                                 on::MouseMove<&CColumnListWnd::OnMouseMove>(),
                                                 on::LButtonUp<&CColumnListWnd::OnLButtonUp>(),
                                                 on::Message<&CColumnListWnd::OnCaptureChanged>(WM_CAPTURECHANGED),
                                                 on::SetCursor<&CColumnListWnd::OnSetCursor>(),
                                             }};

// --- Columns. Between two cells stand three pixels, before the first one, behind the last two.

int CColumnListWnd::GetCellStart(int column) const { return m_columns[column].left - (column == 0 ? 1 : 2); }

// Neighbouring cells touch: a first column 50 wide has its text from 1 to 51 and ends at 52, where
// the second cell starts, with its text at 54.
int CColumnListWnd::GetCellEnd(int column) const {
    return m_columns[column].left + m_columns[column].width + (IsLast(column) ? 2 : 1);
}

void CColumnListWnd::ClearColumns() {
    m_columns.clear();
    // The drag is emptied before the capture is released, so that OnCaptureChanged finds none and
    // does not ask for a line to repaint.
    if (std::exchange(m_drag, {}))
        ReleaseCapture();
    m_headerHeight = GetDialogFontBoldMetrics().tmHeight + 6;
    m_footerHeight = 2;
}

int CColumnListWnd::AddColumn(const CListColumn &column) {
    m_columns.push_back(column);
    if (column.minRowHeight == 0) {
        const TEXTMETRIC &font = GetDialogFontMetrics();
        // A font 16 high with an internal leading of 3 gives rows of 17.
        m_columns.back().minRowHeight = font.tmHeight + std::max(1, font.tmInternalLeading / 2);
    }
    return int(m_columns.size()) - 1;
}

void CColumnListWnd::RecalcColumns() {
    constexpr int kLeastRowHeight = 15;
    const CFontMetrics &titleFont = GetDialogFontBold().GetMetrics();
    const int letterWidth = GetDialogFontMetrics().tmAveCharWidth;
    int rowHeight = kLeastRowHeight;
    for (CListColumn &column : m_columns) {
        // With letters 6 wide, a size of 20 wants 120 pixels and a size of -80 wants 80. The
        // title's width plus 10 is the least, but a width the user has chosen wins over both.
        const int wanted = column.size < 0 ? -column.size : column.size * letterWidth;
        const int kept = GetColumnExtent(column.key);
        column.width = kept ? kept : std::max(titleFont.GetPixelWidth(column.title.View()) + 10, wanted);
        rowHeight = std::max(rowHeight, column.minRowHeight);
    }
    // Places are needed before the spare width can be found, as GetContentWidth reads the place of
    // the last column. ShareOutWidth places them again if it widens any.
    PlaceColumns();
    ShareOutWidth(GetClientRect().Width() - GetContentWidth());
    m_focusedColumn = m_cellFocus ? 0 : -1;
    SetExtents(GetContentWidth(), rowHeight);
    ScrollTo(0, GetTopIndex());
}

void CColumnListWnd::PlaceColumns() {
    int x = 0;
    for (int i = 0; i < int(m_columns.size()); ++i) {
        m_columns[i].left = x + (i == 0 ? 1 : 2);
        x = GetCellEnd(i);
    }
}

// To the columns whose width the user has not chosen, by their size; those without one weigh the average.
void CColumnListWnd::ShareOutWidth(int spare) {
    std::vector<CListColumn *> sharing;
    int sized = 0, weights = 0;
    for (CListColumn &column : m_columns) {
        if (GetColumnExtent(column.key))
            continue;
        sharing.push_back(&column);
        sized += column.size > 0;
        weights += std::max(0, column.size);
    }
    const int count = int(sharing.size());
    if (count == 0 || spare <= 0)
        return;
    // Sizes 20, 10 and 0 weigh 20, 10 and the average 15, together 45. With 100 pixels to spare
    // the unit is 2, the shares are 40, 20 and 30, and 10 pixels stay undistributed. If no column
    // has a positive size, each weighs 1.
    weights = sized ? weights + (count - sized) * weights / sized : count;
    // With less to spare than the weights the unit is still 1, and the columns in front take what
    // there is: 30 pixels in that example go as 20, 10 and 0.
    const int unit = std::max(1, spare / weights);
    for (CListColumn *column : sharing) {
        const int share = std::min(spare, (column->size > 0 ? column->size : weights / count) * unit);
        column->width += share;
        spare -= share;
    }
    PlaceColumns();
}

void CColumnListWnd::SetColumnWidth(int column, int width) {
    constexpr int kLeastWidth = 4;
    // A narrower width is refused, not raised to the least one, and nothing is stored.
    if (width < kLeastWidth)
        return;
    m_columns[column].width = width;
    SetColumnExtent(m_columns[column].key, width);
    PlaceColumns();
    SetExtents(GetContentWidth(), GetRowHeight());
}

CRect CColumnListWnd::GetColumnRect(int column, const CRect &band) const {
    const int left = m_columns[column].left - GetHorizontalOffset();
    // The last column reaches to the end of the band whatever its own width; FindColumn likewise
    // gives it everything to its right.
    return {left, band.top, IsLast(column) ? band.right - 2 : left + m_columns[column].width, band.bottom};
}

int CColumnListWnd::FindColumn(int clientX) const {
    const int x = clientX + GetHorizontalOffset();
    for (int i = 0; i < int(m_columns.size()); ++i)
        if (GetCellStart(i) <= x && (IsLast(i) || x < GetCellEnd(i)))
            return i;
    return -1;
}

// --- Dragging a divider

constexpr int kReach = 2; // of a divider, and of a click by an unsteady hand

// Only a column with a key can be dragged, and the last has no divider. If a cell ends at 52 and
// nothing is scrolled, 50 to 54 hit it.
int CColumnListWnd::HitTestDivider(int clientX) const {
    for (int i = 0; i + 1 < int(m_columns.size()); ++i)
        if (!m_columns[i].key.IsEmpty() && std::abs(GetCellEnd(i) - clientX - GetHorizontalOffset()) <= kReach)
            return i;
    return -1;
}

bool CColumnListWnd::BeginDrag(CPoint at) {
    const int column = HitTestDivider(at.x);
    if (column < 0)
        return false;
    // Limits for the line in content coordinates, from just behind the column's start to the right
    // edge of the window. If they lie too close together, the press counts as an ordinary click.
    const int least = m_columns[column].left + 4, most = GetClientRect().right + GetHorizontalOffset();
    if (most - least <= 3)
        return false;
    const int from = std::clamp(at.x + GetHorizontalOffset(), least, most);
    m_drag = CDrag{column, from, from, least, most, at};
    SetCapture();
    InvalidateDragLine();
    return true;
}

CRect CColumnListWnd::GetDragLine() const {
    const CRect rows = GetRowsRect();
    const int x = m_drag->to - GetHorizontalOffset();
    return {x - 1, rows.top, x + 2, rows.bottom};
}

void CColumnListWnd::InvalidateDragLine() {
    const CRect line = GetDragLine();
    InvalidateRect(&line, FALSE);
}

// A divider can be gripped at any height, over the rows too, so a press near one is held back as a
// possible click until the button is released.
void CColumnListWnd::OnLButtonDown(UINT, CPoint at) {
    if (!BeginDrag(at))
        ClickAt(at);
}

void CColumnListWnd::OnLButtonDblClk(UINT keys, CPoint at) {
    if (at.y >= GetRowsRect().top || !BeginDrag(at))
        CListWnd::OnLButtonDblClk(keys, at);
}

void CColumnListWnd::OnMouseMove(UINT, CPoint at) {
    if (!m_drag)
        return;
    // Invalidated once at the old place and once at the new one, as GetDragLine reads the current
    // m_drag->to.
    InvalidateDragLine();
    m_drag->to = std::clamp(at.x + GetHorizontalOffset(), m_drag->least, m_drag->most);
    InvalidateDragLine();
}

void CColumnListWnd::OnLButtonUp(UINT keys, CPoint at) {
    if (!m_drag)
        return;
    OnMouseMove(keys, at);
    // A copy, because releasing the capture makes OnCaptureChanged empty m_drag.
    const CDrag drag = *m_drag;
    ReleaseCapture();
    // Pressed at 100 and released at 130, the column grows by 30. A move of up to 2 pixels was
    // meant as a click, which is now carried out where the button went down.
    if (std::abs(drag.to - drag.from) > kReach)
        SetColumnWidth(drag.column, m_columns[drag.column].width + drag.to - drag.from);
    else
        ClickAt(drag.pressedAt);
}

LRESULT CColumnListWnd::OnCaptureChanged(WPARAM, LPARAM) {
    // Also reached when another window takes the capture, which ends the drag without a new width.
    // The line must be invalidated while m_drag still tells where it is.
    if (m_drag)
        InvalidateDragLine();
    m_drag.reset();
    return 0;
}

BOOL CColumnListWnd::OnSetCursor(CWnd *, UINT hitTest, UINT) {
    CPoint at = GetCursorPos();
    ScreenToClient(&at);
    if (!m_drag && (hitTest != HTCLIENT || HitTestDivider(at.x) < 0))
        return BOOL(Default());
    SetCursor(LoadStandardCursor(EStandardCursor::splitH));
    return TRUE;
}

// --- The focused cell

void CColumnListWnd::OnItemClick(CPoint at, int index) {
    const int column = m_cellFocus ? FindColumn(at.x) : -1;
    if (column < 0)
        return;
    // A click on the cell that already has the focus begins editing; the same column in a row
    // other than the caret's does not.
    if (column == m_focusedColumn && index == GetCaretIndex())
        return OnEditItem();
    m_focusedColumn = column;
    InvalidateItem(GetCaretIndex());
}

void CColumnListWnd::OnHorzKey(UINT key) {
    if (m_focusedColumn < 0 || m_columns.empty())
        return;
    m_focusedColumn = std::clamp(m_focusedColumn + (key == VK_LEFT ? -1 : 1), 0, int(m_columns.size()) - 1);
    const int start = GetCellStart(m_focusedColumn), left = GetHorizontalOffset();
    // Scrolls only if the cell is not wholly in view. For the last column it asks for the furthest
    // place and leaves the limit to ScrollTo.
    if (start < left || GetCellEnd(m_focusedColumn) > left + GetClientRect().right)
        ScrollTo(IsLast(m_focusedColumn) ? INT_MAX : start, GetTopIndex());
    InvalidateItem(GetCaretIndex());
}

void CColumnListWnd::OnEditItem() {
    // Scrolling comes first, since the rectangle read next depends on it.
    EnsureCaretVisible(FALSE);
    const CRect row = GetItemRect(GetCaretIndex());
    if (GetCaretIndex() < 0 || row.IsRectEmpty() || m_focusedColumn < 0 || m_focusedColumn >= int(m_columns.size()))
        return;
    NMLISTCELL notice;
    notice.cell.row = GetCaretIndex();
    notice.cell.column = m_focusedColumn;
    notice.cell.data = m_columns[m_focusedColumn].data;
    notice.cell.rect = GetColumnRect(m_focusedColumn, row);
    // Adds the margins back, so that the rectangle spans the cell from GetCellStart to GetCellEnd:
    // text from 54 to 104 becomes 52 to 105.
    notice.cell.rect.InflateRect(m_focusedColumn == 0 ? 1 : 2, 0, IsLast(m_focusedColumn) ? 2 : 1, 0);
    Notify(notice, LWN_EDITCELL);
}

void CColumnListWnd::OnItemContextMenu(UINT keys, int index, CPoint at) {
    // A negative place, as for a menu called by key, gives column -1, the same as a point outside
    // the columns.
    OnCellContextMenu(keys, index, at.x < 0 || at.y < 0 ? -1 : FindColumn(at.x), at);
}
