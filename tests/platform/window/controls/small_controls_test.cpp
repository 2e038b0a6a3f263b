/*
 * Drives the tree, tab, scroll bar and tool tip controls with simulated clicks, keys and pointer
 * moves, and checks both their state and what they tell their parent. In most tests that parent is
 * m_main, which logs notifications as lines of control id and code, such as "1 -402"; Take()
 * returns the lines and empties the log. A test that has to answer a notification sets m_onNotify,
 * whose result goes back to the control. The tip tests advance a test clock instead of waiting.
 */
#include "tests/platform/window/controls/control_fixture.h"

#include "platform/data/system/system.h"
#include "platform/window/controls/scroll_bar.h"
#include "platform/window/controls/tab.h"
#include "platform/window/controls/tool_tip.h"
#include "platform/window/controls/tree.h"
#include "platform/window/core/window_tree.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TreeTest : public ControlTest {
protected:
    static constexpr int kRow = 16, kIndent = 19;

    void SetUp() override {
        ControlTest::SetUp();
        // Five rows high: with everything open the six items do not all fit, but Pug, on the fifth
        // row, still does.
        m_tree.Create(kShown | TVS_HASBUTTONS | TVS_LINESATROOT, CRect(10, 10, 210, 10 + 5 * kRow), &m_main, 1);
        m_dogs = m_tree.InsertItem("Dogs");
        m_cats = m_tree.InsertItem("Cats");
        m_small = m_tree.InsertItem("Small", m_dogs);
        // Dogs ends up with Large, Middle, Small: Small was there already, TVI_FIRST puts Large
        // before it, and Middle goes after Large.
        m_large = m_tree.InsertItem("Large", m_dogs, TVI_FIRST);
        m_middle = m_tree.InsertItem("Middle", m_dogs, m_large);
        m_pug = m_tree.InsertItem("Pug", m_small);
        m_main.Take();
    }
    CTreeCtrl m_tree;
    HTREEITEM m_dogs, m_cats, m_small, m_large, m_middle, m_pug;
};

TEST_F(TreeTest, KeepsItsFamilies) {
    std::string walk;
    for (HTREEITEM item = m_tree.GetChildItem(m_dogs); item; item = m_tree.GetNextSiblingItem(item))
        walk += std::string(m_tree.GetItemText(item).View()) + " ";
    EXPECT_EQ(walk, "Large Middle Small ");
    EXPECT_EQ(m_tree.GetRootItem(), m_dogs);
    EXPECT_EQ(m_tree.GetParentItem(m_pug), m_small);
    EXPECT_FALSE(m_tree.GetParentItem(m_dogs));
    m_tree.SetItemData(m_pug, 77);
    EXPECT_EQ(m_tree.GetItemData(m_pug), 77);
    // Pug goes with its parent, which leaves four of the six items. The handle kept for Pug is now
    // stale, and the tree has to notice: no text, no selection.
    EXPECT_TRUE(m_tree.DeleteItem(m_small));
    EXPECT_EQ(m_tree.GetItemText(m_pug), "");
    EXPECT_FALSE(m_tree.SelectItem(m_pug));
    EXPECT_EQ(m_tree.GetCount(), 4);
    EXPECT_TRUE(m_tree.DeleteAllItems());
    EXPECT_FALSE(m_tree.GetRootItem());
    EXPECT_NE(m_tree.InsertItem("New"), m_dogs);
}

