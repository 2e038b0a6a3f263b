/*
 * Turns what Qt and the desktop report into window messages, in two steps. The event filter only
 * puts input into one queue; TakeRawInput later takes it out and settles which window gets it,
 * judged by the windows, focus and capture of that moment. The key states, the pointer and the
 * hovered window follow the input as it is taken, so IsKeyDown and GetCursorPos agree with the
 * message being handled. Much input ends without a message: it goes to a mouse tracker, activates
 * a window or is dealt with on the spot.
 */
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/blink.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/key_codes.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/desktop/screens.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "platform/window/frames/menu_view.h"

#include <QAbstractNativeEventFilter>
#include <QApplication>
#include <QMouseEvent>
#include <QWheelEvent>
#include <QWindow>
#include <xcb/xproto.h>

#include <bitset>
#include <deque>
#include <optional>

namespace {

struct CRawInput {
    enum Kind { moved, pressed, doubleClicked, released, turned, tilted, left, keyPressed, keyReleased, host } kind;
    HWND top;
    QPoint at{}; // in the top-level window
    Qt::MouseButton button = Qt::NoButton;
    Qt::MouseButtons buttons = Qt::NoButton;
    Qt::KeyboardModifiers modifiers = Qt::NoModifier;
    int key = 0; // or how far the wheel was turned
    bool repeated = false;
    QString text{};
    EHostEvent event{};
    quint64 time = 0; // of the display's server; 0 when it doesn't say
};

std::deque<CRawInput> waiting;
// Indexed by VK_ code. It tells the state as of the input taken last, not that of the keyboard at
// this moment.
std::bitset<256> keysDown;
HWND hovered;
std::optional<CPoint> pointer; // on the screen, while it is over a window of ours
std::function<void(CPoint screen, bool released)> mouseTracker;
// Of the latest key press seen by the native filter. Composed text is given this time to find its
// place among the keys.
quint64 lastKeyTime = 0;

// A null node means that no window of ours is there; otherwise part is the HT... code for the
// place that was hit.
struct CHit {
    std::shared_ptr<CNode> node;
    LRESULT part = HTNOWHERE;
};

} // namespace

bool IsKeyDown(int key) { return key >= 0 && key < int(keysDown.size()) && keysDown[key]; }

static void Queue(CRawInput input) {
    // Successive moves in one window shrink to the latest. A press or key in between stops this,
    // so it keeps the position that came before it.
    if (input.kind == CRawInput::moved && !waiting.empty() && waiting.back().kind == CRawInput::moved &&
        waiting.back().top == input.top)
        waiting.pop_back();
    auto place = waiting.end();
    // With keys of times 100 and 120 waiting, text of time 100 goes between them. Input without a
    // time goes to the end, and one that waits without a time is not overtaken.
    while (input.time && place != waiting.begin() && std::prev(place)->time > input.time)
        --place; // composed text overtakes the keys before it on their way through Qt
    waiting.insert(place, std::move(input));
    WakeForeignLoop();
}

void QueueHostEvent(HWND window, EHostEvent event) {
    CRawInput input{CRawInput::host, window};
    input.event = event;
    // The same event for the same window waits only once in a row, since handling it looks at the
    // state of that later moment.
    if (waiting.empty() || waiting.back().kind != CRawInput::host || waiting.back().top != window ||
        waiting.back().event != event)
        Queue(std::move(input));
}

void QueueComposedText(const QString &text) {
    // The key code stays 0: the message means nothing but its text.
    CRawInput typed{CRawInput::keyPressed, GetActiveTop()};
    typed.modifiers = QGuiApplication::keyboardModifiers();
    typed.text = text;
    typed.time = lastKeyTime;
    Queue(std::move(typed));
}

static CHostWidget *FindHost(const QObject *window) {
    if (!window)
        return nullptr;
    for (HWND top : GetTopLevelWindows())
        if (const auto node = FindNode(top); node && node->host && node->host->windowHandle() == window)
            return node->host;
    return nullptr;
}

// Takes mouse and keys from Qt at its native windows, before its own rules for focus and grabs.
class CInputFilter : public QObject, public QAbstractNativeEventFilter {
public:
    using QObject::QObject;

    bool nativeEventFilter(const QByteArray &type, void *message, qintptr *) override {
        const auto &press = *static_cast<const xcb_key_press_event_t *>(message);
        // The type is compared first, as the bytes can be read as an XCB event only then. Qt still
        // gets the event.
        if (type == "xcb_generic_event_t" && press.response_type == XCB_KEY_PRESS)
            lastKeyTime = press.time;
        return false;
    }

