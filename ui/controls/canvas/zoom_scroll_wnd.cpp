/*
 * Scrolls by shifting the pixels already on the screen where it can, and repainting the rest. The
 * position is kept in the scroll bars, not in a member, so the ranges that UpdateBars sets also
 * decide how far the canvas can move. Bar messages and keys become codes for OnScroll, which turns
 * them into a distance for OnScrollBy; the wheel and the hand go there directly. A drag runs from
 * BeginTracking to EndTracking and is reported through the OnTrack functions, which a subclass can
 * override.
 */
#include "ui/controls/canvas/zoom_scroll_wnd.h"

#include "platform/window/controls/scroll_bar.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

const CRuntimeClass CZoomScrollWnd::kClass{"CZoomScrollWnd", &CWnd::kClass};
// OnGetDlgCode asks for the arrow keys, which a dialog would otherwise use to move the focus, so
// that they reach OnKeyDown.
const CMessageMap CZoomScrollWnd::messageMap{&CWnd::messageMap,
                                             {
                                                 on::Paint<&CZoomScrollWnd::OnPaint>(),
                                                 on::Size<&CZoomScrollWnd::OnSize>(),
                                                 on::HScroll<&CZoomScrollWnd::OnHScroll>(),
                                                 on::VScroll<&CZoomScrollWnd::OnVScroll>(),
                                                 on::KeyDown<&CZoomScrollWnd::OnKeyDown>(),
                                                 on::MouseWheel<&CZoomScrollWnd::OnMouseWheel>(),
                                                 on::LButtonDown<&CZoomScrollWnd::OnLButtonDown>(),
                                                 on::LButtonUp<&CZoomScrollWnd::OnLButtonUp>(),
                                                 on::MouseMove<&CZoomScrollWnd::OnMouseMove>(),
                                                 on::SetCursor<&CZoomScrollWnd::OnSetCursor>(),
                                                 on::CancelMode<&CZoomScrollWnd::OnCancelMode>(),
                                                 on::Message<&CZoomScrollWnd::OnCaptureChanged>(WM_CAPTURECHANGED),
                                                 on::GetDlgCode<&CZoomScrollWnd::OnGetDlgCode>(),
                                             }};

BOOL CZoomScrollWnd::PreCreateWindow(CREATESTRUCT &create) {
    if (create.style & WS_BORDER) {
        create.style &= ~WS_BORDER;
        create.dwExStyle |= WS_EX_CLIENTEDGE;
    }
    return CWnd::PreCreateWindow(create);
}

void CZoomScrollWnd::OnPrepareDC(CDC *dc) { dc->SetMapMode(MM_TEXT); }

void CZoomScrollWnd::OnPaint() {
    CPaintDC dc(this);
    OnPrepareDC(&dc);
    OnDraw(&dc);
}

// --- Bars

void CZoomScrollWnd::SetScrollSizes(int cx, int cy, SIZE page, SIZE line) {
    // Each direction is filled in by itself. A canvas of 1000 x 500 without steps gets a page of
    // 100 x 50 and from that a line of 10 x 5, so the page has to be settled before the line.
    const auto orTenth = [](SIZE step, SIZE of) {
        return CSize(step.cx ? step.cx : of.cx / 10, step.cy ? step.cy : of.cy / 10);
    };
    m_totalSize = {cx, cy};
    m_pageSize = orTenth(page, m_totalSize);
    m_lineSize = orTenth(line, m_pageSize);
    if (!m_hWnd)
        return;
    UpdateBars();
    Invalidate();
}

CSize CZoomScrollWnd::GetScrollBarSizes() const { return ::GetScrollBarSizes(this); }

BOOL CZoomScrollWnd::GetTrueClientSize(SIZE *client, SIZE *bars) const {
    *client = ::GetTrueClientSize(this);
    *bars = GetScrollBarSizes();
    return client->cx > bars->cx && client->cy > bars->cy;
}

