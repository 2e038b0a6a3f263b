/*
 * Shows the pictures of a folder as a scrolling grid of labelled cells with one selection, worked
 * by keys, wheel and mouse. Layout derives the columns and full rows from the window and the cell
 * size, and has to run after a change of folder, window or cell; scrolling, hit tests and drawing
 * rely on its numbers. Painting reads pictures through the shared cache within a time limit and
 * puts the remaining cells off to a timer. Dragging a cell's corner resizes all cells, and the
 * size is kept in the profile.
 */
#include "pictures/choosing/thumbnail_grid.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/texts/compare.h"
#include "persist/profile.h"
#include "pictures/cached_picture.h"
#include "pictures/picture.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

const CRuntimeClass CThumbnailGrid::kClass{"CThumbnailGrid", &CMyWnd::kClass, CRuntimeClass::kNeverStored,
                                           &CreateObjectOf<CThumbnailGrid>};
const CMessageMap CThumbnailGrid::messageMap{&CMyWnd::messageMap,
                                             {
                                                 on::Paint<&CThumbnailGrid::OnPaint>(),
                                                 on::Timer<&CThumbnailGrid::OnTimer>(),
                                                 on::Size<&CThumbnailGrid::OnSize>(),
                                                 on::VScroll<&CThumbnailGrid::OnVScroll>(),
                                                 on::MouseWheel<&CThumbnailGrid::OnMouseWheel>(),
                                                 on::KeyDown<&CThumbnailGrid::OnKeyDown>(),
                                                 on::GetDlgCode<&CThumbnailGrid::OnGetDlgCode>(),
                                                 on::LButtonDown<&CThumbnailGrid::OnLButtonDown>(),
                                                 on::RButtonDown<&CThumbnailGrid::OnRButtonDown>(),
                                                 on::LButtonDblClk<&CThumbnailGrid::OnLButtonDblClk>(),
                                                 on::MouseMove<&CThumbnailGrid::OnMouseMove>(),
                                                 on::LButtonUp<&CThumbnailGrid::OnLButtonUp>(),
                                                 on::Message<&CThumbnailGrid::OnCaptureChanged>(WM_CAPTURECHANGED),
                                                 on::SetCursor<&CThumbnailGrid::OnSetCursor>(),
                                             }};

constexpr int kDefaultSide = 120, kLeastSide = 30, kGripSide = 12;
constexpr UINT kLateCellsTimer = 1;

CThumbnailGrid::CThumbnailGrid() { SetSettingsKey("Preferences", "ThumbnailCellSize"); }

BOOL CThumbnailGrid::Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent,
                            UINT id, void *createParams) {
    // The window class is registered once for all grids. Without doubleClicks Windows would send
    // no double click messages, and OnLButtonDblClk would not be called.
    static const BOOL registered =
        RegisterWindowClass("ThumbnailGrid", {.backgroundColour = COLOR_BTNFACE, .doubleClicks = true});
    if (!registered || !CMyWnd::Create(className ? className : "ThumbnailGrid", text, style | WS_TABSTOP, rect, parent,
                                       id, createParams))
        return FALSE;
    Layout();
    return TRUE;
}

void CThumbnailGrid::SetSettingsKey(const CString &section, const CString &entry) {
    m_section = section;
    m_entry = entry;
    // -1 stands for a missing entry: unless both are there the cell is 120 by 120. A kept width of
    // 10 is raised to 30.
    const int width = GetProfileInt(section, entry + "_x", -1), height = GetProfileInt(section, entry + "_y", -1);
    m_cell = width < 0 || height < 0 ? CSize(kDefaultSide, kDefaultSide)
                                     : CSize(std::max(width, kLeastSide), std::max(height, kLeastSide));
    if (m_hWnd)
        Layout();
}

// --- Contents

void CThumbnailGrid::SetFolder(const CString &path) {
    if (const CString folder = NormalisePath(path); folder != m_folder) {
        m_folder = folder;
        m_names.RemoveAll();
        if (!folder.IsEmpty())
            ListFilesOfKind(folder, m_names);
        m_selection = -1;
        m_firstRow = 0;
    }
    Layout();
}

void CThumbnailGrid::SetSelection(int index) {
    InvalidateCell(std::exchange(m_selection, index));
    InvalidateCell(index);
    // Scrolls no further than needed: with 3 full rows from row 2 on, selecting in row 7 makes row
    // 5 the first, while row 4 changes nothing.
    if (const int row = index / m_columns; index >= 0)
        ScrollToRow(std::clamp(m_firstRow, row - m_fullRows + 1, row));
}

