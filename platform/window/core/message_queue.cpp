/*
 * Runs the message queue on top of Qt's event loop. GetMessage looks for posted messages, raw
 * input, a pending quit, paints and due timers in that order, and lets Qt run when it finds none
 * of them. HandleMessage then passes a message through open menus, lists and the pre-translation
 * before it is dispatched. While a loop of Qt's own is running, nobody calls GetMessage, so
 * posting also queues a call through which that loop handles the messages.
 */
#include "platform/window/core/message_queue.h"

#include "platform/data/base/exceptions.h"
#include "platform/data/system/system.h"
#include "platform/window/accessibility/screen_reader.h"
#include "platform/window/controls/drop_list.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/context_help.h"
#include "platform/window/frames/menu_view.h"

#include <QApplication>
#include <QThread>

#include <deque>

static std::deque<CQueuedMessage> posted;
static std::string takenText; // of the key message that was taken last
static bool quitPending = false;
static int quitCode = 0;
// Restored after each wait, so that nested waits each find their own level again.
static int ownLoopLevel = -1; // Qt's loop level while this queue waits for events; -1 while it does not

std::function<bool()> &WaitHook() {
    static std::function<bool()> hook;
    return hook;
}

static void Stamp(MSG &message) {
    message.time = System().now();
    message.pt = GetCursorPos();
}

BOOL PostMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (window && !FindNode(window))
        return FALSE;
    posted.push_back({{window, message, wParam, lParam}, {}});
    Stamp(posted.back().message);
    WakeForeignLoop();
    return TRUE;
}

void PostMessageInFront(CQueuedMessage message) { posted.push_front(std::move(message)); }

void PostQuitMessage(int exitCode) {
    // Kept as a flag and not as a message, so that everything already posted is handled before the
    // loop ends.
    quitPending = true;
    quitCode = exitCode;
    WakeForeignLoop();
}

static void DropLostMessages() { // their windows are gone
    // Looks at the front alone; a lost message further back is dropped once it gets there.
    while (!posted.empty() && posted.front().message.hwnd && !FindNode(posted.front().message.hwnd))
        posted.pop_front();
}

static bool HasNext() {
    DropLostMessages();
    CQueuedMessage input;
    // Raw input is asked for only when nothing is posted, which gives posted messages their
    // precedence.
    if (posted.empty() && TakeRawInput(input))
        posted.push_front(std::move(input));
    DropLostMessages();
    return !posted.empty();
}

static bool TakeNext(MSG &message) {
    if (!HasNext())
        return false;
    message = posted.front().message;
    // Replaced with each message, so text left over from an earlier key cannot be attached to a
    // later one.
    takenText = std::move(posted.front().text);
    posted.pop_front();
    return true;
}

static bool TakeTimer(MSG &message) {
    if (!TakeDueTimer(message))
        return false;
    Stamp(message);
    return true;
}

static void RunQtEvents(QEventLoop::ProcessEventsFlags flags) {
    PlaceHostedWidgets();
    ShowDirtyPixels();
    const int outer = std::exchange(ownLoopLevel, QThread::currentThread()->loopLevel());
    QCoreApplication::processEvents(flags);
    ownLoopLevel = outer;
    // Only the outermost run deletes retired widgets. In a nested one, an event of such a widget
    // may still be on the stack.
    if (outer < 0)
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); // which Qt leaves to loops of its own
}

void RunPendingQtEvents() { RunQtEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::ExcludeSocketNotifiers); }

// A window that invalidates itself whenever it paints must not keep input away.
static constexpr int kPaintsAtOnce = 5000;

static MSG MakeQuitMessage() { return {{}, WM_QUIT, WPARAM(quitCode)}; }

BOOL GetMessage(MSG &message) {
    bool mayWait = false;
    for (int painted = 0;;) {
        if (TakeNext(message))
            return TRUE;
        if (quitPending) {
            message = MakeQuitMessage();
            return FALSE;
        }
        if (painted < kPaintsAtOnce && PaintNextWindow()) {
            ++painted;
            continue;
        }
        if (TakeTimer(message))
            return TRUE;
        if (mayWait && painted == 0)
            TellScreenReader();
        // A wait comes only after a round that let Qt run without waiting and then found nothing
        // to do or paint. The hook can prevent it by answering true, which makes this another
        // round without waiting.
        mayWait = mayWait && painted == 0 && !(WaitHook() && WaitHook()());
        RunQtEvents(mayWait ? QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents : QEventLoop::AllEvents);
        mayWait = !mayWait;
        painted = 0;
    }
}

