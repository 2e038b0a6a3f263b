/*
 * Drives buttons, group boxes, static texts and a progress bar with simulated mouse and key input
 * and checks what they report and how they look. The controls are children of the fixture's
 * m_main, which notes each command as id and code, so "1 0" is a click (BN_CLICKED is 0) on
 * control 1. Take empties those notes, so an expectation covers only what happened since the Take
 * before it. Looks are compared through pixels, either with a system colour or with another
 * picture.
 */
#include "tests/platform/window/controls/control_fixture.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/button.h"
#include "platform/window/controls/progress.h"
#include "platform/window/controls/static.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ButtonTest : public ControlTest {
protected:
    void Add(CButton &button, DWORD style, int id) {
        button.Create("&Text", style | kShown, CRect(10, id * 24, 110, id * 24 + 22), &m_main, id);
    }
};

TEST_F(ButtonTest, EachTypeAnswersMouseKeysAndMessages) {
    // The three checks follow one another on the same button, so each starts from the state the
    // last one left: BS_AUTO3STATE goes 0, 1, 2 and back to 0, while a radio button stays at 1
    // however often it is clicked.
    const struct {
        DWORD style;
        int checks[3]; // after a click, a space, a message
        LRESULT dialogCode;
    } kTypes[] = {
        {BS_PUSHBUTTON, {0, 0, 0}, DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON},
        {BS_DEFPUSHBUTTON, {0, 0, 0}, DLGC_BUTTON | DLGC_DEFPUSHBUTTON},
        {BS_AUTOCHECKBOX, {1, 0, 1}, DLGC_BUTTON},
        {BS_AUTO3STATE, {1, 2, 0}, DLGC_BUTTON},
        {BS_AUTORADIOBUTTON, {1, 1, 1}, DLGC_BUTTON | DLGC_RADIOBUTTON},
        {BS_OWNERDRAW, {0, 0, 0}, DLGC_BUTTON},
    };
    for (const auto &type : kTypes) {
        SCOPED_TRACE(type.style);
        CButton button;
        Add(button, type.style, 1);
        Click(m_main, 1);
        EXPECT_EQ(button.GetCheck(), type.checks[0]);
        // The space goes to whatever has the focus, so this step relies on the click above having
        // focused the button.
        Type(" ");
        EXPECT_EQ(button.GetCheck(), type.checks[1]);
        button.Click();
        EXPECT_EQ(button.GetCheck(), type.checks[2]);
        EXPECT_THAT(m_main.Take(), ElementsAre("1 0", "1 0", "1 0"));
        EXPECT_EQ(button.SendMessage(WM_GETDLGCODE), type.dialogCode);
        // A check set by the program must not reach the parent as a click.
        button.SetCheck(1);
        EXPECT_THAT(m_main.Take(), IsEmpty());
    }
}

TEST_F(ButtonTest, OnlyAReleaseInsideClicks) {
    CButton button;
    Add(button, BS_PUSHBUTTON, 1);
    const std::vector<DWORD> raised = GetPixels(button);
    PressMouse(button, {5, 5});
    EXPECT_NE(GetPixels(button), raised);
    // The button is 22 high, so y = 200 is outside it and letting go there cancels the press.
    MoveMouse(button, {5, 200});
    ReleaseMouse(button, {5, 200});
    EXPECT_THAT(m_main.Take(), IsEmpty());
    DoubleClick(button, {5, 5});
    EXPECT_THAT(m_main.Take(), ElementsAre("1 0", "1 0"));
    button.EnableWindow(FALSE);
    Click(button, {5, 5});
    EXPECT_THAT(m_main.Take(), IsEmpty());
}

// WS_GROUP on the first and the fifth button makes ids 1 to 4 one group; the push button among
// them does not split it.
TEST_F(ButtonTest, ARadioButtonUnchecksItsGroupOnly) {
    CButton buttons[5];
    for (int i = 0; i < 5; ++i)
        Add(buttons[i], (i == 2 ? BS_PUSHBUTTON : BS_AUTORADIOBUTTON) | (i == 0 || i == 4 ? WS_GROUP : 0), i + 1);
    buttons[0].SetCheck(1);
    buttons[4].SetCheck(1);
    Click(m_main, 4);
    // One decimal digit for each button: the click on id 4 clears id 1 and leaves id 5 alone,
    // which gives 0, 0, 0, 1, 1 and so 11.
    int checks = 0;
    for (const CButton &button : buttons)
        checks = checks * 10 + button.GetCheck();
    EXPECT_EQ(checks, 11);
}