void CThumbnailGrid::SelectByName(const CString &name) {
    const int exact = FindInStringArray(m_names, name, true);
    SetSelection(exact >= 0 ? exact : FindInStringArray(m_names, name, false));
}

CString CThumbnailGrid::GetSelectedPath() const {
    return m_selection < 0 ? CString() : CombinePath(m_folder, GetSelectedName());
}

// --- Layout

int CThumbnailGrid::GetLastFirstRow() const {
    // Rows are rounded up: 10 pictures in 4 columns make 3 rows, and with 2 full rows the last
    // first row is 1.
    return std::max(0, (GetCount() + m_columns - 1) / m_columns - m_fullRows);
}

void CThumbnailGrid::Layout() {
    const CSize room = GetTrueClientSize(this);
    // At least 1 each, even in a window smaller than a cell, because other methods divide by
    // m_columns.
    m_fullRows = std::max(1, room.cy / m_cell.cy);
    m_columns = std::max(1, room.cx / m_cell.cx);
    const bool scrolls = GetLastFirstRow() > 0;
    // The scroll bar takes room and can cost a column: 485 pixels hold 4 cells of 120, but the 468
    // beside a bar of 17 hold 3. GetLastFirstRow may give another result from here on.
    if (scrolls)
        m_columns = std::max(1, (room.cx - GetScrollBarSizes(this).cx) / m_cell.cx);
    m_firstRow = std::min(m_firstRow, GetLastFirstRow());
    // Windows lets the position go up to nMax - nPage + 1, which is GetLastFirstRow() with these
    // values.
    SetScrollInfo(SB_VERT, {.nMax = GetLastFirstRow() + m_fullRows - 1, .nPage = m_fullRows, .nPos = m_firstRow});
    ShowScrollBar(SB_VERT, scrolls);
    Invalidate();
}

void CThumbnailGrid::ScrollToRow(int row) {
    row = std::clamp(row, 0, GetLastFirstRow());
    if (row == std::exchange(m_firstRow, row))
        return;
    SetScrollPos(SB_VERT, row);
    Invalidate();
}

CRect CThumbnailGrid::GetCellRect(int index) const {
    return {CPoint(index % m_columns * m_cell.cx, (index / m_columns - m_firstRow) * m_cell.cy), m_cell};
}

void CThumbnailGrid::InvalidateCell(int index) {
    if (const CRect rect = GetCellRect(index); index >= 0)
        InvalidateRect(&rect, FALSE);
}

int CThumbnailGrid::FindCell(CPoint at) const {
    const int column = at.x / m_cell.cx, index = column + (at.y / m_cell.cy + m_firstRow) * m_columns;
    // Without the test of the column, a point right of the last cell would hit the first cell of
    // the next row.
    return column < m_columns && index >= 0 && index < GetCount() ? index : -1;
}

int CThumbnailGrid::FindCorner(CPoint at) const {
    // Half a cell is taken off so that a point on the far edge, which belongs to the next cell,
    // still finds this one: with cells of 120, (120, 120) becomes (60, 60) in cell 0, whose grip
    // covers 108 to 120.
    const int index = FindCell(at - CPoint(m_cell.cx / 2, m_cell.cy / 2));
    const CPoint corner = GetCellRect(index).BottomRight();
    return CRect(corner.x - kGripSide, corner.y - kGripSide, corner.x + 1, corner.y + 1).PtInRect(at) ? index : -1;
}

// --- Drawing

// A window full of photographs takes many seconds to read. Cells for which there is no time stay empty for now, so that
// the user sees the pictures come and can go on meanwhile.
void CThumbnailGrid::OnPaint() {
    constexpr int kMostMilliseconds = 200, kPauseMilliseconds = 15;
    CPaintDC dc(this);
    const std::int64_t deadline = System().now() + kMostMilliseconds;
    bool isLate = false;
    const int end = std::min(GetCount(), (m_firstRow + m_fullRows + 1) * m_columns);
    for (int index = m_firstRow * m_columns; index < end; ++index) {
        const CRect cell = GetCellRect(index);
        if (!dc.RectVisible(cell))
            continue;
        dc.FillRect(cell, GetSharedBrush(COLOR_BTNFACE));
        DrawRaisedEdge(&dc, cell);
        if (isLate)
            m_lateCells.push_back(index);
        else
            DrawContents(dc, index);
        // Looked at after a cell is drawn, so a paint draws the contents of its first visible cell
        // whatever time that takes, and the work gets on.
        isLate = System().now() > deadline;
    }
    if (!m_lateCells.empty())
        SetTimer(kLateCellsTimer, kPauseMilliseconds);
}

