// What windows tell and change about themselves: relatives, place, state, painting, scroll bars, timers.

#include "platform/data/system/system.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/desktop/cursors.h"
#include "platform/window/desktop/system_metrics.h"

#include <QCursor>

// Answers questions about a window and changes it by way of its node, which is looked up from the
// handle on each call. An object without a window therefore gets null, zero, FALSE or an empty
// rectangle, and its changes do nothing. The node holds relatives, rectangle, style, states and
// scroll data, while text, font and icon travel as messages. A shared pointer keeps the node
// through a call even if a handler destroys the window, so methods of several steps ask for dead
// in between. Relatives are handed back through FromHandle and may be temporary objects.
static CWnd *ObjectOf(const CNode *node) { return node ? CWnd::FromHandle(node->handle) : nullptr; }
static std::shared_ptr<CNode> NodeOf(const CWnd *window) { return window ? FindNode(window->m_hWnd) : nullptr; }

// family and order

CWnd *CWnd::GetParent() const {
    // A window with a parent answers with it even if it has an owner too; the owner counts only
    // when there is no parent.
    const auto node = FindNode(m_hWnd);
    return node && node->parent ? ObjectOf(node->parent) : node ? FromHandle(node->owner) : nullptr;
}

CWnd *CWnd::GetOwner() const {
    // The other way round from GetParent: the owner comes first, and the parent is the fallback.
    const auto node = FindNode(m_hWnd);
    return node && node->owner ? FromHandle(node->owner) : GetParent();
}

CWnd *CWnd::SetParent(CWnd *parent) {
    const auto node = FindNode(m_hWnd), next = NodeOf(parent);
    // Read before the move, as afterwards it would give the new parent. For a window without a
    // parent this is its owner.
    CWnd *before = GetParent();
    if (node && next)
        ReparentNode(*node, *next);
    return before;
}

CWnd *CWnd::GetTopLevelParent() const {
    auto node = FindNode(m_hWnd);
    while (node) {
        // A child steps up to its parent and a window without one to its owner. From a button in
        // an owned dialog the climb passes the dialog and goes on to the owner. An empty or
        // outdated handle finds no node and ends it.
        const auto above = FindNode(node->parent ? node->parent->handle : node->owner);
        if (!above)
            break;
        node = above;
    }
    return ObjectOf(node.get());
}

CWnd *CWnd::GetTopOwner() const {
    const auto node = FindNode(m_hWnd);
    return node ? ObjectOf(&node->GetTop()) : nullptr;
}

CWnd *CWnd::GetParentFrame() const {
    // Starts at the parent, so a frame never finds itself. GetParent also follows owners, so a
    // dialog finds the frame that owns it.
    for (CWnd *parent = GetParent(); parent; parent = parent->GetParent())
        if (parent->IsFrameWnd())
            return parent;
    return nullptr;
}

CWnd *CWnd::GetLastActivePopup() const { return FromHandle(::GetLastActivePopup(m_hWnd)); }

CWnd *CWnd::GetTopWindow() const {
    const auto node = FindNode(m_hWnd);
    return node && !node->children.empty() ? ObjectOf(node->children.front().get()) : nullptr;
}

CWnd *CWnd::GetNextWindow() const {
    const auto node = FindNode(m_hWnd);
    return node ? ObjectOf(node->GetNext()) : nullptr;
}

CWnd *CWnd::GetPreviousWindow() const {
    const auto node = FindNode(m_hWnd);
    return node ? ObjectOf(node->GetPrevious()) : nullptr;
}

// Tries the direct children first and goes deeper only when none of them matches, so with a
// duplicate id the nearer level wins on each step down. Windows being destroyed are no match,
// which keeps callers from talking to a control on its way out.
static CNode *FindChild(const CNode &node, UINT id, bool deep) {
    for (const auto &child : node.children)
        if (child->id == id && !child->destroying)
            return child.get();
    for (std::size_t i = 0; deep && i < node.children.size(); ++i)
        if (CNode *found = FindChild(*node.children[i], id, true))
            return found;
    return nullptr;
}

