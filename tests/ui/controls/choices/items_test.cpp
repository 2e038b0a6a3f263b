// List boxes and combo boxes with pictures, and buttons that act on them.

#include "core/program/messages.h"
#include "platform/data/resources/resources.h"
#include "platform/window/drawing/tools.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// These ids must equal the numbers in the dialog source in SetUp. kUp, kDown and kDelete must stay
// consecutive, because the buttons are attached in a loop as kUp + i.
enum : int { kList = 10, kPlainList, kEditable, kDropList, kUp, kDown, kDelete };

// Dialog with one control of each sort under test. Picture items are switched on in the
// constructor, before the exchange attaches the controls; m_plainList is left without them for
// comparison.
class CItemsDlg : public CMyDialog {
public:
    CItemsDlg() { m_list.m_pictureItems = m_editable.m_pictureItems = m_dropList.m_pictureItems = TRUE; }
    void DoDataExchange(CDataExchange *exchange) override {
        CMyDialog::DoDataExchange(exchange);
        DDX_Control(exchange, kList, m_list);
        DDX_Control(exchange, kPlainList, m_plainList);
        DDX_Control(exchange, kEditable, m_editable);
        DDX_Control(exchange, kDropList, m_dropList);
        for (int i = 0; i < 3; ++i)
            DDX_Control(exchange, kUp + i, m_buttons[i]);
        // The last argument is the item to fall back on when the text is not in the list: -1 for
        // none, so typed text survives, and 0 for the first item.
        DDX_ComboText(exchange, kEditable, m_typed, -1);
        DDX_ComboText(exchange, kDropList, m_chosen, 0);
        DDX_ListText(exchange, kPlainList, m_listed, 0);
    }

    CMyListBox m_list, m_plainList;
    CMyComboBox m_editable, m_dropList;
    CFieldButton m_buttons[3];
    CString m_typed, m_chosen, m_listed;
};

// Reads the texts in their present order, so a sorted control gives its sorted order. The adapter
// lets the same loop serve list boxes and combo boxes.
std::vector<std::string> GetTexts(const CListComboAdapter &items) {
    std::vector<std::string> texts;
    for (int i = 0; i < items.GetCount(); ++i)
        texts.emplace_back(items.GetText(i).View());
    return texts;
}

// Builds the dialog from a text resource and puts the same four items into the three controls with
// pictures. m_plainList stays empty, for each test to fill as it needs.
class ItemsTest : public testing::Test {
protected:
    void SetUp() override {
        // The source has to be registered before Create(7), which looks the dialog up by that
        // number. Lists 11 and 13 are sorted; 10 and 12 keep the order of adding, which the
        // indexes in the tests rely on.
        AddResourceSource("dialogs_test.txt", "dialog 7 240 120 \"Colours\"\n"
                                              "  list 10 5 5 100 60 extended\n"
                                              "  list 11 110 5 120 60 sorted columns\n"
                                              "  combo 12 5 70 100 80 \n"
                                              "  droplist 13 110 70 120 80 sorted\n"
                                              "  button 14 5 90 50 14 ownerdraw \"Up\"\n"
                                              "  button 15 60 90 50 14 ownerdraw \"Down\"\n"
                                              "  button 16 115 90 50 14 ownerdraw \"Delete\"\n"
                                              "  default 1 180 90 50 14 \"OK\"\n");
        m_dialog.Create(7);
        const char *texts[] = {"Brindle", "Black & Tan", "Fawn", "50%s Red"};
        for (int i = 0; i < 4; ++i)
            for (const CListComboAdapter &items :
                 {m_dialog.m_list.Items(), m_dialog.m_editable.Items(), m_dialog.m_dropList.Items()})
                items.AddItemWithData(texts[i], i == 2 ? -1 : 9 + i, 100 + i);
        m_dialog.ShowWindow(SW_SHOW);
        Settle();
    }
    // The added source outlives the dialog, so it is taken out here to keep it from the next test.
    void TearDown() override { RemoveAddedResources(); }