void CThumbnailGrid::OnTimer(UINT) {
    KillTimer(kLateCellsTimer);
    // The list is emptied before the paints that follow fill it again. A cell listed twice is
    // merely invalidated twice.
    for (int index : std::exchange(m_lateCells, {}))
        InvalidateCell(index);
}

// At the foot, beside the grip; returns what is left above.
static CRect DrawLabel(CDC &dc, CRect rect, const CString &label) {
    constexpr int kGripRoom = kGripSide + 2;
    constexpr UINT kFormat = DT_CENTER | DT_WORDBREAK | DT_NOPREFIX;
    CRect text(rect.left, rect.top, rect.right - kGripRoom, rect.bottom);
    if (text.Width() < 1)
        return rect.bottom -= kGripRoom, rect;
    // DT_CALCRECT writes into the rectangle it is given, so a copy is measured. A label taller
    // than the room starts at its top.
    CRect measured = text;
    text.top = std::max(rect.top, rect.bottom - dc.DrawText(label, &measured, kFormat | DT_CALCRECT));
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_BTNTEXT));
    dc.DrawText(label, &text, kFormat);
    return rect.bottom = text.top - 2, rect;
}

static void DrawGrip(CDC &dc, CPoint corner) {
    for (int distance : {2, 6, 10})
        for (const auto &[reach, colour] : {std::pair(distance, COLOR_BTNSHADOW), {distance + 1, COLOR_BTNHIGHLIGHT}}) {
            dc.SelectObject(GetSharedPen(colour));
            dc.MoveTo(corner.x - reach, corner.y);
            dc.LineTo(corner.x, corner.y - reach);
        }
}

static void DrawThumbnail(CDC &dc, const CRect &room, const CPicture &picture) {
    const CSize size = FitSizeToDCFloat(&dc, room.Size(), picture.GetScaleX(), picture.GetScaleY());
    const CRect place = AlignRectInRect(size.cx, size.cy, room, 0, 0, kCentre);
    if (IsDarkDesktop()) // or black drawings could not be seen
        dc.FillRect(place, &kWhiteBrush);
    picture.Draw(&dc, place, place);
}

void CThumbnailGrid::DrawContents(CDC &dc, int index) const {
    constexpr int kFrameWidth = 3;
    CRect rect = GetCellRect(index);
    rect.DeflateRect(2, 2);

    // The reference lasts for this call, and the picture must not be used beyond it. Afterwards
    // the cache may keep the picture, which spares the next paint from reading the file.
    CCachedPicture cached;
    cached.Load(CombinePath(m_folder, m_names[index]), {.resolution = ScreenPixelsPerInch()});
    const CPicture *picture = cached.GetPicture();
    CString stem;
    SplitNameAndExtension(m_names[index], &stem, nullptr);
    DrawGrip(dc, rect.BottomRight());
    rect = DrawLabel(dc, rect, stem + ", " + (picture ? picture->GetDescription() : CString("* unknown format *")));

    // Cells that aren't selected get the same three rings in the colour of the face, so the
    // picture has the same room either way.
    for (int i = 0; i < kFrameWidth && !rect.IsRectEmpty(); ++i, rect.DeflateRect(1, 1))
        dc.FrameRect(rect, GetSharedBrush(index == m_selection ? COLOR_HIGHLIGHT : COLOR_BTNFACE));
    if (picture && !rect.IsRectEmpty())
        DrawThumbnail(dc, rect, *picture);
}

// --- Scrolling and keys

void CThumbnailGrid::OnVScroll(UINT code, int position, CWnd *) {
    const std::pair<UINT, int> targets[] = {
        {SB_LINEUP, m_firstRow - 1},
        {SB_LINEDOWN, m_firstRow + 1},
        {SB_PAGEUP, m_firstRow - m_fullRows},
        {SB_PAGEDOWN, m_firstRow + m_fullRows},
        {SB_THUMBTRACK, position},
        {SB_TOP, 0},
        {SB_BOTTOM, GetLastFirstRow()},
    };
    // Targets may lie outside the grid, as ScrollToRow limits them; codes not in the table do
    // nothing.
    for (const auto &[each, row] : targets)
        if (each == code)
            ScrollToRow(row);
}

BOOL CThumbnailGrid::OnMouseWheel(UINT, short turn, CPoint) {
    ScrollToRow(m_firstRow - turn / WHEEL_DELTA);
    return TRUE;
}

