/*
 * Lays out child windows in a grid and lets the user drag the bars between them. Each row and
 * column is a strip with a wished, a least and a current size; CreateStatic makes the strips, and
 * CreateView fills a cell and sets the wishes. RecalcLayout turns wishes into current sizes and
 * moves the panes, while painting and hit testing walk the same current sizes to find the bars. A
 * drag only changes a wish and lays out again. The panes are found by their window ids alone, so
 * these must keep to the scheme of IdFromRowCol.
 */
#include "platform/window/frames/splitter_wnd.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/drawing/tools.h"
#include "platform/window/frames/control_bar.h"
#include "platform/window/frames/frame_wnd.h"

namespace {

constexpr int kBar = 6;
// Also the step between the ids of two rows: a column beyond it would share its id with a pane of
// the next row.
constexpr int kMostColumns = 16; // ids of panes

} // namespace

const CRuntimeClass CSplitterWnd::kClass{"CSplitterWnd", &CWnd::kClass};
const CMessageMap CSplitterWnd::messageMap{&CWnd::messageMap,
                                           {
                                               on::Paint<&CSplitterWnd::OnPaint>(),
                                               on::Size<&CSplitterWnd::OnSize>(),
                                               on::SetFocus<&CSplitterWnd::OnSetFocus>(),
                                               on::SetCursor<&CSplitterWnd::OnSetCursor>(),
                                               on::LButtonDown<&CSplitterWnd::OnLButtonDown>(),
                                               on::MouseMove<&CSplitterWnd::OnMouseMove>(),
                                               on::LButtonUp<&CSplitterWnd::OnLButtonUp>(),
                                           }};

BOOL CSplitterWnd::CreateStatic(CWnd *parent, int rows, int columns, DWORD style, UINT id) {
    static const BOOL registered =
        RegisterWindowClass("Splitter", {.backgroundColour = COLOR_BTNFACE, .redrawOnResize = true});
    if (!registered || rows < 1 || columns < 1 || columns > kMostColumns)
        return FALSE;
    // The strips exist before the window does, so that a WM_SIZE during creation already finds
    // them.
    m_rows.assign(rows, {});
    m_columns.assign(columns, {});
    const CRect client = parent->GetClientRect();
    return CWnd::Create("Splitter", nullptr, style | WS_CLIPCHILDREN, client, parent,
                        id ? id : UINT(AFX_IDW_PANE_FIRST));
}

// A cell takes one pane; a second call for it fails. The size becomes the wish of the whole row
// and column, replacing that of a neighbour created earlier. The view starts in the corner and
// gets its place from RecalcLayout.
BOOL CSplitterWnd::CreateView(int row, int column, const CRuntimeClass &type, CSize size, CCreateContext *context) {
    if (row < 0 || row >= GetRowCount() || column < 0 || column >= GetColumnCount() || GetPane(row, column))
        return FALSE;
    m_rows[row].ideal = size.cy;
    m_columns[column].ideal = size.cx;
    return CreateViewWindow(type, this, IdFromRowCol(row, column), CRect({}, size), context) != nullptr;
}

// Row 1, column 2 is the first id + 1 * 16 + 2 = 18 further on; IsChildPane reverses this by
// division and remainder.
UINT CSplitterWnd::IdFromRowCol(int row, int column) const { return AFX_IDW_PANE_FIRST + row * kMostColumns + column; }

BOOL CSplitterWnd::IsChildPane(const CWnd *window, int *row, int *column) const {
    // Climbs from the window to the ancestor that is a direct child of the splitter, so a control
    // deep inside a pane counts as that pane. The outputs are written only on success.
    for (const CWnd *pane = window; pane; pane = pane->GetParent()) {
        if (pane->GetParent() != this)
            continue;
        const int place = pane->GetDlgCtrlID() - int(AFX_IDW_PANE_FIRST);
        // A direct child may have an id outside the grid; it is no pane.
        if (place < 0 || place / kMostColumns >= GetRowCount() || place % kMostColumns >= GetColumnCount())
            return FALSE;
        if (row)
            *row = place / kMostColumns;
        if (column)
            *column = place % kMostColumns;
        return TRUE;
    }
    return FALSE;
}

