/*
 * Tests list boxes and combo boxes: sorting, searching, selecting, scrolling, drawing by the
 * program and opening the list. ListTest and ComboTest fill a control with a few texts, drive it
 * by calls, keys or mouse and then compare indexes and notes. In the notes of a list "1 1" is a
 * changed selection and "1 2" a double click; a combo box adds "1 5" for an edited text and "1 7"
 * for an opening list. Changes made by calls are expected to leave no note. Mouse places are
 * worked out from a line height of 13.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/platform/window/controls/control_fixture.h"

#include "platform/window/controls/combo_box.h"
#include "platform/window/controls/edit.h"
#include "platform/window/controls/list_box.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ListTest : public ControlTest {
protected:
    static constexpr int kRow = 13; // the height of a line

    // The list is exactly ten rows high, so the five texts given by default leave empty space
    // below them.
    void Add(CListBox &list, DWORD style, std::initializer_list<const char *> texts = {"a0", "b1", "a2", "c3", "b4"}) {
        list.Create(style | kShown, CRect(10, 10, 110, 10 + 10 * kRow), &m_main, 1);
        for (const char *text : texts)
            list.AddString(text);
    }
    // Writes the items as text:data, so one comparison shows that the data moved along with its
    // text.
    static std::string Texts(const CListBox &list) {
        std::string all;
        for (int i = 0; i < list.GetCount(); ++i) {
            CString text;
            list.GetText(i, text);
            all += (i ? " " : "") + std::string(text.View()) + ":" + std::to_string(list.GetItemData(i));
        }
        return all;
    }
    static std::vector<int> Selected(const CListBox &list) {
        // A list with single selection answers the count with -1, which must not become the size
        // of the vector.
        std::vector<int> indexes(std::max(0, list.GetSelCount()));
        list.GetSelItems(int(indexes.size()), indexes.data());
        return indexes;
    }
};

TEST_F(ListTest, SortsWhatIsAddedAndLeavesWhatIsInserted) {
    CListBox list;
    Add(list, LBS_SORT, {});
    const auto add = [&](const char *text, int data) {
        const int index = list.AddString(text);
        list.SetItemData(index, data);
        return index;
    };
    EXPECT_EQ(add("pear", 1), 0);
    EXPECT_EQ(add("Apple", 2), 0);
    // Sorting ignores case: "fig" goes between "Apple" and "pear".
    EXPECT_EQ(add("fig", 3), 1);
    // An insertion at a given index is not sorted, so "zoo" stays in front.
    EXPECT_EQ(list.InsertString(0, "zoo"), 0);
    EXPECT_EQ(Texts(list), "zoo:0 Apple:2 fig:3 pear:1");
    EXPECT_EQ(list.SelectString(-1, "FI"), 2);
    // A search that fails leaves the selection at 2, as the next line shows.
    EXPECT_EQ(list.SelectString(-1, "kiwi"), -1);
    EXPECT_EQ(list.GetCurSel(), 2);
    EXPECT_EQ(list.InsertString(0, "new"), 0);
    EXPECT_EQ(list.GetCurSel(), 3) << "the selection stays with its item";
    // Deleting answers with the number of items left, here 4 of 5, and removing the selected item
    // leaves none selected.
    EXPECT_EQ(list.DeleteString(3), 4);
    EXPECT_EQ(list.GetCurSel(), -1);
    EXPECT_EQ(list.DeleteString(9), -1);
    EXPECT_THAT(m_main.Take(), IsEmpty());
}

TEST_F(ListTest, TheFirstStepGoesToTheFirstItemAlsoOfASortedList) {
    for (DWORD style : {0u, UINT(LBS_EXTENDEDSEL)}) {
        CListBox list;
        // "pear" is added first and pushed to index 2 by the others. The first key must still lead
        // to index 0, so the place where keys start may not follow "pear" before the user has
        // moved.
        Add(list, LBS_SORT | style, {"pear", "fig", "apple"});
        list.SetFocus();
        Press(style ? VK_UP : VK_DOWN);
        EXPECT_EQ(list.GetCurSel(), 0);
        Press(VK_DOWN);
        // Sorted in between "apple" and "fig", it moves "fig", which was just reached, from 1 to
        // 2.
        list.AddString("avocado");
        EXPECT_EQ(list.GetCurSel(), 2) << "from then on it stays with its item";
    }
}

TEST_F(ListTest, SearchesOnFromAnItemAndAround) {
    CListBox list;
    Add(list, 0, {"fig", "Apple", "apricot", "ap", "plum"});
    // The search begins after the start index and wraps round, so the start item is tried last:
    // from 3, "ap" as a beginning finds "Apple" at 1, while as a whole text it finds item 3 again.
    // -1 begins with the first item.
    const struct {
        int start;
        const char *text;
        bool whole;
        int found;
    } kRows[] = {{-1, "ap", false, 1}, {1, "AP", false, 2}, {3, "ap", false, 1},    {4, "plum", true, 4},
                 {-1, "ap", true, 3},  {3, "ap", true, 3},  {0, "kiwi", false, -1}, {0, "apricots", false, -1}};
    for (const auto &row : kRows)
        EXPECT_EQ(row.whole ? list.FindStringExact(row.start, row.text) : list.FindString(row.start, row.text),
                  row.found)
            << row.start << row.text;
}

TEST_F(ListTest, OwnerDrawnItemsAreComparedMeasuredAndFoundByTheProgram) {
    class COwnList : public CListBox {
    public:
        // The item being added has no index yet, so it must arrive as the first one with -1; the
        // sign of the result then sorts by data.
        int CompareItem(COMPAREITEMSTRUCT *items) override {
            alwaysNew &= items->itemID1 == -1;
            return int(items->itemData1) - int(items->itemData2);
        }
        // The height doubles as the result, which is true because it is not zero.
        BOOL MeasureItem(MEASUREITEMSTRUCT *item) override { return item->itemHeight = 10 + int(item->itemData); }
        BOOL DrawItem(DRAWITEMSTRUCT *item) override {
            item->dc->FillSolidRect(item->rcItem, RGB(0, 0, item->itemData));
            return TRUE;
        }
        // -2 tells the list that nothing is left to do for this letter; another number is the
        // index to select.
        int CharToItem(UINT character, UINT) override { return character == 'x' ? 2 : -2; }
        bool alwaysNew = true;
    } list;
    Add(list, LBS_SORT | LBS_OWNERDRAWVARIABLE, {});
    // Without strings of its own, the list stores the pointer as the item's data, so a plain
    // number can be passed in its place.
    const auto add = [&](int data) { return list.AddString(reinterpret_cast<const char *>(std::intptr_t(data))); };
    EXPECT_EQ(add(30), 0);
    EXPECT_EQ(add(10), 0);
    EXPECT_EQ(add(20), 1);
    EXPECT_TRUE(list.alwaysNew);
    EXPECT_EQ(list.GetItemHeight(1), 30);
    // The items with data 10, 20 and 30 are 20, 30 and 40 high, so y = 10 lies in the first and y
    // = 60 in the third, which begins at 50.
    EXPECT_EQ(GetPixel(list, {50, 10}), RGB(0, 0, 10));
    EXPECT_EQ(GetPixel(list, {50, 60}), RGB(0, 0, 30));
    list.SetFocus();
    Type("yx");
    EXPECT_EQ(list.GetCurSel(), 2);
}

TEST_F(ListTest, QuickLettersSpellABeginning) {
    const CValueScope restore(System());
    std::int64_t now = 0;
    // The clock moves only when the test moves it, so how letters are grouped does not depend on
    // the speed of the machine.
    System().now = [&] { return now; };
    CListBox list;
    Add(list, LBS_SORT, {"Elbow", "Mother", "Name", "Notes", "Owner"});
    list.SetFocus();
    // Typed without a pause, the letters form one word. Taken singly, the "m" and the "e" would
    // lead away to "Mother" and "Elbow".
    Type("name");
    EXPECT_EQ(list.GetCurSel(), 2);
    now += 2000;
    // After the pause a new word starts, searched for from the item after "Name", hence "Notes".
    Type("n");
    EXPECT_EQ(list.GetCurSel(), 3);
    now += 2000;
    // Joined to the "n" before it, this would stay on "Notes".
    Type("o");
    EXPECT_EQ(list.GetCurSel(), 4);
}

TEST_F(ListTest, TheUserSelects) {
    const auto click = [&](const CListBox &list, int row, std::initializer_list<int> held = {}) {
        Click(list, POINT{20, row * kRow + 5}, held);
    };
    {
        CListBox list;
        Add(list, 0);
        click(list, 2);
        EXPECT_EQ(list.GetCurSel(), 2);
        // Neither a click on the selected item nor one below the last item changes anything, so a
        // single note remains.
        click(list, 2);
        click(list, 8); // below the last
        EXPECT_THAT(m_main.Take(), ElementsAre("1 1"));
        Press(VK_DOWN);
        // The letter searches on from index 3, where the key has just led, and finds "b4".
        Type("b");
        EXPECT_EQ(list.GetCurSel(), 4);
        Press(VK_HOME);
        EXPECT_EQ(list.GetCurSel(), 0);
        // Passing over several rows is still reported once: the four notes are for the two keys,
        // the letter and this drag.
        Drag(list, {20, 5}, {20, 3 * kRow + 5});
        EXPECT_THAT(m_main.Take(), ElementsAre("1 1", "1 1", "1 1", "1 1"));
        EXPECT_EQ(list.GetCurSel(), 3);
        DoubleClick(list, {20, kRow + 5});
        EXPECT_THAT(m_main.Take(), ElementsAre("1 1", "1 2"));
    }
    {
        CListBox list;
        Add(list, LBS_MULTIPLESEL);
        click(list, 1);
        click(list, 3);
        EXPECT_THAT(Selected(list), ElementsAre(1, 3));
        // Moves only the focus, from 3 to 4, without a note; the space then selects that item.
        Press(VK_DOWN);
        Type(" ");
        // A second click on an item takes it out of the selection again.
        click(list, 1);
        EXPECT_THAT(Selected(list), ElementsAre(3, 4));
        EXPECT_THAT(m_main.Take(), ElementsAre("1 1", "1 1", "1 1", "1 1"));
    }
    {
        CListBox list;
        Add(list, LBS_EXTENDEDSEL);
        click(list, 1);
        // Extends from the item clicked last without Shift, so 1 to 3 are selected.
        click(list, 3, {VK_SHIFT});
        EXPECT_THAT(Selected(list), ElementsAre(1, 2, 3));
        click(list, 2, {VK_CONTROL});
        EXPECT_THAT(Selected(list), ElementsAre(1, 3));
        click(list, 0);
        Press({VK_SHIFT, VK_DOWN});
        EXPECT_THAT(Selected(list), ElementsAre(0, 1));
        // Without Shift the step drops the range and selects only the next item.
        Press(VK_DOWN);
        EXPECT_THAT(Selected(list), ElementsAre(2));
        m_main.Take();
        // Index -1 means every item.
        EXPECT_EQ(list.SetSel(-1), 0);
        EXPECT_EQ(list.GetSelCount(), 5);
        // Setting the one current item is refused in a list with multiple selection.
        EXPECT_EQ(list.SetCurSel(1), -1);
        EXPECT_THAT(m_main.Take(), IsEmpty());
    }
}

TEST_F(ListTest, ScrollsOnlyWhatDoesNotFit) {
    CListBox list;
    Add(list, WS_VSCROLL | WS_HSCROLL);
    EXPECT_EQ(list.GetClientRect().Width(), 100);
    for (int i = 0; i < 20; ++i)
        list.AddString("more");
    // 25 items no longer fit in ten rows, and the bar takes 17 of the 100 pixels.
    EXPECT_EQ(list.GetClientRect().Width(), 83);
    // The top index is held at 25 - 10 = 15, where the last item is at the bottom.
    EXPECT_EQ(list.SetTopIndex(99), 15);
    // Item 2 is above the visible rows, so selecting it scrolls it to the top.
    list.SetCurSel(2);
    EXPECT_EQ(list.GetTopIndex(), 2);
    // One notch of the wheel is 120 and moves three rows.
    TurnWheel(list, {20, 20}, -120);
    EXPECT_EQ(list.GetTopIndex(), 5);
    list.SetHorizontalExtent(300);
    EXPECT_EQ(list.GetClientRect().Height(), 10 * kRow - 17);
    list.SetHorizontalExtent(0);
    list.ResetContent();
    EXPECT_EQ(list.GetClientRect().Size(), CSize(100, 10 * kRow));
}

class ComboTest : public ControlTest {
protected:
    void Add(CComboBox &combo, DWORD style) {
        combo.Create(style | kShown | WS_VSCROLL, CRect(10, 10, 130, 110), &m_main, 1);
        for (const char *text : {"Apple", "fig", "pear", "plum"})
            combo.AddString(text);
    }
    CWnd *GetEdit() { return m_main.GetDlgItem(1)->GetDlgItem(CComboBox::kEditId); }
    static CWnd *GetOpenList() { return CWnd::FromHandle(WindowFromPoint({50, 50 + 10})); }
};

TEST_F(ComboTest, DropsDownAndTakesAChoice) {
    for (DWORD style : {CBS_DROPDOWN, CBS_DROPDOWNLIST}) {
        SCOPED_TRACE(style);
        CComboBox combo;
        Add(combo, style);
        EXPECT_EQ(combo.GetWindowRect().Size(), CSize(120, 21)) << "the height given is that of the open list";
        EXPECT_EQ(combo.SetCurSel(1), 1);
        EXPECT_STREQ(combo.GetWindowText(), "fig");
        EXPECT_THAT(m_main.Take(), IsEmpty());

        Click(combo, {110, 10});
        EXPECT_TRUE(combo.GetDroppedState());
        EXPECT_THAT(m_main.Take(), ElementsAre("1 7"));
        // The place is counted from the combo box but lies in the list below it: 21 for the closed
        // field, 1 for the frame, two rows of 13 and 5 into the third, which is "pear".
        Click(combo, {50, 21 + 1 + 13 * 2 + 5});
        EXPECT_FALSE(combo.GetDroppedState());
        EXPECT_EQ(combo.GetCurSel(), 2);
        EXPECT_STREQ(combo.GetWindowText(), "pear");
        EXPECT_THAT(m_main.Take(), ElementsAre("1 1"));

        Press(VK_F4);
        // The selection follows the key while the list is open, and Escape takes it back to what
        // it was on opening.
        Press(VK_DOWN);
        EXPECT_EQ(combo.GetCurSel(), 3);
        Press(VK_ESCAPE);
        EXPECT_EQ(combo.GetCurSel(), 2);
        EXPECT_FALSE(combo.GetDroppedState());
        Press({VK_MENU, VK_DOWN});
        EXPECT_TRUE(combo.GetDroppedState());
        // A click elsewhere closes the list without changing the choice.
        Click(m_main, {300, 200});
        EXPECT_FALSE(combo.GetDroppedState());
        EXPECT_EQ(combo.GetCurSel(), 2);
        m_main.Take();
    }
}

TEST_F(ComboTest, ItsEditTakesAnyText) {
    CComboBox combo;
    Add(combo, CBS_DROPDOWN);
    combo.SetCurSel(0);
    combo.SetFocus();
    EXPECT_EQ(CWnd::GetFocus(), GetEdit());
    // The combo box passes the message on to its edit, so the whole text is selected and the
    // typing replaces it.
    combo.SendMessage(EM_SETSEL, 0, -1);
    Type("xy");
    EXPECT_STREQ(combo.GetWindowText(), "xy");
    EXPECT_THAT(m_main.Take(), ElementsAre("1 5", "1 5"));
    combo.SetWindowText("new");
    EXPECT_STREQ(GetEdit()->GetWindowText(), "new");
    EXPECT_THAT(m_main.Take(), IsEmpty());
    combo.EnableWindow(FALSE);
    EXPECT_FALSE(GetEdit()->IsWindowEnabled());
}

TEST_F(ComboTest, ALetterGoesToTheNextItemThatBeginsWithIt) {
    CComboBox combo;
    Add(combo, CBS_DROPDOWNLIST | CBS_SORT);
    combo.SetFocus();
    // Each repeated letter goes one item further, from "pear" to "plum", and wraps round to "pear"
    // instead of looking for "pp".
    Type("p");
    EXPECT_EQ(combo.GetCurSel(), 2);
    Type("p");
    EXPECT_EQ(combo.GetCurSel(), 3);
    Type("p");
    EXPECT_EQ(combo.GetCurSel(), 2);
    combo.ResetContent();
    EXPECT_EQ(combo.GetCurSel(), -1);
    EXPECT_STREQ(combo.GetWindowText(), "");
}

TEST_F(ComboTest, TheListIsAsHighAsTheComboWasMade) {
    // Only whole rows are shown: seven take 91 of 100 pixels and an eighth would need 104. Few
    // items make the list shorter, though never lower than one row. A combo box made no higher
    // than its field gets eight rows.
    const struct {
        int height, items, listHeight;
    } kRows[] = {{100, 3, 3 * 13}, {100, 40, 7 * 13}, {21, 40, 8 * 13}, {100, 0, 13}};
    for (const auto &row : kRows) {
        CComboBox combo;
        combo.Create(CBS_DROPDOWNLIST | kShown, CRect(10, 10, 130, 10 + row.height), &m_main, 1);
        for (int i = 0; i < row.items; ++i)
            combo.AddString("item");
        combo.ShowDropDown();
        Settle();
        // The open list holds the mouse capture, which is how the test gets at it.
        EXPECT_EQ(CWnd::GetCapture()->GetClientRect().Height(), row.listHeight) << row.height << " " << row.items;
    }
}

TEST_F(ComboTest, OwnerDrawnItemsShowInFieldAndList) {
    class COwnCombo : public CComboBox {
    public:
        BOOL DrawItem(DRAWITEMSTRUCT *item) override {
            const bool inField = item->itemState & ODS_COMBOBOXEDIT;
            item->dc->FillSolidRect(item->rcItem, RGB(0, inField ? 255 : 0, item->itemData));
            return TRUE;
        }
        // Index -1 asks for the height of the field: 18 gives a closed combo box of 24. The rows
        // of the list are 30 each.
        BOOL MeasureItem(MEASUREITEMSTRUCT *item) override { return item->itemHeight = item->itemID == -1 ? 18 : 30; }
    } combo;
    combo.Create(CBS_DROPDOWNLIST | CBS_OWNERDRAWVARIABLE | kShown, CRect(10, 10, 130, 110), &m_main, 1);
    for (int colour : {50, 100, 150})
        combo.AddString(reinterpret_cast<const char *>(std::intptr_t(colour)));
    combo.SetCurSel(1);
    EXPECT_EQ(combo.GetWindowRect().Height(), 24);
    EXPECT_EQ(GetPixel(combo, {30, 12}), RGB(0, 255, 100));
    combo.ShowDropDown();
    const CWnd *list = CWnd::GetCapture();
    // The third row reaches from 60 to 90, so y = 75 is in its middle, both for the colour and for
    // the click.
    EXPECT_EQ(GetPixel(*list, {30, 75}), RGB(0, 0, 150));
    Click(*list, {30, 75});
    EXPECT_EQ(combo.GetItemData(combo.GetCurSel()), 150);
}

} // namespace