int CThumbnailGrid::GetKeyTarget(UINT key) const {
    const int at = m_selection, column = at % m_columns, last = GetCount() - 1;
    // There must be a selection, which OnKeyDown checks. Only rows with a picture in the same
    // column count: with 10 pictures in 4 columns, index 5 has 9 below it, while 6 has none and
    // stays.
    const int rowsAbove = at / m_columns, rowsBelow = (last - at) / m_columns;
    const bool control = GetModifierKeyFlags() & MK_CONTROL;
    switch (key) {
    case VK_LEFT:
        return std::max(at - 1, 0);
    case VK_RIGHT:
        return std::min(at + 1, last);
    case VK_UP:
    case VK_PRIOR:
        return at - m_columns * std::min(key == VK_UP ? 1 : m_fullRows, rowsAbove);
    case VK_DOWN:
    case VK_NEXT:
        return at + m_columns * std::min(key == VK_DOWN ? 1 : m_fullRows, rowsBelow);
    case VK_HOME:
        return control ? 0 : at - column;
    case VK_END:
        return control ? last : std::min(at - column + m_columns - 1, last);
    default:
        return at;
    }
}

void CThumbnailGrid::OnKeyDown(UINT key, UINT, UINT) {
    // VK_PRIOR to VK_DOWN are the paging, Home, End and arrow keys; without a selection they pick
    // the first picture.
    if (m_selection >= 0)
        SetSelection(GetKeyTarget(key));
    else if (m_names.GetSize() > 0 && key >= VK_PRIOR && key <= VK_DOWN)
        SetSelection(0);
}

// --- The mouse

void CThumbnailGrid::OnLButtonDown(UINT keys, CPoint at) {
    const int corner = FindCorner(at);
    // Away from a corner both buttons do the same: take the focus and select the cell, or nothing
    // beside the cells.
    if (corner < 0)
        return OnRButtonDown(keys, at);
    SetFocus();
    SetCapture();
    m_tracker = GetCellRect(corner);
    // How far the pointer is from the corner, so that the frame doesn't jump: a grab 5 pixels left
    // of it keeps the edge 5 pixels right of the pointer.
    m_grab = m_tracker->BottomRight() - at;
    InvertTracker();
}

void CThumbnailGrid::OnRButtonDown(UINT, CPoint at) {
    SetFocus();
    SetSelection(FindCell(at));
}

void CThumbnailGrid::OnLButtonDblClk(UINT, CPoint) {
    // Posted as if OK were pressed, so the dialog ends after this handler has returned.
    if (m_ownerDialog && m_selection >= 0)
        ::PostMessage(m_ownerDialog, WM_COMMAND, IDOK);
}

void CThumbnailGrid::OnMouseMove(UINT, CPoint at) {
    constexpr int kLeastTracked = 10;
    if (!m_tracker)
        return;
    // Inverting twice restores the screen, so the old frame is inverted once more before it
    // changes. The least size of 10 keeps the rectangle from turning inside out; EndResize applies
    // the real least of 30.
    InvertTracker();
    m_tracker->right = std::max(at.x + m_grab.x, m_tracker->left + kLeastTracked);
    m_tracker->bottom = std::max(at.y + m_grab.y, m_tracker->top + kLeastTracked);
    InvertTracker();
}

void CThumbnailGrid::InvertTracker() { CClientDC(this).InvertRect(*m_tracker); }

void CThumbnailGrid::EndResize(bool apply) {
    if (!m_tracker)
        return;
    // m_tracker is emptied before ReleaseCapture, which sends WM_CAPTURECHANGED; an EndResize
    // called from there then returns at once.
    const CSize size = std::exchange(m_tracker, {})->Size();
    Invalidate();
    if (!apply)
        return;
    ReleaseCapture();
    m_cell = {std::max(size.cx, kLeastSide), std::max(size.cy, kLeastSide)};
    Layout();
    if (!m_section.IsEmpty() && !m_entry.IsEmpty()) {
        WriteProfileInt(m_section, m_entry + "_x", m_cell.cx);
        WriteProfileInt(m_section, m_entry + "_y", m_cell.cy);
    }
}

BOOL CThumbnailGrid::OnSetCursor(CWnd *, UINT hitTest, UINT) {
    CPoint at = GetCursorPos();
    ScreenToClient(&at);
    // While a cell is being resized the cursor stays, wherever the pointer is.
    if (!m_tracker && (hitTest != HTCLIENT || FindCorner(at) < 0))
        return BOOL(Default());
    SetCursor(LoadStandardCursor(EStandardCursor::sizeAll));
    return TRUE;
}
