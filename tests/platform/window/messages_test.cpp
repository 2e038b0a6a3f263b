/*
 * Sends a mouse click and a key press to two buttons and checks, through a log of WM_COMMAND, that
 * their parent hears of both in order.
 */
#include "tests/driver/driver.h"

#include "platform/window/button.h"
#include "platform/window/message_map.h"
#include "platform/window/system_colours.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr const char *kPlain = "MessagesTest";

class MessagesTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterWindowClass(kPlain, {.backgroundColour = COLOR_BTNFACE});
        m_main.CreateEx(0, kPlain, "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(20, 20, 340, 260), nullptr, 0);
        Settle();
    }
    CWnd m_main;
};

TEST_F(MessagesTest, ButtonsAreClickedByMouseAndKeyboard) {
    CMessageLog log{WM_COMMAND};
    log.Watch(m_main, "main");
    CButton one, two;
    one.Create("One", WS_VISIBLE | WS_TABSTOP, CRect(10, 10, 90, 34), &m_main, 11);
    two.Create("Two", WS_VISIBLE | WS_TABSTOP, CRect(10, 40, 90, 64), &m_main, 12);
    Click(m_main, 11);
    EXPECT_EQ(CWnd::GetFocus(), &one);
    // Space presses the button that has the focus. The click left the focus on button 11, which
    // would report twice if it did not move here.
    two.SetFocus();
    Type(" ");
    EXPECT_THAT(log.Take(), ElementsAre("main WM_COMMAND 11 0", "main WM_COMMAND 12 0"));
    SavePicture(m_main, "two_buttons");
}

} // namespace