// Each bar takes room that may make the other necessary.
CZoomScrollWnd::CBarState CZoomScrollWnd::GetScrollBarState(CSize client) const {
    const CSize bars = GetScrollBarSizes();
    // The vertical bar is judged by a first guess at the horizontal one, which is then judged by
    // the width really left. With a client of 100 x 100, bars of 17 and a canvas of 90 x 110, the
    // height calls for a vertical bar; that leaves a width of 83, so 90 needs the horizontal bar
    // too, and the view is 83 x 83.
    const bool vertical = m_totalSize.cy > client.cy - (m_totalSize.cx > client.cx ? bars.cy : 0);
    const int width = client.cx - (vertical ? bars.cx : 0);
    const bool horizontal = m_totalSize.cx > width;
    return {horizontal, vertical, {width, client.cy - (horizontal ? bars.cy : 0)}};
}

void CZoomScrollWnd::UpdateBars() {
    if (std::exchange(m_inUpdate, true)) // a bar that comes or goes changes the size again
        return;
    if (CSize client, bars; GetTrueClientSize(&client, &bars)) {
        const CBarState state = GetScrollBarState(client);
        const CPoint at = GetScrollPosition();
        // Scrolls back before the ranges shrink. If they shrank first, the bars would correct
        // their positions themselves and the content would not be shifted along. With a total of
        // 1000 at position 700, a view that grows from 300 to 400 allows only 600, so the content
        // moves by 100. Limit can't serve here, as it still reads the old ranges.
        ScrollToDevicePosition(std::min(at.x, std::max(0, m_totalSize.cx - state.view.cx)),
                               std::min(at.y, std::max(0, m_totalSize.cy - state.view.cy)));
        SetBar(SB_HORZ, state.horizontal, m_totalSize.cx, state.view.cx);
        SetBar(SB_VERT, state.vertical, m_totalSize.cy, state.view.cy);
    } else if (!GetClientRect().IsRectEmpty()) {
        // There is no room for bars. A client area that is empty, as in a minimised window, leaves
        // them as they are.
        ShowScrollBar(SB_BOTH, FALSE);
    }
    m_inUpdate = false;
}

void CZoomScrollWnd::SetBar(int bar, bool show, int total, int page) {
    // The range includes its last value, and Windows stops the thumb one page before its end: a
    // total of 1000 and a page of 300 give 999 - 300 + 1 = 700 as the last position. The position
    // itself is not among the masked fields and isn't set here.
    const SCROLLINFO info{.fMask = SIF_RANGE | SIF_PAGE, .nMax = std::max(0, total - 1), .nPage = page};
    // A separate control is disabled when it isn't needed, while the window's own bar is hidden.
    // HasBar reads these same states back.
    if (CScrollBar *control = GetScrollBarCtrl(bar)) {
        control->EnableWindow(show);
        control->SetScrollInfo(info);
    }
    SetScrollInfo(bar, info);
    ShowScrollBar(bar, show && !GetScrollBarCtrl(bar));
}

bool CZoomScrollWnd::HasBar(int bar) const {
    const CScrollBar *control = GetScrollBarCtrl(bar);
    return control ? control->IsWindowEnabled() : GetStyle() & (bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL);
}

void CZoomScrollWnd::OnSize(UINT, int, int) {
    Default();
    UpdateBars();
}

// --- Scrolling

CPoint CZoomScrollWnd::GetScrollPosition() const { return {GetScrollPos(SB_HORZ), GetScrollPos(SB_VERT)}; }

CPoint CZoomScrollWnd::Limit(CPoint position) const {
    // std::clamp needs its bounds in order, so a limit below 0 counts as 0.
    const auto limit = [this](int bar, int at) { return std::clamp(at, 0, std::max(0, GetScrollLimit(bar))); };
    return {limit(SB_HORZ, position.x), limit(SB_VERT, position.y)};
}

void CZoomScrollWnd::ScrollToPosition(int x, int y) {
    const CPoint to = Limit({x, y});
    ScrollToDevicePosition(to.x, to.y);
}

void CZoomScrollWnd::ScrollToDevicePosition(int x, int y) {
    const CPoint from = GetScrollPosition();
    SetScrollPos(SB_HORZ, x);
    SetScrollPos(SB_VERT, y);
    // The content moves against the position: going from 100 to 130 shifts it by -30. Nothing is
    // limited here, so callers must do that first.
    ScrollContent(from.x - x, from.y - y);
}

