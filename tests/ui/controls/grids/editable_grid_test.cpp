/*
 * Edits cells of a small grid by clicks and keys and checks when the typed text reaches
 * SetCellText. The grid keeps one name for its whole second column, so each row shows and changes
 * the same m_name. An open edit is a child of the list, and the tests ask for GetTopWindow to see
 * whether one is left.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/driver.h"
#include "tests/platform/window/controls/control_fixture.h"
#include "ui/controls/grids/editable_grid.h"

namespace {

class CDogGrid : public CEditableGrid {
public:
    void GetCellText(CString &text, int, int column) override { text = column == 0 ? CString("Name") : m_name; }
    void SetCellText(int, int, const CString &text) override { m_name = text; }

    CString m_name = "Rex";
};

class EditableGrid : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        m_grid.GetList().Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &m_main, 100);
        m_grid.Reset();
        m_grid.AddColumn("Field", FALSE, -100, "");
        m_grid.AddColumn("Value", TRUE, -100, "");
        m_grid.m_rowCount = 2;
        m_grid.ApplyRowCount();
    }
    void ClickCell(int row, int column) {
        const CColumnListWnd &list = m_grid.GetList();
        Click(list, {list.GetColumns()[column].left + 30, list.GetItemRect(row).CenterPoint().y});
    }
    // Clicks the other row first so that the cell is not the current one; the next click selects
    // it and the last opens it. With 1 - row this serves only rows 0 and 1.
    void OpenCell(int row, int column) {
        ClickCell(1 - row, column);
        ClickCell(row, column);
        ClickCell(row, column);
    }

    CDogGrid m_grid;
};

TEST_F(EditableGrid, TakesTheTextUnlessEscaped) {
    OpenCell(0, 1);
    Type("  Max \n");
    EXPECT_STREQ(m_grid.m_name, "Max");
    OpenCell(0, 1);
    Type("Tom");
    Press(VK_ESCAPE);
    EXPECT_STREQ(m_grid.m_name, "Max");
    OpenCell(0, 1);
    Type("Ben");
    ClickCell(1, 0);
    EXPECT_STREQ(m_grid.m_name, "Ben");
    EXPECT_FALSE(m_grid.GetList().GetTopWindow());
}

TEST_F(EditableGrid, ALetterBeginsToEditAndTakesThePlaceOfTheText) {
    m_grid.GetList().SetFocus(); // in the first column that can be edited
    // The bracket has the same code as VK_DOWN, 40, so it shows that characters are not taken for
    // arrow keys.
    Type("(Ben)\n");
    EXPECT_STREQ(m_grid.m_name, "(Ben)");
    EXPECT_FALSE(m_grid.GetList().GetTopWindow());
}

TEST_F(EditableGrid, ScrollingTakesTheTextAndTypingScrollsBack) {
    CColumnListWnd &list = m_grid.GetList();
    m_grid.m_rowCount = 100;
    m_grid.ApplyRowCount();
    list.SetFocus();
    Type("Max");
    list.SendMessage(WM_VSCROLL, SB_PAGEDOWN);
    Settle();
    EXPECT_STREQ(m_grid.m_name, "Max");
    EXPECT_FALSE(list.GetTopWindow());
    Type("Ben\n");
    EXPECT_STREQ(m_grid.m_name, "Ben");
    // The focus stayed in row 0, so typing brings that row back into view.
    EXPECT_EQ(list.GetTopIndex(), 0);
}

TEST_F(EditableGrid, BeepsAtACellThatIsFixed) {
    const CValueScope system(System());
    int beeps = 0;
    System().beep = [&] { ++beeps; };
    OpenCell(0, 0);
    // Of the three clicks only the last, which would open the cell, beeps.
    EXPECT_EQ(beeps, 1);
    EXPECT_FALSE(m_grid.GetList().GetTopWindow());
}

} // namespace
