/*
 * Checks that window painting, scrolling, scroll bars and stacking leave the right pixels on the
 * screen. A main window holds a child that draws coloured rows and records the paint rectangles,
 * sizes and scroll messages it gets. The tests change something and then either read those records
 * or compare the screen with a full repaint. The records are emptied after the windows are made,
 * so that a test sees just what it caused itself.
 */
#include "tests/driver/driver.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr COLORREF kRed = RGB(255, 0, 0), kBlue = RGB(0, 0, 255);

// Rows of 20 pixels, each of another colour, that can be scrolled.
class CRowsWnd : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Notes the rectangle to be painted and then draws far more than that, leaving it to the
    // clipping of the paint DC to hold the rest back. With m_fill set, one colour replaces the
    // rows.
    void OnPaint() {
        CPaintDC dc(this);
        m_painted.push_back(dc.m_paintRect);
        if (m_fill) {
            dc.FillSolidRect(GetClientRect(), *m_fill);
            return;
        }
        // Row r gets RGB(5r, 255 - 5r, 100), up to RGB(245, 10, 100) for row 49, so a row that
        // lands at a wrong height shows. With m_origin at (0, 30), row 2 is drawn from 10 to 30.
        for (int row = 0; row < 50; ++row)
            dc.FillSolidRect(CRect(0, row * 20, 1000, row * 20 + 20) - m_origin, RGB(row * 5, 255 - row * 5, 100));
        // The rows look alike along their whole width, so this upright stripe is what gives away a
        // wrong horizontal shift.
        dc.FillSolidRect(CRect(30, 0, 33, 1000) - m_origin, kBlue);
    }
    void OnSize(UINT, int cx, int cy) { m_sizes.push_back({cx, cy}); }
    void OnVScroll(UINT code, int position, CWnd *) { m_scrolls.push_back({int(code), position}); }
    // The origin changes first, so that whatever is painted because of the scrolling is already
    // drawn at its new place. Scrolling by (0, -30) moves the origin down by 30.
    void Scroll(int dx, int dy, const RECT *rect = nullptr) {
        m_origin = m_origin - CPoint(dx, dy);
        ScrollWindow(dx, dy, rect);
    }

    std::vector<CRect> m_painted;
    std::vector<CSize> m_sizes;
    std::vector<std::pair<int, int>> m_scrolls;
    std::optional<COLORREF> m_fill;
    CPoint m_origin;
};

const CMessageMap CRowsWnd::messageMap{&CWnd::messageMap,
                                       {
                                           on::Paint<&CRowsWnd::OnPaint>(),
                                           on::Size<&CRowsWnd::OnSize>(),
                                           on::VScroll<&CRowsWnd::OnVScroll>(),
                                       }};