    bool eventFilter(QObject *object, QEvent *event) override {
        // The palette change is reported to the application object, so it must be caught before
        // everything that isn't a native window is let through.
        if (object == qApp && event->type() == QEvent::ApplicationPaletteChange)
            QueueHostEvent({}, EHostEvent::coloursChanged);
        if (!object->isWindowType())
            return false;
        const CHostWidget *host = FindHost(object);
        if (!host)
            return false;
        const QWidget *popup = QApplication::activePopupWidget();
        if (popup && !dynamic_cast<const CHostWidget *>(popup)) // such as the menu of a hosted edit
            return false;
        // True ends the event here, before Qt passes it to a widget.
        return TakeEvent(host->GetWindow(), *event);
    }

private:
    static bool TakeEvent(HWND top, QEvent &event) {
        switch (event.type()) {
        case QEvent::MouseMove:
            return TakeMouse(top, CRawInput::moved, event);
        case QEvent::MouseButtonPress:
            return TakeMouse(top, CRawInput::pressed, event);
        case QEvent::MouseButtonRelease:
            return TakeMouse(top, CRawInput::released, event);
        case QEvent::MouseButtonDblClick: // follows the press that it stands for
            // Qt sends a press and then the double click for the same click. The waiting press is
            // changed instead of adding a second one; if it has been taken already, it remains a
            // plain press.
            if (!waiting.empty() && waiting.back().kind == CRawInput::pressed &&
                waiting.back().button == static_cast<QMouseEvent &>(event).button())
                waiting.back().kind = CRawInput::doubleClicked;
            return true;
        case QEvent::Wheel: {
            const auto &wheel = static_cast<QWheelEvent &>(event);
            const QPoint turn = wheel.angleDelta();
            // The axis with the larger turn wins, and the other is dropped. The turn travels in
            // the key field.
            const bool sideways = std::abs(turn.x()) > std::abs(turn.y());
            Queue({sideways ? CRawInput::tilted : CRawInput::turned, top, wheel.position().toPoint(), Qt::NoButton,
                   wheel.buttons(), wheel.modifiers(), sideways ? turn.x() : turn.y()});
            return true;
        }
        case QEvent::Leave:
            Queue({CRawInput::left, top});
            // Qt sees this one too.
            return false;
        case QEvent::KeyPress:
        case QEvent::KeyRelease: {
            const auto &key = static_cast<QKeyEvent &>(event);
            const bool pressed = event.type() == QEvent::KeyPress;
            // A held key repeats as pairs of release and press. Without the false releases, the
            // program sees presses and one release at the end.
            if (pressed || !key.isAutoRepeat())
                Queue({pressed ? CRawInput::keyPressed : CRawInput::keyReleased,
                       top,
                       {},
                       Qt::NoButton,
                       Qt::NoButton,
                       key.modifiers(),
                       KeyFromQt(key),
                       key.isAutoRepeat(),
                       key.text(),
                       {},
                       key.timestamp()});
            return true;
        }
        case QEvent::ShortcutOverride:
            return true;
        default:
            return false;
        }
    }

    static bool TakeMouse(HWND top, CRawInput::Kind kind, const QEvent &event) {
        const auto &mouse = static_cast<const QMouseEvent &>(event);
        constexpr Qt::MouseButtons kKnown = Qt::LeftButton | Qt::MiddleButton | Qt::RightButton;
        if (kind != CRawInput::moved && !(mouse.button() & kKnown)) // such as "Back" and "Forward"
            return true;
        CRawInput input{kind, top, mouse.position().toPoint(), mouse.button(), mouse.buttons(), mouse.modifiers()};
        input.time = mouse.timestamp();
        Queue(std::move(input));
        return true;
    }
};

void StartRawInput() {
    // Owned by the application object, which must therefore exist before this is called.
    auto *filter = new CInputFilter(qApp);
    qApp->installEventFilter(filter);
    qApp->installNativeEventFilter(filter);
    QObject::connect(qApp, &QGuiApplication::focusWindowChanged, qApp,
                     [] { QueueHostEvent({}, EHostEvent::otherWindowActive); });
}

