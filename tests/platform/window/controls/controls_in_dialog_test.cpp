/*
 * Runs a modal dialog with many kinds of control and checks how the keyboard moves between and
 * within them. The dialog is described as resource text, added before each test and removed after
 * it. The steps are prepared first and carried out while DoModal runs, since the controls exist
 * only then; they have to close the dialog, or DoModal would not return. Values wanted afterwards
 * are copied out before that.
 */
#include "tests/driver/driver.h"

#include "platform/data/resources/ids.h"
#include "platform/window/controls/combo_box.h"
#include "platform/window/controls/edit.h"
#include "platform/window/dialogs/dialog.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr const char *kSource = R"(
dialog 590 300 200 "Every control"
    static - 7 7 40 10 "&Name:"
    edit 10 50 7 80 12
    spin 11 130 7 10 12
    static - 7 27 40 10 "&Breed:"
    combo 12 50 25 80 60 vscroll
    droplist 13 150 25 80 60 vscroll
    check 14 7 45 80 10 "&Alive"
    radio 15 7 60 80 10 group "&Dog"
    radio 16 7 72 80 10 "B&itch"
    list 17 100 45 80 40 group
    tree 18 190 45 80 40
    edit 19 7 95 80 30 multiline
    tab 20 100 95 80 40
    scroll 21 7 140 80 10
    progress 22 7 160 80 10
    default 1 7 180 50 14 "OK"
    button 2 60 180 50 14 "Cancel"
)";

class ControlsDialogTest : public testing::Test {
protected:
    void SetUp() override { AddResourceSource("dialogs.txt", kSource); }
    void TearDown() override { RemoveAddedResources(); }

    // The focus may sit deeper than the dialog's own controls, as in the edit within a combo box,
    // so this climbs to the direct child of the dialog. It gives -1 if the focus is not in the
    // dialog.
    int GetFocusId() const {
        const CWnd *focus = CWnd::GetFocus();
        while (focus && focus->GetParent() != &m_dialog)
            focus = focus->GetParent();
        return focus ? focus->GetDlgCtrlID() : -1;
    }
    CDialog m_dialog{590};
};

TEST_F(ControlsDialogTest, TabVisitsEachStopOnceAndBack) {
    std::vector<int> forward, back;
    CSteps steps{[&] {
        SavePicture(m_dialog, "every_control");
        // The id is noted before each Tab. There are eleven stops, so the twelfth note is 10 again
        // and the last Tab leads to 12, where the way back begins. Spin button, scroll bar and
        // progress bar are passed over, and radio button 16 shares the stop of 15.
        for (int i = 0; i < 12; ++i, Press(VK_TAB))
            forward.push_back(GetFocusId());
        for (int i = 0; i < 12; ++i, Press({VK_SHIFT, VK_TAB}))
            back.push_back(GetFocusId());
        m_dialog.EndDialog(1);
    }};
    m_dialog.DoModal();
    EXPECT_THAT(forward, ElementsAre(10, 12, 13, 14, 15, 17, 18, 19, 20, 1, 2, 10));
    EXPECT_THAT(back, ElementsAre(12, 10, 2, 1, 20, 19, 18, 17, 15, 14, 13, 12));
}

TEST_F(ControlsDialogTest, EachControlKeepsTheKeysItNeeds) {
    CString name, breed, notes;
    CSteps steps{[&] {
        // The names are already in alphabetical order, so the indexes below hold whether or not a
        // list sorts.
        for (int id : {12, 13})
            for (const char *text : {"Beagle", "Boxer", "Pug"})
                m_dialog.GetDlgItem(id)->SendMessage(CB_ADDSTRING, 0, LPARAM(text));
        Type("7");
        Press(VK_UP); // the spin button's
        name = m_dialog.GetDlgItemText(10);
        for (int id : {12, 13}) {
            const CWnd &combo = *m_dialog.GetDlgItem(id);
            m_dialog.GotoDlgCtrl(m_dialog.GetDlgItem(id));
            Press(VK_F4);
            // Nothing is selected yet, so the first step reaches index 0 and the second index 1,
            // "Boxer".
            Press(VK_DOWN);
            Press(VK_DOWN);
            Press(VK_RETURN); // closes the list, not the dialog
            EXPECT_FALSE(combo.SendMessage(CB_GETDROPPEDSTATE));
            EXPECT_EQ(combo.SendMessage(CB_GETCURSEL), 1);
            Press(VK_F4);
            // Moves to index 0; Escape must then bring back 1 and leave the dialog open.
            Press(VK_UP);
            Press(VK_ESCAPE);
            EXPECT_EQ(combo.SendMessage(CB_GETCURSEL), 1);
            EXPECT_TRUE(m_dialog.m_hWnd);
        }
        breed = m_dialog.GetDlgItemText(13);
        Press({VK_MENU, 'I'});
        EXPECT_TRUE(m_dialog.IsDlgButtonChecked(16));
        m_dialog.GotoDlgCtrl(m_dialog.GetDlgItem(19));
        // Return makes a new line here instead of pressing the default button.
        Type("a\nb");
        notes = m_dialog.GetDlgItemText(19);
        // The letter belongs to the static text, which cannot take the focus and passes it to the
        // edit after it.
        Press({VK_MENU, 'N'});
        EXPECT_EQ(GetFocusId(), 10);
        Press(VK_RETURN);
    }};
    EXPECT_EQ(m_dialog.DoModal(), IDOK);
    EXPECT_STREQ(name, "8");
    EXPECT_STREQ(breed, "Boxer");
    EXPECT_STREQ(notes, "a\r\nb");
}

} // namespace