    CItemsDlg m_dialog;
};

TEST_F(ItemsTest, Picture) {
    m_dialog.m_list.Items().Select(0);
    // The same index means different items: 0 in the sorted drop list is "50%s Red", while 1 in
    // the unsorted editable combo is "Black & Tan".
    m_dialog.m_dropList.SetCurSel(0);
    m_dialog.m_editable.SetCurSel(1);
    for (const char *line : {"Rex\tDog\t2019", "Gwen vom Birkenhof\tBitch\t2021", "Mistral\tBitch\t2022"})
        m_dialog.m_plainList.AddString(line);
    // The tabs are set after the lines are added, as the column widths come from the texts
    // present.
    m_dialog.m_plainList.Items().SetColumnTabs();
    SavePicture(m_dialog, "items");
    // Goes through the dialog's direct children, so that the second picture shows each control in
    // its disabled look.
    for (CWnd *control = m_dialog.GetTopWindow(); control; control = control->GetNextWindow())
        control->EnableWindow(FALSE);
    SavePicture(m_dialog, "items_disabled");
}

TEST_F(ItemsTest, DataAndPicturesStayWithTheirTexts) {
    const CListComboAdapter list = m_dialog.m_plainList.Items(), combo = m_dialog.m_dropList.Items();
    CStringArray texts;
    for (const char *text : {"pear", "apple", "Fig"})
        texts.Add(text);
    list.Fill(texts);
    EXPECT_THAT(GetTexts(list), ElementsAre("apple", "Fig", "pear"));
    // Fill gives each item its place in the source array as data. Sorting moves that along:
    // "apple" comes first but keeps 1, and "pear" comes last with 0.
    EXPECT_THAT((std::vector{list.GetItemData(0), list.GetItemData(1), list.GetItemData(2)}), ElementsAre(1, 2, 0));

    EXPECT_THAT(GetTexts(combo), ElementsAre("50%s Red", "Black & Tan", "Brindle", "Fawn"));
    EXPECT_EQ(combo.GetItem(combo.FindText("BRINDLE")).data, 100);
    // The search starts from item 3, "Fawn", and has to wrap round to reach "Brindle" at 2, which
    // holds data 100 and picture 9.
    EXPECT_EQ(combo.GetItem(combo.FindItemData(3, 100)).picture, 9);
    EXPECT_EQ(combo.FindItemData(-1, 99), -1);
    // Item 3 is the last of four. After the refill only 0 to 2 exist, so the selection moves to 2
    // and is not lost.
    combo.SetCurSel(3);
    combo.Fill(texts);
    EXPECT_EQ(m_dialog.m_dropList.GetCurSelText(), "pear"); // the last one, of fewer
}

TEST_F(ItemsTest, ColumnsAreAsWideAsTheirLongestText) {
    // Notes the layout messages on their way to the real list box, so the test sees the values
    // sent. The tab stops are copied at once, since the array belongs to the sender and need not
    // outlive the message.
    struct CLayoutLog : CMyListBox {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
            if (message == LB_SETTABSTOPS)
                m_tabStops.assign(reinterpret_cast<int *>(lParam), reinterpret_cast<int *>(lParam) + wParam);
            if (message == LB_SETHORIZONTALEXTENT)
                m_extent = int(wParam);
            return CMyListBox::WindowProc(message, wParam, lParam);
        }
        std::vector<int> m_tabStops;
        int m_extent = 0;
    } list;
    CFont font({.lfHeight = -14, .lfFaceName = "Liberation Sans"}); // 6 pixels a letter
    list.Create(WS_CHILD | LBS_USETABSTOPS, CRect(0, 0, 100, 50), &m_dialog, 50);
    // The font comes before SetColumnTabs, because the columns are measured with it.
    list.SetFont(&font);
    list.AddString("Bella Rex\t1"); // 60 pixels
    list.AddString("Rex\t2019");    // 31
    list.Items().SetColumnTabs();
    // Tab stops count in quarters of the average letter width. With 6-pixel letters, 44 is 44 * 6
    // / 4 = 66 pixels, one letter past the 60-pixel text, and 68 is 102 pixels. The extent below
    // is in plain pixels.
    EXPECT_THAT(list.m_tabStops, ElementsAre(44, 68));
    EXPECT_EQ(list.m_extent, 104);
}