CWnd *CWnd::GetDlgItem(int id) const {
    const auto node = FindNode(m_hWnd);
    return node ? ObjectOf(FindChild(*node, UINT(id), false)) : nullptr;
}

CWnd *CWnd::GetDescendantWindow(int id) const {
    const auto node = FindNode(m_hWnd);
    return node ? ObjectOf(FindChild(*node, UINT(id), true)) : nullptr;
}

int CWnd::GetDlgCtrlID() const {
    const auto node = FindNode(m_hWnd);
    return node ? int(node->id) : 0;
}

void CWnd::SetDlgCtrlID(int id) {
    if (const auto node = FindNode(m_hWnd))
        node->id = UINT(id);
}

BOOL CWnd::IsChild(const CWnd *window) const {
    const auto node = FindNode(m_hWnd), other = NodeOf(window);
    // The comparison with itself stands apart because a window is not its own child.
    return node && other && other != node && other->IsBelow(*node);
}

void CWnd::BringWindowToTop() {
    if (const auto node = FindNode(m_hWnd))
        ReorderNode(*node, {});
}

BOOL CWnd::SetForegroundWindow() {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    // The activation goes to the top-level window around this one, while the answer is TRUE only
    // if this very window is the active one afterwards.
    ActivateWindow(node->GetTop().handle);
    return GetActiveTop() == m_hWnd;
}

// place

BOOL CWnd::SetWindowPos(const CWnd *insertAfter, int x, int y, int cx, int cy, UINT flags) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    // The empty handle means the top of the order, as in BringWindowToTop. Hiding comes before the
    // new rectangle and showing after it, so that the change of place is not seen.
    if (!(flags & SWP_NOZORDER))
        ReorderNode(*node, insertAfter ? insertAfter->m_hWnd : HWND());
    if (flags & SWP_HIDEWINDOW)
        ShowNode(*node, SW_HIDE);
    if (!node->dead)
        SetNodeRect(*node, CRect({x, y}, SIZE{cx, cy}), flags);
    if (!node->dead && (flags & SWP_SHOWWINDOW))
        ShowNode(*node, flags & SWP_NOACTIVATE ? SW_SHOWNA : SW_SHOW);
    return TRUE;
}

void CWnd::MoveWindow(const RECT &rect, BOOL repaint) {
    // SWP_NOZORDER is needed with the null window, which would otherwise bring this one to the
    // top.
    SetWindowPos(nullptr, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                 SWP_NOZORDER | SWP_NOACTIVATE | (repaint ? 0u : UINT(SWP_NOREDRAW)));
}

void CWnd::MoveWindow(int x, int y, int cx, int cy, BOOL repaint) { MoveWindow(CRect({x, y}, SIZE{cx, cy}), repaint); }

CRect CWnd::GetWindowRect() const {
    const auto node = FindNode(m_hWnd);
    return node ? CRect(node->GetOriginOnScreen(), node->rect.Size()) : CRect();
}

CRect CWnd::GetClientRect() const {
    const auto node = FindNode(m_hWnd);
    return node ? CRect(POINT{}, node->GetClientSize()) : CRect();
}

static CPoint GetClientOnScreen(HWND window) {
    const auto node = FindNode(window);
    // The client area begins somewhere inside the window, so both offsets count. For a window at
    // 100,50 whose client area begins at 2,2 this is 102,52, and ClientToScreen turns 10,10 into
    // 112,62.
    return node ? node->GetOriginOnScreen() + node->GetClientInWindow().TopLeft() : CPoint();
}

