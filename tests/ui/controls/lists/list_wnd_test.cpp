/*
 * Drives row lists and column lists with simulated keys, mouse and wheel, and checks what they
 * report, scroll and paint. The fixture owns a holder window, parent to the lists it creates,
 * which turns their notices into lines of text. Take hands these lines over and empties the store,
 * so a check sees what has come since the last one. Column widths are kept outside the lists under
 * a key, which is why the fixture for column lists resets them after each test.
 */
#include "ui/controls/lists/column_list_wnd.h"

#include "core/program/messages.h"
#include "persist/settings.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "tests/driver/driver.h"
#include "ui/controls/lists/column_extents.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

using testing::ElementsAre;

namespace {

// Notes what lists tell it, as lines like "caret 3".
class CHolderWnd : public CWnd {
public:
    BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT *) override {
        const auto *header = reinterpret_cast<NMHDR *>(lParam);
        if (header->code == LWN_DRAWCELL || header->code == LWN_EDITCELL) {
            OnCell(*static_cast<const NMLISTCELL *>(header));
            return TRUE;
        }
        const auto &notice = *static_cast<const NMLISTITEM *>(header);
        // Indexed by the notice code, so the words must follow the order of the codes from 1; the
        // empty one fills place 0.
        constexpr const char *kNames[] = {"", "activate", "caret", "menu"};
        m_told.push_back(kNames[notice.code] + std::string(" ") + std::to_string(notice.index));
        return TRUE;
    }
    // m_list is null until Fill sets it, which happens after the list's first painting; a draw
    // request that comes earlier is passed over.
    void OnCell(const NMLISTCELL &notice) {
        if (notice.code == LWN_EDITCELL)
            m_told.push_back("edit " + std::to_string(notice.cell.row) + "," + std::to_string(notice.cell.column));
        else if (m_list)
            m_list->DrawCellText(notice.dc, notice.cell, GetText(notice.cell));
    }
    static CString GetText(const CListCell &cell) {
        constexpr const char *kNames[] = {"Brindle Lad of Thornfield", "Mistral", "Old Bess", "Rex",
                                          "Gwen vom Birkenhof"};
        constexpr const char *kDates[] = {"14/03/2019", "02/11/2021", "", "30/06/2015"};
        if (cell.column == 0)
            return kNames[cell.row % 5];
        return cell.column == 1 ? kDates[cell.row % 4] : cell.row % 3 ? "Bitch" : "Dog";
    }
    std::vector<std::string> Take() { return std::exchange(m_told, {}); }

    CColumnListWnd *m_list = nullptr;
    std::vector<std::string> m_told;
};

class CNumberListWnd : public CListWnd {
public:
    using CListWnd::ClickAt;
    void DrawItem(CDC *dc, const CRect &rect, int index, bool isCaret) override {
        const CListColours colours = GetItemColours(isCaret, index);
        dc->SetTextColor(colours.text);
        dc->SetBkColor(colours.background);
        dc->ExtTextOut(rect.left + 2, rect.top + 2, ETO_OPAQUE | ETO_CLIPPED, &rect,
                       "Row " + CString(std::to_string(index)));
        ++m_drawn;
    }
    BOOL IsItemSelectable(int index) const override { return !m_barred.contains(index); }
    // The comma first copies the refusal to the caller, then returns whether it is empty: with no
    // refusal set, the list may be used.
    BOOL CanInteract(CString &reason) const override { return reason = m_refusal, m_refusal.IsEmpty(); }

    std::set<int> m_barred;
    CString m_refusal;
    int m_drawn = 0;
};

class ListWndTest : public testing::Test {
protected:
    ListWndTest() {
        RegisterWindowClass("Holder", {.backgroundColour = COLOR_BTNFACE});
        m_holder.CreateEx(0, "Holder", "List", WS_POPUP | WS_VISIBLE, {50, 50, 450, 250}, nullptr, 0);
    }
    // Gives the list the focus, since Press names no window, and settles so that the first
    // painting is over before a test counts or compares.
    void Create(CListWnd &list, SIZE size = {400, 200}) {
        list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(POINT{}, size), &m_holder, 5);
        list.SetFocus();
        Settle();
    }
    CHolderWnd m_holder;
};

