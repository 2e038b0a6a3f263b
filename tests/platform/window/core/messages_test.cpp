/*
 * Checks how messages reach windows: their order in the queue, the life of a window, focus, hooks,
 * keys, mouse, wheel, timers, idle work and exceptions. CToldWnd windows write what they receive
 * into one shared log, which keeps the messages named in its constructor; Take() returns the lines
 * and empties it. Helpers and Qt events play the user, and Settle() lets pending work be handled
 * before the lines are compared. Preparations are logged too, so the log has to be taken before
 * the step under test.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/exceptions.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/controls/button.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QKeyEvent>
#include <QMessageBox>
#include <QWheelEvent>
#include <QWindow>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr UINT kFirst = WM_USER + 100, kSecond = kFirst + 1, kThird = kFirst + 2, kSent = kFirst + 3;

// Tells the log what it gets, to the very end.
class CToldWnd : public CWnd {
public:
    CToldWnd(CMessageLog &log, std::string name) : m_log(log), m_name(std::move(name)) {}
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
        // Noted before the handler runs, so handled messages appear in the log too, ahead of
        // anything the handler causes.
        m_log.Note(m_name, message, wParam, lParam);
        // A handler that returns true ends the message here, and CWnd's default treatment, such as
        // passing a wheel turn on to the parent, does not take place.
        if (m_handle && m_handle(message, wParam, lParam))
            return TRUE;
        return CWnd::WindowProc(message, wParam, lParam);
    }
    void PostNcDestroy() override { m_log.Add(m_name + " is gone"); }

    CMessageLog &m_log;
    const std::string m_name;
    std::function<bool(UINT, WPARAM, LPARAM)> m_handle; // TRUE = handled
};

class MessagesTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterWindowClass("Plain", {.backgroundColour = COLOR_BTNFACE});
        // Windows of this class get WM_LBUTTONDBLCLK for the second press of a double click; those
        // of class Plain get another WM_LBUTTONDOWN.
        RegisterWindowClass("Clicks", {.doubleClicks = true});
        CreateTop(m_main, 0);
        m_log.Take();
    }
    void CreateTop(CWnd &window, int x, CWnd *owner = nullptr) {
        window.CreateEx(0, "Plain", "Test", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(x, 20, x + 300, 220), owner, 0);
        Settle();
    }
    // The child covers 50 by 50 pixels from (x, 10), and x is also its control id, so siblings
    // need different values. The log is emptied at the end, including lines from before the call.
    void CreateChild(CWnd &child, CWnd &parent, int x, const char *className = "Plain", DWORD style = 0) {
        child.Create(className, "", WS_VISIBLE | style, CRect(x, 10, x + 50, 60), &parent, UINT(x));
        Settle();
        m_log.Take();
    }

    // Declared before m_main, so it is still there when the main window is destroyed and writes
    // its last lines.
    CMessageLog m_log{WM_CREATE,      WM_SIZE,        WM_DESTROY,   WM_NCDESTROY,  WM_SETFOCUS,      WM_KILLFOCUS,
                      WM_PAINT,       WM_LBUTTONDOWN, WM_CHAR,      WM_LBUTTONUP,  WM_LBUTTONDBLCLK, WM_MOUSEWHEEL,
                      WM_CONTEXTMENU, WM_TIMER,       WM_KEYDOWN,   WM_SYSKEYDOWN, WM_SYSCHAR,       WM_CANCELMODE,
                      WM_ACTIVATE,    WM_ENABLE,      WM_SHOWWINDOW};
    CToldWnd m_main{m_log, "main"};
};

TEST_F(MessagesTest, PostedMessagesKeepTheirOrderAndPaintingComesLast) {
    std::vector<std::string> order;
    m_main.m_handle = [&](UINT message, WPARAM, LPARAM) {
        switch (message) {
        // A sent message runs at once, so 3 comes first. kFirst then posts kThird behind the
        // waiting kSecond, which gives 0, 1, 2. The window was invalidated before kSecond was
        // posted, yet painting waits until the queue is empty.
        case WM_COMMAND:
            m_main.PostMessage(kFirst);
            m_main.Invalidate();
            m_main.SendMessage(kSent);
            m_main.PostMessage(kSecond);
            return true;
        case kFirst:
            m_main.PostMessage(kThird);
            [[fallthrough]];
        case kSecond:
        case kThird:
        case kSent:
            order.push_back(std::to_string(message - kFirst));
            return true;
        case WM_PAINT:
            order.push_back("paint");
        }
        return false;
    };
    m_main.PostMessage(WM_COMMAND);
    Settle();
    EXPECT_THAT(order, ElementsAre("3", "0", "1", "2", "paint"));
}

TEST_F(MessagesTest, WhatWasPostedToAWindowGoesWithIt) {
    auto old = std::make_unique<CToldWnd>(m_log, "old");
    CreateChild(*old, m_main, 10);
    const HWND before = old->m_hWnd;
    old->PostMessage(WM_CHAR, 'x');
    old->DestroyWindow();
    CToldWnd next(m_log, "next");
    CreateChild(next, m_main, 10);
    Settle();
    // If the new window got the old handle, messages meant for the dead one would reach it.
    EXPECT_NE(before, next.m_hWnd);
    EXPECT_FALSE(PostMessage(before, WM_CHAR, 'x'));
    EXPECT_THAT(m_log.Take(), IsEmpty());
}

TEST_F(MessagesTest, WindowsLiveInThisOrder) {
    {
        CToldWnd child(m_log, "child"), inner(m_log, "inner");
        child.Create("Plain", "", WS_VISIBLE, CRect(0, 0, 50, 50), &m_main, 1);
        inner.Create("Plain", "", WS_VISIBLE, CRect(0, 0, 50, 50), &child, 1);
        // WM_DESTROY goes down from parent to child, WM_NCDESTROY comes back up from child to
        // parent, so the inner window is completely gone before the one around it.
        child.DestroyWindow();
        EXPECT_THAT(m_log.Take(),
                    ElementsAre("child WM_CREATE", "child WM_SIZE", "child WM_SHOWWINDOW", "inner WM_CREATE",
                                "inner WM_SIZE", "inner WM_SHOWWINDOW", "child WM_DESTROY", "inner WM_DESTROY",
                                "inner WM_NCDESTROY", "inner is gone", "child WM_NCDESTROY", "child is gone"));
        EXPECT_TRUE(child.Create("Plain", "", 0, CRect(0, 0, 50, 50), &m_main, 1))
            << "an object may get another window";
    }
    m_log.Take();
    CToldWnd refused(m_log, "refused");
    // An exception in WM_CREATE makes Create fail, and the window begun so far still goes through
    // its whole destruction.
    refused.m_handle = [](UINT message, WPARAM, LPARAM) -> bool {
        if (message == WM_CREATE)
            throw CNotSupportedException();
        return false;
    };
    // Puts System() back when the test ends. The replaced messageBox answers by itself, so a
    // report of the exception cannot hold up the test.
    const CValueScope system(System());
    System().messageBox = [](const CString &, const CString &, UINT) { return 0; };
    EXPECT_FALSE(refused.Create("Plain", "", 0, CRect(0, 0, 50, 50), &m_main, 1));
    EXPECT_THAT(m_log.Take(),
                ElementsAre("refused WM_CREATE", "refused WM_DESTROY", "refused WM_NCDESTROY", "refused is gone"));
}

TEST_F(MessagesTest, AWindowMayDeleteItselfWhileItIsClicked) {
    class CShortLived : public CWnd {
    public:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
            if (message == WM_LBUTTONDOWN)
                return DestroyWindow();
            return CWnd::WindowProc(message, wParam, lParam);
        }
        void PostNcDestroy() override { delete this; }
    };
    auto *window = new CShortLived;
    CreateChild(*window, m_main, 10);
    const HWND handle = window->m_hWnd;
    // The click is aimed at the main window but lands in the child under the point. Afterwards the
    // saved handle is asked, since the object has deleted itself.
    Click(m_main, 10);
    EXPECT_FALSE(IsWindow(handle));
}

TEST_F(MessagesTest, TheFocusGoesFromOneToTheNext) {
    CToldWnd a(m_log, "a"), b(m_log, "b");
    CreateChild(a, m_main, 10);
    CreateChild(b, m_main, 70);
    a.SetFocus();
    m_log.Take();
    b.SetFocus();
    CWnd::GetActiveWindow()->SetActiveWindow();
    EXPECT_THAT(m_log.Take(), ElementsAre("a WM_KILLFOCUS another", "b WM_SETFOCUS another"));
    EXPECT_EQ(CWnd::GetFocus(), &b);

    QMessageBox other; // Qt's own windows count as another program's
    other.show();
    other.activateWindow();
    Settle();
    // The active window is told first, then the focus goes. The log says "none" here, where a
    // change between two windows of this program reads "another".
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_ACTIVATE 0 none", "b WM_KILLFOCUS none"));
    m_main.SetForegroundWindow();
    EXPECT_EQ(CWnd::GetFocus(), &b) << "it returns to where it was";
}

TEST_F(MessagesTest, HooksSeeMessagesFirstAndNewestFirst) {
    class CToldHook : public CWindowHook {
    public:
        CToldHook(std::vector<std::string> &told, std::string name) : m_told(told), m_name(std::move(name)) {}
        LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
            // Noting WM_NCDESTROY as well shows below that a hook is already gone when its
            // window's last message comes.
            if (message == WM_NCDESTROY || message == kFirst)
                m_told.push_back(m_name);
            // CallNext still has to find the next hook after this one has left the chain.
            if (message == kFirst && wParam)
                Unhook();
            return CallNext(message, wParam, lParam);
        }
        std::vector<std::string> &m_told;
        const std::string m_name;
    };
    std::vector<std::string> told;
    m_main.m_handle = [&](UINT message, WPARAM, LPARAM) {
        return message == kFirst && (told.push_back("window"), true);
    };
    CToldHook first(told, "first"), second(told, "second"), third(told, "third");
    for (CToldHook *hook : {&first, &second, &third})
        hook->Hook(m_main.m_hWnd);
    // Four sends follow: through all three hooks to the window, through two without second,
    // through the same two while each unhooks itself, and at last to the window alone. That makes
    // 4 + 3 + 3 + 1 entries.
    m_main.SendMessage(kFirst);
    second.Unhook();
    m_main.SendMessage(kFirst);
    m_main.SendMessage(kFirst, TRUE); // each leaves while the message passes
    m_main.SendMessage(kFirst);
    EXPECT_THAT(told, ElementsAre("third", "second", "first", "window", "third", "first", "window", "third", "first",
                                  "window", "window"));
    told.clear();
    first.Hook(m_main.m_hWnd);
    // A hook lets go by itself when its window ends, before WM_NCDESTROY passes, so nothing is
    // noted.
    m_main.DestroyWindow();
    EXPECT_THAT(told, IsEmpty());
    EXPECT_FALSE(first.GetHookedWindow());

    CWnd closed;
    closed.CreateEx(0, "Static", "", WS_POPUP, CRect(0, 0, 50, 50), nullptr, 0);
    first.Hook(closed.m_hWnd);
    closed.SendMessage(WM_CLOSE); // it ends while a message passes the hook
    EXPECT_THAT(told, IsEmpty());
    EXPECT_FALSE(first.GetHookedWindow());
}

TEST_F(MessagesTest, AKeyIsFollowedByItsCharacter) {
    m_main.SetFocus();
    MSG next;
    std::vector<UINT> peeked;
    m_main.m_handle = [&](UINT message, WPARAM, LPARAM) {
        // The character is already waiting while its key is being handled. Peeking leaves it in
        // the queue, so it still turns up in the log.
        if (message == WM_KEYDOWN)
            peeked.push_back(PeekMessage(&next) ? next.message : 0);
        return false;
    };
    m_log.Take();
    Press(VK_ESCAPE);
    Press({VK_CONTROL, 'C'});
    Type("\xE4");
    // Ctrl+C yields character 3, as C is the third letter. The typed 0xE4 comes without a key
    // code, so its WM_KEYDOWN carries 0 and its character is 228.
    EXPECT_THAT(m_log.Take(),
                ElementsAre("main WM_KEYDOWN 27", "main WM_CHAR 27", "main WM_KEYDOWN 17", "main WM_KEYDOWN 67",
                            "main WM_CHAR 3", "main WM_KEYDOWN 0", "main WM_CHAR 228"));
    EXPECT_EQ(peeked.front(), UINT(WM_CHAR));
    m_main.m_handle = nullptr;
    // Alt turns keys and characters into their WM_SYS forms. F10 is a system key even by itself,
    // but no character follows it.
    Press({VK_MENU, 'N'});
    Press(VK_F10);
    EXPECT_THAT(m_log.Take(),
                ElementsAre("main WM_SYSKEYDOWN", "main WM_SYSKEYDOWN", "main WM_SYSCHAR", "main WM_SYSKEYDOWN"));
}

TEST_F(MessagesTest, AKeyLetGoInAnotherProgramIsNotHeld) {
    // Just the press is sent, never a release. The next key comes without Alt, and that has to
    // correct the remembered state.
    QKeyEvent press(QEvent::KeyPress, Qt::Key_Alt, Qt::AltModifier);
    QCoreApplication::sendEvent(FindNode(m_main.m_hWnd)->host->windowHandle(), &press);
    Settle();
    EXPECT_TRUE(System().isKeyDown(VK_MENU));
    Press('A');
    EXPECT_FALSE(System().isKeyDown(VK_MENU));
}

TEST_F(MessagesTest, TheMouseFindsTheWindowUnderIt) {
    CToldWnd plain(m_log, "plain"), clicks(m_log, "clicks");
    CreateChild(plain, m_main, 10);
    CreateChild(clicks, m_main, 70, "Clicks");
    DoubleClick(m_main, 10);
    DoubleClick(m_main, 70);
    EXPECT_THAT(m_log.Take(), ElementsAre("plain WM_LBUTTONDOWN", "plain WM_LBUTTONUP", "plain WM_LBUTTONDOWN",
                                          "plain WM_LBUTTONUP", "clicks WM_LBUTTONDOWN", "clicks WM_LBUTTONUP",
                                          "clicks WM_LBUTTONDBLCLK", "clicks WM_LBUTTONUP"));
    plain.EnableWindow(FALSE);
    m_log.Take();
    Click(m_main, 10);
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_LBUTTONDOWN", "main WM_LBUTTONUP"));

    plain.EnableWindow(TRUE);
    plain.SetCapture();
    m_log.Take();
    // The point lies over clicks, but the capture draws both messages to plain. Hiding the
    // capturing window ends the capture, and WM_CANCELMODE tells it so.
    Click(m_main, 70);
    EXPECT_THAT(m_log.Take(), ElementsAre("plain WM_LBUTTONDOWN", "plain WM_LBUTTONUP"));
    plain.ShowWindow(SW_HIDE);
    EXPECT_EQ(CWnd::GetCapture(), nullptr);
    EXPECT_THAT(m_log.Take(), ElementsAre("plain WM_SHOWWINDOW", "plain WM_CANCELMODE"));
}

TEST_F(MessagesTest, TheSecondPressOfADoubleClickMeansNothingToAnotherWindow) {
    CToldWnd closing(m_log, "closing");
    CreateChild(closing, m_main, 10);
    // The window closes on the first release, so main lies under the pointer when the second press
    // comes. Neither that press nor its release may be delivered to main, which did not get the
    // first one.
    closing.m_handle = [&](UINT message, WPARAM, LPARAM) { return message == WM_LBUTTONUP && closing.DestroyWindow(); };
    DoubleClick(closing, {5, 5});
    EXPECT_THAT(m_log.Take(), ElementsAre("closing WM_LBUTTONDOWN", "closing WM_LBUTTONUP", "closing WM_DESTROY",
                                          "closing WM_NCDESTROY", "closing is gone", "main WM_PAINT"));
    Click(m_main, {15, 15});
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_LBUTTONDOWN", "main WM_LBUTTONUP"));
}

TEST_F(MessagesTest, TheWheelTurnsInWholeNotchesUntilSomeoneTakesIt) {
    CToldWnd child(m_log, "child");
    CreateChild(child, m_main, 10);
    std::vector<int> turns;
    m_main.m_handle = [&](UINT message, WPARAM wParam, LPARAM) {
        if (message != WM_MOUSEWHEEL)
            return false;
        // The turn is the signed high word; without the cast, -120 would read as 65416.
        turns.push_back(std::int16_t(HIWORD(wParam)));
        return true;
    };
    // Three turns of -40 add up to one notch of -120. The 300 holds two notches, 240, and the last
    // -60 completes none. Each full turn goes to the child first, whose default handling passes it
    // on to main.
    for (int turn : {-40, -40, -40, 300, -60})
        TurnWheel(child, {5, 5}, turn);
    EXPECT_THAT(turns, ElementsAre(-120, 240));
    EXPECT_THAT(m_log.Take(),
                ElementsAre("child WM_MOUSEWHEEL", "main WM_MOUSEWHEEL", "child WM_MOUSEWHEEL", "main WM_MOUSEWHEEL"));
}

TEST_F(MessagesTest, ShiftOrATiltedWheelScrollsSideways) {
    CToldWnd child(m_log, "child");
    CreateChild(child, m_main, 10);
    const auto turn = [&](QPoint by, Qt::KeyboardModifiers held) {
        QWheelEvent event({15, 15}, {15, 35}, {}, by, Qt::NoButton, held, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(FindNode(m_main.m_hWnd)->host->windowHandle(), &event);
        Settle();
    };
    turn({-120, 0}, {});
    EXPECT_THAT(m_log.Take(), IsEmpty()) << "nothing scrolls that way";

    m_main.ShowScrollBar(SB_HORZ, TRUE);
    m_main.SetScrollInfo(SB_HORZ, {.nMax = 999, .nPage = 100, .nPos = 500});
    Settle();
    m_log.Take();
    std::vector<bool> right;
    m_main.m_handle = [&](UINT message, WPARAM wParam, LPARAM) {
        // main never moves its bar, so every request is measured against the same 500, and more
        // means right. A tilt of -120 goes right, 120 goes left, and an upright -120 with Shift
        // goes right.
        if (message == WM_HSCROLL)
            right.push_back(GetScrollPosition(wParam) > 500);
        return message == WM_HSCROLL;
    };
    turn({-120, 0}, {});
    turn({120, 0}, {});
    turn({0, -120}, Qt::ShiftModifier);
    EXPECT_THAT(right, ElementsAre(true, false, true));
    EXPECT_THAT(m_log.Take(), IsEmpty());
}

TEST_F(MessagesTest, ContextMenusComeFromUnhandledReleasesAndFromTheKeyboard) {
    CToldWnd child(m_log, "child");
    CreateChild(child, m_main, 10);
    child.SetFocus();
    m_log.Take();
    RightClick(child, {5, 5});
    Press(VK_APPS);
    Press({VK_SHIFT, VK_F10});
    const auto isMenu = [](const std::string &line) { return line == "child WM_CONTEXTMENU"; };
    // One comes from the right release that nobody handled, one from VK_APPS and one from
    // Shift+F10. Lines for the keys are in the log as well, hence the filter.
    EXPECT_EQ(std::ranges::count_if(m_log.Take(), isMenu), 3);
    child.m_handle = [](UINT message, WPARAM, LPARAM) { return message == WM_RBUTTONUP; };
    RightClick(child, {5, 5});
    EXPECT_EQ(std::ranges::count_if(m_log.Take(), isMenu), 0);
}

TEST_F(MessagesTest, TimersFollowTheClock) {
    CTestClock clock;
    m_main.SetTimer(1, 100);
    m_main.SetTimer(2, 250);
    clock.Advance(200);
    // Setting timer 2 again at 200 ms moves its end from 250 to 450, so it is silent at 300 and
    // has fired once by 460. Timer 1 fires at 100, 200 and 300.
    m_main.SetTimer(2, 250); // starts anew
    clock.Advance(100);
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_TIMER 1", "main WM_TIMER 1", "main WM_TIMER 1"));
    EXPECT_TRUE(m_main.KillTimer(1));
    clock.Advance(160);
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_TIMER 2"));
    const auto now = System().now;
    // The 250 ms of timer 2 must now count from the new 0. If it kept its old due time, a clock
    // put far back would silence it for long.
    System().now = [] { return std::int64_t(0); }; // the clock was set back
    Settle();
    System().now = [] { return std::int64_t(250); };
    Settle();
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_TIMER 2"));
    System().now = now;
}

TEST_F(MessagesTest, LoopsOfQtLetMessagesAndPaintsThrough) {
    QMessageBox box;
    // exec() blocks in Qt's own loop, so the work is given as steps that run inside it. The second
    // step closes the box, which lets exec() return.
    CSteps steps{[&] {
                     m_main.PostMessage(WM_CHAR, 'x');
                     m_main.Invalidate();
                 },
                 [&] { box.reject(); }};
    m_log.Take();
    box.exec();
    EXPECT_THAT(m_log.Take(), testing::IsSupersetOf({"main WM_CHAR 120", "main WM_PAINT"}));
}

TEST_F(MessagesTest, EnablingConcernsTheWindowAlone) {
    CToldWnd child(m_log, "child"), owned(m_log, "owned");
    CreateChild(child, m_main, 10);
    CreateTop(owned, 400, &m_main);
    m_log.Take();
    m_main.EnableWindow(FALSE);
    EXPECT_TRUE(child.IsWindowEnabled());
    EXPECT_TRUE(owned.IsWindowEnabled());
    // The child still counts as enabled itself, but a click on it reaches no one while the window
    // around it is disabled. The owned window is a top-level window of its own and goes on
    // receiving clicks.
    Click(child, {5, 5});
    EXPECT_THAT(m_log.Take(), ElementsAre("main WM_CANCELMODE", "main WM_ENABLE 0"));
    Click(owned, {5, 5});
    EXPECT_THAT(m_log.Take(), ElementsAre("owned WM_LBUTTONDOWN", "owned WM_LBUTTONUP"));
}

TEST_F(MessagesTest, MessagesAreAskedOfEveryWindowAroundTheirsFirst) {
    class CAskedWnd : public CWnd {
    public:
        BOOL PreTranslateMessage(MSG *message) override {
            if (message->message == kFirst)
                m_asked->push_back(m_name);
            return message->message == kFirst && m_consumes;
        }
        std::vector<std::string> *m_asked = nullptr;
        std::string m_name;
        bool m_consumes = false;
    } outer, inner;
    std::vector<std::string> asked;
    outer.m_asked = inner.m_asked = &asked;
    outer.m_name = "outer";
    inner.m_name = "inner";
    CreateChild(outer, m_main, 10);
    CreateChild(inner, outer, 10);
    inner.PostMessage(kFirst);
    Settle();
    // From now on inner consumes the message, so outer is not asked a second time.
    inner.m_consumes = true;
    inner.PostMessage(kFirst);
    Settle();
    EXPECT_THAT(asked, ElementsAre("inner", "outer", "inner"));
}

TEST_F(MessagesTest, AClassMayFindTheObjectThatWaitsForItsWindow) {
    static CWnd *waiting = nullptr;
    // The function gets the id of the window being created and returns the object to attach, or
    // null for none. Being static, waiting can be used by the lambda without a capture.
    RegisterWindowClass("Waiting", {.takeWaitingObject = [](UINT id) { return id == 5 ? waiting : nullptr; }});
    CToldWnd object(m_log, "object");
    waiting = &object;
    CREATESTRUCT create;
    create.hwndParent = m_main.m_hWnd;
    create.style = WS_CHILD;
    create.lpszClass = "Waiting";
    EXPECT_EQ(CreateNode(create, 5, nullptr), object.m_hWnd);
    EXPECT_TRUE(IsWindow(CreateNode(create, 6, nullptr))) << "none waits: a plain window";
}

// Idle work and the end of the program.
class CTestThread : public CWinThread {
public:
    // Wants more after 0 and 1 and is content after 2. The count is noted before m_onIdle runs, so
    // a call that throws is counted too.
    BOOL OnIdle(int count) override {
        m_counts.push_back(count);
        if (m_onIdle)
            m_onIdle();
        return count < 2;
    }
    std::vector<int> m_counts;
    std::function<void()> m_onIdle;
};

TEST_F(MessagesTest, IdleWorkCountsUpWhileSomeoneWantsMore) {
    CTestThread thread;
    // Idle work runs through 0, 1, 2 once at the start; the click brings new messages, after which
    // it begins again at 0. PostQuitMessage then ends Run with its argument.
    CSteps steps{[&] { Click(m_main, {5, 5}); }, [&] { PostQuitMessage(7); }};
    EXPECT_EQ(thread.Run(), 7);
    EXPECT_THAT(thread.m_counts, ElementsAre(0, 1, 2, 0, 1, 2));
}

TEST_F(MessagesTest, ExceptionsEndTheirHandlerOnly) {
    const CValueScope system(System());
    int reports = 0;
    System().messageBox = [&](const CString &, const CString &, UINT) { return ++reports; };
    // The archive exception of the press is reported, while the user exception of the release ends
    // its handler silently, so the click makes one report.
    m_main.m_handle = [](UINT message, WPARAM, LPARAM) -> bool {
        if (message == WM_LBUTTONDOWN)
            ThrowArchiveException(CArchiveException::generic);
        if (message == WM_LBUTTONUP)
            ThrowUserException();
        return false;
    };
    Click(m_main, {5, 5});
    EXPECT_EQ(reports, 1);

    CTestThread thread;
    // The throwing idle call is reported once and not repeated, or the count would pass 2.
    thread.m_onIdle = [] { ThrowArchiveException(CArchiveException::generic); };
    CSteps steps{[] { PostQuitMessage(7); }};
    EXPECT_EQ(thread.Run(), 7);
    EXPECT_EQ(reports, 2);
}

} // namespace
