// The loop that runs while a menu is open.

#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/marked_text.h"
#include "platform/window/frames/menu_view.h"

namespace {

constexpr UINT kOpenTimer = 1, kScrollTimer = 2;
constexpr UINT kOpenDelay = 250, kScrollDelay = 50; // milliseconds
constexpr int kSlack = 4;                           // how far a hand moves without meaning it

// Runs one menu as a stack of views, with the deepest open popup at the back. The back view takes
// the keys and holds the capture, which Handle checks before it uses a message. The object lives
// in TrackPopupMenu or TrackMenuBar while the menu is open. The first view must be there before
// Run, whose loop ends as soon as there are no views.
class CMenuTracker {
public:
    CMenuTracker(HWND owner, UINT flags) : m_owner(owner), m_flags(flags) {}
    ~CMenuTracker() { CloseAbove(0); }

    int Run(); // the chosen command, 0 without one
    bool Handle(const MSG &message);
    bool OpenPopup(HMENU menu, UINT position, CPoint at, const CRect *keepClear);
    void BeginBar(CNode &top, int position, bool byKey);
    void Cancel() { End(0); }
    const std::vector<std::unique_ptr<CMenuView>> &GetViews() const { return m_views; }

private:
    CMenuView &Last() { return *m_views.back(); }
    CPoint Place(CSize size, CPoint at, const CRect *keepClear) const;
    void CloseAbove(std::size_t count); // leaves that many open
    void OpenSelected(bool selectFirst);
    void Choose();
    void End(int chosen);
    void HandleMouse(const MSG &message);
    void HandleTimer(const MSG &message);
    void OnPointerMoved(CPoint screen);
    void OnPressed(CPoint screen);
    void HandleKey(int key);
    void HandleCharacter(char character);
    void SelectNext(int step);
    void GoToTitle(int step);
    void ScrollByPointer();
    bool IsBarTracked() const { return m_views.front()->IsBar(); }
    bool IsInSubMenu() const { return m_views.size() > (IsBarTracked() ? 2u : 1u); }

    HWND m_owner;
    UINT m_flags;
    std::vector<std::unique_ptr<CMenuView>> m_views; // the bar or the first popup, and what is open beyond it
    CPoint m_start = GetCursorPos();
    bool m_pointerUsed = false; // the release that follows the opening press chooses nothing
    bool m_done = false;
    int m_chosen = 0;
};

// The menu that runs now, or null. TrackPopupMenu and TrackMenuBar refuse to start while it is
// set, and clear it when their loop has ended.
CMenuTracker *tracker = nullptr;
bool altAlone = false;

} // namespace

// The window of a popup. Its mouse and keys go through the tracker's loop.
class CMenuWindow : public CBehaviour {
public:
    using CBehaviour::CBehaviour;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        switch (message) {
        case WM_PAINT: {
            CPaintDC dc(m_node.handle);
            if (m_view)
                m_view->Draw(dc);
            return 0;
        }
        case WM_CAPTURECHANGED: // by another than the next popup
        case WM_CANCELMODE:
            // Opening and closing popups moves the capture between windows of the tracker, which
            // must not end the menu. Only a capture that goes elsewhere cancels it.
            if (tracker && !IsOfTracker(HWND(lParam)))
                tracker->Cancel();
            return 0;
        }
        return CBehaviour::OnMessage(message, wParam, lParam);
    }

    const CMenuView *m_view = nullptr;

private:
    static bool IsOfTracker(HWND window) {
        for (const auto &view : tracker->GetViews())
            if (view->GetWindow() == window)
                return true;
        return false;
    }
};

std::unique_ptr<CBehaviour> MakeMenuWindow(CNode &node) { return std::make_unique<CMenuWindow>(node); }