static bool HasMessage(MSG &message) {
    for (int painted = 0;; ++painted) {
        if (HasNext()) {
            message = posted.front().message;
            return true;
        }
        if (quitPending) {
            message = MakeQuitMessage();
            return true;
        }
        if (painted == kPaintsAtOnce || !PaintNextWindow())
            break;
    }
    if (!TakeTimer(message))
        return false;
    // Taking a timer uses it up, so it goes into the queue for the next GetMessage to find.
    posted.push_front({message, {}});
    return true;
}

BOOL PeekMessage(MSG *message) {
    MSG found;
    if (!HasMessage(found)) {
        // Qt may be holding events that become messages, so it runs once before the answer is
        // FALSE.
        RunQtEvents(QEventLoop::AllEvents);
        if (!HasMessage(found))
            return FALSE;
    }
    if (message)
        *message = found;
    return TRUE;
}

void TranslateMessage(const MSG &message) {
    if (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN)
        return;
    const std::string text = std::exchange(takenText, {});
    // Goes backwards because each message is put in front of the last: for "ab", b goes in first
    // and then a before it.
    for (auto character = text.rbegin(); character != text.rend(); ++character) {
        MSG next = message;
        next.message = message.message == WM_KEYDOWN ? WM_CHAR : WM_SYSCHAR;
        // Without the cast, a byte above 127 could become a negative number where char is signed.
        next.wParam = BYTE(*character);
        PostMessageInFront({next, {}});
    }
}

int TakeQuitMessage() {
    quitPending = false;
    return quitCode;
}

BOOL PreTranslateByWindows(MSG &message) {
    for (auto node = FindNode(message.hwnd); node; node = node->parent ? FindNode(node->parent->handle) : nullptr) {
        if (node->object && node->object->PreTranslateMessage(&message))
            return TRUE;
        if (node->dead) // and its parent perhaps as well
            return FALSE;
    }
    return FALSE;
}

void HandleMessage(MSG &message) {
    // An open menu or list and the context help come before the pre-translation, so a key meant
    // for them does not reach the window's shortcuts.
    if (HandleOpenMenu(message) || HandleOpenList(message) || HandleContextHelp(message))
        return;
    CWinThread *thread = AfxGetThread();
    if (thread ? thread->PreTranslateMessage(&message) : PreTranslateByWindows(message))
        return;
    TranslateMessage(message);
    DispatchMessage(message);
}

BOOL PumpMessage() {
    if (AfxGetThread())
        return AfxGetThread()->PumpMessage();
    MSG message;
    if (!GetMessage(message))
        return FALSE;
    HandleMessage(message);
    return TRUE;
}

// processEvents leaves Qt's loop level as it is, while a loop started with exec raises it. If this
// queue waits at level 0 and a dialog of Qt's runs its own loop, the level is 1 and the two
// differ.
bool IsInForeignLoop() { return ownLoopLevel != QThread::currentThread()->loopLevel(); }

static void HandleFromForeignLoop() {
    // When this queue itself is waiting, its GetMessage takes the messages as soon as
    // processEvents returns.
    if (!IsInForeignLoop())
        return;
    MSG message;
    while (TakeNext(message) || TakeTimer(message))
        HandleMessage(message);
    while (PaintNextWindow()) {
    }
    PlaceHostedWidgets();
    ShowDirtyPixels();
}

void WakeForeignLoop() {
    static bool woken = false;
    if (std::exchange(woken, true) || !qApp)
        return;
    const auto wake = [] {
        // Reset before the messages are handled, so that one posted by a handler queues another
        // call. Until then, many posts share a single call.
        woken = false;
        GuardCallFromQt(&HandleFromForeignLoop);
    };
    QMetaObject::invokeMethod(qApp, wake, Qt::QueuedConnection);
}

void ReportLostException(const CException &exception) {
    // A CUserException stands for a failure the user has already been told about, so it is not
    // shown again.
    const bool isKnown = exception.IsKindOf(CUserException::kClass);
    if (AfxGetThread() && !isKnown)
        AfxGetThread()->ReportException(exception);
    else if (!isKnown)
        System().messageBox(exception.GetErrorMessage(), {}, 0);
}

// Qt does not support exceptions that pass through its event handling, so a call made from there
// has to end them here.
void GuardCallFromQt(const std::function<void()> &call) {
    try {
        call();
    } catch (const CException &exception) {
        ReportLostException(exception);
    }
}