TEST_F(TreeTest, ChildrenMayComeWhenAnItemOpens) {
    TVINSERTSTRUCT folder;
    folder.item.mask = TVIF_TEXT | TVIF_CHILDREN;
    folder.item.text = "Folder";
    folder.item.cChildren = 1;
    const HTREEITEM item = m_tree.InsertItem(folder), empty = m_tree.InsertItem(folder);
    // The child is added while the expansion is being announced, before the tree decides whether
    // there is anything to open. A nonzero answer to TVN_ITEMEXPANDING forbids the expansion, as
    // happens for Dogs.
    m_main.m_onNotify = [&](NMHDR *header) {
        const auto &notice = static_cast<NMTREEVIEW &>(*header);
        if (header->code == TVN_ITEMEXPANDING && notice.itemNew.hItem == item && notice.action == TVE_EXPAND)
            m_tree.InsertItem("File", item);
        return header->code == TVN_ITEMEXPANDING && notice.itemNew.hItem == m_dogs;
    };
    EXPECT_TRUE(m_tree.Expand(item, TVE_EXPAND));
    EXPECT_TRUE(m_tree.GetItemState(item, TVIS_EXPANDED));
    EXPECT_THAT(m_main.Take(), ElementsAre("1 -405", "1 -406"));
    EXPECT_FALSE(m_tree.Expand(empty, TVE_EXPAND));
    EXPECT_FALSE(m_tree.Expand(m_dogs, TVE_EXPAND)) << "refused";
    EXPECT_FALSE(m_tree.Expand(m_cats, TVE_EXPAND)) << "has no children";
}

TEST_F(TreeTest, ASelectionIsToldAndBroughtIntoView) {
    CRect rect;
    // Pug lies under two closed parents, so it has no rectangle until selecting it opens them
    // both.
    EXPECT_FALSE(m_tree.GetItemRect(m_pug, &rect, TRUE));
    EXPECT_TRUE(m_tree.SelectItem(m_pug));
    EXPECT_EQ(m_main.Take().back(), "1 -402");
    EXPECT_TRUE(m_tree.GetItemRect(m_pug, &rect, TRUE));
    // Dogs, Large, Middle and Small come before Pug, so y is 4 * 16 = 64. Its two levels of depth
    // and one more step for the root's buttons make x 3 * 19 = 57.
    EXPECT_EQ(rect.TopLeft(), CPoint(3 * kIndent, 4 * kRow));
    m_tree.SelectItem(m_pug);
    EXPECT_THAT(m_main.Take(), IsEmpty());
    m_tree.Expand(m_dogs, TVE_COLLAPSE);
    EXPECT_EQ(m_tree.GetSelectedItem(), m_dogs);
}

// Five rows fill the height exactly. The wide first text calls for a horizontal bar, which takes
// height away from the rows, so a vertical bar is needed to reach the last one.
TEST_F(TreeTest, ARowBehindTheLowerBarCanBeScrolledTo) {
    CTreeCtrl tree;
    tree.Create(kShown, CRect(210, 10, 310, 10 + 5 * kRow), &m_main, 2);
    for (int i = 0; i < 5; ++i)
        tree.InsertItem(i ? "Short" : "Much longer than the control is wide");
    Settle();
    EXPECT_EQ(tree.GetStyle() & (WS_HSCROLL | WS_VSCROLL), DWORD(WS_HSCROLL | WS_VSCROLL));
}

TEST_F(TreeTest, AnswersMouseAndKeys) {
    Click(m_tree, {kIndent + 5, 5});
    EXPECT_EQ(m_tree.GetSelectedItem(), m_dogs);
    Click(m_tree, {5, 5}); // its button
    EXPECT_TRUE(m_tree.GetItemState(m_dogs, TVIS_EXPANDED));
    // With Dogs open the rows are Dogs, Large, Middle, Small, Cats. The first VK_RIGHT opens Small
    // and the second steps in to Pug; the three VK_LEFT return to Small, close it and go up to
    // Dogs. The letter then finds Middle by its text.
    const struct {
        int key;
        HTREEITEM selected;
    } kRows[] = {{VK_DOWN, m_large}, {VK_END, m_cats},   {VK_UP, m_small},  {VK_RIGHT, m_small}, {VK_RIGHT, m_pug},
                 {VK_LEFT, m_small}, {VK_LEFT, m_small}, {VK_LEFT, m_dogs}, {'M', m_middle}};
    for (const auto &row : kRows) {
        Press(row.key);
        EXPECT_EQ(m_tree.GetSelectedItem(), row.selected) << row.key;
    }
    DoubleClick(m_tree, {kIndent + 5, 5});
    EXPECT_FALSE(m_tree.GetItemState(m_dogs, TVIS_EXPANDED));
    m_main.Take();
    RightClick(m_tree, {50, 5});
    EXPECT_THAT(m_main.Take(), ElementsAre("1 -5"));
}