void CWnd::ClientToScreen(POINT *point) const { *point = CPoint(*point) + GetClientOnScreen(m_hWnd); }
void CWnd::ClientToScreen(RECT *rect) const { *rect = CRect(*rect) + GetClientOnScreen(m_hWnd); }
void CWnd::ScreenToClient(POINT *point) const { *point = CPoint(*point) - GetClientOnScreen(m_hWnd); }
void CWnd::ScreenToClient(RECT *rect) const { *rect = CRect(*rect) - GetClientOnScreen(m_hWnd); }

void CWnd::CenterWindow(CWnd *over) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return;
    // A child's rectangle is relative to its parent's client area, so its room starts at 0,0; a
    // top-level window gets the work area of the screen.
    const CRect room = node->parent ? CRect(POINT{}, node->parent->GetClientSize()) : System().workArea();
    CRect middle = room;
    // Without a given window, a top-level one is centred over its owner and a child in its
    // parent's client area.
    const auto other = over ? NodeOf(over) : node->parent ? nullptr : FindNode(node->owner);
    // One that has just been maximised does not know its size yet.
    const bool isGrowing =
        other && other->host && other->host->isMaximized() && other->rect.Width() < room.Width() * 9 / 10;
    // A window that is hidden, minimised or still growing gives no useful place, so the middle of
    // the room stays. In a room 1000 wide, a maximised owner that is still 800 wide counts as
    // growing, since 800 is below 900.
    if (other && other->visible && other->showState != SW_SHOWMINIMIZED && !isGrowing)
        middle = CRect(other->GetOriginOnScreen(), other->rect.Size());
    const CSize size = node->rect.Size();
    CPoint place = middle.CenterPoint() - CPoint(size.cx / 2, size.cy / 2);
    // Keeps the window inside the room. One 200 wide, centred at 950 in a room from 0 to 1000,
    // would start at 850 and is moved to 800. One 1200 wide starts at 0: the outer std::max lets
    // the left and top edges win when the window does not fit.
    place.x = std::max(room.left, std::min(place.x, room.right - size.cx));
    place.y = std::max(room.top, std::min(place.y, room.bottom - size.cy));
    SetNodeRect(*node, CRect(place, size), SWP_NOSIZE);
}

WINDOWPLACEMENT CWnd::GetWindowPlacement() const {
    WINDOWPLACEMENT placement;
    if (const auto node = FindNode(m_hWnd)) {
        // A node in its normal state holds SW_RESTORE, which callers get as SW_SHOWNORMAL.
        placement.showCmd = node->showState == SW_RESTORE ? int(SW_SHOWNORMAL) : node->showState;
        // Only a window without a parent reports the remembered rectangle; a child reports its
        // present one.
        placement.rcNormalPosition = node->parent ? node->rect : node->restored;
        // Qt keeps the maximised state beside the minimised one, so this also tells what a
        // minimised window returns to.
        placement.restoresToMaximised = node->host && node->host->isMaximized();
    }
    return placement;
}

BOOL CWnd::SetWindowPlacement(const WINDOWPLACEMENT &placement) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    // A maximised or minimised window that is not to become normal keeps its present rectangle;
    // for it only the remembered one changes.
    if (node->showState == SW_RESTORE || placement.showCmd == SW_SHOWNORMAL)
        SetNodeRect(*node, placement.rcNormalPosition, 0);
    node->restored = placement.rcNormalPosition;
    // Has to come before showCmd, which has the last word: a window can then end up minimised with
    // the maximised state behind it.
    if (!node->dead && placement.restoresToMaximised)
        ShowNode(*node, SW_SHOWMAXIMIZED);
    if (!node->dead)
        ShowNode(*node, placement.showCmd);
    return TRUE;
}

BOOL CWnd::IsIconic() const {
    const auto node = FindNode(m_hWnd);
    return node && node->showState == SW_SHOWMINIMIZED;
}

BOOL CWnd::IsZoomed() const {
    const auto node = FindNode(m_hWnd);
    return node && node->showState == SW_SHOWMAXIMIZED;
}