TEST_F(ListWndTest, ADialogTakesTheListThatWaits) {
    AddResourceSource("dialogs_test.txt", "dialog 7 200 100 \"Select Record\"\n"
                                          "  LISTWND 5 5 5 90 70 sunken\n"
                                          "  LISTWND 6 105 5 90 70 sunken\n");
    CDialog dialog;
    CNumberListWnd list;
    {
        // Registers for control 6 and is destroyed before the dialog exists, so the dialog must
        // not find it; control 6 then gets a window without a permanent object.
        CNumberListWnd gone;
        gone.RegisterInstance(6);
    }
    list.RegisterInstance(5);
    ASSERT_TRUE(dialog.Create(7));
    EXPECT_EQ(dialog.GetDlgItem(5), &list);
    EXPECT_EQ(CWnd::FromHandlePermanent(dialog.GetDlgItem(6)->m_hWnd), nullptr);
    list.SetExtents(50, 20);
    list.SetItemCount(3);
    dialog.ShowWindow(SW_SHOW);
    Settle();
    EXPECT_EQ(list.m_drawn, 3);
    EXPECT_EQ(GetPixel(*dialog.GetDlgItem(6), {50, 50}), GetSysColor(COLOR_BTNFACE));
    RemoveAddedResources();
}

// A bar takes 17 pixels here, and one bar can call for the other. At 390 wide with 100 rows, the
// vertical bar leaves 383, so 7 pixels are hidden; the horizontal bar then leaves 183 of 200,
// which is 9 full rows and a top limit of 91. At 401 wide with 10 rows, the horizontal bar hides a
// row, and the vertical one that follows brings the hidden width to 18.
TEST_F(ListWndTest, EachBarComesWithItsReason) {
    struct {
        int width, count;
        SIZE size;
        int hMax, vMax, full, visible;
    } const kCases[] = {
        {380, 100, {400, 200}, 0, 90, 10, 10}, {390, 100, {400, 200}, 7, 91, 9, 10},
        {400, 10, {400, 200}, 0, 0, 10, 10},   {401, 10, {400, 200}, 18, 1, 9, 10},
        {380, 100, {400, 15}, 0, 0, 0, 0}, // no room for a bar
        {0, 100, {400, 200}, 0, 0, 0, 0},
    };
    for (const auto &row : kCases) {
        CNumberListWnd list;
        Create(list, row.size);
        list.SetExtents(row.width, 20);
        list.SetItemCount(row.count);
        Settle();
        list.ScrollTo(1000, 1000);
        EXPECT_THAT(
            std::vector({list.GetHorizontalOffset(), list.GetTopIndex(), list.GetFullRows(), list.GetVisibleRows()}),
            ElementsAre(row.hMax, row.vMax, row.full, row.visible))
            << row.width << " wide, " << row.count << " rows";
        EXPECT_EQ(bool(list.GetStyle() & WS_HSCROLL), row.hMax > 0);
        EXPECT_EQ(bool(list.GetStyle() & WS_VSCROLL), row.vMax > 0);
    }
}