// The alignment flags hold for the first popup only; a sub-menu starts where its item says. At the
// lower edge a first popup without a rectangle to keep clear flips above its point, while others
// are pushed up just far enough. With a work area that ends at 600, a popup 200 high at y 500 goes
// to 300 in the first case and to 400 in the second.
CPoint CMenuTracker::Place(CSize size, CPoint at, const CRect *keepClear) const {
    const CRect screen = System().workArea();
    const bool isFirst = m_views.empty();
    const UINT flags = isFirst ? m_flags : 0;
    if (flags & TPM_CENTERALIGN)
        at.x -= size.cx / 2;
    if (flags & TPM_RIGHTALIGN)
        at.x -= size.cx;
    if (flags & TPM_BOTTOMALIGN)
        at.y -= size.cy;
    if (at.y + size.cy > screen.bottom)
        at.y = std::max(screen.top, isFirst && !keepClear ? at.y - size.cy : screen.bottom - size.cy);
    at.x = std::max(screen.left, std::min(at.x, screen.right - size.cx));
    CRect overlap;
    if (!keepClear || !overlap.IntersectRect(*keepClear, CRect(at, size)))
        return at;
    // A menu under the bar gives way downwards or upwards, so that its title stays visible; a
    // sub-menu goes beside its item. If 700 to 780 is kept clear and the work area ends at 900, a
    // popup 150 wide would reach 930 on the right, so it goes to 550 on the left.
    if (flags & TPM_VERTICAL || (m_views.size() == 1 && IsBarTracked()))
        at.y = keepClear->bottom + size.cy <= screen.bottom ? keepClear->bottom
                                                            : std::max(screen.top, keepClear->top - size.cy);
    else
        at.x = keepClear->right + size.cx <= screen.right ? keepClear->right
                                                          : std::max(screen.left, keepClear->left - size.cx);
    return at;
}

bool CMenuTracker::OpenPopup(HMENU menu, UINT position, CPoint at, const CRect *keepClear) {
    SendMessage(m_owner, WM_INITMENUPOPUP, WPARAM(menu.value), position);
    // Looked up only now, because the handler of WM_INITMENUPOPUP may have filled or emptied the
    // menu, or destroyed the owner.
    const auto data = FindMenu(menu);
    if (!data || data->items.empty() || !FindNode(m_owner))
        return false;
    CREATESTRUCT create;
    create.hwndParent = m_owner;
    create.style = WS_POPUP;
    create.lpszClass = "Menu";
    const HWND window = CreateNode(create, 0, nullptr);
    const auto node = FindNode(window);
    if (!node)
        return false;
    auto view = std::make_unique<CMenuView>(menu, window, m_owner, false);
    CSize size = view->Layout();
    size.cy = std::min(size.cy, System().workArea().Height());
    static_cast<CMenuWindow &>(*node->behaviour).m_view = view.get();
    // Place takes an empty m_views for the first popup and a lone bar for a menu under it, so the
    // view is added only after this.
    SetNodeRect(*node, CRect(Place(size, at, keepClear), size), SWP_NOACTIVATE);
    m_views.push_back(std::move(view));
    ShowNode(*node, SW_SHOWNA);
    // Comes after the view is in m_views, so that a popup losing the capture recognises the new
    // window as the tracker's and does not cancel.
    SetCaptureTo(window);
    return true;
}

void CMenuTracker::BeginBar(CNode &top, int position, bool byKey) {
    SendMessage(m_owner, WM_INITMENU, WPARAM(top.menu.value));
    m_views.push_back(std::make_unique<CMenuView>(top.menu, top.handle, m_owner, true));
    Last().Layout();
    SetCaptureTo(top.handle);
    Last().Select(std::max(position, 0));
    if (position >= 0)
        OpenSelected(byKey);
}

void CMenuTracker::CloseAbove(std::size_t count) {
    while (m_views.size() > count) {
        // Kept until its window is destroyed, as that window draws through a plain pointer to the
        // view. The capture goes to the next view first, so that CMenuWindow does not take its
        // loss for a cancel.
        const std::unique_ptr<CMenuView> closed = std::move(m_views.back());
        m_views.pop_back();
        if (!m_views.empty())
            SetCaptureTo(Last().GetWindow());
        if (!closed->IsBar())
            DestroyNode(closed->GetWindow());
    }
}

void CMenuTracker::OpenSelected(bool selectFirst) {
    CMenuView &view = Last();
    if (!view.IsBar()) // or it would open the sub-menu again once that is closed
        KillWindowTimer(view.GetWindow(), kOpenTimer);
    const int position = view.GetSelected();
    const CMenuItem *item = view.GetItem(position);
    if (!item || !item->Is(MF_POPUP) || item->Is(MF_GRAYED | MF_DISABLED))
        return;
    const CRect rect = view.GetScreenRect(position);
    // Two pixels higher makes up for the popup's border, so that the first item of the sub-menu is
    // level with the item that opens it, unless Place moves it.
    const CPoint at = view.IsBar() ? CPoint(rect.left, rect.bottom) : CPoint(rect.right, rect.top - 2);
    const std::size_t open = m_views.size();
    if (OpenPopup(item->GetSubMenu(), position, at, &rect) && selectFirst && m_views.size() > open)
        SelectNext(1);
}