// Leaves the current size alone: the new wish shows only after RecalcLayout.
void CSplitterWnd::SetInfo(std::vector<CStrip> &strips, int index, int ideal, int minimum) {
    if (index >= 0 && index < int(strips.size()))
        strips[index] = {std::max(0, ideal), std::max(0, minimum), strips[index].current};
}

void CSplitterWnd::GetInfo(const std::vector<CStrip> &strips, int index, int &current, int &minimum) {
    const bool exists = index >= 0 && index < int(strips.size());
    current = exists ? strips[index].current : 0;
    minimum = exists ? strips[index].minimum : 0;
}

// Each gets what it wants while there is room, also for the bar behind it; below its minimum it closes.
void CSplitterWnd::LayOut(std::vector<CStrip> &strips, int room) {
    for (std::size_t i = 0; i < strips.size(); ++i) {
        CStrip &strip = strips[i];
        const bool isLast = i + 1 == strips.size();
        // With a room of 300 and wishes of 100 and 100 before the last strip, they get 100 each
        // and the last 300 - 106 - 106 = 88. With a room of 50, a wish of 100 is cut to 44, which
        // leaves the last 0. The inner max keeps the upper bound from falling below 0, as
        // std::clamp requires.
        strip.current = std::clamp(isLast ? room : strip.ideal, 0, std::max(isLast ? room : room - kBar, 0));
        // If that strip of 44 had a minimum of 60 it would close, and the last would get the 44.
        // The bar of a closed strip still takes its room, so it can be dragged open again.
        if (strip.current < strip.minimum && !isLast)
            strip.current = 0;
        room -= strip.current + kBar;
    }
}

void CSplitterWnd::RecalcLayout() {
    const CSize client = GetClientRect().Size();
    LayOut(m_rows, client.cy);
    LayOut(m_columns, client.cx);
    int y = 0;
    for (int row = 0; row < GetRowCount(); ++row) {
        int x = 0;
        for (int column = 0; column < GetColumnCount(); ++column) {
            // Cells without a view are passed over, but still take their space.
            if (CWnd *pane = GetPane(row, column))
                pane->MoveWindow(x, y, m_columns[column].current, m_rows[row].current);
            x += m_columns[column].current + kBar;
        }
        y += m_rows[row].current + kBar;
    }
    // The bars are painted by the splitter itself and have moved too.
    Invalidate();
}

CWnd *CSplitterWnd::GetActivePane(int *row, int *column) const {
    const auto *frame = static_cast<CFrameWnd *>(GetParentFrame());
    CWnd *view = frame ? frame->GetActiveView() : nullptr;
    int foundRow = 0, foundColumn = 0;
    // Without an active view the focus decides. The pane returned is the direct child, even if the
    // view lies deeper inside it.
    if (!IsChildPane(view ? view : GetFocus(), &foundRow, &foundColumn))
        return nullptr;
    if (row)
        *row = foundRow;
    if (column)
        *column = foundColumn;
    return GetPane(foundRow, foundColumn);
}

void CSplitterWnd::SetActivePane(int row, int column, CWnd *window) {
    CWnd *pane = window ? window : GetPane(row, column);
    auto *frame = static_cast<CFrameWnd *>(GetParentFrame());
    // A view is activated through the frame, so that the frame knows it as its active view; other
    // windows just get the focus.
    if (auto *view = DynamicDownCast<CView>(pane); view && frame)
        frame->SetActiveView(view);
    else if (pane)
        pane->SetFocus();
}

BOOL CSplitterWnd::OnCommand(WPARAM wParam, LPARAM lParam) {
    return CWnd::OnCommand(wParam, lParam) || BOOL(GetParent()->SendMessage(WM_COMMAND, wParam, lParam));
}

BOOL CSplitterWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) {
    // The result is filled by this window or by the parent, so the notice counts as handled either
    // way.
    if (!CWnd::OnNotify(wParam, lParam, result))
        *result = GetParent()->SendMessage(WM_NOTIFY, wParam, lParam);
    return TRUE;
}