// Each row gives the selection, the callback's answer for each selected item, and the texts and
// selection expected afterwards. There must be one result for each selected index, as the callback
// reads them in turn without a bounds check.
TEST_F(ItemsTest, ActionsGoThroughTheSelectedItems) {
    CMyListBox &list = m_dialog.m_list;
    const CListComboAdapter items = list.Items();
    struct {
        std::vector<int> selected;
        std::vector<UINT> results;
        std::vector<std::string> texts;
        std::vector<int> after;
    } const kCases[] = {
        {{0, 2}, {kReplaceItem, kReplaceItem}, {"b", "d"}, {0, 1}},
        {{2, 3}, {kReplaceItem, kReplaceItem}, {"a", "b"}, {1}},
        {{0, 2}, {kDeleteItem, kKeepItem}, {"b", "c", "d"}, {1}},
        {{1, 2}, {kMoveItemUp, kMoveItemUp}, {"b", "c", "a", "d"}, {0, 1}},
        {{0, 1}, {kMoveItemDown, kMoveItemDown}, {"c", "a", "b", "d"}, {1, 2}},
        {{0, 1}, {kDeselectItem, kMoveItemDown | kDeselectItem}, {"a", "c", "b", "d"}, {}},
        {{}, {}, {"a", "b", "c", "d"}, {}},
    };
    for (const auto &row : kCases) {
        // The rows share one list, so it is emptied of the previous row's items, and of those from
        // SetUp.
        items.ResetContent();
        for (const char *text : {"a", "b", "c", "d"})
            list.AddString(text);
        for (int index : row.selected)
            items.Select(index);
        int next = 0;
        list.m_actions.ApplyAction([&](const CListItem &item) {
            // The index is the one the item had before the action began. In the first row "c"
            // arrives as 2 although "a", above it, is to be removed.
            EXPECT_EQ(item.index, row.selected[next]);
            return row.results[next++];
        });
        EXPECT_EQ(GetTexts(items), row.texts);
        EXPECT_EQ(items.GetSelectedIndexes(), row.after) << testing::PrintToString(row.texts);
    }
}