void CMenuTracker::Choose() {
    const CMenuItem *item = Last().GetItem(Last().GetSelected());
    if (!item || item->Is(MF_SEPARATOR | MF_GRAYED | MF_DISABLED))
        return;
    if (item->Is(MF_POPUP))
        return OpenSelected(true);
    End(int(item->id));
}

// The first call decides and later ones change nothing. The popups are only hidden here, because
// callers further up may still be using a view; Run destroys them after its loop.
void CMenuTracker::End(int chosen) {
    if (std::exchange(m_done, true))
        return;
    m_chosen = chosen;
    for (const auto &view : m_views) // now: another loop may run inside this one
        if (const auto node = FindNode(view->GetWindow()); node && !view->IsBar())
            ShowNode(*node, SW_HIDE);
    PostMessage(m_owner, WM_NULL); // wakes the loop
}

void CMenuTracker::OnPointerMoved(CPoint screen) {
    // A hand that shakes does not count: from x 100, 104 is still no movement and 105 is.
    if (std::abs(screen.x - m_start.x) > kSlack || std::abs(screen.y - m_start.y) > kSlack)
        m_pointerUsed = true;
    for (std::size_t i = m_views.size(); i-- > 0;) {
        CMenuView &view = *m_views[i];
        const int position = view.HitTest(screen);
        if (position < 0 && !view.Contains(screen))
            continue;
        if (position < 0 || position == view.GetSelected())
            return;
        // Read before CloseAbove changes the stack. On the bar an open menu follows the pointer
        // from title to title at once; in a popup the sub-menu waits for the timer, so that
        // crossing items on the way does not open theirs.
        const bool open = m_views.size() > i + 1;
        CloseAbove(i + 1);
        view.Select(position);
        if (view.IsBar() && open)
            OpenSelected(false);
        else if (!view.IsBar())
            SetWindowTimer(view.GetWindow(), kOpenTimer, kOpenDelay);
        return;
    }
    if (!Last().IsBar())
        Last().Select(-1);
}

void CMenuTracker::OnPressed(CPoint screen) {
    m_pointerUsed = true;
    for (std::size_t i = m_views.size(); i-- > 0;) {
        CMenuView &view = *m_views[i];
        const int position = view.HitTest(screen);
        if (position < 0 && !view.Contains(screen))
            continue;
        const bool wasOpen = m_views.size() > i + 1 && view.GetSelected() == position;
        if (view.IsBar() && (wasOpen || position < 0))
            return Cancel(); // a second press on its title closes a menu
        if (!wasOpen && position >= 0) {
            CloseAbove(i + 1);
            view.Select(position);
            OpenSelected(false);
        }
        return;
    }
    Cancel();
}

void CMenuTracker::HandleMouse(const MSG &message) {
    switch (message.message) {
    case WM_MOUSEMOVE:
        return OnPointerMoved(message.pt);
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK:
        return OnPressed(message.pt);
    case WM_RBUTTONUP:
        if (!(m_flags & TPM_RIGHTBUTTON))
            return;
        [[fallthrough]];
    case WM_LBUTTONUP:
        // Brings the selection to the point of release before Choose reads it. The release of the
        // press that opened the menu finds m_pointerUsed unset if the pointer has hardly moved,
        // and so leaves the menu open.
        OnPointerMoved(message.pt);
        if (m_pointerUsed && !Last().IsBar() && Last().HitTest(message.pt) >= 0)
            Choose();
        return;
    case WM_MOUSEWHEEL:
        // Turning away from the user is positive and goes up: with 3 lines a notch and lines of 20
        // pixels, one notch takes 60 off the offset. ScrollTo keeps it in range.
        Last().ScrollTo(Last().GetScroll() - SignedHigh(LPARAM(message.wParam)) / WHEEL_DELTA * GetWheelLines() *
                                                 GetSystemMetrics(SM_CYMENU));
    }
}