void AdjustWindowRectEx(RECT *rect, DWORD style, BOOL menu, DWORD exStyle) {
    // Goes from the client area outwards. With a border of 3 and a menu 20 high, 0,0,100,80
    // becomes -3,-23,103,83.
    CRect outer = *rect;
    const int border = GetBorderWidth(style, exStyle);
    outer.InflateRect(border, border);
    outer.top -= menu ? GetSystemMetrics(SM_CYMENU) : 0;
    *rect = outer;
}

// state

BOOL CWnd::ShowWindow(int show) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    // Saved first, because ShowNode changes it.
    const BOOL wasVisible = node->visible;
    ShowNode(*node, show);
    return wasVisible;
}

BOOL CWnd::IsWindowVisible() const {
    const auto node = FindNode(m_hWnd);
    return node && node->IsShown();
}

BOOL CWnd::EnableWindow(BOOL enable) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    const BOOL wasDisabled = !node->enabled;
    // Nothing runs unless the state really changes. Both sides are 0 or 1, so any nonzero enable
    // counts as TRUE.
    if (wasDisabled != !enable)
        EnableNode(*node, enable);
    return wasDisabled;
}

BOOL CWnd::IsWindowEnabled() const {
    const auto node = FindNode(m_hWnd);
    return node && node->enabled;
}

DWORD CWnd::GetStyle() const {
    const auto node = FindNode(m_hWnd);
    // Visibility and the enabled state are kept in flags of their own, so their bits are put in
    // here and the stored style alone would not tell them.
    return node ? node->style | (node->visible ? WS_VISIBLE : 0) | (node->enabled ? 0 : WS_DISABLED) : 0;
}

DWORD CWnd::GetExStyle() const {
    const auto node = FindNode(m_hWnd);
    return node ? node->exStyle : 0;
}

BOOL CWnd::ModifyStyle(DWORD remove, DWORD add, UINT) {
    const auto node = FindNode(m_hWnd);
    // Since GetStyle puts in the visible and disabled bits, changing just one of those counts as a
    // change too.
    const DWORD before = GetStyle(), after = (before & ~remove) | add;
    if (!node || before == after)
        return FALSE;
    SetNodeStyle(*node, after, node->exStyle);
    // The exclusive or leaves the bits that differ. Disabling and hiding need their own functions
    // besides the new style word, and a window shown this way is not activated.
    if (!node->dead && ((before ^ after) & WS_DISABLED))
        EnableNode(*node, !(after & WS_DISABLED));
    if (!node->dead && ((before ^ after) & WS_VISIBLE))
        ShowNode(*node, after & WS_VISIBLE ? SW_SHOWNA : SW_HIDE);
    return TRUE;
}

BOOL CWnd::ModifyStyleEx(DWORD remove, DWORD add, UINT) {
    const auto node = FindNode(m_hWnd);
    // Unlike in ModifyStyle, no bit here stands for a state kept elsewhere, so storing the new
    // style is enough.
    const DWORD after = (GetExStyle() & ~remove) | add;
    if (!node || node->exStyle == after)
        return FALSE;
    SetNodeStyle(*node, node->style, after);
    return TRUE;
}

void CWnd::SetWindowText(const char *text) { SendMessage(WM_SETTEXT, 0, LPARAM(text ? text : "")); }

CString CWnd::GetWindowText() const {
    CString text;
    const int length = GetWindowTextLength();
    if (length > 0) {
        // The size passed counts the closing zero, hence one more than the length. The number of
        // characters really copied then sets the length of the string.
        const auto copied = SendMessage(WM_GETTEXT, length + 1, LPARAM(text.GetBuffer(length)));
        text.ReleaseBuffer(int(copied));
    }
    return text;
}

int CWnd::GetWindowTextLength() const { return int(SendMessage(WM_GETTEXTLENGTH)); }