// The steps run in order on one list, each starting from the caret and top row the last one left.
// Rows are 20 high and ten fit: Page Down goes from 5 to 15 and puts the top at 6. A click at y 45
// hits the third row in sight, which with top row 1 is row 3.
TEST_F(ListWndTest, KeysMouseAndWheelMoveTheCaret) {
    CNumberListWnd list;
    Create(list);
    // Row 0 is barred, so the caret starts on 1; row 4 lies in the way of Down, and 99 turns End
    // back to 98.
    list.m_barred = {0, 4, 99};
    list.SetExtents(100, 20);
    list.SetItemCount(100);
    struct {
        std::function<void()> act;
        std::vector<std::string> told;
        int caret, top;
    } const kCases[] = {
        {[] { Press(VK_UP); }, {}, 1, 0},
        {[] { Press(VK_DOWN), Press(VK_DOWN); }, {"caret 2", "caret 3"}, 3, 0},
        {[] { Press(VK_DOWN); }, {"caret 5"}, 5, 0},
        {[] { Press(VK_NEXT); }, {"caret 15"}, 15, 6},
        {[] { Press(VK_END); }, {"caret 98"}, 98, 89},
        {[] { Press(VK_DOWN); }, {}, 98, 90}, // the last row comes into sight
        {[] { Press(VK_PRIOR); }, {"caret 88"}, 88, 88},
        {[] { Press(VK_HOME); }, {"caret 1"}, 1, 1},
        {[] { Press(VK_RETURN); }, {"activate 1"}, 1, 1},
        {[] { Press(VK_APPS); }, {"menu 1"}, 1, 1},
        {[&] {
             TurnWheel(list, {50, 50}, -120);
         },
         {"caret 2"},
         2,
         1},
        {[&] {
             TurnWheel(list, {50, 50}, 120);
         },
         {"caret 1"},
         1,
         1},
        {[&] {
             Click(list, POINT{50, 45});
         },
         {"caret 3"},
         3,
         1},
        {[&] {
             Click(list, POINT{50, 65});
         },
         {},
         3,
         1}, // row 4 is barred
        {[&] {
             DoubleClick(list, POINT{50, 105});
         },
         {"caret 6", "caret 6", "activate 6"},
         6,
         1},
        {[&] {
             RightClick(list, POINT{50, 125});
         },
         {"caret 7", "menu 7"},
         7,
         1},
    };
    int step = 0;
    for (const auto &row : kCases) {
        row.act();
        EXPECT_THAT(m_holder.Take(), testing::ElementsAreArray(row.told)) << "step " << step;
        EXPECT_EQ(list.GetCaretIndex(), row.caret) << "step " << step;
        EXPECT_EQ(list.GetTopIndex(), row.top) << "step " << step++;
    }

    CString told;
    const CValueScope messages(g_messageHost.show,
                               [&](const CAppMessage &message) { return told = message.text, int(IDOK); });
    // The percent sign must come through as plain text, not be read as a format.
    list.m_refusal = "100% busy";
    for (const auto &act : std::vector<std::function<void()>>{[] { Press(VK_DOWN); }, [] { Press(VK_END); },
                                                              [&] {
                                                                  Click(list, POINT{50, 45});
                                                              },
                                                              [&] {
                                                                  RightClick(list, {50, 45});
                                                              }}) {
        told.Empty();
        act();
        EXPECT_EQ(told, "100% busy. ");
    }
    EXPECT_TRUE(m_holder.Take().empty());
    EXPECT_EQ(list.GetCaretIndex(), 7);

    list.SetItemCount(0);
    EXPECT_EQ(list.GetCaretIndex(), -1);
}

// However many rows there are. The pixels that have moved are those of a full repaint.
TEST_F(ListWndTest, ScrollingDrawsOnlyWhatComesIntoSight) {
    // 1 << 20 rows of 20 pixels make a height of 20971520, far more than 16 bits can hold.
    for (int count : {1000, 1 << 20}) {
        CNumberListWnd list;
        Create(list, {400, 190});
        list.SetExtents(100, 20);
        list.SetItemCount(count);
        list.SetCaretIndex(count / 2);
        list.EnsureCaretVisible(TRUE);
        Settle();
        list.m_drawn = 0;
        for (int i = 0; i < 8; ++i)
            Press(VK_DOWN);
        const bool canMovePixels = std::fmod(CDC().GetPixelRatio(), 1) == 0; // else all that is in sight is drawn
        // Where pixels can be moved, the eight presses may draw 32 rows in total; otherwise the
        // limit is ten rows a press, as 190 pixels show nine full rows and part of a tenth.
        EXPECT_LE(list.m_drawn, 8 * (canMovePixels ? 4 : list.GetVisibleRows())) << count;
        const auto moved = GetPixels(list);
        list.Invalidate();
        Settle();
        EXPECT_EQ(moved, GetPixels(list));
    }
}