// At the upper and lower end of a popup that is higher than the screen.
void CMenuTracker::ScrollByPointer() {
    if (Last().IsBar() || !Last().Contains(GetCursorPos()))
        return;
    const int position = Last().HitTest(GetCursorPos());
    const auto node = FindNode(Last().GetWindow());
    if (position < 0 || !node)
        return;
    const CRect rect = Last().GetScreenRect(position);
    // The item under the pointer is cut off when it reaches past the area inside the two-pixel
    // border; the popup then scrolls by the height of that item.
    const int step = rect.top < node->rect.top + 2 ? -1 : rect.bottom > node->rect.bottom - 2 ? 1 : 0;
    if (step)
        Last().ScrollTo(Last().GetScroll() + step * rect.Height());
}

void CMenuTracker::SelectNext(int step) {
    const int count = Last().GetCount();
    int position = Last().GetSelected();
    // With nothing selected, going forwards from -1 gives 0. Going backwards must start at the
    // count, so that of 5 items (5 - 1 + 5) % 5 gives the last one, 4.
    if (position < 0 && step < 0)
        position = count;
    // Greyed items are selected too; only separators are skipped. The number of tries ends the
    // search in a menu of nothing but separators.
    for (int tried = 0; tried < count; ++tried) {
        position = (position + step + count) % count;
        const CMenuItem *item = Last().GetItem(position);
        if (item && !item->Is(MF_SEPARATOR))
            return Last().Select(position);
    }
}

void CMenuTracker::GoToTitle(int step) {
    const bool open = m_views.size() > 1;
    CloseAbove(1);
    SelectNext(step);
    if (open)
        OpenSelected(true);
}

void CMenuTracker::HandleKey(int key) {
    const CMenuItem *item = Last().GetItem(Last().GetSelected());
    const bool opens = item && item->Is(MF_POPUP);
    switch (key) {
    case VK_ESCAPE:
        return m_views.size() > 1 ? CloseAbove(m_views.size() - 1) : Cancel();
    case VK_MENU:
    case VK_F10:
        return Cancel();
    case VK_RETURN:
        return Choose();
    case VK_UP:
        return Last().IsBar() ? OpenSelected(true) : SelectNext(-1);
    case VK_DOWN:
        return Last().IsBar() ? OpenSelected(true) : SelectNext(1);
    case VK_HOME:
    case VK_END:
        // Clears the selection so that SelectNext starts from outside: Home then finds the first
        // item that is no separator, End the last.
        Last().Select(-1);
        return SelectNext(key == VK_HOME ? 1 : -1);
    case VK_RIGHT:
        if (opens && !Last().IsBar())
            return OpenSelected(true);
        if (IsInSubMenu() && !item) // the mouse has opened it
            return SelectNext(1);
        return IsBarTracked() ? GoToTitle(1) : void();
    case VK_LEFT:
        if (IsInSubMenu())
            return CloseAbove(m_views.size() - 1);
        return IsBarTracked() ? GoToTitle(-1) : void();
    }
}

// A letter that only one item has chooses it; one of several selects the next of them. What no text shows, the program
// may know.
void CMenuTracker::HandleCharacter(char character) {
    CMenuView &view = Last();
    const int count = view.GetCount();
    int found = -1, matches = 0;
    // Starts after the selected item and comes to it last, so that a repeated letter goes round:
    // of 4 items with 1 selected, the order is 2, 3, 0, 1.
    for (int i = 1; i <= count; ++i) {
        const int position = (view.GetSelected() + i + count) % count;
        const CMenuItem *item = view.GetItem(position);
        if (!item || item->Is(MF_OWNERDRAW | MF_SEPARATOR) || GetMnemonic(item->text) != LowerChar(character))
            continue;
        found = matches++ ? found : position;
    }
    if (!matches) {
        const LRESULT answer = SendMessage(m_owner, WM_MENUCHAR, BYTE(character), LPARAM(view.GetMenu().value));
        if ((answer & ~0xFFFF) == MNC_CLOSE)
            return Cancel();
        if ((answer & ~0xFFFF) != MNC_EXECUTE)
            return System().beep();
        found = int(answer & 0xFFFF);
        matches = 1;
    }
    view.Select(found);
    if (matches == 1)
        Choose();
}