TEST_F(ControlTest, TabsAreChosen) {
    CTabCtrl tab;
    tab.Create(kShown, CRect(10, 10, 310, 110), &m_main, 1);
    for (int i = 0; i < 3; ++i)
        tab.InsertItem(i, "Page");
    EXPECT_EQ(tab.GetCurSel(), 0);
    CRect second;
    tab.GetItemRect(1, &second);
    EXPECT_EQ(tab.HitTest(second.CenterPoint()), 1);
    EXPECT_EQ(tab.HitTest({150, 80}), -1);
    Click(tab, second.CenterPoint());
    Press(VK_RIGHT);
    EXPECT_EQ(tab.GetCurSel(), 1) << "a click leaves the focus where it is";
    tab.SetFocus();
    Press(VK_RIGHT);
    EXPECT_EQ(tab.GetCurSel(), 2);
    // One line is for the click and one for the key pressed with the focus on the tabs. SetCurSel
    // returns the index it replaces and, unlike a choice by the user, is not reported.
    EXPECT_THAT(m_main.Take(), ElementsAre("1 -551", "1 -551"));
    EXPECT_EQ(tab.SetCurSel(0), 2);
    EXPECT_THAT(m_main.Take(), IsEmpty());
    EXPECT_TRUE(tab.SetItem(1, TCITEM{TCIF_TEXT, "A much longer page"}));
    TCITEM read;
    tab.GetItem(1, read);
    EXPECT_STREQ(read.text, "A much longer page");

    const CRect whole(100, 100, 500, 500);
    CRect display = whole;
    // FALSE turns the outer rectangle into the room left for a page, TRUE does the reverse, and
    // the two must cancel out exactly.
    tab.AdjustRect(FALSE, &display);
    EXPECT_GT(display.top, whole.top + second.Height());
    tab.AdjustRect(TRUE, &display);
    EXPECT_EQ(display, whole);
}

TEST_F(ControlTest, TabsWrapIntoRowsAndTheCurrentOneComesForward) {
    CTabCtrl tab;
    tab.Create(kShown | TCS_MULTILINE, CRect(10, 10, 160, 110), &m_main, 1);
    for (int i = 0; i < 5; ++i)
        tab.InsertItem(i, "Long title");
    CRect before, after;
    tab.GetItemRect(4, &before);
    // Five titles do not fit into 150 pixels, so they wrap. Choosing a tab moves its row down next
    // to the page, hence the larger top.
    tab.SetCurSel(4);
    tab.GetItemRect(4, &after);
    EXPECT_GT(after.top, before.top);
    tab.ModifyStyle(TCS_MULTILINE, 0);
    tab.GetItemRect(0, &before);
    tab.GetItemRect(4, &after);
    EXPECT_EQ(after.top, before.top);
}

TEST_F(ControlTest, TheCurrentTabOfALongRowIsBroughtIntoView) {
    CTabCtrl tab;
    tab.Create(kShown, CRect(10, 10, 160, 110), &m_main, 1);
    for (int i = 0; i < 5; ++i)
        tab.InsertItem(i, "Long title");
    const auto isShown = [&tab](int index) {
        CRect place;
        tab.GetItemRect(index, &place);
        return tab.HitTest(place.CenterPoint()) == index && place.right <= tab.GetClientRect().right;
    };
    EXPECT_FALSE(isShown(4));
    for (int index : {4, 0, 2}) {
        tab.SetCurSel(index);
        EXPECT_TRUE(isShown(index)) << index;
    }
    // The row may still be scrolled for tab 2; once everything fits, it has to go back so that the
    // first tab shows too.
    tab.MoveWindow(10, 10, 380, 100);
    EXPECT_TRUE(isShown(0) && isShown(4)) << "there is room for all now";
}