void CWnd::SetFont(CFont *font, BOOL redraw) { SendMessage(WM_SETFONT, WPARAM(font), redraw); }
CFont *CWnd::GetFont() const { return reinterpret_cast<CFont *>(SendMessage(WM_GETFONT)); }
HICON CWnd::SetIcon(HICON icon, BOOL big) { return HICON(SendMessage(WM_SETICON, big, LPARAM(icon))); }

// focus and capture

CWnd *CWnd::SetFocus() {
    // Fetched before the change, so that the caller can give the focus back; SetActiveWindow and
    // SetCapture work the same way.
    CWnd *before = GetFocus();
    SetFocusTo(m_hWnd);
    return before;
}

CWnd *CWnd::GetFocus() { return FromHandle(GetFocusWindow()); }

CWnd *CWnd::SetActiveWindow() {
    CWnd *before = GetActiveWindow();
    ActivateWindow(m_hWnd);
    return before;
}

CWnd *CWnd::GetActiveWindow() { return FromHandle(GetActiveTop()); }

CWnd *CWnd::SetCapture() {
    CWnd *before = GetCapture();
    SetCaptureTo(m_hWnd);
    return before;
}

CWnd *CWnd::GetCapture() { return FromHandle(GetCaptureWindow()); }
void ReleaseCapture() { SetCaptureTo({}); }

HCURSOR SetCursor(HCURSOR cursor) {
    static HCURSOR current = LoadStandardCursor(EStandardCursor::arrow);
    const HCURSOR before = std::exchange(current, cursor);
    // The cursor is shared by the whole program, so a new one goes to the host widget of each
    // top-level window, and setting the present one again touches none.
    if (before != cursor)
        for (HWND window : GetTopLevelWindows())
            FindNode(window)->host->setCursor(GetQCursor(cursor));
    return before;
}

// painting

void CWnd::Invalidate(BOOL erase) { InvalidateRect(nullptr, erase); }

static QRegion ClientRegion(const CNode &node, const RECT *rect) {
    const CRect client = node.GetClientInWindow();
    // The rectangle is in client coordinates and the region in window coordinates, hence the
    // shift. The intersection keeps a rectangle that is too large off the frame.
    return rect ? QRegion(ToQt(client)) & ToQt(CRect(*rect) + client.TopLeft()) : QRegion(ToQt(client));
}

void CWnd::InvalidateRect(const RECT *rect, BOOL erase) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return;
    const QRegion region = ClientRegion(*node, rect);
    InvalidateNode(*node, &region, erase);
}

void CWnd::UpdateWindow() {
    if (const auto node = FindNode(m_hWnd))
        PaintNode(*node);
}

BOOL CWnd::RedrawWindow(const RECT *rect, UINT flags) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return FALSE;
    // RDW_ALLCHILDREN wins if both flags are given.
    const EChildren children = flags & RDW_ALLCHILDREN  ? EChildren::all
                               : flags & RDW_NOCHILDREN ? EChildren::none
                                                        : EChildren::unlessClipped;
    const QRegion region = ClientRegion(*node, rect);
    // The region covers no more than the client area, so the frame is reached by passing null
    // instead. A given rectangle rules that out.
    const bool withFrame = (flags & RDW_FRAME) && !rect;
    if (flags & RDW_INVALIDATE)
        InvalidateNode(*node, withFrame ? nullptr : &region, flags & RDW_ERASE, children);
    // Comes after invalidating and before painting, so RDW_UPDATENOW finds the area already taken
    // off.
    if (flags & RDW_VALIDATE)
        node->invalid -= region;
    if (flags & RDW_UPDATENOW)
        PaintNode(*node);
    return TRUE;
}

void CWnd::SetRedraw(BOOL redraw) { SendMessage(WM_SETREDRAW, redraw); }

void CWnd::ScrollWindow(int dx, int dy, const RECT *rect, const RECT *clip) {
    if (const auto node = FindNode(m_hWnd); node && node->IsShown())
        ScrollNode(*node, dx, dy, rect, clip);
}

// scroll bars