TEST_F(ListWndTest, RowsTurnGreyAndBack) {
    CNumberListWnd list;
    Create(list);
    list.SetExtents(100, 20);
    list.SetItemCount(3);
    Settle();
    const auto enabled = GetPixels(list);
    list.EnableWindow(FALSE);
    Settle();
    EXPECT_NE(GetPixels(list), enabled);
    list.EnableWindow(TRUE);
    // The first picture was taken with the focus in the list, so it must be back before the two
    // are compared.
    list.SetFocus();
    Settle();
    EXPECT_EQ(GetPixels(list), enabled);
}

// As popups do: whatever they tell may end them.
TEST_F(ListWndTest, AListMayEndWithAnyNotice) {
    // Deletes itself once its window is destroyed, so it must come from new, and its members must
    // not be touched after the notice that ends it: they would be read from freed memory.
    class CPopupList : public CNumberListWnd {
    public:
        void PostNcDestroy() override { delete this; }
        void OnItemActivate(UINT, int) override { DestroyWindow(); }
        void OnItemContextMenu(UINT, int, CPoint) override { DestroyWindow(); }
        void OnCaretChange() override {
            if (m_endsEarly)
                DestroyWindow();
        }
        bool m_endsEarly = false;
    };
    const std::function<void(CWnd &)> kEnds[] = {
        [](CWnd &) { Press(VK_RETURN); },
        [](CWnd &) { Press(VK_APPS); },
        [](CWnd &list) {
            RightClick(list, {50, 45});
        },
        [](CWnd &list) {
            DoubleClick(list, POINT{50, 45});
        },
        [](CWnd &) { Press(VK_DOWN); },
        [](CWnd &) { Press(VK_END); },
        [](CWnd &list) {
            TurnWheel(list, {50, 50}, -120);
        },
        [](CWnd &list) {
            RightClick(list, {50, 45});
        },
        [](CWnd &list) {
            DoubleClick(list, POINT{50, 45});
        },
    };
    for (int i = 0; i < int(std::size(kEnds)); ++i) {
        auto *list = new CPopupList;
        Create(*list);
        list->SetExtents(100, 20);
        list->SetItemCount(50);
        // Cases 0 to 3 end on activation or a menu; from 4 on, the caret change that comes first
        // ends the list. The flag is set after filling, so that filling cannot end it.
        list->m_endsEarly = i > 3;
        const HWND window = list->m_hWnd;
        kEnds[i](*list);
        EXPECT_FALSE(IsWindow(window)) << i;
    }
}

class ColumnListTest : public ListWndTest {
protected:
    void SetUp() override { Fill(m_list); }
    // A dragged width would otherwise carry over to the next test that uses the same key; 0 clears
    // it.
    void TearDown() override {
        for (const char *key : {"Name", "Born, alive", "Sex"})
            SetColumnExtent(key, 0);
    }
    void Fill(CColumnListWnd &list) {
        Create(list);
        m_holder.m_list = &list;
        list.ClearColumns();
        list.AddColumn({.title = "Name", .size = 10, .key = "Name"});
        list.AddColumn({.title = "Born", .size = 20, .key = "Born, alive"});
        list.AddColumn({.title = "Sex", .size = -80, .key = "Sex", .data = 7});
        list.RecalcColumns();
        list.SetItemCount(40);
        Settle();
    }
    static std::vector<int> GetPlaces(const CColumnListWnd &list) {
        std::vector<int> places;
        for (const CListColumn &column : list.GetColumns())
            places.insert(places.end(), {column.left, column.width});
        return places;
    }
    CColumnListWnd m_list;
};