class PaintingTest : public testing::Test {
protected:
    void SetUp() override {
        RegisterWindowClass("Plain", {.backgroundColour = COLOR_BTNFACE});
        RegisterWindowClass("Rows", {});
        m_main.CreateEx(0, "Plain", "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(20, 20, 420, 320), nullptr, 0);
        m_rows.Create("Rows", "", WS_VISIBLE, CRect(10, 10, 210, 110), &m_main, 1);
        Settle();
        m_rows.m_painted.clear();
        m_rows.m_sizes.clear();
    }
    // What is on the screen is what a full repaint gives.
    void ExpectWhole(const char *after) {
        // The pixels must be taken before the repaint, which would wipe out the very traces looked
        // for.
        const auto now = GetPixels(m_main);
        m_main.RedrawWindow(nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
        EXPECT_EQ(now, GetPixels(m_main)) << "after " << after;
    }

    CWnd m_main;
    CRowsWnd m_rows;
};

TEST_F(PaintingTest, WhatMovesAndGrowsTakesItsChildrenAlong) {
    CWnd pane;
    CRowsWnd inner;
    pane.Create("Plain", "", WS_VISIBLE | WS_CLIPCHILDREN, CRect(0, 150, 60, 200), &m_main, 2);
    inner.Create("Rows", "", WS_VISIBLE, CRect(0, 0, 50, 40), &pane, 1);
    Settle();
    inner.m_painted.clear();
    pane.MoveWindow(200, 150, 80, 50);
    Settle();
    // One entry means one paint: the inner window is drawn once, and whole, although its parent
    // both moved and grew.
    EXPECT_THAT(inner.m_painted, ElementsAre(CRect(0, 0, 50, 40)));

    pane.MoveWindow(200, 150, 80, 10); // which cuts the inner one off
    Settle();
    pane.MoveWindow(200, 150, 80, 50);
    ExpectWhole("growing again");
}

TEST_F(PaintingTest, OnlyWhatIsInvalidIsPainted) {
    m_rows.m_fill = kRed;
    for (int row : {1, 3}) {
        const CRect rect(0, row * 20, 200, row * 20 + 20);
        m_rows.InvalidateRect(&rect);
    }
    Settle();
    // Both rows come in one paint, whose rectangle is the box around them: 20 to 40 and 60 to 80
    // give 20 to 80. Row 2 lies in that box but was never invalid, so it must not turn red.
    EXPECT_THAT(m_rows.m_painted, ElementsAre(CRect(0, 20, 200, 80)));
    std::vector<bool> isRed;
    for (int row = 0; row < 5; ++row)
        isRed.push_back(GetPixel(m_rows, {100, row * 20 + 10}) == kRed);
    EXPECT_THAT(isRed, ElementsAre(false, true, false, true, false));
}

TEST_F(PaintingTest, ScrollingLeavesThePixelsOfAFullRepaint) {
    CWnd inside, above;
    inside.Create("Plain", "", WS_VISIBLE, CRect(80, 30, 120, 70), &m_rows, 2);
    above.Create("Plain", "", WS_VISIBLE, CRect(180, 60, 300, 200), &m_main, 3);
    m_rows.ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    // A null window to insert after means the top of the order. Without this the later window
    // would lie behind the rows and cover nothing.
    above.SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE);
    Settle();
    m_rows.Scroll(0, -30);
    ExpectWhole("scrolling down");
    const CRect part(50, 0, 120, 60);
    // This part is still waiting to be painted when the pixels are shifted, so both it and the
    // strips uncovered at two edges have to come out right.
    m_rows.InvalidateRect(&part);
    m_rows.Scroll(-15, 25);
    ExpectWhole("scrolling both ways while a part is invalid");
    // The window is 100 high, so no old pixel can be reused here.
    m_rows.Scroll(0, -500);
    ExpectWhole("scrolling further than the window is high");
    m_rows.Scroll(0, 500);
    Settle();
    m_rows.m_painted.clear();
    m_rows.Scroll(0, -20);
    Settle();
    EXPECT_LE(m_rows.m_painted.front().Height(), 100);
    SavePicture(m_main, "scrolled");
}

TEST_F(PaintingTest, ScrollingARectangleLeavesItsChildrenInPlace) {
    CWnd inside;
    inside.Create("Plain", "", WS_VISIBLE, CRect(80, 30, 120, 70), &m_rows, 2);
    m_rows.ModifyStyle(0, WS_CLIPCHILDREN);
    Settle();
    const CRect all = m_rows.GetClientRect();
    // The rectangle covers the whole client area, yet it matters that one is given: without it the
    // child windows would be moved along with the pixels.
    m_rows.Scroll(0, -20, &all);
    ExpectWhole("scrolling a rectangle");
    EXPECT_EQ(inside.GetWindowRect().top - m_rows.GetWindowRect().top, 30);
}

TEST_F(PaintingTest, ScrollBarsShrinkTheClientAreaAtOnce) {
    m_rows.ShowScrollBar(SB_VERT);
    // A bar takes 17 pixels, 200 - 17 = 183. There is no Settle before this, so the size has to be
    // reported within the call.
    EXPECT_THAT(m_rows.m_sizes, ElementsAre(CSize(183, 100)));
    m_rows.ShowScrollBar(SB_BOTH);
    EXPECT_EQ(m_rows.GetClientRect(), CRect(0, 0, 183, 83));
    SavePicture(m_main, "scroll_bars");
    m_rows.ShowScrollBar(SB_BOTH, FALSE);
    EXPECT_EQ(m_rows.GetClientRect(), CRect(0, 0, 200, 100));
    ExpectWhole("hiding the bars");
}

TEST_F(PaintingTest, ScrollBarsReportWhatTheMouseDoes) {
    m_rows.ShowScrollBar(SB_VERT);
    SCROLLINFO info;
    info.nMax = 999;
    info.nPage = 200;
    m_rows.SetScrollInfo(SB_VERT, info);
    // The last position is the one at which the page reaches the end: 999 - 200 + 1 = 800.
    EXPECT_EQ(m_rows.GetScrollLimit(SB_VERT), 800);
    // The bar begins at x = 183. At y = 95 the click meets the arrow in the lowest 17 pixels, at y
    // = 75 the shaft above it. OnVScroll never moves the thumb, so the position stays 0.
    Click(m_rows, {190, 95});
    Click(m_rows, {190, 75});
    EXPECT_THAT(m_rows.m_scrolls, ElementsAre(std::pair(SB_LINEDOWN, 0), std::pair(SB_ENDSCROLL, 0),
                                              std::pair(SB_PAGEDOWN, 0), std::pair(SB_ENDSCROLL, 0)));
    m_rows.m_scrolls.clear();
    // A position this large doesn't fit into 16 bits and must still arrive whole. The drag ends
    // far below the bar, which has to stop at the limit.
    info.nMax = 1'000'000;
    info.nPage = 0;
    m_rows.SetScrollInfo(SB_VERT, info);
    Drag(m_rows, {190, 22}, {190, 300});
    ASSERT_FALSE(m_rows.m_scrolls.empty());
    EXPECT_THAT(m_rows.m_scrolls, ElementsAre(std::pair(SB_THUMBTRACK, 1'000'000),
                                              std::pair(SB_THUMBPOSITION, 1'000'000), std::pair(SB_ENDSCROLL, 0)));

    m_rows.m_scrolls.clear();
    CTestClock clock;
    PressMouse(m_rows, {190, 95});
    clock.Advance(520);
    ReleaseMouse(m_rows, {190, 95});
    EXPECT_EQ(std::ranges::count(m_rows.m_scrolls, std::pair(int(SB_LINEDOWN), 0)), 4) << "held, it repeats";
}

TEST_F(PaintingTest, AParentDrawsOverItsChildrenUnlessItClipsThem) {
    // Inverting twice restores the pixels, so each check can be undone by another call. The DC is
    // gone when the lambda returns, before a pixel is read.
    const auto invert = [&] {
        CClientDC dc(&m_main);
        dc.InvertRect(CRect(0, 0, 300, 200));
    };
    const COLORREF before = GetPixel(m_rows, {100, 50});
    invert();
    EXPECT_NE(GetPixel(m_rows, {100, 50}), before);
    invert();
    m_main.ModifyStyle(0, WS_CLIPCHILDREN);
    invert();
    EXPECT_EQ(GetPixel(m_rows, {100, 50}), before);
    invert();
}

TEST_F(PaintingTest, WhatIsMovedHiddenOrReorderedLeavesNoTrace) {
    CRowsWnd other;
    other.Create("Rows", "", WS_VISIBLE | WS_CLIPSIBLINGS | WS_BORDER, CRect(150, 60, 300, 200), &m_main, 2);
    m_rows.ModifyStyle(0, WS_CLIPSIBLINGS);
    other.m_fill = kRed;
    // Setting m_fill alone paints nothing. The point read afterwards lies in both windows, and red
    // there would mean that the later one is in front.
    other.Invalidate();
    Settle();
    EXPECT_NE(GetPixel(m_main, {180, 90}), kRed) << "made later, it lies behind";
    other.BringWindowToTop();
    EXPECT_EQ(GetPixel(m_main, {180, 90}), kRed);
    ExpectWhole("reordering");
    other.MoveWindow(200, 100, 120, 90);
    ExpectWhole("moving");
    other.MoveWindow(200, 100, 180, 150);
    ExpectWhole("growing");
    m_main.MoveWindow(20, 20, 500, 400);
    ExpectWhole("growing the window around it");
    other.ModifyStyleEx(0, WS_EX_CLIENTEDGE);
    ExpectWhole("another border");
    other.ShowWindow(SW_HIDE);
    ExpectWhole("hiding");
    m_rows.SetRedraw(FALSE);
    m_rows.m_fill = kBlue;
    m_rows.Invalidate();
    EXPECT_NE(GetPixel(m_rows, {100, 50}), kBlue);
    // Nothing is invalidated after this, so switching drawing on again must itself bring out the
    // change held back.
    m_rows.SetRedraw(TRUE);
    EXPECT_EQ(GetPixel(m_rows, {100, 50}), kBlue);
}

} // namespace
