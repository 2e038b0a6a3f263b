/*
 * Checks how a scrolling window picks its bars, answers keys and wheel, and follows a mouse drag.
 * The fixture creates a bare canvas of 300 x 200 pixels, and the tests send it input and read back
 * its style or scroll position. The subclass draws nothing and counts cancelled drags.
 */
#include "tests/driver/driver.h"
#include "tests/platform/window/controls/control_fixture.h"
#include "ui/controls/canvas/zoom_scroll_wnd.h"

namespace {

class CCanvas : public CZoomScrollWnd {
public:
    void OnDraw(CDC *) override {}
    void OnTrackCancel() override { ++m_cancelled; }
    int m_cancelled = 0;
};

class Canvas : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        m_canvas.Create("ControlTest", "", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &m_main, 100);
    }
    CCanvas m_canvas;
};

// A bar takes 17 pixels from the other direction. At 310 x 183 the horizontal bar leaves 200 - 17
// = 183 rows, just enough; at 184 the vertical bar is needed too.
TEST_F(Canvas, OneBarMayCallForTheOther) {
    const struct {
        CSize total;
        DWORD bars;
    } cases[] = {{{310, 183}, WS_HSCROLL},
                 {{310, 184}, WS_HSCROLL | WS_VSCROLL},
                 {{300, 200}, 0},
                 {{283, 201}, WS_VSCROLL},
                 {{284, 201}, WS_HSCROLL | WS_VSCROLL}};
    for (const auto &[total, bars] : cases) {
        m_canvas.SetScrollSizes(total.cx, total.cy);
        EXPECT_EQ(m_canvas.GetStyle() & (WS_HSCROLL | WS_VSCROLL), bars) << total.cx << " x " << total.cy;
    }
}

TEST_F(Canvas, KeysAndWheelStepByTenths) {
    m_canvas.SetScrollSizes(1000, 2000);
    m_canvas.SetFocus();
    Press(VK_NEXT);
    Press(VK_RIGHT);
    TurnWheel(m_canvas, {10, 10}, -120);
    EXPECT_EQ(m_canvas.GetScrollPosition(), CPoint(10, 260));
    Press(VK_END);
    Press({VK_SHIFT, VK_END});
    // The furthest position is the total less the visible part: 1000 - 283 across and 2000 - 183
    // down.
    EXPECT_EQ(m_canvas.GetScrollPosition(), CPoint(717, 1817));
    m_canvas.SetScrollSizes(100, 500);
    // Shrinking the content pulls the position back: the width now fits, so 0, and without a
    // horizontal bar 500 - 200 = 300 rows remain.
    EXPECT_EQ(m_canvas.GetScrollPosition(), CPoint(0, 300));
}

TEST_F(Canvas, FollowsTheHandInsideTheWindow) {
    m_canvas.SetScrollSizes(1000, 2000);
    // The hand counts as stopping at the window's edge, so x scrolls by 100 - 0, not 150. Moving
    // down by 30 would scroll above the top, so y stays 0.
    Drag(m_canvas, {100, 100}, {-50, 130});
    EXPECT_EQ(m_canvas.GetScrollPosition(), CPoint(100, 0));
    EXPECT_EQ(m_canvas.m_cancelled, 0);
    PressMouse(m_canvas, {50, 50});
    // The drag ends here, so the later release at another point must not scroll.
    m_canvas.SendMessage(WM_CANCELMODE);
    ReleaseMouse(m_canvas, {20, 20});
    EXPECT_EQ(m_canvas.m_cancelled, 1);
    EXPECT_EQ(m_canvas.GetScrollPosition(), CPoint(100, 0));
}

} // namespace