// part is what the node itself answered. It stands when the point is outside the client area or no
// child takes it; otherwise the search goes down into the first child that does.
static CHit HitTest(const std::shared_ptr<CNode> &node, CPoint screen, LRESULT part) {
    const CRect client = node->GetClientInWindow() + node->GetOriginOnScreen();
    if (!client.PtInRect(screen))
        return {node, part};
    const CPoint inClient = screen - client.TopLeft();
    for (std::size_t i = 0; i < node->children.size(); ++i) {
        // A shared pointer, because the handler of WM_NCHITTEST is free to change the windows.
        const std::shared_ptr<CNode> child = node->children[i];
        if (!child->visible || !child->rect.PtInRect(inClient) ||
            !node->behaviour->GetRoomOf(*child).PtInRect(inClient))
            continue;
        const LRESULT childPart = SendMessage(child->handle, WM_NCHITTEST, 0, MAKELONG(screen.x, screen.y));
        // A transparent child lets its siblings beneath be asked. A disabled one ends the search,
        // and its parent is hit in its place.
        if (childPart != HTTRANSPARENT)
            return child->enabled ? HitTest(child, screen, childPart) : CHit{node, part};
    }
    return {node, part};
}

static CHit HitTestTop(HWND top, CPoint screen) {
    const auto node = FindNode(top);
    if (!node || !node->visible || !node->rect.PtInRect(screen))
        return {};
    const LRESULT part = SendMessage(top, WM_NCHITTEST, 0, MAKELONG(screen.x, screen.y));
    return part == HTTRANSPARENT ? CHit{} : HitTest(node, screen, part);
}

static CHit HitTestScreen(HWND first, CPoint screen) {
    // The window to which Qt delivered the input is asked first. The others follow only if the
    // point is outside it or it is transparent there.
    if (const CHit hit = HitTestTop(first, screen); hit.node)
        return hit;
    // A copy, since the windows asked may open or close others.
    const std::vector<HWND> windows = GetTopLevelWindows();
    for (HWND top : windows)
        if (const CHit hit = HitTestTop(top, screen); hit.node)
            return hit;
    return {};
}

HWND WindowFromPoint(POINT screen) {
    const CHit hit = HitTestScreen({}, screen);
    return hit.node ? hit.node->handle : HWND();
}

static void Hover(HWND window) {
    // Exchanged before the message goes out, so a handler that leads back here finds the new
    // window and the old one isn't told twice.
    const HWND before = std::exchange(hovered, window);
    if (before != window && FindNode(before))
        SendMessage(before, WM_MOUSELEAVE);
}

CPoint GetCursorPos() { return pointer ? *pointer : FromQt(QCursor::pos()); }

static WPARAM GetMouseKeys(const CRawInput &input) {
    WPARAM keys = 0;
    const auto add = [&keys](bool held, WPARAM key) { keys |= held ? key : 0; };
    add(input.buttons & Qt::LeftButton, MK_LBUTTON);
    add(input.buttons & Qt::RightButton, MK_RBUTTON);
    add(input.buttons & Qt::MiddleButton, MK_MBUTTON);
    add(input.modifiers & Qt::ShiftModifier, MK_SHIFT);
    add(input.modifiers & Qt::ControlModifier, MK_CONTROL);
    return keys;
}

static UINT GetMouseMessage(const CRawInput &input) {
    const UINT press = input.button == Qt::RightButton    ? WM_RBUTTONDOWN
                       : input.button == Qt::MiddleButton ? WM_MBUTTONDOWN
                                                          : WM_LBUTTONDOWN;
    switch (input.kind) {
    case CRawInput::pressed:
        return press;
    case CRawInput::released:
        // The messages of each button stand in the order down, up, double click: WM_RBUTTONDOWN is
        // 0x204, its release 0x205 and its double click 0x206.
        return press + 1;
    case CRawInput::doubleClicked:
        return press + 2;
    default:
        return WM_MOUSEMOVE;
    }
}

static void KeepButtonState(const CRawInput &input) {
    keysDown[VK_LBUTTON] = input.buttons & Qt::LeftButton;
    keysDown[VK_RBUTTON] = input.buttons & Qt::RightButton;
}

// Another program may have got their release, as after Alt+Tab.
static void KeepModifierState(const CRawInput &input) {
    keysDown[VK_SHIFT] = input.modifiers & Qt::ShiftModifier;
    keysDown[VK_CONTROL] = input.modifiers & Qt::ControlModifier;
    keysDown[VK_MENU] = input.modifiers & Qt::AltModifier;
}