TEST_F(ItemsTest, ButtonsFollowTheSelection) {
    CMyListBox &list = m_dialog.m_list;
    CFieldButton(&buttons)[3] = m_dialog.m_buttons;
    // kNeedsOne allows a single selected item and kNeedsSeveral more than one; together they mean
    // at least one. kNotFirst and kNotLast turn the button off while the first or last item is in
    // the selection.
    list.m_actions.AddButton(
        buttons[0], [](const CListItem &) { return kMoveItemUp; }, kNeedsOne | kNotFirst, 2);
    list.m_actions.AddButton(
        buttons[1], [](const CListItem &) { return kMoveItemDown; }, kNeedsOne | kNeedsSeveral | kNotLast, 2);
    list.m_actions.AddButton(
        buttons[2], [](const CListItem &) { return kDeleteItem; }, kNeedsOne | kNeedsSeveral);
    const auto getEnabled = [&] {
        std::string enabled;
        for (const CFieldButton &button : buttons)
            enabled += button.IsWindowEnabled() ? '1' : '0';
        return enabled;
    };
    // The digits stand for Up, Down and Delete. Nothing is selected yet, and adding the buttons is
    // enough to switch them off.
    EXPECT_EQ(getEnabled(), "000");
    list.SetFocus();
    Press(VK_HOME);
    EXPECT_EQ(getEnabled(), "011");
    Press(VK_DOWN);
    EXPECT_EQ(getEnabled(), "111");
    Press({VK_SHIFT, VK_END});
    // Items 1 to 3 are selected: Up does not take several, and Down is off because the last item
    // is among them.
    EXPECT_EQ(getEnabled(), "001");

    // Selects only "50%s Red", at 3. The selection travels with the item, so the two presses of Up
    // bring it to 2 and then to 1, and the button stays on between them.
    Press(VK_END);
    buttons[0].SetFocus();
    Press(VK_SPACE);
    Press(VK_SPACE);
    EXPECT_THAT(GetTexts(list.Items()), ElementsAre("Brindle", "50%s Red", "Black & Tan", "Fawn"));
    buttons[2].SetFocus();
    Press(VK_SPACE);
    // Deleting leaves nothing selected, so the button that was just pressed goes off while it has
    // the focus.
    EXPECT_EQ(getEnabled(), "000");
    EXPECT_EQ(CWnd::GetFocus(), &list); // not on a button that is off
    DoubleClick(list, POINT{10, 5});    // nothing is bound: the dialog would be told
    list.m_actions.m_doubleClickAction = [](const CListItem &) { return kDeleteItem; };
    // The click hits the first item, "Brindle", which the earlier double click left in place.
    DoubleClick(list, POINT{10, 5});
    EXPECT_THAT(GetTexts(list.Items()), ElementsAre("Black & Tan", "Fawn"));
}

// Each row is written to the controls and read back. Spaces at the ends and capitals do not matter
// in the comparison, and the spelling of the item found is what returns.
TEST_F(ItemsTest, TextsAreExchangedWithAnyCombo) {
    struct {
        const char *typed, *chosen;
        const char *typedAfter, *chosenAfter;
    } const kCases[] = {
        {" fawn ", " brindle", "Fawn", "Brindle"},
        {"Teal", "Teal", "Teal", "50%s Red"}, // unknown: kept where it can be typed, else the first
        {"", "Fawn", "", "Fawn"},
    };
    for (const auto &row : kCases) {
        m_dialog.m_typed = row.typed;
        m_dialog.m_chosen = row.chosen;
        m_dialog.UpdateData(FALSE);
        m_dialog.UpdateData(TRUE);
        EXPECT_EQ(m_dialog.m_typed, row.typedAfter);
        EXPECT_EQ(m_dialog.m_chosen, row.chosenAfter);
    }

    CMyComboBox &combo = m_dialog.m_editable;
    // The last row left the field empty. Opening the list then fills in the first item that begins
    // with the default text, and Escape takes it out again; typed text such as "Blue" is left
    // alone.
    combo.m_defaultText = "FA";
    combo.SetFocus();
    Press(VK_F4);
    EXPECT_EQ(combo.GetWindowText(), "Fawn");
    Press(VK_ESCAPE);
    EXPECT_EQ(combo.GetWindowText(), "");
    Type("Blue");
    Press(VK_F4);
    EXPECT_EQ(combo.GetWindowText(), "Blue");
    Press(VK_F4);
}

// From "Brindle" at 0 the letter finds "Black" at 2. The second time there is no later match, and
// the selection stays at 2 and does not go back to 0.
TEST_F(ItemsTest, LettersDoNotWrapAmongPictures) {
    CMyListBox list;
    list.m_pictureItems = TRUE;
    list.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 100, 80), &m_dialog, 50);
    for (const char *text : {"Brindle", "Fawn", "Black"})
        list.Items().AddItemWithData(text, 9, 0);
    list.SetCurSel(0);
    list.SetFocus();
    for (int times = 0; times < 2; ++times) {
        Type("b");
        EXPECT_EQ(list.GetCurSel(), 2);
    }
}