void CSplitterWnd::OnDrawSplitter(CDC *dc, const RECT &bar) {
    CRect edge = bar;
    // Only the long sides get an edge, so bars run through to the window's border without end
    // caps.
    const UINT longSides = edge.Width() > edge.Height() ? BF_TOP | BF_BOTTOM : BF_LEFT | BF_RIGHT;
    dc->DrawEdge(edge, BDR_RAISEDINNER, longSides | BF_MIDDLE);
}

void CSplitterWnd::OnPaint() {
    CPaintDC dc(this);
    const CSize client = GetClientRect().Size();
    int y = 0;
    // One bar fewer than strips. The column bars are drawn last and lie on top where they cross a
    // row bar.
    for (int row = 0; row + 1 < GetRowCount(); ++row) {
        y += m_rows[row].current;
        OnDrawSplitter(&dc, CRect(0, y, client.cx, y + kBar));
        y += kBar;
    }
    int x = 0;
    for (int column = 0; column + 1 < GetColumnCount(); ++column) {
        x += m_columns[column].current;
        OnDrawSplitter(&dc, CRect(x, 0, x + kBar, client.cy));
        x += kBar;
    }
}

void CSplitterWnd::OnSize(UINT, int cx, int cy) {
    // A minimised window reports 0; the panes then keep their places.
    if (cx > 0 && cy > 0)
        RecalcLayout();
}

void CSplitterWnd::OnSetFocus(CWnd *) {
    if (CWnd *pane = GetActivePane())
        pane->SetFocus();
}

CSplitterWnd::CHit CSplitterWnd::HitTest(CPoint client) const {
    // Gives the index of the strip before the bar: if the first is 100 wide, 100 to 105 is bar 0.
    // Where two bars cross, both row and column are set, and the drag moves both.
    const auto find = [](const std::vector<CStrip> &strips, int at) {
        int start = 0;
        for (int i = 0; i + 1 < int(strips.size()); ++i) {
            start += strips[i].current;
            if (at >= start && at < start + kBar)
                return i;
            start += kBar;
        }
        return -1;
    };
    return {find(m_rows, client.y), find(m_columns, client.x)};
}

BOOL CSplitterWnd::OnSetCursor(CWnd *window, UINT hitTest, UINT) {
    CPoint client = GetCursorPos();
    ScreenToClient(&client);
    const CHit hit = HitTest(client);
    if (window != this || hitTest != HTCLIENT || (hit.row < 0 && hit.column < 0))
        return BOOL(Default());
    ::SetCursor(LoadStandardCursor(hit.row < 0      ? EStandardCursor::splitH
                                   : hit.column < 0 ? EStandardCursor::splitV
                                                    : EStandardCursor::sizeAll));
    return TRUE;
}

void CSplitterWnd::OnLButtonDown(UINT, CPoint client) {
    m_tracked = HitTest(client);
    if (m_tracked.row < 0 && m_tracked.column < 0)
        return;
    SetCapture();
    // Pointer minus current size, which includes the start of the strip. With columns of 50 and
    // 100, the second bar starts at 156; taken at 158 it gives 58, and a move to 170 then wishes
    // 170 - 58 = 112. Starting from the current size lets a closed strip open from where its bar
    // is seen.
    m_grab = client - CPoint(m_tracked.column < 0 ? 0 : m_columns[m_tracked.column].current,
                             m_tracked.row < 0 ? 0 : m_rows[m_tracked.row].current);
}

void CSplitterWnd::OnMouseMove(UINT, CPoint client) {
    // The capture marks a drag in progress; m_tracked keeps its value after the button is
    // released.
    if (GetCapture() != this)
        return;
    const CPoint size = client - m_grab;
    if (m_tracked.row >= 0)
        m_rows[m_tracked.row].ideal = std::clamp(int(size.y), 0, GetClientRect().Height());
    if (m_tracked.column >= 0)
        m_columns[m_tracked.column].ideal = std::max(0, size.x);
    RecalcLayout();
}

void CSplitterWnd::OnLButtonUp(UINT, CPoint) {
    if (GetCapture() == this)
        ReleaseCapture();
}