// A press brings its window to the front. One that a modal window has disabled sends the user there.
static bool ActivateByPress(CNode &top) {
    if (top.enabled) {
        // Popups take the press without becoming the active window.
        if (!top.host->IsPopup())
            ActivateWindow(top.handle, WA_CLICKACTIVE);
        return true;
    }
    const HWND modal = GetLastActivePopup(top.handle);
    ActivateWindow(modal, WA_CLICKACTIVE);
    System().beep();
    BlinkWindow(modal);
    return false;
}

void TrackMouse(std::function<void(CPoint screen, bool released)> track, void (*repeat)()) {
    constexpr UINT kFirstRepeat = 400, kNextRepeat = 50;
    mouseTracker = std::move(track);
    // The first repeat waits longer than those after it, so that a short click acts once. Without
    // a repeat function, a timer left from before is stopped.
    SetCallTimer(repeat, kFirstRepeat, kNextRepeat);
}

static void PassToTracker(const CRawInput &input, CPoint screen) {
    // A copy, because the member is cleared before the call on release. That order lets the
    // tracker start another one from within, which clearing afterwards would wipe out.
    const auto tracker = mouseTracker;
    const bool released = input.kind == CRawInput::released;
    if (released) {
        mouseTracker = nullptr;
        SetCallTimer(nullptr, 0, 0);
    }
    tracker(screen, released);
}

// The first press may have closed or opened a window. The second one then means nothing to what it meets instead.
static bool DropStraySecondPress(const CRawInput &input, HWND target) {
    // Remembers the target of the press before. If a first click on a popup closes it, the second
    // half of the double click lands on another window and is dropped.
    static HWND pressed;
    const HWND before = std::exchange(pressed, target);
    if (input.kind != CRawInput::doubleClicked || before == target)
        return false;
    // An empty tracker swallows the moves and the release that belong to the dropped press.
    TrackMouse([](CPoint, bool) {}, nullptr); // to its release
    return true;
}

static bool ResolveMouse(const CRawInput &input, MSG &message) {
    const auto source = FindNode(input.top);
    if (!source)
        return false;
    const bool isPress = input.kind == CRawInput::pressed || input.kind == CRawInput::doubleClicked;
    message.pt = source->rect.TopLeft() + FromQt(input.at);
    pointer = message.pt;
    message.message = GetMouseMessage(input);
    message.wParam = GetMouseKeys(input);
    // Kept ahead of the exits below, so that input which reaches no window still counts for
    // IsKeyDown.
    KeepButtonState(input);
    KeepModifierState(input);
    if (mouseTracker)
        return PassToTracker(input, message.pt), false;

    const auto holder = FindNode(GetCaptureWindow());
    // A window that has captured the mouse gets everything as client input, wherever the pointer
    // is, without hit test, activation, hovering or cursor.
    const CHit hit = holder ? CHit{holder, HTCLIENT} : HitTestScreen(input.top, message.pt);
    const auto &target = hit.node;
    if (!target || (isPress && DropStraySecondPress(input, target->handle)))
        return false;
    if (!holder) {
        // Beneath a modal window, moves and releases are lost. A press goes on, only to lead the
        // user to the modal window.
        if (!target->GetTop().enabled && !isPress)
            return false;
        if (isPress && !ActivateByPress(target->GetTop()))
            return false;
        // Activation sends messages, and a handler may have destroyed the target. The same goes
        // for hovering and the cursor below.
        if (target->dead)
            return false;
        Hover(target->handle);
        SendMessage(target->handle, WM_SETCURSOR, WPARAM(target->handle),
                    MAKELONG(int(hit.part), int(message.message)));
        if (target->dead)
            return false;
        if (hit.part != HTCLIENT) {
            message.hwnd = target->handle;
            // Both groups have the same order, so a shift is enough: WM_LBUTTONDOWN 0x201 becomes
            // 0xA1, WM_NCLBUTTONDOWN. These messages carry the hit code and the screen position
            // instead of keys and client position.
            message.message += WM_NCMOUSEMOVE - WM_MOUSEMOVE;
            message.wParam = hit.part;
            message.lParam = MAKELONG(message.pt.x, message.pt.y);
            return true;
        }
    }
    // For window types that don't ask for double clicks: 0x203 becomes 0x201.
    if (input.kind == CRawInput::doubleClicked && !target->type->doubleClicks)
        message.message -= 2; // a second press
    // From the screen to the client area. It may be negative while the mouse is captured.
    const CPoint client = message.pt - target->GetOriginOnScreen() - target->GetClientInWindow().TopLeft();
    message.hwnd = target->handle;
    message.lParam = MAKELONG(client.x, client.y);
    return true;
}

