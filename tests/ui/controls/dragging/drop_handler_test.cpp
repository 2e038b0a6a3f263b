/*
 * Calls the drop handler of an edit directly, with points, key states and data made up by the
 * tests, and checks the effect it answers and the text left in the edit.
 */
#include "tests/driver/driver.h"
#include "tests/platform/window/controls/control_fixture.h"
#include "ui/controls/edits/my_edit.h"

namespace {

class DraggedText : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        m_edit.Create(WS_CHILD | WS_VISIBLE, CRect(10, 10, 200, 30), &m_main, 100);
        m_edit.SetWindowText("Ch Rex");
    }
    DROPEFFECT Enter(UINT keys) { return m_handler.OnDragEnter(&m_edit, &m_data, keys, {}); }

    CMyEdit m_edit;
    CDropHandler &m_handler = m_edit.m_dropHandler;
    COleDataObject m_data{"Int\r\nCh"};
};

TEST_F(DraggedText, BeginsBeyondTenPixels) {
    m_handler.SetDragCandidate({20, 5});
    // Both axes are added up: (30, 5) is exactly 10 from the candidate and too near, (26, 10) is 6
    // + 5 = 11. That start uses the candidate up, so (90, 10) begins nothing.
    EXPECT_FALSE(m_handler.CheckDragStart(&m_edit, {30, 5}));
    EXPECT_TRUE(m_handler.CheckDragStart(&m_edit, {26, 10}));
    EXPECT_FALSE(m_handler.CheckDragStart(&m_edit, {90, 10}));
    EXPECT_STREQ(m_edit.GetWindowText(), "Ch Rex"); // nobody took it
}

TEST_F(DraggedText, KeysChooseTheEffect) {
    EXPECT_EQ(Enter(MK_SHIFT), DROPEFFECT_MOVE);
    EXPECT_EQ(Enter(MK_CONTROL), DROPEFFECT_COPY);
    EXPECT_EQ(Enter(MK_SHIFT | MK_CONTROL), DROPEFFECT_NONE);
    m_data.m_text.reset();
    EXPECT_EQ(Enter(0), DROPEFFECT_NONE);
}

TEST_F(DraggedText, TakesThePlaceOfTheSelection) {
    m_edit.SetSel(0, 2);
    // The line break in the data becomes a space in this single-line edit: "Int Ch" replaces the
    // selected "Ch".
    EXPECT_EQ(m_handler.OnDropEx(&m_edit, &m_data, DROPEFFECT_MOVE, DROPEFFECT_MOVE, {}), DROPEFFECT_MOVE);
    EXPECT_STREQ(m_edit.GetWindowText(), "Int Ch Rex");
}

TEST_F(DraggedText, AMoveRemovesTheSelectionOrElseAll) {
    m_edit.SetSel(0, 3);
    m_handler.OnDragDone(DROPEFFECT_COPY);
    // A finished copy leaves the source alone, while a finished move deletes the selected "Ch ".
    // With nothing selected, Cut then takes the whole "Rex".
    m_handler.OnDragDone(DROPEFFECT_MOVE);
    EXPECT_STREQ(m_edit.GetWindowText(), "Rex");
    EXPECT_TRUE(m_handler.Cut());
    EXPECT_STREQ(m_edit.GetWindowText(), "");
    EXPECT_TRUE(m_handler.CanPaste() && m_handler.Paste());
    EXPECT_STREQ(m_edit.GetWindowText(), "Rex");
}

TEST_F(DraggedText, AReadOnlyEditOnlyGivesCopies) {
    m_edit.SetReadOnly();
    EXPECT_EQ(Enter(0), DROPEFFECT_NONE);
    EXPECT_EQ(m_handler.GetDragEffects(), DROPEFFECT_COPY);
    EXPECT_TRUE(m_handler.CanCopy());
    EXPECT_FALSE(m_handler.CanCut());
}

} // namespace