void CZoomScrollWnd::ScrollContent(int dx, int dy) {
    const CSize client = GetWindowClientSize(this);
    // After a shift by the whole client area or more, no pixel on the screen can be used again.
    if (std::abs(dx) >= client.cx || std::abs(dy) >= client.cy)
        Invalidate();
    else if (dx || dy)
        ScrollWindow(dx, dy);
}

int CZoomScrollWnd::GetScrollTarget(int bar, UINT code, int position) const {
    const int at = GetScrollPos(bar);
    const int line = bar == SB_HORZ ? m_lineSize.cx : m_lineSize.cy;
    const int page = bar == SB_HORZ ? m_pageSize.cx : m_pageSize.cy;
    switch (code) {
    case SB_LINEUP:
        return at - line;
    case SB_LINEDOWN:
        return at + line;
    case SB_PAGEUP:
        return at - page;
    case SB_PAGEDOWN:
        return at + page;
    case SB_THUMBTRACK:
        return position;
    case SB_TOP:
        return 0;
    case SB_BOTTOM:
        return GetScrollLimit(bar);
    default:
        // kNoScroll ends up here, and so does the release of the thumb, which SB_THUMBTRACK has
        // already followed.
        return at;
    }
}

BOOL CZoomScrollWnd::OnScroll(UINT codes, int position, BOOL doScroll) {
    // Across(SB_LINEDOWN) is 0xFF01: the low byte moves one line to the right, and the 0xFF above
    // it keeps the vertical position.
    const CPoint to(GetScrollTarget(SB_HORZ, codes & 0xFF, position), GetScrollTarget(SB_VERT, codes >> 8, position));
    const CPoint by = to - GetScrollPosition();
    const BOOL moves = OnScrollBy(by.x, by.y, doScroll);
    if (moves && doScroll)
        UpdateWindow();
    return moves;
}

BOOL CZoomScrollWnd::OnScrollBy(int dx, int dy, BOOL doScroll) {
    const CPoint from = GetScrollPosition();
    // A direction without a bar stays still. When doScroll is FALSE, the result just tells whether
    // there would be a move.
    const CPoint to = Limit(from + CPoint(HasBar(SB_HORZ) ? dx : 0, HasBar(SB_VERT) ? dy : 0));
    if (to != from && doScroll)
        ScrollToDevicePosition(to.x, to.y);
    return to != from;
}

static UINT Across(UINT code) { return code | CZoomScrollWnd::kNoScroll << 8; }
static UINT Down(UINT code) { return CZoomScrollWnd::kNoScroll | code << 8; }

void CZoomScrollWnd::OnHScroll(UINT code, int position, CWnd *bar) {
    if (bar == GetScrollBarCtrl(SB_HORZ))
        OnScroll(Across(code), position);
}

void CZoomScrollWnd::OnVScroll(UINT code, int position, CWnd *bar) {
    if (bar == GetScrollBarCtrl(SB_VERT))
        OnScroll(Down(code), position);
}

void CZoomScrollWnd::OnKeyDown(UINT key, UINT, UINT) {
    const auto along = GetModifierKeyFlags() & MK_SHIFT ? &Across : &Down;
    const std::pair<UINT, UINT> scrolls[] = {
        {VK_PRIOR, along(SB_PAGEUP)}, {VK_NEXT, along(SB_PAGEDOWN)}, {VK_HOME, along(SB_TOP)},
        {VK_END, along(SB_BOTTOM)},   {VK_LEFT, Across(SB_LINEUP)},  {VK_RIGHT, Across(SB_LINEDOWN)},
        {VK_UP, Down(SB_LINEUP)},     {VK_DOWN, Down(SB_LINEDOWN)},
    };
    for (const auto &[scrollKey, codes] : scrolls)
        if (key == scrollKey)
            OnScroll(codes, 0);
}