// To the first window with a bar across, all of which count pixels.
static bool ScrollSideways(const CNode *node, int notches, MSG &message) {
    constexpr int kPixelsOfNotch = 60;
    while (node && !(node->style & WS_HSCROLL))
        node = node->parent;
    if (!node || GetCaptureWindow())
        return false;
    message.hwnd = node->handle;
    message.message = WM_HSCROLL;
    // An absolute position, not a step: from 200, one notch leads to 140 and minus one to 260. It
    // isn't limited to the scroll range here, so 20 becomes -40.
    message.wParam = MakeScroll(SB_THUMBTRACK, node->scroll[SB_HORZ].nPos - notches * kPixelsOfNotch);
    return true;
}

// Devices may report parts of a notch.
static bool ResolveWheel(const CRawInput &input, MSG &message) {
    // What is left of a notch, kept apart for each direction between calls.
    static int turned[2]{};
    const auto source = FindNode(input.top);
    if (!source)
        return false;
    const bool sideways = input.kind == CRawInput::tilted;
    int &rest = turned[sideways];
    rest += input.key;
    // Three turns of 50 add up to 50, 100 and 150: the first two give no notch, the third gives
    // one and leaves 30. Division rounds towards zero, so turning back works alike with negative
    // numbers.
    const int notches = rest / WHEEL_DELTA;
    rest %= WHEEL_DELTA;
    message.pt = source->rect.TopLeft() + FromQt(input.at);
    // Less than a notch needs no target; it has already been added to the rest.
    const CHit hit = notches ? HitTestScreen(input.top, message.pt) : CHit{};
    if (!hit.node || !hit.node->GetTop().enabled)
        return false;
    // Shift makes the ordinary wheel scroll sideways. Where no window has a bar across, or the
    // mouse is captured, it falls back to WM_MOUSEWHEEL; a tilted wheel has no such second
    // meaning.
    if ((sideways || (input.modifiers & Qt::ShiftModifier)) && ScrollSideways(hit.node.get(), notches, message))
        return true;
    if (sideways)
        return false;
    message.hwnd = hit.node->handle;
    message.message = WM_MOUSEWHEEL;
    // The low word holds the keys, the high word the turn in whole notches: two notches are 240.
    message.wParam = MAKELONG(int(GetMouseKeys(input)), notches * WHEEL_DELTA);
    message.lParam = MAKELONG(message.pt.x, message.pt.y);
    return true;
}

// The bytes of what a key means. Without a byte for it, the key is refused.
static std::string GetKeyText(const CRawInput &input) {
    std::string text;
    // Delete means no character, whatever text comes with it.
    if (input.key == VK_DELETE)
        return text;
    // With Alt held a key may come without text, but menus need its character. It is derived from
    // the key code, so 'F' gives "f".
    if (input.text.isEmpty() && (input.modifiers & Qt::AltModifier) && input.key >= '0' && input.key <= 'Z')
        return std::string(1, LowerChar(char(input.key)));
    for (char32_t letter : input.text.toUcs4()) {
        const int bytes = CharFromUnicode(letter);
        if (bytes < 0)
            System().beep();
        // Characters of more than one byte are packed with the first byte lowest: 0x4241 gives
        // 0x41, then 0x42. A letter without a code adds nothing but the beep.
        for (DWORD rest = bytes < 0 ? 0 : DWORD(bytes); rest; rest >>= 8)
            text += char(rest);
    }
    return text;
}