bool CMenuTracker::Handle(const MSG &message) {
    if (m_done || m_views.empty())
        return false;
    if (GetCaptureWindow() != Last().GetWindow()) // something else has come up
        return Cancel(), false;
    if (message.message >= WM_MOUSEMOVE && message.message <= WM_MOUSEWHEEL)
        return HandleMouse(message), true;
    if (message.message == WM_TIMER && message.hwnd == Last().GetWindow() && !Last().IsBar())
        return HandleTimer(message), true;
    switch (message.message) {
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        HandleKey(int(message.wParam));
        TranslateMessage(message);
        return true;
    case WM_CHAR:
    case WM_SYSCHAR:
        if (message.wParam > VK_SPACE)
            HandleCharacter(char(message.wParam));
        return true;
    case WM_KEYUP:
    case WM_SYSKEYUP:
        return true;
    }
    return false;
}

void CMenuTracker::HandleTimer(const MSG &message) {
    if (message.wParam == kScrollTimer)
        return ScrollByPointer();
    // Scrolling at the edges begins when the opening delay first runs out in this popup, and is
    // then checked every 50 milliseconds.
    SetWindowTimer(message.hwnd, kScrollTimer, kScrollDelay);
    OpenSelected(false);
}

int CMenuTracker::Run() {
    SendMessage(m_owner, WM_ENTERMENULOOP);
    while (!m_done && !m_views.empty() && PumpMessage() && FindNode(m_owner)) {
    }
    CloseAbove(0);
    // With a bar the owner itself has the capture, and CloseAbove does not take it away.
    if (GetCaptureWindow() == m_owner)
        SetCaptureTo({});
    // Flags of 0xFFFF without a menu tell the owner that the menu is closed. They sit in the upper
    // 32 bits, above the id, as CMenuView::Select sends them.
    SendMessage(m_owner, WM_MENUSELECT, WPARAM(0xFFFF) << 32);
    SendMessage(m_owner, WM_EXITMENULOOP);
    return m_chosen;
}

bool HandleOpenMenu(const MSG &message) {
    const bool isPress = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN ||
                         (message.message > WM_MOUSEMOVE && message.message <= WM_MOUSEWHEEL);
    // A key or mouse button clears the mark unless it is Alt with no menu open. Alt sets it and an
    // F after it clears it, so the release of Alt then opens no bar. An Alt that closes a menu
    // does not set it either, or its release would open the bar again.
    if (isPress)
        altAlone = !tracker && message.message == WM_SYSKEYDOWN && message.wParam == VK_MENU;
    return tracker && tracker->Handle(message);
}

bool IsAltAlone() { return altAlone; }
void ForgetAltAlone() { altAlone = false; }

void CancelMenus() {
    if (tracker)
        tracker->Cancel();
}

int CMenu::TrackPopupMenu(UINT flags, int x, int y, CWnd *owner, const RECT *keepClear) {
    if (tracker || !owner || !IsWindow(owner->m_hWnd))
        return 0;
    // Copied, since handlers that run during the loop may destroy the owner.
    const HWND window = owner->m_hWnd;
    CMenuTracker running(window, flags);
    tracker = &running;
    const CRect clear = keepClear ? CRect(*keepClear) : CRect();
    const int chosen = running.OpenPopup(m_hMenu, 0, CPoint(x, y), keepClear ? &clear : nullptr) ? running.Run() : 0;
    tracker = nullptr;
    // Posted, so that the command runs after the tracker is gone. The result is then that of
    // PostMessage, not the command.
    if (chosen && !(flags & TPM_RETURNCMD))
        return PostMessage(window, WM_COMMAND, chosen);
    return chosen;
}

void TrackMenuBar(CNode &top, int position, bool byKey) {
    if (tracker)
        return;
    // Only the handle is kept over the loop, because the window may be destroyed in it; the node
    // is looked up again afterwards.
    const HWND window = top.handle;
    CMenuTracker running(window, TPM_LEFTALIGN);
    tracker = &running;
    running.BeginBar(top, position, byKey);
    const int chosen = running.Run();
    tracker = nullptr;
    // With tracker cleared, DrawMenuBar uses a fresh view, and the highlight of the title
    // disappears.
    if (const auto node = FindNode(window))
        DrawMenuBar(*node);
    if (chosen)
        PostMessage(window, WM_COMMAND, chosen);
}

const CMenuView *FindOpenMenu(HWND window) {
    if (tracker)
        for (const auto &view : tracker->GetViews())
            if (view->GetWindow() == window)
                return view.get();
    return nullptr;
}

const CMenuView *GetInnermostOpenMenu() {
    return tracker && !tracker->GetViews().empty() ? tracker->GetViews().back().get() : nullptr;
}