BOOL CZoomScrollWnd::OnMouseWheel(UINT keys, short turn, CPoint) {
    if (keys & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    const bool down = HasBar(SB_VERT);
    const int line = down ? m_lineSize.cy : m_lineSize.cx, page = down ? m_pageSize.cy : m_pageSize.cx;
    const int lines = GetWheelScrollLines();
    // A negative number of lines stands for a page at a time. Otherwise a turn of -120 with 3
    // lines of 20 pixels gives 60 pixels down, and a fast turn is held to one page so that nothing
    // is skipped unseen.
    const int distance =
        lines < 0 ? (turn > 0 ? -page : page) : std::clamp(MulDiv(-turn, lines, WHEEL_DELTA) * line, -page, page);
    if (!OnScrollBy(down ? 0 : distance, down ? distance : 0))
        return FALSE;
    UpdateWindow();
    return TRUE;
}

// --- Tracking

BOOL CZoomScrollWnd::CanTrack(int, int, UINT) {
    const CSize client = GetWindowClientSize(this);
    return client.cx < m_totalSize.cx || client.cy < m_totalSize.cy;
}

UINT CZoomScrollWnd::GetTrackCursor(int x, int y, UINT keys) { return CanTrack(x, y, keys) ? kOpenHandCursor : 0; }

void CZoomScrollWnd::UpdateTrackCursor() {
    CPoint at = GetCursorPos();
    ScreenToClient(&at);
    const UINT id = m_tracking ? kClosedHandCursor : GetTrackCursor(at.x, at.y, GetModifierKeyFlags());
    SetCursor(LoadCursor(id));
}

BOOL CZoomScrollWnd::OnSetCursor(CWnd *window, UINT hitTest, UINT) {
    if (window != this || hitTest != HTCLIENT)
        return BOOL(Default());
    UpdateTrackCursor();
    return TRUE;
}

void CZoomScrollWnd::BeginTracking(UINT keys, int x, int y, int trackId, const CRect &clip) {
    if (trackId == 0)
        return;
    SetCapture();
    m_tracking = true;
    m_trackId = trackId;
    m_pressPoint = m_lastPoint = {x, y};
    m_trackClip = clip;
    UpdateTrackCursor();
    OnTrackStart(keys, x, y);
}

void CZoomScrollWnd::EndTracking() {
    // The flag has to fall first: ReleaseCapture sends WM_CAPTURECHANGED, and OnCancelMode would
    // take an ordinary release for a cancelled drag while the flag is set. The capture may already
    // belong to another window, hence the test.
    m_tracking = false;
    if (GetCapture() == this)
        ReleaseCapture();
    UpdateTrackCursor();
}

// The pointer itself cannot be held.
CPoint CZoomScrollWnd::Confine(CPoint at) const {
    // An empty rectangle confines nothing. Right and bottom lie just outside, so a clip from 0 to
    // 100 ends at 99.
    if (m_trackClip.IsRectEmpty())
        return at;
    return {std::clamp(at.x, m_trackClip.left, m_trackClip.right - 1),
            std::clamp(at.y, m_trackClip.top, m_trackClip.bottom - 1)};
}

void CZoomScrollWnd::OnTrackMove(UINT, int x, int y, int xLast, int yLast) {
    // The last point minus the new one makes the canvas follow the hand: moving from 50 to 60
    // lowers the position by 10, which shifts the content 10 to the right.
    if (m_trackId == kPanning && OnScrollBy(xLast - x, yLast - y))
        UpdateWindow();
}

void CZoomScrollWnd::OnLButtonDown(UINT keys, CPoint at) {
    if (m_tracking)
        return;
    SetFocus();
    if (CanTrack(at.x, at.y, keys))
        BeginTracking(keys, at.x, at.y, kPanning, GetClientRect());
}

void CZoomScrollWnd::OnMouseMove(UINT keys, CPoint at) {
    if (!m_tracking)
        return;
    // The last point is stored confined as well, so a pointer that leaves the clip and comes back
    // causes no jump.
    at = Confine(at);
    OnTrackMove(keys, at.x, at.y, m_lastPoint.x, m_lastPoint.y);
    m_lastPoint = at;
}

void CZoomScrollWnd::OnLButtonUp(UINT keys, CPoint at) {
    if (!m_tracking)
        return;
    at = Confine(at);
    // Tracking is over before OnTrackEnd runs, so that function may start another drag; m_trackId
    // and m_pressPoint still hold the values of this one.
    EndTracking();
    OnTrackEnd(keys, at.x, at.y);
}

void CZoomScrollWnd::OnCancelMode() {
    if (!m_tracking)
        return;
    EndTracking();
    OnTrackCancel();
}

LRESULT CZoomScrollWnd::OnCaptureChanged(WPARAM, LPARAM) {
    OnCancelMode();
    return 0;
}
