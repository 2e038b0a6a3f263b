/*
 * Checks where top-level windows and controls end up: the restored place behind a maximised
 * window, size limits, centring over an owner and the order of siblings. Each test makes its
 * windows through one helper, which waits until they have settled, then moves or reorders them and
 * reads back rectangles or neighbours.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class CLimitedWnd : public CWnd {
public:
    // Bounds the size of the whole window, from 200 by 100 up to 500 by 400.
    void OnGetMinMaxInfo(MINMAXINFO *limits) {
        limits->ptMinTrackSize = {200, 100};
        limits->ptMaxTrackSize = {500, 400};
    }
    static inline const CMessageMap messageMap{&CWnd::messageMap, {on::GetMinMaxInfo<&CLimitedWnd::OnGetMinMaxInfo>()}};
    const CMessageMap &GetMessageMap() const override { return messageMap; }
};

class PlacesTest : public testing::Test {
protected:
    void SetUp() override { RegisterWindowClass("Plain", {.backgroundColour = COLOR_BTNFACE}); }
    // Returns nothing because ASSERT_TRUE leaves the function with a plain return.
    static void Create(CWnd &window, DWORD style, const CRect &rect, CWnd *owner = nullptr) {
        ASSERT_TRUE(window.CreateEx(0, "Plain", "", style | WS_VISIBLE, rect, owner, 0));
        Settle();
    }
};

TEST_F(PlacesTest, TheRestoredPlaceIsKnownWhileMaximised) {
    CWnd window;
    const CRect place(30, 40, 330, 240);
    Create(window, WS_OVERLAPPEDWINDOW, place);
    window.ShowWindow(SW_SHOWMAXIMIZED);
    Settle();
    EXPECT_TRUE(window.IsZoomed());
    // The restored window is 300 wide, so more than 400 shows that it grew, whatever the size of
    // the screen.
    EXPECT_GT(window.GetWindowRect().Width(), 400);
    const WINDOWPLACEMENT placement = window.GetWindowPlacement();
    EXPECT_EQ(placement.showCmd, int(SW_SHOWMAXIMIZED));
    EXPECT_EQ(placement.rcNormalPosition, place);
    window.ShowWindow(SW_RESTORE);
    Settle();
    EXPECT_EQ(window.GetWindowRect(), place);

    CWnd other;
    Create(other, WS_OVERLAPPEDWINDOW, CRect(0, 0, 100, 100));
    // One call has to carry over both the maximised state and the place to go back to, which this
    // window never had.
    other.SetWindowPlacement(placement);
    Settle();
    EXPECT_TRUE(other.IsZoomed());
    EXPECT_EQ(other.GetWindowPlacement().rcNormalPosition, place);
}

TEST_F(PlacesTest, AResizableWindowKeepsItsLimits) {
    CLimitedWnd window;
    Create(window, WS_OVERLAPPEDWINDOW, CRect(0, 0, 50, 50));
    EXPECT_EQ(window.GetWindowRect().Size(), CSize(200, 100));
    window.MoveWindow(0, 0, 900, 300);
    // Each direction is limited by itself: 900 is cut to 500, while 300 lies within 100 to 400 and
    // stays.
    EXPECT_EQ(window.GetWindowRect().Size(), CSize(500, 300));
}

TEST_F(PlacesTest, WindowsAreCentredOverTheirOwnersInsideTheWorkArea) {
    const CValueScope system(System());
    System().workArea = [] { return CRect(0, 20, 800, 600); };
    CWnd owner, window;
    Create(owner, WS_OVERLAPPEDWINDOW, CRect(100, 100, 500, 400));
    Create(window, WS_POPUP | WS_BORDER, CRect(0, 0, 100, 60), &owner);
    window.CenterWindow();
    // The owner's centre is (300, 250), and half of 100 by 60 to each side gives 250 to 350 and
    // 220 to 280.
    EXPECT_EQ(window.GetWindowRect(), CRect(250, 220, 350, 280));
    owner.MoveWindow(750, 0, 200, 60);
    window.CenterWindow();
    // Centred on (850, 30) it would cover 800 to 900 and 0 to 60, so it is pushed left and down
    // until it fits the work area.
    EXPECT_EQ(window.GetWindowRect(), CRect(700, 20, 800, 80));
    // The border takes one pixel on each side.
    EXPECT_EQ(window.GetClientRect(), CRect(0, 0, 98, 58));
    window.ModifyStyle(0, WS_CAPTION);
    EXPECT_EQ(window.GetClientRect(), CRect(0, 0, 100, 60)) << "the window manager frames what has a title";
}

TEST_F(PlacesTest, ControlsMayStandInTheMiddleOfTheOrder) {
    CWnd parent, first, last, late;
    Create(parent, WS_POPUP, CRect(0, 0, 300, 200));
    for (CWnd *child : {&first, &last, &late})
        child->Create("Plain", "", WS_VISIBLE, CRect(0, 0, 20, 20), &parent,
                      child == &late   ? 3
                      : child == &last ? 2
                                       : 1);
    // The window given is the one to stand behind, so the third child goes between the other two.
    late.SetWindowPos(&first, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE);
    std::vector<int> ids;
    for (const CWnd *child = parent.GetTopWindow(); child; child = child->GetNextWindow())
        ids.push_back(child->GetDlgCtrlID());
    EXPECT_THAT(ids, ElementsAre(1, 3, 2));
    EXPECT_EQ(last.GetPreviousWindow(), &late);
    late.DestroyWindow();
    EXPECT_EQ(first.GetNextWindow(), &last);
    EXPECT_EQ(parent.GetDlgItem(3), nullptr);
}

} // namespace