static bool ResolveKey(const CRawInput &input, CQueuedMessage &next) {
    const bool pressed = input.kind == CRawInput::keyPressed;
    KeepModifierState(input);
    // Done before a target is sought, so the state is right even if no window takes the key.
    if (input.key < int(keysDown.size()))
        keysDown[input.key] = pressed;
    // After windows that came and went in a moment, Qt may believe that another program has the keys.
    if (pressed && !GetActiveTop())
        ActivateWindow(GetLastActivePopup(input.top));
    const HWND focus = GetFocusWindow();
    // Without a focus the active top-level window gets the keys; with neither, or with a window
    // that can't be used, the key is lost.
    const auto target = FindNode(focus ? focus : GetActiveTop());
    if (!target || !target->IsUsable())
        return false;
    // Alt itself, any key together with it, and F10 take the WM_SYS... messages.
    const bool system = input.key == VK_F10 || (input.modifiers & Qt::AltModifier) || input.key == VK_MENU;
    MSG &message = next.message;
    message.hwnd = target->handle;
    message.message = pressed ? (system ? WM_SYSKEYDOWN : WM_KEYDOWN) : (system ? WM_SYSKEYUP : WM_KEYUP);
    message.wParam = input.key;
    message.lParam = 1 | (input.repeated ? 1 << 30 : 0);
    message.pt = GetCursorPos();
    // A release means no characters.
    if (pressed)
        next.text = GetKeyText(input);
    return true;
}

static void FollowActivation() {
    // Asks Qt for the focus as it is now, not as it was when the event was queued, so several
    // changes in a row settle on the last one.
    const QWindow *focused = QGuiApplication::focusWindow();
    const CHostWidget *host = FindHost(focused);
    // Another program has the focus, or a window of Qt that is none of ours: open menus close and
    // no window of ours stays active.
    if (!host)
        return CancelMenus(), ActivateWindow({});
    const auto node = FindNode(host->GetWindow());
    // Popups never become active this way. For a disabled window, the one that was opened over it
    // is activated instead.
    if (node && !host->IsPopup())
        ActivateWindow(node->enabled ? node->handle : GetLastActivePopup(node->handle));
}

static void TellColours() {
    // A copy, and each window is looked up again after its message, since handlers may close
    // windows.
    const std::vector<HWND> windows = GetTopLevelWindows();
    for (HWND window : windows) {
        SendMessage(window, WM_SYSCOLORCHANGE);
        if (const auto node = FindNode(window))
            InvalidateNode(*node, nullptr, true, EChildren::all);
    }
}

static void HandleHostEvent(const CRawInput &input) {
    ForgetAltAlone();
    if (input.event == EHostEvent::otherWindowActive)
        return FollowActivation();
    if (input.event == EHostEvent::coloursChanged)
        return TellColours();
    const auto node = FindNode(input.top);
    if (!node)
        return;
    // What remains at the end is closed. An enabled window gets SC_CLOSE posted, so closing runs
    // as a message of its own; a disabled one refuses and points to the modal window, as after a
    // press.
    if (input.event == EHostEvent::placed)
        FollowHost(*node);
    else if (input.event == EHostEvent::screenChanged)
        KeepOnScreen(*node);
    else if (node->enabled)
        PostMessage(node->handle, WM_SYSCOMMAND, SC_CLOSE);
    else
        ActivateByPress(*node);
}

// False means that the input is used up without a message, not that anything failed.
static bool Resolve(const CRawInput &input, CQueuedMessage &next) {
    switch (input.kind) {
    case CRawInput::host:
        return HandleHostEvent(input), false;
    case CRawInput::left:
        // From here on GetCursorPos asks Qt, until the mouse is over one of our windows again.
        pointer.reset();
        return Hover({}), false;
    case CRawInput::turned:
    case CRawInput::tilted:
        return ResolveWheel(input, next.message);
    case CRawInput::keyPressed:
    case CRawInput::keyReleased:
        return ResolveKey(input, next);
    default:
        return ResolveMouse(input, next.message);
    }
}

// One of the desktop's dialogs keeps input from the windows beneath it, but not what was waiting already, such as the
// second half of the double click that opened it.
static void DropInputBeneathSystemDialog() {
    // Host events stay, as they tell of windows and not of the user's input. The key states are
    // cleared if anything was dropped, since releases may have been among it and keys would seem
    // held.
    if (IsSystemDialogOpen() &&
        std::erase_if(waiting, [](const CRawInput &input) { return input.kind != CRawInput::host; }))
        keysDown.reset();
}

bool TakeRawInput(CQueuedMessage &next) {
    DropInputBeneathSystemDialog();
    while (!waiting.empty()) {
        // Taken off the queue before it is resolved: that sends messages, whose handlers may add
        // input or run a loop that takes more.
        const CRawInput input = std::move(waiting.front());
        waiting.pop_front();
        // Cleared each time, because input that came to nothing may have filled in part of the
        // message.
        next = {};
        if (Resolve(input, next)) {
            // The moment of taking, not the time that Qt reported.
            next.message.time = System().now();
            return true;
        }
    }
    return false;
}