TEST_F(ControlTest, AScrollBarReportsAndWaits) {
    class CScrolledWnd : public CWnd {
    public:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
            if (message == WM_HSCROLL)
                codes.push_back(int(GetScrollCode(wParam))), position = GetScrollPosition(wParam);
            return CWnd::WindowProc(message, wParam, lParam);
        }
        std::vector<int> codes;
        int position = 0;
    } parent;
    parent.Create("ControlTest", "", WS_VISIBLE, CRect(0, 0, 300, 100), &m_main, 9);
    CScrollBar bar;
    bar.Create(kShown | SBS_HORZ, CRect(10, 10, 210, 27), &parent, 1);
    SCROLLINFO info;
    // Too large for 16 bits, so the range must not be cut down on its way. With a page of 1 the
    // limit is 1000000 - 1 + 1.
    info.nMax = 1000000;
    info.nPage = 1;
    bar.SetScrollInfo(info);
    EXPECT_EQ(bar.GetScrollLimit(), 1000000);
    Click(bar, {195, 8});
    Press(VK_PRIOR);
    EXPECT_THAT(parent.codes, ElementsAre(SB_LINERIGHT, SB_ENDSCROLL, SB_PAGELEFT));
    parent.codes.clear();
    // The button is let go 90 pixels beyond the bar's right end, and the drag still ends in the
    // usual order. The parent never sets a position, so the bar stays at 0.
    Drag(bar, {20, 8}, {290, 8});
    EXPECT_THAT(parent.codes, ElementsAre(SB_THUMBTRACK, SB_THUMBPOSITION, SB_ENDSCROLL));
    EXPECT_EQ(bar.GetScrollPos(), 0) << "it moves when it is told to";
    bar.SetScrollPos(500);
    EXPECT_EQ(bar.GetScrollPos(), 500);
}

class TipTest : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        m_tool.Create("ControlTest", "", WS_VISIBLE, CRect(10, 10, 60, 40), &m_main, 5);
        m_tip.Create(&m_main, TTS_NOPREFIX);
    }
    // The tip learns of a visit from the messages relayed to it, so the pointer is moved and a
    // matching message is handed over as well.
    void Relay(UINT message = WM_MOUSEMOVE) {
        MoveMouse(m_tool, {20, 10});
        MSG relayed;
        relayed.hwnd = m_tool.m_hWnd;
        relayed.message = message;
        m_tip.RelayEvent(relayed);
    }
    CTestClock m_clock;
    CWnd m_tool;
    CToolTipCtrl m_tip;
};

TEST_F(TipTest, ShowsAfterAWhileAndGoesAgain) {
    m_tip.AddTool(&m_tool, "What it is");
    m_tip.SetDelayTime(TTDT_AUTOPOP, 30000);
    Relay();
    m_clock.Advance(400);
    EXPECT_FALSE(m_tip.IsWindowVisible());
    // The tip appears between 400 and 600 ms, so its 30000 ms end between 30400 and 30600. The
    // checks below are made at 29600 and at 30600.
    m_clock.Advance(200);
    EXPECT_TRUE(m_tip.IsWindowVisible());
    EXPECT_STREQ(m_tip.GetWindowText(), "What it is");
    m_clock.Advance(29000);
    EXPECT_TRUE(m_tip.IsWindowVisible());
    m_clock.Advance(1000);
    EXPECT_FALSE(m_tip.IsWindowVisible());
    Relay();
    m_clock.Advance(1000);
    EXPECT_FALSE(m_tip.IsWindowVisible()) << "once for each visit";
}

