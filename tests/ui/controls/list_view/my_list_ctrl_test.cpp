/*
 * Shows a CMyListCtrl with thirty rows in a dialog and works it by mouse and keys, checking
 * positions, widths, notices and drawing. Every test goes through RunTwice, which opens the same
 * dialog object twice, so that anything the control wrongly keeps from its first window can show
 * in the second run. The dialog records notices and drawn rows, and its list counts drags and
 * column changes.
 */
#include "ui/controls/list_view/my_list_ctrl.h"

#include "core/texts/numbers.h"
#include "platform/window/drawing/dc.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

namespace {

class CDogList : public CMyListCtrl {
public:
    struct CDrags : CDropHandler {
        // The candidate is cleared so that one movement counts as one drag; ++count is not zero,
        // so the result is TRUE.
        BOOL StartDrag(CWnd *) override { return ClearDragCandidate(), ++count; }
        int count = 0;
    };
    CDogList() { m_dropHandler.reset(drags); }
    void OnColumnResized() override { ++resized, CMyListCtrl::OnColumnResized(); }

    // Made before the constructor's body runs, which hands it to m_dropHandler as owner; the tests
    // use this pointer only to read count.
    CDrags *drags = new CDrags;
    int resized = 0;
};

// The list of thirty dogs takes the place of the log in its dialog.
class CDogsDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CDogsDlg(DWORD style = 0) : CMyDialog(588), m_style(style) {}

    BOOL OnInitDialog() override {
        CMyDialog::OnInitDialog();
        GetDlgItem(40114)->DestroyWindow();
        list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | m_style, CRect(8, 8, 400, 200), this, kList);
        // Each title goes in at the current column count, so the list has to start without columns
        // on the second run as well.
        for (const auto &[title, width] : {std::pair{"Name", 100}, {"Registration number", 60}, {"", 40}})
            list.InsertColumn(list.GetColumnCount(), title, width);
        for (int row = 0; row < 30; ++row)
            list.SetItemText(list.InsertItem(row, "Windermoor Bramble " + FormatIntText(row)), 1, "AB12");
        return TRUE;
    }

    CDogList list;
    std::vector<int> chosen, drawn;

private:
    static constexpr UINT kList = 100;
    void OnChosen(NMHDR *notice, LRESULT *) { chosen.push_back(static_cast<NMLISTVIEW *>(notice)->row); }
    void OnDrawItem(int, DRAWITEMSTRUCT *item) {
        drawn.push_back(item->itemID);
        // Red marks the focused row and blue the others, so one pixel tells the tests where the
        // focus is.
        item->dc->FillSolidRect(item->rcItem, item->itemState & ODS_FOCUS ? RGB(255, 0, 0) : RGB(0, 0, 255));
    }
    DWORD m_style;
};
const CMessageMap CDogsDlg::messageMap{
    &CMyDialog::messageMap,
    {on::Notify<&CDogsDlg::OnChosen>(LVN_ITEMCHANGED, kList), on::DrawItem<&CDogsDlg::OnDrawItem>()}};

void RunTwice(CDogsDlg &dialog, const std::function<void(CDogList &)> &work) {
    for (int run = 0; run < 2; ++run) {
        dialog.chosen.clear();
        // DoModal blocks until the dialog closes, so both the work and the click on Cancel that
        // ends it are prepared first.
        CSteps steps{[&] { work(dialog.list); }, [&] { Click(dialog, IDCANCEL); }};
        dialog.DoModal();
    }
}

TEST(ListView, RowsAreChosenByMouseAndKeys) {
    CDogsDlg dialog;
    RunTwice(dialog, [&](CDogList &list) {
        Click(list, list.GetItemRect(2).CenterPoint());
        for (int key : {VK_DOWN, VK_END, VK_DOWN, VK_UP})
            Press(key);
        // From row 2, Down gives 3 and End 29; the second Down cannot go further and sends no
        // notice, and Up gives 28.
        EXPECT_EQ(dialog.chosen, (std::vector{2, 3, 29, 28}));
        EXPECT_LE(list.GetItemRect(29).bottom, list.GetClientRect().bottom);
        SavePicture(dialog, "list_view");

        const int top = list.GetTopIndex();
        TurnWheel(list, {50, 50}, 120);
        EXPECT_EQ(list.GetTopIndex(), top - GetWheelScrollLines());
        list.DeleteItem(0);
        // The focus stays with its dog, which has moved from row 28 to 27.
        EXPECT_EQ(list.GetItemText(list.GetFocusedItem(), 0), "Windermoor Bramble 28");

        const int drags = list.drags->count;
        Drag(list, {50, 50}, {90, 80});
        EXPECT_EQ(list.drags->count, drags + 1);
    });
}