TEST_F(ItemsTest, AnOpenListFollowsItsItemsUpToItsGreatestHeight) {
    CMyComboBox combo;
    combo.m_pictureItems = TRUE;
    combo.m_dropDownItems = 5;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, CRect(0, 0, 100, 300), &m_dialog, 50);
    // Adds items while the list is open, then finds the open list as the window just below the
    // field and divides its inner height by the row height. Adding 0 only measures.
    const auto countRowsAfterAdding = [&](int count) {
        while (count-- > 0)
            combo.Items().AddItemWithData("Fawn", 9, 0);
        const CRect field = combo.GetWindowRect();
        return CWnd::FromHandle(WindowFromPoint({field.left + 5, field.bottom + 5}))->GetClientRect().Height() /
               combo.GetItemHeight(0);
    };
    combo.Items().AddItemWithData("Brindle", 9, 0);
    combo.SetFocus();
    Press(VK_F4);
    EXPECT_EQ(countRowsAfterAdding(0), 1);
    EXPECT_EQ(countRowsAfterAdding(2), 3);
    // 23 items are more than the list may show. The greatest number is 5, and fewer may fit, so a
    // range is accepted.
    EXPECT_THAT(countRowsAfterAdding(20), testing::AllOf(testing::Gt(2), testing::Le(5)));

    // Scrolls down before the items go. With three left, a top index of 15 would show empty rows,
    // so the list must shrink and return to the top as well.
    combo.SendMessage(CB_SETTOPINDEX, 15);
    while (combo.GetCount() > 3)
        combo.DeleteString(0);
    EXPECT_EQ(countRowsAfterAdding(0), 3);
    EXPECT_EQ(combo.SendMessage(CB_GETTOPINDEX), 0);
    Press(VK_F4);
}

// Filling from a map uses the keys as texts. Pictures are looked up by the same key, and
// "Brindle", which has none, gets -1.
TEST_F(ItemsTest, AnEditableComboOpensAtTheItemThatEqualsItsText) {
    CMap<CString, CString> texts;
    CMap<CString, int> pictures;
    texts["Fawn"] = texts["Brindle"] = "not shown";
    pictures["Fawn"] = 9;
    CMyComboBox &combo = m_dialog.m_editable;
    combo.Items().Fill(texts, &pictures);
    combo.SetWindowText("fawn");
    combo.SetFocus();
    Press(VK_F4);
    EXPECT_EQ(combo.GetCurSelText(), "Fawn");
    EXPECT_EQ(combo.Items().GetItemPicture(combo.GetCurSel()), 9);
    // The test does not depend on the order of the map: with two items, 1 minus the selected index
    // is the other one.
    EXPECT_EQ(combo.Items().GetItemPicture(1 - combo.GetCurSel()), -1);
    Press(VK_F4);
}

TEST_F(ItemsTest, ACommandThatIsOffDisablesAnEditableCombo) {
    EXPECT_TRUE(IsDropDownCombo(m_dialog.m_editable) && !IsDropDownListCombo(m_dialog.m_editable));
    EXPECT_TRUE(IsDropDownListCombo(m_dialog.m_dropList) && !IsDropDownCombo(m_dialog.m_dropList));
    CWnd edit;
    edit.Create("Edit", "", WS_CHILD, CRect(0, 0, 50, 20), &m_dialog, 50);
    // One object serves both controls in turn through m_pOther. A plain edit stays enabled and
    // becomes read-only, while the combo is disabled as a whole.
    CEditCmdUI ui(true);
    for (CWnd *control : std::initializer_list<CWnd *>{&edit, &m_dialog.m_editable}) {
        ui.m_pOther = control;
        ui.Enable(FALSE);
    }
    EXPECT_TRUE(edit.IsWindowEnabled() && edit.GetStyle() & ES_READONLY);
    EXPECT_FALSE(m_dialog.m_editable.IsWindowEnabled());
}

} // namespace