TEST_F(ColumnListTest, DraggedWidthsAreKept) {
    // Three pixels lie between columns: 1 + 80 + 3 is 84, and 84 + 160 + 3 is 247. Sizes 10 and 20
    // keep their ratio as 80 and 160.
    EXPECT_THAT(GetPlaces(m_list), ElementsAre(1, 80, 84, 160, 247, 110)); // the spare width is shared out
    m_list.SetCaretIndex(3);
    Settle();
    SavePicture(m_holder, "column_list");

    // The divider lies from 244 to 247. Fifty pixels to the left take the middle column from 160
    // to 110 and shift the last one from 247 to 197, its width unchanged.
    PressMouse(m_list, {245, 60});
    MoveMouse(m_list, {195, 60});
    SavePicture(m_holder, "column_list_drag");
    ReleaseMouse(m_list, {195, 60});
    EXPECT_THAT(GetPlaces(m_list), ElementsAre(1, 80, 84, 110, 197, 110));
    Drag(m_list, {82, 8}, {0, 8}); // nothing would be left of it
    EXPECT_THAT(GetPlaces(m_list), ElementsAre(1, 80, 84, 110, 197, 110));
    Drag(m_list, {380, 60}, {300, 60}); // not the last one
    // One notice comes from all of the above: the press at 380 found no divider and counted as a
    // click on row 2. Setting the caret in code and dragging told nothing.
    EXPECT_THAT(m_holder.Take(), ElementsAre("caret 2"));

    PressMouse(m_list, {195, 60});
    EXPECT_EQ(CWnd::GetCapture(), &m_list);
    m_list.ClearColumns(); // the mouse must not stay with the list
    EXPECT_EQ(CWnd::GetCapture(), nullptr);
    ReleaseMouse(m_list, {195, 60});

    g_bSettingsChanged = FALSE;
    // FALSE stores the widths and TRUE reads them back, so 999 is dropped again and the new list
    // starts with 110.
    ExchangeListWindowSettings(nullptr, FALSE);
    SetColumnExtent("Born, alive", 999);
    EXPECT_TRUE(g_bSettingsChanged);
    ExchangeListWindowSettings(nullptr, TRUE);
    CColumnListWnd other;
    Fill(other);
    EXPECT_EQ(other.GetColumns()[1].width, 110);
    for (const char *damaged : {"", "7,b,1,Sex=", "13,b,1,Sex=2000000000", "15,b,1,Sex=-80"}) {
        WriteProfileString("ListWindows", "Extents", damaged);
        ExchangeListWindowSettings(nullptr, TRUE);
        EXPECT_EQ(GetColumnExtent("Sex"), 0) << damaged;
    }
}

TEST_F(ColumnListTest, ANameIsCutBetweenItsLetters) {
    const auto draw = [&](const CString &text, int width) {
        CBitmap bitmap;
        bitmap.CreateBitmap(32, 13);
        CDC dc;
        dc.SelectObject(&bitmap);
        m_list.DrawCellText(&dc, {.rect = {0, 0, width, 13}, .colours = {RGB(0, 0, 0), RGB(255, 255, 255)}}, text);
        std::vector<COLORREF> pixels;
        for (int i = 0; i < 32 * 13; ++i)
            pixels.push_back(bitmap.GetPixel(i % 32, i / 32));
        return pixels;
    };
    const CString omega = PathFromDisk("\xCE\xA9"); // the code page lacks it
    // Four omegas do not fit in 32 pixels, so two and the dots remain. The right side has room for
    // its whole text and serves as the pattern; a cut inside a letter's bytes would show as
    // different pixels.
    EXPECT_EQ(draw(omega + omega + omega + omega, 32), draw(omega + omega + "...", 200));
}

TEST_F(ColumnListTest, APressOnADividerThatDragsNothingIsAClick) {
    const std::vector<int> before = GetPlaces(m_list);
    const int divider = 245;
    Click(m_list, POINT{divider, m_list.GetItemRect(3).CenterPoint().y});
    // One pixel sideways is not yet a drag, however far the pointer goes upwards; the press counts
    // as a click on row 4.
    Drag(m_list, {divider, m_list.GetItemRect(4).CenterPoint().y}, {divider + 1, 0}); // an unsteady hand
    DoubleClick(m_list, POINT{divider, m_list.GetItemRect(2).CenterPoint().y});
    EXPECT_THAT(m_holder.Take(), ElementsAre("caret 3", "caret 4", "caret 2", "caret 2", "activate 2"));
    DoubleClick(m_list, POINT{divider, 8}); // among the headings
    EXPECT_THAT(m_holder.Take(), ElementsAre());
    EXPECT_EQ(GetPlaces(m_list), before);
}