TEST_F(ButtonTest, AnOwnerDrawnOneSaysWhyAndHow) {
    class COwnButton : public CButton {
    public:
        BOOL DrawItem(DRAWITEMSTRUCT *item) override {
            // Gathers the reasons of several drawings, while state keeps that of the last one
            // only.
            actions |= item->itemAction;
            state = item->itemState;
            item->dc->FillSolidRect(item->rcItem, RGB(0, 0, 255));
            return TRUE;
        }
        UINT actions = 0, state = 0;
    } button;
    Add(button, BS_OWNERDRAW, 1);
    EXPECT_EQ(GetPixel(button, {50, 10}), RGB(0, 0, 255));
    // Forgets the first drawing, so that the reasons below come from the press alone.
    button.actions = 0;
    PressMouse(button, {5, 5});
    Settle();
    EXPECT_EQ(button.actions, UINT(ODA_DRAWENTIRE | ODA_SELECT | ODA_FOCUS));
    EXPECT_EQ(button.state, UINT(ODS_SELECTED | ODS_FOCUS));
    ReleaseMouse(button, {5, 5});
    button.EnableWindow(FALSE);
    Settle();
    EXPECT_EQ(button.state, UINT(ODS_DISABLED));
}

TEST_F(ButtonTest, AClickMayDestroyTheButton) {
    class CClosingWnd : public CNotedWnd {
    public:
        // Destroys the button while its own click is still being handled, so the button's code has
        // to cope with losing its window during the notification.
        BOOL OnCommand(WPARAM, LPARAM) override { return GetDlgItem(1)->DestroyWindow(); }
    } parent;
    parent.Create("ControlTest", "", WS_VISIBLE, CRect(0, 0, 200, 100), &m_main, 9);
    for (DWORD style : {BS_PUSHBUTTON, BS_AUTORADIOBUTTON, BS_AUTOCHECKBOX}) {
        CButton button;
        button.Create("", style | kShown, CRect(0, 0, 50, 20), &parent, 1);
        Click(parent, 1);
        EXPECT_FALSE(button.m_hWnd);
    }
}

TEST_F(ButtonTest, AGroupBoxAndATextLeaveTheMouseToOthers) {
    CButton group, inside;
    group.Create("Group", BS_GROUPBOX | WS_VISIBLE, CRect(10, 10, 200, 100), &m_main, 1);
    inside.Create("In", kShown, CRect(20, 30, 80, 50), &m_main, 2);
    CStatic text;
    text.Create("Text", WS_VISIBLE, CRect(20, 60, 80, 80), &m_main, 3);
    Click(m_main, {40, 40});
    EXPECT_THAT(m_main.Take(), ElementsAre("2 0"));
    // The parent starts at (20, 20) on the screen, so this is its point (40, 70), which lies on
    // the text and within the group box; both let it through.
    EXPECT_EQ(WindowFromPoint({20 + 40, 20 + 70}), m_main.m_hWnd);
    EXPECT_NE(GetPixel(m_main, {50, 40}), GetSysColor(COLOR_BTNFACE)) << "the button shows inside the group";
}

TEST_F(ButtonTest, ATextThatIsTooLongShowsItsRestOrDots) {
    const auto getPixels = [this](const CString &text, int height) {
        CStatic label;
        label.Create(text, WS_VISIBLE, CRect(10, 10, 100, 10 + height), &m_main, 1);
        return GetPixels(label);
    };
    constexpr int kLine = 13;
    EXPECT_EQ(getPixels("Date of the examination", kLine), getPixels("Date of the exa...", kLine));
    // Nine omegas still fit beside the dots, so twelve of them must look like nine and the dots.
    const CString omegas = PathFromDisk("\xCE\xA9\xCE\xA9\xCE\xA9"), fitting = omegas + omegas + omegas;
    EXPECT_EQ(getPixels(fitting + omegas, kLine), getPixels(fitting + "...", kLine));
    EXPECT_EQ(getPixels("Examinationcertificate", 2 * kLine), getPixels("Examinationcertifi\ncate", 2 * kLine));
}

TEST_F(ButtonTest, AProgressBarKeepsToItsRange) {
    CProgressCtrl bar;
    bar.Create(WS_VISIBLE | PBS_SMOOTH, CRect(10, 10, 110, 30), &m_main, 1);
    // Pixel 36 of 100 is just beyond a third. Position -5 in -10 to 10 fills a quarter and misses
    // it; 1500000000 of 2000000000 fills three quarters, though its product with the width exceeds
    // 32 bits. The range 5 to 5 keeps 5 and stays empty.
    const struct {
        int lower, upper, position, kept;
        bool blueAtThird;
    } kRows[] = {{0, 100, 50, 50, true},   {0, 100, -5, 0, false},
                 {0, 100, 500, 100, true}, {0, 2000000000, 1500000000, 1500000000, true},
                 {-10, 10, -5, -5, false}, {5, 5, 9, 5, false}};
    for (const auto &row : kRows) {
        bar.SetRange32(row.lower, row.upper);
        bar.SetPos(row.position);
        EXPECT_EQ(bar.GetPos(), row.kept);
        EXPECT_EQ(GetPixel(bar, {36, 10}) == GetSysColor(COLOR_HIGHLIGHT), row.blueAtThird) << row.position;
    }
}

} // namespace
