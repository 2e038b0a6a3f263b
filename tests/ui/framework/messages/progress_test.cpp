// Long work and its window.

#include "platform/data/resources/ids.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/driver/driver.h"
#include "ui/framework/messages/progress_wnd.h"

#include <gtest/gtest.h>

namespace {

// Gives each test a visible dialog for the progress window to disable. Settle lets its first
// messages run out, so that they do not mix with those a test posts.
class ProgressTest : public testing::Test {
protected:
    ProgressTest() {
        m_owner.CreateIndirect(
            {.size = {200, 100}, .style = WS_POPUP | WS_CAPTION | WS_VISIBLE, .caption = "Herd", .controls = {}});
        Settle();
    }
    CDialog m_owner;
};

// The position is kept between 0 and 100, and SetPos returns what it kept: -5 gives 0 and 140
// gives 100.
TEST_F(ProgressTest, EveryLook) {
    struct {
        const char *name;
        UINT iconId;
        // One message has an ampersand and "%n" in it, which would come out changed if it were
        // taken for a format or for a label with a shortcut. The picture shows how it is drawn.
        const char *caption, *message;
        UINT flags;
    } const looks[] = {
        {"message", 1505, "", "Building the index...", 8},
        {"bar", 1505, "", "Loading the herd of Mr & Mrs 100%n...", 0x5C},
        {"cancel", 1505, "Export", "Exporting the animals that were found...", 0x5E},
        {"ok", 0xFFFF, "", "The database was repaired. Have a look at the list of changes, and then save it.", 0x8A},
        {"plain", 0, "", "Deleting the selected records...", CProgressWnd::kIcon | CProgressWnd::kBar},
    };
    for (const auto &look : looks) {
        CProgressWnd progress;
        // Asserted, since the rest of the round needs the window.
        ASSERT_TRUE(progress.Show(&m_owner, look.iconId, look.caption, look.message, look.flags));
        EXPECT_FALSE(m_owner.IsWindowEnabled());
        EXPECT_EQ(progress.SetPos(-5), 0);
        EXPECT_EQ(progress.SetPos(40), 40);
        progress.SetStatusText("%d of %d records", 480, 1200);
        SavePicture(progress, (std::string("progress_") + look.name).c_str());
        EXPECT_EQ(progress.SetPos(140), 100);
    }
    // Each progress window went out of scope at the end of its round, and that alone must have
    // enabled the owner again.
    EXPECT_TRUE(m_owner.IsWindowEnabled());
}

TEST_F(ProgressTest, OnlyItsButtonAndEscapeCancel) {
    constexpr UINT kCancel = CProgressWnd::kButton | CProgressWnd::kBar;
    // Control 10 is the window's button. The two helpers put the mouse on it or elsewhere on the
    // window, which decides what a released mouse button means.
    const auto onButton = [](CProgressWnd &progress) { MoveMouse(*progress.GetDlgItem(10), {5, 5}); };
    const auto beside = [](CProgressWnd &progress) { MoveMouse(progress, {5, 5}); };
    struct {
        const char *name;
        UINT flags, message;
        WPARAM key;
        // A std::function, so that a row can name a lambda or a member function such as
        // RemoveButton.
        std::function<void(CProgressWnd &)> prepare;
        bool cancels;
    } const cases[] = {
        {"Escape", kCancel, WM_CHAR, VK_ESCAPE, beside, true},
        {"another key", kCancel, WM_CHAR, 'a', beside, false},
        {"Enter", kCancel, WM_CHAR, VK_RETURN, beside, false},
        {"Enter on OK", kCancel | CProgressWnd::kOk, WM_CHAR, VK_RETURN, beside, true},
        {"Escape without a button", CProgressWnd::kBar, WM_CHAR, VK_ESCAPE, beside, false},
        {"Escape when the button has gone", kCancel, WM_CHAR, VK_ESCAPE, &CProgressWnd::RemoveButton, false},
        {"mouse on the button", kCancel, WM_LBUTTONUP, 0, onButton, true},
        {"mouse beside it", kCancel, WM_LBUTTONUP, 0, beside, false},
    };
    // Posting only queues the message. SetPos takes it from the queue, and there the window
    // decides whether it means cancel.
    for (const auto &row : cases) {
        SCOPED_TRACE(row.name);
        CProgressWnd progress;
        progress.Show(&m_owner, 0, "", "Importing...", row.flags);
        row.prepare(progress);
        m_owner.PostMessage(row.message, row.key); // whatever window it is meant for
        progress.SetPos(10);
        EXPECT_EQ(progress.IsCancelled(), row.cancels);
        // Cancelling destroys the window at once but leaves the owner disabled until the work
        // itself calls DestroyWindow.
        EXPECT_EQ(progress.m_hWnd == HWND(), row.cancels);
        EXPECT_FALSE(m_owner.IsWindowEnabled()) << "the work has not stopped yet";
        // Also called in the rows where the window has gone already; it must still enable the
        // owner and make it active.
        progress.DestroyWindow();
        EXPECT_TRUE(m_owner.IsWindowEnabled());
        EXPECT_EQ(CWnd::GetActiveWindow(), &m_owner);
    }
}

// The window takes the message that cancels it along; a pump that waited for another one would stop the work.
TEST_F(ProgressTest, CancellingNeedsNoFurtherInput) {
    bool waited = false;
    // Called when the pump finds the queue empty and waits. It notes that and posts an empty
    // message, so that a pump that does wait makes the test fail instead of hanging it.
    const CValueScope waiting(WhileWaiting(), [&] {
        waited = true;
        return m_owner.PostMessage(WM_NULL) != FALSE;
    });
    for (bool byKey : {true, false}) {
        SCOPED_TRACE(byKey ? "Escape" : "mouse");
        CProgressWnd progress;
        progress.Show(&m_owner, 0, "", "Importing...", CProgressWnd::kButton);
        CWnd &button = *progress.GetDlgItem(10);
        MoveMouse(button, {5, 5});
        // The key goes to the progress window and the mouse to the button itself, unlike in the
        // table above, where the owner gets both.
        byKey ? progress.PostMessage(WM_CHAR, VK_ESCAPE) : button.PostMessage(WM_LBUTTONUP);
        progress.SetPos(10);
        EXPECT_TRUE(progress.IsCancelled());
        EXPECT_FALSE(waited);
    }
}

// WM_QUIT arrives while the work is pumping messages. Two calls of SetPos must both leave it, or
// the main loop would never hear of it.
TEST_F(ProgressTest, TheEndOfTheProgramWaitsForTheMainLoop) {
    CProgressWnd progress;
    progress.Show(&m_owner, 0, "", "Saving...", CProgressWnd::kBar);
    PostQuitMessage(0);
    progress.SetPos(1);
    progress.SetPos(2);
    MSG message;
    // GetMessage returns FALSE for WM_QUIT alone, so this is the end of the program arriving, with
    // its exit code.
    EXPECT_FALSE(GetMessage(message));
    EXPECT_EQ(TakeExitCode(), 0);
    // The quit must arrive once and not be posted a second time.
    EXPECT_FALSE(PeekMessage());
}

TEST_F(ProgressTest, AMessageTakesItsPlaceAndItsOwner) {
    CProgressWnd progress;
    // Puts the window on the list that DestroyWndsToDestroy clears, as a message box does before
    // it opens.
    progress.m_destroyLink.Register();
    progress.Show(&m_owner, 0, "", "Importing...", CProgressWnd::kBar);
    // A window about to be destroyed cannot own the message that replaces it, so it is filtered
    // out as a parent.
    EXPECT_EQ(FilterParentWnd(&progress), nullptr);
    DestroyWndsToDestroy();
    EXPECT_TRUE(m_owner.IsWindowEnabled());
    EXPECT_EQ(progress.SetPos(20), 20) << "the work goes on without it";
    // There is no window left to show the text, and the call must cope with that.
    progress.SetMessage("%s", "Still importing...");
}

// Such as the question at the end of the session. The work is still at it.
TEST_F(ProgressTest, WhatAMessageOpensDoesNotTakeItsPlace) {
    // A window whose command clears the list from inside the progress window's own pump. Its map
    // is an ordinary member because a local class cannot have static ones.
    class CAsking : public CWnd {
    public:
        const CMessageMap &GetMessageMap() const override { return m_map; }
        void OnAsk() { DestroyWndsToDestroy(); }

    private:
        const CMessageMap m_map{&CWnd::messageMap, {on::Command<&CAsking::OnAsk>(1)}};
    } asking;
    asking.Create("Static", "", WS_CHILD, {}, &m_owner, 0);
    CProgressWnd progress;
    progress.m_destroyLink.Register();
    progress.Show(&m_owner, 0, "", "Deleting...", CProgressWnd::kBar);
    // Posted and not sent, so that OnAsk runs within the SetPos below.
    asking.PostMessage(WM_COMMAND, 1);
    progress.SetPos(10);
    EXPECT_TRUE(IsWindow(progress.m_hWnd));
    EXPECT_FALSE(m_owner.IsWindowEnabled());
    // The very same call, but made outside the pump, does take the window away.
    DestroyWndsToDestroy(); // as the work's own message does
    EXPECT_FALSE(IsWindow(progress.m_hWnd));
}

TEST_F(ProgressTest, TheDialogOnTopTakesNoInputEither) {
    const CDialogSource source{.size = {200, 100}, .style = WS_POPUP | WS_CAPTION, .caption = "Litter", .controls = {}};
    CDialog dialog;
    dialog.InitModalIndirect(&source, &m_owner);
    const CSteps steps{[&] {
        CProgressWnd progress;
        // No owner is named, yet the dialog that is running must be disabled.
        progress.Show(nullptr, 0, "", "Deleting...", CProgressWnd::kBar);
        EXPECT_FALSE(dialog.IsWindowEnabled());
        progress.DestroyWindow();
        EXPECT_TRUE(dialog.IsWindowEnabled());
        // Without this DoModal would not return.
        dialog.EndDialog(IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST_F(ProgressTest, OneThatDeletesItselfCanBeCancelled) {
    auto *progress = new CProgressWnd;
    progress->m_autoDelete = TRUE;
    progress->Show(&m_owner, 0, "", "Importing...", CProgressWnd::kButton | CProgressWnd::kBar);
    // Copied now, because the object may be gone once it has been cancelled.
    const HWND window = progress->m_hWnd;
    m_owner.PostMessage(WM_CHAR, VK_ESCAPE);
    // The cancel comes in during this call, which must still finish and return its position. Do
    // not use the pointer after it.
    EXPECT_EQ(progress->SetPos(10), 10);
    EXPECT_FALSE(IsWindow(window));
    EXPECT_TRUE(m_owner.IsWindowEnabled());
}

} // namespace