TEST_F(ColumnListTest, ThePointerShowsWhereADividerIs) {
    const HCURSOR arrow = LoadStandardCursor(EStandardCursor::arrow), bar = LoadStandardCursor(EStandardCursor::splitH);
    for (const auto &[x, cursor] : {std::pair(50, arrow), {245, bar}, {150, arrow}}) {
        MoveMouse(m_list, {x, 60});
        // SetCursor returns the cursor it replaces, which is the one the move has left.
        EXPECT_EQ(SetCursor(cursor), cursor) << x;
    }
}

TEST_F(ColumnListTest, OneCellHasTheFocus) {
    Press(VK_RIGHT);
    Press(VK_F2);
    EXPECT_TRUE(m_holder.Take().empty());
    // Until this is set, Right and F2 tell the holder nothing; with it, Right goes from column 0
    // to 1 and F2 asks to edit that cell.
    m_list.m_cellFocus = TRUE;
    m_list.RecalcColumns();
    Press(VK_RIGHT);
    Press(VK_F2);
    EXPECT_THAT(m_holder.Take(), ElementsAre("edit 0,1"));
    Click(m_list, POINT{300, 50});
    EXPECT_THAT(m_holder.Take(), ElementsAre("caret 1"));
    SavePicture(m_holder, "column_list_cell");
    // The first click at 300 put the focus in column 2, which runs from 247 to 357; a second on
    // the focused cell asks for editing before it reports the caret.
    Click(m_list, POINT{300, 50});
    EXPECT_THAT(m_holder.Take(), ElementsAre("edit 1,2", "caret 1"));
}

TEST_F(ListWndTest, TheWheelLeavesTheCaretWhenItWouldPassAnEnd) {
    CNumberListWnd list;
    Create(list);
    list.SetExtents(50, 20);
    list.SetItemCount(5);
    list.SetCaretIndex(2);
    // From row 2 of 5, three notches would lead to -1 or 5, so the caret stays where it is instead
    // of stopping at the end; two notches down just reach 4.
    for (const int notches : {3, -3}) {
        TurnWheel(list, {50, 50}, notches * 120);
        EXPECT_EQ(list.GetCaretIndex(), 2) << notches;
    }
    TurnWheel(list, {50, 50}, -2 * 120);
    EXPECT_EQ(list.GetCaretIndex(), 4);
}

TEST_F(ListWndTest, RowsCanBePaintedFromTheBottomUp) {
    struct CNotingList : CListWnd {
        void DrawItem(CDC *, const CRect &, int index, bool) override { m_painted.push_back(index); }
        std::vector<int> m_painted;
    } list;
    list.m_paintBottomUp = TRUE;
    Create(list);
    list.SetExtents(50, 20);
    list.SetItemCount(3);
    Settle();
    EXPECT_THAT(list.m_painted, ElementsAre(2, 1, 0));
}

TEST_F(ColumnListTest, AContextMenuIsForACell) {
    struct CMenuList : CColumnListWnd {
        // Points serve as pairs here, column first and row second.
        void OnCellContextMenu(UINT, int row, int column, CPoint) override { m_cells.emplace_back(column, row); }
        std::vector<CPoint> m_cells;
    } list;
    m_list.DestroyWindow();
    Fill(list);
    const int y = list.GetItemRect(2).CenterPoint().y, born = list.GetColumns()[1].left;
    RightClick(list, {born + 10, y});
    // Two pixels left of the column's start is still the divider, which counts as part of the
    // column to its right.
    RightClick(list, {born - 2, y}); // the divider
    // By Windows convention, -1 for both coordinates means the keyboard: the row is the caret's
    // and there is no column.
    list.SendMessage(WM_CONTEXTMENU, WPARAM(list.m_hWnd), MAKELONG(-1, -1));
    EXPECT_THAT(list.m_cells, ElementsAre(CPoint(1, 2), CPoint(1, 2), CPoint(-1, 2)));
}

} // namespace