void CWnd::ShowScrollBar(UINT bar, BOOL show) {
    const auto node = FindNode(m_hWnd);
    if (!node)
        return;
    const DWORD bars = (bar != SB_VERT ? WS_HSCROLL : 0) | (bar != SB_HORZ ? WS_VSCROLL : 0);
    // Measured while the old style is still in place, as the bars take their room from the client
    // area.
    const CSize before = node->GetClientSize();
    const DWORD style = show ? node->style | bars : node->style & ~bars;
    if (std::exchange(node->style, style) != style)
        UpdateClientSize(*node, before);
}

static SCROLLINFO *FindBar(const std::shared_ptr<CNode> &node, int bar) {
    // SB_CTL uses the same slot as SB_VERT. Any value outside these three, such as SB_BOTH, gives
    // null, as there is no single record for it.
    return node && bar >= SB_HORZ && bar <= SB_CTL ? &node->scroll[bar == SB_CTL ? SB_VERT : bar] : nullptr;
}

BOOL CWnd::SetScrollInfo(int bar, const SCROLLINFO &info, BOOL redraw) {
    const auto node = FindNode(m_hWnd);
    SCROLLINFO *own = FindBar(node, bar);
    if (!own)
        return FALSE;
    // Only the parts named in the mask change. A maximum below the minimum is raised to it, and a
    // negative page becomes 0.
    if (info.fMask & SIF_RANGE) {
        own->nMin = info.nMin;
        own->nMax = std::max(info.nMin, info.nMax);
    }
    if (info.fMask & SIF_PAGE)
        own->nPage = std::max(0, info.nPage);
    if (info.fMask & SIF_POS)
        own->nPos = info.nPos;
    // Done last and even without SIF_POS, since a new range or page can leave the old position
    // outside. With 0 to 99 and a page of 10, position 95 becomes 90. std::clamp needs an upper
    // bound not below the lower one, which GetScrollLimit ensures.
    own->nPos = std::clamp(own->nPos, own->nMin, GetScrollLimit(bar));
    // A control is itself the bar and is repainted whole; otherwise only the bar at the window's
    // edge is redrawn.
    if (redraw && bar == SB_CTL)
        InvalidateNode(*node, nullptr, true);
    else if (redraw)
        RedrawBar(*node, bar);
    return TRUE;
}

BOOL CWnd::GetScrollInfo(int bar, SCROLLINFO &info, UINT mask) const {
    const SCROLLINFO *own = FindBar(FindNode(m_hWnd), bar);
    if (!own)
        return FALSE;
    // The whole record is copied whatever the mask says; the mask is only noted in the result.
    info = *own;
    info.fMask = mask;
    return TRUE;
}

int CWnd::SetScrollPos(int bar, int position, BOOL redraw) {
    const int before = GetScrollPos(bar);
    SCROLLINFO info;
    // Leaves range and page as they are. SetScrollInfo still limits the position, so it may end up
    // lower or higher than asked.
    info.fMask = SIF_POS;
    info.nPos = position;
    SetScrollInfo(bar, info, redraw);
    return before;
}

int CWnd::GetScrollPos(int bar) const {
    SCROLLINFO info;
    return GetScrollInfo(bar, info) ? info.nPos : 0;
}

int CWnd::GetScrollLimit(int bar) const {
    SCROLLINFO info;
    GetScrollInfo(bar, info);
    // The last position at which a full page still fits: 0 to 99 with a page of 10 gives 99 - 9 =
    // 90. A page of 0 or 1 gives 99, and one larger than the range gives the minimum.
    return std::max(info.nMin, info.nMax - std::max(info.nPage - 1, 0));
}

// timers

UINT CWnd::SetTimer(UINT id, UINT milliseconds) { return SetWindowTimer(m_hWnd, id, milliseconds) ? id : 0; }
BOOL CWnd::KillTimer(UINT id) { return KillWindowTimer(m_hWnd, id); }
