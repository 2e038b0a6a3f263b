/*
 * Turns calls such as Click, Type and Press into Qt events for the window concerned, then pumps
 * the message queue until it is empty, so that a test sees the finished result. Mouse and key
 * functions share the modifier state in held. When the program has nothing left to do it calls
 * WaitHook, which by default fails the test and asks to quit. CSteps puts a script there instead,
 * and so a test can act while DoModal is running. The rest observes: a clock moved by hand, a log
 * of messages and pictures of windows.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/key_codes.h"
#include "platform/window/core/message_queue.h"
#include "tests/driver/queued_input.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDir>
#include <QMouseEvent>
#include <QPixmap>
#include <QTimer>
#include <QWheelEvent>
#include <QWindow>

// Qt exports this function but has no public header for it, so the parameters must match exactly;
// a mismatch shows as a link error.
Q_GUI_EXPORT void qt_handleMouseEvent(QWindow *window, const QPointF &local, const QPointF &global,
                                      Qt::MouseButtons buttons, Qt::MouseButton button, QEvent::Type type,
                                      Qt::KeyboardModifiers modifiers, int time); // as from the display

namespace {

bool FailWaiting() {
    ADD_FAILURE() << "The program waits for input that does not come.";
    // Ends the loops that still wait. Without it they would come back to this hook again and
    // again.
    PostQuitMessage(0);
    return true;
}

// Without a display there is nothing to raise or grab, of which Qt complains each time.
void PrintOtherMessages(QtMsgType, const QMessageLogContext &, const QString &text) {
    if (!text.startsWith("This plugin does not support"))
        std::fprintf(stderr, "%s\n", qPrintable(text));
}

class CWindowEnvironment : public testing::Environment {
public:
    void SetUp() override {
        // A platform chosen in the environment wins, which lets the tests run on a real display.
        // It must be set before the application object is made, because that is when Qt reads it.
        if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
            qputenv("QT_QPA_PLATFORM", "offscreen");
        qInstallMessageHandler(&PrintOtherMessages);
        // QApplication keeps referring to argc and argv for as long as it lives, so these must
        // outlive SetUp.
        static char name[] = "tests";
        static char *arguments[] = {name, nullptr};
        static int count = 1;
        StartWindowLayer(count, arguments);
        WaitHook() = &FailWaiting;
        System().beep = [] {};
        // A message box fails the test instead of blocking it. The 0 returned is the id of no
        // button.
        System().messageBox = [](const CString &text, const CString &, UINT) {
            ADD_FAILURE() << "Unexpected message: " << text.GetString();
            return 0;
        };
    }
};

// Registered while globals are initialised, thus before the tests run. The test library owns the
// object and deletes it.
[[maybe_unused]] const auto *environment = testing::AddGlobalTestEnvironment(new CWindowEnvironment);

// Written by SendKey alone and read by each event made here, so a key left down would affect later
// clicks.
Qt::KeyboardModifiers held;
// While set, Settle does nothing and input piles up unhandled. It is a flag, not a count: with
// nested CQueuedInput objects the first destructor would end the queueing.
bool isQueueing = false;

} // namespace

CQueuedInput::CQueuedInput() { isQueueing = true; }
CQueuedInput::~CQueuedInput() { isQueueing = false; }

void Settle() {
    // The peek comes first because pumping an empty queue would wait and so call WaitHook. A false
    // from PumpMessage, the request to quit, ends the loop too.
    while (!isQueueing && PeekMessage() && PumpMessage()) {
    }
}

// mouse

static CPoint MiddleOf(const CWnd &window) { return CRect(POINT{}, window.GetClientRect().Size()).CenterPoint(); }

static const CWnd &GetItem(const CWnd &parent, int id) {
    const CWnd *item = parent.GetDescendantWindow(id);
    EXPECT_TRUE(item) << "There is no control " << id << ".";
    // The parent stands in so that the reference is valid; the failure is already recorded.
    return item ? *item : parent;
}

static void SendMouse(const CWnd &window, POINT at, QEvent::Type type, Qt::MouseButton button,
                      Qt::MouseButtons buttons) {
    const auto node = FindNode(window.m_hWnd);
    // ASSERT leaves only this helper, so the caller still goes on to its next event and to Settle.
    ASSERT_TRUE(node) << "The window is gone.";
    CNode &top = node->GetTop();
    ASSERT_TRUE(top.host->isVisible()) << "The window is hidden.";
    // The event goes to the top-level window, and the given window only supplies coordinates. A
    // client point that lies at screen (110, 60), in a top window at (100, 40), is sent as local
    // (10, 20).
    CPoint screen = at;
    window.ClientToScreen(&screen);
    const QPointF global = ToQt(screen), local = ToQt(screen - top.rect.TopLeft());
    QMouseEvent event(type, local, global, button, buttons, held);
    QCoreApplication::sendEvent(top.host->windowHandle(), &event);
}

void MoveMouse(const CWnd &window, POINT at) {
    SendMouse(window, at, QEvent::MouseMove, Qt::NoButton, Qt::NoButton);
    Settle();
}

void PressMouse(const CWnd &window, POINT at) {
    // The move comes first, so that hovering and the cursor are up to date at this point before
    // the button goes down.
    SendMouse(window, at, QEvent::MouseMove, Qt::NoButton, Qt::NoButton);
    SendMouse(window, at, QEvent::MouseButtonPress, Qt::LeftButton, Qt::LeftButton);
    Settle();
}

void ReleaseMouse(const CWnd &window, POINT at) {
    // The move lists the left button as down, which makes it a drag. The release then names that
    // button but lists none as down.
    SendMouse(window, at, QEvent::MouseMove, Qt::NoButton, Qt::LeftButton);
    SendMouse(window, at, QEvent::MouseButtonRelease, Qt::LeftButton, Qt::NoButton);
    Settle();
}

void Drag(const CWnd &window, POINT from, POINT to) {
    PressMouse(window, from);
    ReleaseMouse(window, to);
}

// Leaves settling to the caller, so that Click can let go of its keys first.
static void ClickButton(const CWnd &window, POINT at, Qt::MouseButton button) {
    SendMouse(window, at, QEvent::MouseMove, Qt::NoButton, Qt::NoButton);
    SendMouse(window, at, QEvent::MouseButtonPress, button, button);
    SendMouse(window, at, QEvent::MouseButtonRelease, button, Qt::NoButton);
}

static void SendKey(int key, bool pressed, const QString &text = {});

namespace {

// Holds keys for the length of a scope and releases them in reverse order. They are sent without
// text, so they type nothing.
class CHeldKeys {
public:
    explicit CHeldKeys(std::initializer_list<int> keys) : m_keys(keys) {
        for (int key : m_keys)
            SendKey(key, true);
    }
    ~CHeldKeys() {
        for (auto key = m_keys.rbegin(); key != m_keys.rend(); ++key)
            SendKey(*key, false);
    }

private:
    const std::vector<int> m_keys;
};

} // namespace

void Click(const CWnd &window, POINT at, std::initializer_list<int> heldKeys) {
    {
        // The inner block ends before Settle, so that what the key releases cause is handled as
        // well before Click returns.
        const CHeldKeys keys(heldKeys);
        ClickButton(window, at, Qt::LeftButton);
    }
    Settle();
}

void Click(const CWnd &parent, int id, std::initializer_list<int> heldKeys) {
    const CWnd &item = GetItem(parent, id);
    Click(item, MiddleOf(item), heldKeys);
}

void RightClick(const CWnd &window, POINT at) {
    ClickButton(window, at, Qt::RightButton);
    Settle();
}

// Whatever lies there by then gets it, and the toolkit finds out whether it is part of a double click.
static void HandOverClick(CPoint screen, int time) {
    // The window is looked up again for the release, as the press may have closed or moved it.
    for (const bool isPress : {true, false}) {
        const auto node = FindNode(WindowFromPoint(screen));
        if (!node) // it meets the desktop
            break;
        const CNode &top = node->GetTop();
        qt_handleMouseEvent(top.host->windowHandle(), ToQt(screen - top.rect.TopLeft()), ToQt(screen),
                            isPress ? Qt::LeftButton : Qt::NoButton, Qt::LeftButton,
                            isPress ? QEvent::MouseButtonPress : QEvent::MouseButtonRelease, held, time);
    }
    Settle();
}

void DoubleClick(const CWnd &window, POINT at) {
    constexpr int kWithinADoubleClick = 100, kLongAfter = 10'000;
    static int time = 0;
    // Qt pairs clicks by their time stamps. The first double click gets 10000 and 10100, the next
    // 20000 and 20100, so clicks of separate calls are never paired.
    time += kLongAfter;
    CPoint screen = at;
    window.ClientToScreen(&screen);
    // Settles before the second click, which therefore meets whatever the first one opened at the
    // same screen point.
    HandOverClick(screen, time);
    HandOverClick(screen, time + kWithinADoubleClick);
}

void DoubleClick(const CWnd &parent, int id) {
    const CWnd &item = GetItem(parent, id);
    DoubleClick(item, MiddleOf(item));
}

void TurnWheel(const CWnd &window, POINT at, int turn) {
    const auto node = FindNode(window.m_hWnd);
    ASSERT_TRUE(node) << "The window is gone.";
    CNode &top = node->GetTop();
    CPoint screen = at;
    window.ClientToScreen(&screen);
    QWheelEvent event(ToQt(screen - top.rect.TopLeft()), ToQt(screen), {}, {0, turn}, Qt::NoButton, held,
                      Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(top.host->windowHandle(), &event);
    Settle();
}

// keys

static Qt::KeyboardModifier GetModifier(int key) {
    return key == VK_SHIFT     ? Qt::ShiftModifier
           : key == VK_CONTROL ? Qt::ControlModifier
           : key == VK_MENU    ? Qt::AltModifier
                               : Qt::NoModifier;
}

static void SendKey(int key, bool pressed, const QString &text) {
    // Keys go to the active top-level window, not to a given control; the focus decides from
    // there.
    const auto top = FindNode(GetActiveTop());
    ASSERT_TRUE(top) << "No window is active.";
    const Qt::KeyboardModifier modifier = GetModifier(key);
    // Changed before the event is made, so pressing Ctrl already carries Ctrl and releasing it no
    // longer does. For other keys NoModifier has no bits, and held stays as it is.
    held.setFlag(modifier, pressed && modifier != Qt::NoModifier);
    // Qt has the same key code for both sets of digits, and only this flag tells them apart.
    const bool isOnKeypad = key >= VK_NUMPAD0 && key <= VK_DIVIDE;
    QKeyEvent event(pressed ? QEvent::KeyPress : QEvent::KeyRelease, KeyToQt(key),
                    isOnKeypad ? held | Qt::KeypadModifier : held, text);
    QCoreApplication::sendEvent(top->host->windowHandle(), &event);
}

// The text that Qt gives with a key.
static QString GetKeyText(int key) {
    static constexpr struct {
        int key;
        char text;
    } kTexts[] = {{VK_BACK, '\b'}, {VK_TAB, '\t'},  {VK_RETURN, '\r'},
                  {VK_ESCAPE, 27}, {VK_SPACE, ' '}, {VK_DELETE, 127}};
    for (const auto &row : kTexts)
        if (row.key == key)
            return QString(QLatin1Char(row.text));
    // The key codes of letters and digits equal their upper case characters. Keys beyond these and
    // the table, such as arrows, have no text.
    if ((key < 'A' || key > 'Z') && (key < '0' || key > '9'))
        return {};
    // Gives the control character: C is 0x43, and its low five bits make 3.
    if (held & Qt::ControlModifier)
        return QString(QChar(key & 0x1F));
    return QString(QLatin1Char(held & Qt::ShiftModifier ? char(key) : LowerChar(char(key))));
}

void Press(std::initializer_list<int> keys) {
    // Order matters, as GetKeyText reads held: {VK_CONTROL, 'C'} gives the control character,
    // while the reverse would give a plain c. Releasing backwards keeps the modifier down until
    // the other key is up.
    const std::vector<int> all(keys);
    for (int key : all)
        SendKey(key, true, GetKeyText(key));
    for (auto key = all.rbegin(); key != all.rend(); ++key)
        SendKey(*key, false);
    Settle();
}

void Type(const CString &text) {
    for (char letter : text.View()) {
        if (letter == '\t' || letter == '\n' || letter == '\b') {
            // Tab and backspace have the same number as their key codes, 9 and 8. Only the line
            // feed, 10, has to become Enter, 13.
            Press(letter == '\n' ? int(VK_RETURN) : letter);
            continue;
        }
        const char upper = UpperChar(letter);
        // Characters without a simple key are sent with key 0, and the text alone carries them.
        // Capitals come without Shift, so a and A differ only in that text.
        const int key = (upper >= 'A' && upper <= 'Z') || IsDigitChar(letter) || letter == ' ' ? upper : 0;
        SendKey(key, true, QString(QChar(char16_t(CharToUnicode(letter)))));
        SendKey(key, false);
        // Settled after each letter, since one may move the focus or open a window that must get
        // the next.
        Settle();
    }
}

void Compose(const CString &text) {
    QWidget *const focus = QApplication::focusWidget();
    ASSERT_TRUE(focus) << "Nothing has the focus.";
    // The text arrives in one piece at the focused widget, with no key events around it.
    QInputMethodEvent event;
    event.setCommitString(TextToUnicode(text.View()));
    QCoreApplication::sendEvent(focus, &event);
    Settle();
}

// modal dialogs

CSteps::CSteps(std::initializer_list<Step> steps)
    : m_steps(steps), m_waiting(WaitHook(), [this] { return RunNext(); }) {
    const auto timer = std::make_shared<QTimer>();
    // A loop run by Qt itself does not call WaitHook, so the timer runs the steps there. It checks
    // for a remaining step first, because RunNext would otherwise fail the test at the next tick.
    timer->callOnTimeout([this] {
        if (IsInForeignLoop() && m_next < m_steps.size())
            RunNext();
    });
    timer->start(5);
    m_foreignTimer = timer;
}

CSteps::~CSteps() {
    EXPECT_EQ(m_next, m_steps.size()) << "Not all steps ran.";
    // Discards a quit request left by a failure, which would otherwise end the first loop of the
    // next test.
    TakeQuitMessage();
}

bool CSteps::RunNext() {
    if (m_next == m_steps.size())
        return FailWaiting();
    // Counted before the call, because a step may open another dialog whose loop calls RunNext
    // again. When step 0 opens one, step 1 runs inside it while step 0 has not yet returned.
    const Step step = m_steps[m_next++];
    step();
    PostMessage({}, WM_NULL); // the loop that waits may have ended
    return true;
}

// Starts at the current time and then stands still. Reading m_saved here relies on its being
// declared before m_now.
CTestClock::CTestClock() : m_saved(System().now), m_now(m_saved()) {
    System().now = [this] { return m_now; };
}

CTestClock::~CTestClock() { System().now = m_saved; }

void CTestClock::Advance(int milliseconds) {
    constexpr int kStep = 10;
    // Moves in small steps so that a timer that fires repeatedly gets its turns: Advance(25)
    // settles at 10, 20 and 25. Zero or less does nothing.
    for (const std::int64_t end = m_now + milliseconds; m_now < end;) {
        m_now = std::min(end, m_now + kStep);
        Settle();
    }
}

// messages

static constexpr struct {
    // The # operator takes its argument unexpanded, so a row holds both the number and the
    // spelling. Messages without a row are logged by number.
    UINT message;
    const char *name;
} kMessageNames[] = {
#define NAMED(message)                                                                                                 \
    { message, #message }
    NAMED(WM_CREATE),        NAMED(WM_DESTROY),     NAMED(WM_NCDESTROY),       NAMED(WM_CLOSE),
    NAMED(WM_MOVE),          NAMED(WM_SIZE),        NAMED(WM_SHOWWINDOW),      NAMED(WM_ENABLE),
    NAMED(WM_STYLECHANGED),  NAMED(WM_PAINT),       NAMED(WM_ERASEBKGND),      NAMED(WM_NCPAINT),
    NAMED(WM_ACTIVATE),      NAMED(WM_SETFOCUS),    NAMED(WM_KILLFOCUS),       NAMED(WM_CAPTURECHANGED),
    NAMED(WM_CANCELMODE),    NAMED(WM_KEYDOWN),     NAMED(WM_KEYUP),           NAMED(WM_CHAR),
    NAMED(WM_SYSKEYDOWN),    NAMED(WM_SYSKEYUP),    NAMED(WM_SYSCHAR),         NAMED(WM_INITDIALOG),
    NAMED(WM_COMMAND),       NAMED(WM_SYSCOMMAND),  NAMED(WM_NOTIFY),          NAMED(WM_HSCROLL),
    NAMED(WM_VSCROLL),       NAMED(WM_TIMER),       NAMED(WM_CONTEXTMENU),     NAMED(WM_KICKIDLE),
    NAMED(WM_MOUSEMOVE),     NAMED(WM_LBUTTONDOWN), NAMED(WM_LBUTTONUP),       NAMED(WM_LBUTTONDBLCLK),
    NAMED(WM_RBUTTONDOWN),   NAMED(WM_RBUTTONUP),   NAMED(WM_MOUSEWHEEL),      NAMED(WM_SETCURSOR),
    NAMED(WM_INITMENUPOPUP), NAMED(WM_MOUSELEAVE),  NAMED(WM_QUERYENDSESSION),
#undef NAMED
};

class CMessageLog::CWatcher : public CWindowHook {
public:
    CWatcher(CMessageLog &log, std::string name) : m_log(log), m_name(std::move(name)) {}
    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        // Noted before it is passed on, so messages sent while the window handles this one come
        // after it in the log. Without CallNext the window would not get the message.
        m_log.Note(m_name, message, wParam, lParam);
        return CallNext(message, wParam, lParam);
    }
    CMessageLog &m_log;
    const std::string m_name;
    HWND m_window;
};

CMessageLog::CMessageLog(std::initializer_list<UINT> messages) : m_messages(messages) {}
// Defined here, where CWatcher is complete, as the unique_ptr needs that to delete it.
CMessageLog::~CMessageLog() = default;

void CMessageLog::Watch(const CWnd &window, const std::string &name) {
    m_watchers.push_back(std::make_unique<CWatcher>(*this, name));
    // Stored before hooking, so GetName knows the window from the first message on.
    m_watchers.back()->m_window = window.m_hWnd;
    m_watchers.back()->Hook(window.m_hWnd);
}

std::string CMessageLog::GetName(HWND window) const {
    for (const auto &watcher : m_watchers)
        if (watcher->m_window == window)
            return watcher->m_name;
    return window ? "another" : "none";
}

void CMessageLog::Note(const std::string &name, UINT message, WPARAM wParam, LPARAM lParam) {
    // Messages not asked for in the constructor are dropped, for watched windows too.
    if (std::ranges::find(m_messages, message) == m_messages.end())
        return;
    std::string line = name + " ";
    const auto *named = std::ranges::find(kMessageNames, message, [](const auto &row) { return row.message; });
    line += named != std::end(kMessageNames) ? named->name : std::to_string(message);
    // The details depend on the message: the other window for a change of focus, the control id
    // and notification code for a command. The code is read as signed, so 0xFFFF is logged as -1.
    if (message == WM_SETFOCUS || message == WM_KILLFOCUS)
        line += " " + GetName(HWND(wParam));
    else if (message == WM_COMMAND)
        line += " " + std::to_string(LOWORD(wParam)) + " " + std::to_string(std::int16_t(HIWORD(wParam)));
    else if (message == WM_ACTIVATE)
        line += " " + std::to_string(LOWORD(wParam)) + " " + GetName(HWND(lParam));
    else if (message == WM_CHAR || message == WM_KEYDOWN || message == WM_TIMER || message == WM_ENABLE)
        line += " " + std::to_string(wParam);
    m_lines.push_back(line);
}

// pictures

static QImage TakePicture(const CWnd &window) {
    // Paints that are still due must happen first, or the picture would show the old state.
    Settle();
    const auto node = FindNode(window.m_hWnd);
    if (!node)
        return {};
    // Cuts the window's rectangle, frame included, out of its top-level window. A window that is
    // gone gives an empty picture.
    return node->GetTop().host->grab(QRect(ToQt(node->GetOriginOnSurface()), ToQt(node->rect.Size()))).toImage();
}

COLORREF GetPixel(const CWnd &window, POINT at) {
    const QImage picture = TakePicture(window);
    const double ratio = picture.devicePixelRatio();
    // Adding a half aims at the middle of the logical pixel. At a ratio of 2, point (3, 4) reads
    // picture pixel (7, 9).
    return FromQt(picture.pixelColor(int((at.x + 0.5) * ratio), int((at.y + 0.5) * ratio)));
}

std::vector<DWORD> GetPixels(const CWnd &window) {
    // In this format a pixel is one DWORD and its top byte is constant, so transparency cannot
    // make two pictures differ.
    const QImage image = TakePicture(window).convertToFormat(QImage::Format_RGB32);
    std::vector<DWORD> pixels;
    for (int y = 0; y < image.height(); ++y) {
        const auto *line = reinterpret_cast<const DWORD *>(image.constScanLine(y));
        pixels.insert(pixels.end(), line, line + image.width());
    }
    return pixels;
}

void SavePicture(const CWnd &window, const char *name) {
    const QDir build(QCoreApplication::applicationDirPath());
    build.mkpath("pictures");
    // Saving an empty picture fails, so a window that is gone is reported here.
    EXPECT_TRUE(TakePicture(window).save(build.filePath(QString("pictures/%1.png").arg(name))));
}

std::function<bool()> &WhileWaiting() { return WaitHook(); }

int TakeExitCode() { return TakeQuitMessage(); }