TEST_F(TipTest, ShowsTheTextThatReplacedTheFirst) {
    m_tip.AddTool(&m_tool, "Old");
    // Adding the same window again replaces its text; it does not become a second tool.
    m_tip.AddTool(&m_tool, "New");
    Relay();
    m_clock.Advance(600);
    EXPECT_STREQ(m_tip.GetWindowText(), "New");
}

TEST_F(TipTest, GoesWithAPressAndWithThePointer) {
    m_tip.AddTool(&m_tool, "Tip");
    Relay();
    m_clock.Advance(600);
    EXPECT_TRUE(m_tip.IsWindowVisible());
    Relay(WM_LBUTTONDOWN);
    EXPECT_FALSE(m_tip.IsWindowVisible());
    // Relaying a move over another window ends the visit, so the next Relay() begins a new one and
    // the tip may show again.
    MoveMouse(m_main, {200, 200});
    MSG outside;
    outside.hwnd = m_main.m_hWnd;
    outside.message = WM_MOUSEMOVE;
    m_tip.RelayEvent(outside);
    Relay();
    m_clock.Advance(600);
    EXPECT_TRUE(m_tip.IsWindowVisible());
    // Nothing is relayed this time: the tip itself has to notice within 200 ms that the pointer
    // has left.
    MoveMouse(m_main, {200, 200});
    m_clock.Advance(200);
    EXPECT_FALSE(m_tip.IsWindowVisible());
    m_tip.Activate(FALSE);
    Relay();
    m_clock.Advance(600);
    EXPECT_FALSE(m_tip.IsWindowVisible());
}

TEST_F(TipTest, EachTabHasItsOwn) {
    CTabCtrl tab;
    tab.Create(kShown | TCS_TOOLTIPS, CRect(10, 100, 310, 200), &m_main, 7);
    for (int i = 0; i < 2; ++i)
        tab.InsertItem(i, "Page");
    // The tabs have a tip of their own, and its question for a text arrives here. The answer
    // follows from where the pointer is. The cast relies on such questions being the only
    // notifications that come during this test.
    m_main.m_onNotify = [&](NMHDR *header) {
        CPoint pointer = GetCursorPos();
        tab.ScreenToClient(&pointer);
        static_cast<TOOLTIPTEXT &>(*header).text = tab.HitTest(pointer) == 1 ? "Second" : "First";
        return TRUE;
    };
    for (const char *text : {"First", "Second"}) {
        CRect place;
        tab.GetItemRect(*text == 'S', &place);
        MoveMouse(tab, place.CenterPoint());
        m_clock.Advance(600);
        // The tip is looked up by class among the top-level windows, and exactly one may be
        // visible. The fixture's m_tip has no tool here, so it stays hidden.
        std::vector<CString> shown;
        for (HWND window : GetTopLevelWindows())
            if (GetClassName(window) == "ToolTip" && CWnd::FromHandle(window)->IsWindowVisible())
                shown.push_back(CWnd::FromHandle(window)->GetWindowText());
        EXPECT_THAT(shown, ElementsAre(CString(text)));
    }
}

TEST_F(TipTest, AsksForItsTextAndWrapsIt) {
    m_tip.AddTool(&m_tool);
    m_main.m_onNotify = [&](NMHDR *header) {
        auto &notice = static_cast<TOOLTIPTEXT &>(*header);
        EXPECT_EQ(notice.tool, m_tool.m_hWnd);
        notice.text = "A text that does not fit into so narrow a tip";
        return TRUE;
    };
    m_tip.SetMaxTipWidth(100);
    Relay();
    m_clock.Advance(600);
    EXPECT_THAT(m_main.Take(), ElementsAre("5 -520"));
    // The limit of 100 applies to the text, and the window is 8 pixels wider. The height shows
    // that the text was broken into lines.
    EXPECT_EQ(m_tip.GetWindowRect().Width(), 108);
    EXPECT_GT(m_tip.GetWindowRect().Height(), 30);
}

} // namespace