TEST(ListView, DividersAreDraggedAndDoubleClicked) {
    CDogsDlg dialog;
    RunTwice(dialog, [&](CDogList &list) {
        CHeaderCtrl &header = list.GetHeader();
        const auto divider = [&](int column) { return CPoint(header.GetItemLeft(column + 1), 5); };
        const auto widthOf = [](const char *text) { return CDC().GetTextExtent(text).cx + 12; };
        list.resized = 0;
        // Column 0 starts at 0, so letting go of its right divider at 30 makes it 30 wide.
        Drag(header, divider(0), {30, 5});
        EXPECT_EQ(list.GetColumnWidth(0), 30);
        EXPECT_EQ(list.resized, 1);

        DoubleClick(header, divider(2));
        EXPECT_EQ(list.GetColumnWidth(2), 10);
        EXPECT_EQ(list.GetColumnWidth(1), 60);
        list.AutoSizeColumns(-1, 20);
        EXPECT_EQ(list.GetColumnWidth(0), widthOf("Windermoor Bramble 20"));
        EXPECT_EQ(list.GetColumnWidth(1), widthOf("Registration number"));
        EXPECT_EQ(list.GetColumnWidth(3), -1);

        list.SetColumnWidth(0, 500); // the header scrolls with the rows
        Click(list, list.GetItemRect(0).TopLeft());
        Press(VK_RIGHT);
        EXPECT_LT(list.GetItemRect(0).left, 0);
        EXPECT_EQ(GetWindowRectInParent(&header).left, list.GetItemRect(0).left);
    });
}

TEST(ListView, OwnerDrawnRowsAndTheHeaderFollowTheFont) {
    CDogsDlg dialog(LVS_OWNERDRAWFIXED);
    RunTwice(dialog, [&](CDogList &list) {
        const int small = GetTextHeightOfFont(GetDefaultGuiFont()), large = GetTextHeightOfFont(LargeBoldFont());
        // The rows begin below a header of small + 2 pixels. With a text height of 13 the first
        // row runs from 15 to 28, and 200 is the sum of the columns, 100 + 60 + 40.
        EXPECT_EQ(list.GetItemRect(0), CRect(0, small + 2, 200, 2 * small + 2));
        list.m_rowHeightFromFont = TRUE;
        list.SetFont(&LargeBoldFont());
        EXPECT_EQ(list.GetItemRect(0), CRect(0, large + 2, 200, 2 * large + 2));
        list.m_rowHeightFromFont = FALSE;
        list.SetFont(&GetDefaultGuiFont());
        // With the flag off the new font no longer changes the rows, which keep the height of the
        // large one.
        EXPECT_EQ(list.GetItemRect(0).Height(), large);

        const CPoint second = list.GetItemRect(1).CenterPoint();
        Click(list, second);
        EXPECT_EQ(GetPixel(list, second), RGB(255, 0, 0));
        Type("\t");
        EXPECT_EQ(GetPixel(list, second), RGB(0, 0, 255));

        dialog.drawn.clear();
        // The calls nest: drawing starts again only with the second EndUpdate, and row 0 is then
        // drawn once.
        list.BeginUpdate();
        list.BeginUpdate();
        list.InsertItem(0, "Rex");
        list.EndUpdate();
        Settle();
        EXPECT_TRUE(dialog.drawn.empty());
        list.EndUpdate();
        Settle();
        EXPECT_EQ(std::ranges::count(dialog.drawn, 0), 1);
    });
}

} // namespace
