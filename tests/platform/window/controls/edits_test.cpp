/*
 * Tests the edit control and the spin button beside it through typed keys, mouse, clipboard and
 * messages. EditTest puts edits into the fixture's window, gives them the focus and counts beeps
 * by replacing the system's beep function. Text is compared in the program's code page with "\r\n"
 * as line break, while the clipboard is also read and set through Qt to see what other programs
 * see. A note "1 768" means that control 1 reported EN_CHANGE, which is 0x300.
 */
#include "tests/platform/window/controls/control_fixture.h"

#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/controls/edit.h"
#include "platform/window/controls/spin_button.h"
#include "platform/window/desktop/desktop.h"
#include "tests/driver/queued_input.h"

#include <QClipboard>
#include <QGuiApplication>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class EditTest : public ControlTest {
protected:
    // Setting the text and the focus can notify the parent, so the notes are emptied last and a
    // test sees only what it causes itself. The edit added last has the focus.
    void Add(CEdit &edit, DWORD style, const char *text = "", int id = 1) {
        edit.Create(style | kShown, CRect(10, 10, 210, style & ES_MULTILINE ? 90 : 30), &m_main, id);
        edit.SetWindowText(text);
        edit.SetFocus();
        m_main.Take();
    }
    static std::pair<int, int> Selection(const CEdit &edit) {
        int start = 0, end = 0;
        edit.GetSel(start, end);
        return {start, end};
    }
    void SetUp() override {
        ControlTest::SetUp();
        System().beep = [this] { ++m_beeps; };
    }
    // Holds the system's functions as they were before SetUp replaces beep, and puts them back
    // when the test object goes; otherwise the replacement would outlive the counter it refers to.
    CValueScope<CSystem> m_system{System()};
    int m_beeps = 0;
};

TEST_F(EditTest, TakesKeysAsMessages) {
    // Typing starts at the beginning of the given text, which is why "2" typed before "1" gives
    // "21"; the "x" and the "-" are refused with a beep each. A read-only edit refuses silently,
    // and so does a single line given a line break.
    const struct {
        DWORD style;
        const char *text, *typed, *result;
        int beeps;
    } kRows[] = {
        {0, "", "Rex\b", "Re", 0},
        {0, "ab", "\n", "ab", 0},
        {ES_MULTILINE, "", "a\nb", "a\r\nb", 0},
        {ES_NUMBER, "1", "x2-", "21", 2},
        {ES_READONLY, "ab", "c\b", "ab", 0},
        {0, "", "\xE9\x80", "\xE9\x80", 0}, // e with an accent, the euro sign
    };
    for (const auto &row : kRows) {
        CEdit edit;
        Add(edit, row.style, row.text);
        m_beeps = 0;
        Type(row.typed);
        EXPECT_STREQ(edit.GetWindowText(), row.result);
        EXPECT_EQ(m_beeps, row.beeps) << row.typed;
    }
}

TEST_F(EditTest, MovesAndSelectsByKeys) {
    CEdit edit;
    Add(edit, 0, "one two");
    Press(VK_END);
    Press({VK_SHIFT, VK_HOME});
    EXPECT_EQ(Selection(edit), std::pair(0, 7));
    Press(VK_END);
    Press({VK_CONTROL, VK_LEFT});
    // From the end at 7, one word back is the start of "two" at 4.
    EXPECT_EQ(Selection(edit), std::pair(4, 4));
    Press(VK_DELETE);
    EXPECT_STREQ(edit.GetWindowText(), "one wo");
    EXPECT_THAT(m_main.Take(), ElementsAre("1 768"));
    // Backspace sent as a character removes the blank at 3.
    edit.SendMessage(WM_CHAR, 8);
    EXPECT_STREQ(edit.GetWindowText(), "onewo");
    // Delete and Backspace are separate steps, so it takes two undos to get "one two" back.
    edit.SendMessage(WM_UNDO);
    edit.SendMessage(WM_UNDO);
    EXPECT_STREQ(edit.GetWindowText(), "one two");
    // Both key combinations redo, one step each.
    Press({VK_CONTROL, 'Y'});
    Press({VK_CONTROL, VK_SHIFT, 'Z'});
    EXPECT_STREQ(edit.GetWindowText(), "onewo");
}

TEST_F(EditTest, ComposedLettersStandWhereTheyWereTyped) {
    CEdit edit;
    Add(edit, 0);
    Settle();
    {
        // The letters and the composed one are all sent while this object lives, and the text is
        // read only after it is gone and the input has settled. A composed letter that took
        // another way than typed ones could overtake them or fall behind.
        const CQueuedInput busy;
        Type("caf");
        Compose("\xE9");
        Type("s");
    }
    Settle();
    EXPECT_STREQ(edit.GetWindowText(), "caf\xE9s");
}

TEST_F(EditTest, OnlyASingleLineTellsOfATextSetByTheProgram) {
    CEdit line, lines;
    Add(line, 0);
    Add(lines, ES_MULTILINE, "", 2);
    line.SetWindowText("a");
    lines.SetWindowText("b");
    EXPECT_THAT(m_main.Take(), ElementsAre("1 768"));
    // Unlike SetWindowText, replacing the selection is reported by a multi-line edit too.
    lines.ReplaceSel("c");
    EXPECT_THAT(m_main.Take(), ElementsAre("2 768"));
}

TEST_F(EditTest, PlacesCountBytes) {
    // A line break has two, a letter beyond the code page three for each byte of its name on the disk.
    const char kText[] = "ab\r\nc\x81"
                         "C4\x81"
                         "97d";
    CEdit edit;
    Add(edit, ES_MULTILINE, kText);
    EXPECT_STREQ(edit.GetWindowText(), kText);
    const struct {
        int start, end;
        const char *selected;
    } kRows[] = {{0, -1, kText},
                 {1, 4, "b\r\n"},
                 {4, 5, "c"},
                 {5, 11,
                  "\x81"
                  "C4\x81"
                  "97"},
                 {11, 12, "d"},
                 {-1, -1, ""}};
    for (const auto &row : kRows) {
        edit.SetSel(row.start, row.end);
        EXPECT_STREQ(edit.GetSelText(), row.selected);
    }
    // Replaces only the "c", so the encoded letter behind it has to come through the edit whole.
    edit.SetSel(4, 5);
    Type("x");
    EXPECT_EQ(edit.GetWindowText(), CString(kText).Left(4) + "x" + CString(kText).Mid(5));
}

TEST_F(EditTest, AClickPlacesTheCaretAndADragSelects) {
    CEdit edit;
    Add(edit, 0, "one two three");
    edit.SetSel(0, -1);
    // A plain click drops the selection of the whole text and puts the caret before the first
    // letter.
    Click(edit, {3, 10});
    EXPECT_EQ(Selection(edit), std::pair(0, 0));
    // The end of the drag lies beyond the text, so the selection stops at its length, 13.
    Drag(edit, {3, 10}, {190, 10});
    EXPECT_EQ(Selection(edit), std::pair(0, 13));
    DoubleClick(edit, {30, 10});
    EXPECT_STREQ(edit.GetSelText(), "two");
}

TEST_F(EditTest, KeepsItsSelectionWithoutTheFocus) {
    CEdit edit, other;
    Add(edit, 0, "one two");
    Add(other, 0, "", 2);
    edit.SetFocus();
    edit.SetSel(1, 3);
    other.SetFocus();
    EXPECT_EQ(Selection(edit), std::pair(1, 3));
    edit.SetFocus();
    EXPECT_EQ(Selection(edit), std::pair(1, 3));
}

TEST_F(EditTest, TheLimitHoldsTheUserOnly) {
    CEdit edit;
    Add(edit, 0, "abc");
    edit.SetLimitText(4);
    edit.SetSel(3, 3);
    Type("de");
    EXPECT_STREQ(edit.GetWindowText(), "abcd");
    EXPECT_EQ(m_beeps, 1);
    // Two of the four bytes are about to be replaced, so two of the five pasted ones fit: "12"
    // takes the place of "ab" before "cd".
    edit.SetSel(0, 2);
    SetClipboardText("12345");
    edit.Paste();
    EXPECT_STREQ(edit.GetWindowText(), "12cd");
    edit.SetWindowText("longer");
    EXPECT_STREQ(edit.GetWindowText(), "longer");

    CEdit lines;
    Add(lines, ES_MULTILINE, "", 2);
    lines.SetLimitText(3);
    // Three bytes would end between "\r" and "\n", so the paste stops after two.
    SetClipboardText("ab\r\nc");
    lines.Paste();
    EXPECT_STREQ(lines.GetWindowText(), "ab") << "half a line break would become a whole one";
}

TEST_F(EditTest, WhatIsPastedFitsTheCodePage) {
    // With ES_PATH, letters beyond the code page are kept as 0x81 and two hex digits for each
    // UTF-8 byte, so the first two letters become five such groups. A single line drops line
    // breaks at the ends and turns the inner one into a blank. One letter in "12a" makes a number
    // edit refuse the whole paste.
    const struct {
        DWORD style;
        const char *clipboard, *pasted; // UTF-8, code page
        int beeps;
    } kRows[] = {
        {0, "Dvo\xC5\x99\xC3\xA1k", "Dvor\xE1k", 0}, // r with a caron becomes a plain one
        {0, "a\xE4\xBD\xA0", "a", 1},                // a Chinese letter has none near it
        {ES_PATH, "\xC5\x99\xE4\xBD\xA0\xC3\xA1",
         "\x81"
         "C5\x81"
         "99\x81"
         "E4\x81"
         "BD\x81"
         "A0\xE1",
         0},
        {0, "\r\nfirst\nsecond\n", "first second", 0},
        {ES_MULTILINE, "first\nsecond", "first\r\nsecond", 0},
        {ES_NUMBER, "12a", "", 1},
        {ES_READONLY, "x", "", 0},
    };
    for (const auto &row : kRows) {
        CEdit edit;
        Add(edit, row.style);
        m_beeps = 0;
        // Set through Qt, since the text holds letters that the code page lacks.
        QGuiApplication::clipboard()->setText(QString::fromUtf8(row.clipboard));
        Press({VK_CONTROL, 'V'});
        EXPECT_STREQ(edit.GetWindowText(), row.pasted);
        EXPECT_EQ(m_beeps, row.beeps) << row.clipboard;
    }
}

TEST_F(EditTest, CopiesAndCutsButNeverAPassword) {
    for (DWORD style : {DWORD(0), ES_PASSWORD}) {
        CEdit edit;
        Add(edit, style, "secret");
        // A known text on the clipboard shows whether the cut has replaced it.
        SetClipboardText("old");
        edit.SetSel(0, 3);
        Press({VK_CONTROL, 'X'});
        CString copied;
        GetClipboardText(copied);
        EXPECT_STREQ(copied, style ? "old" : "sec");
        EXPECT_STREQ(edit.GetWindowText(), style ? "secret" : "ret");
    }
}

TEST_F(EditTest, LinesEndForOtherProgramsAsTheyEndThere) {
    CEdit edit;
    Add(edit, ES_MULTILINE, "a\r\nb");
    Press({VK_CONTROL, 'A'});
    Press({VK_CONTROL, 'C'});
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "a\nb");
}

TEST_F(EditTest, ARightClickOffersWhatCanBeDone) {
    CEdit edit, other;
    Add(edit, 0, "text");
    Add(other, 0, "other", 2);
    SetClipboardText("more ");
    // Prepared before the right click, because the menu has to be answered while it is open; "p"
    // chooses to paste.
    CSteps steps{[] { Type("p"); }};
    RightClick(edit, {50, 10});
    // Focus was on the other edit, so this also shows that the right click moved it. The caret was
    // at the start: "more " is pasted there and "old " follows it.
    Type("old ");
    EXPECT_STREQ(edit.GetWindowText(), "more old text");
    EXPECT_STREQ(other.GetWindowText(), "other");
}

TEST_F(EditTest, ShowsItsColoursAndItsText) {
    CEdit edit;
    Add(edit, 0, "WWWWWWWW");
    // Counts the dark pixels, which here are those of the text.
    const auto dark = [&] {
        const std::vector<DWORD> pixels = GetPixels(edit);
        return std::count_if(pixels.begin(), pixels.end(), [](DWORD p) { return (p & 0xFF) < 100; });
    };
    EXPECT_EQ(GetPixel(edit, {150, 10}), GetSysColor(COLOR_WINDOW));
    EXPECT_GT(dark(), 100);
    edit.SetReadOnly();
    EXPECT_EQ(GetPixel(edit, {150, 10}), GetSysColor(COLOR_BTNFACE));
    EXPECT_TRUE(edit.GetStyle() & ES_READONLY);
    edit.SetReadOnly(FALSE);
    edit.EnableWindow(FALSE);
    EXPECT_EQ(dark(), 0) << "greyed";
    edit.ShowWindow(SW_HIDE);
    // The point lies inside the edit's place in the parent, so the parent's own colour must show
    // there.
    EXPECT_EQ(GetPixel(m_main, {100, 20}), GetSysColor(COLOR_BTNFACE)) << "the hosted widget is gone with it";
}

TEST_F(EditTest, ALongTextScrollsWithItsBar) {
    CEdit edit;
    CString text;
    for (int i = 0; i < 50; ++i)
        text += "line\r\n";
    Add(edit, ES_MULTILINE | WS_VSCROLL, text);
    Settle();
    EXPECT_GT(edit.GetScrollLimit(SB_VERT), 40);
    edit.SendMessage(WM_VSCROLL, MakeScroll(SB_BOTTOM));
    EXPECT_EQ(edit.GetScrollPos(SB_VERT), edit.GetScrollLimit(SB_VERT));
    Press({VK_CONTROL, VK_HOME});
    EXPECT_EQ(edit.GetScrollPos(SB_VERT), 0);
}

TEST_F(EditTest, TheLineThatIsTypedStaysInSight) {
    CEdit edit;
    Add(edit, ES_MULTILINE | WS_VSCROLL);
    Type("1\n2\n3\n4\n5\n6\n7\n8\n9");
    const auto before = GetPixels(edit);
    // The new letter can change the picture only if the ninth line has been scrolled into view.
    Type("W");
    EXPECT_NE(GetPixels(edit), before);
}

TEST_F(EditTest, ASpinButtonStepsTheNumberBeforeIt) {
    CEdit edit;
    Add(edit, 0);
    CSpinButtonCtrl spin;
    spin.Create(WS_VISIBLE, CRect(210, 10, 226, 30), &m_main, 2);
    spin.SetRange32(-3, 10);
    // The program may set a text outside the range, and it stays until the next step: one down
    // from "999" lands on the upper limit 10. A text without a number becomes "0" in either
    // direction instead of being stepped.
    const struct {
        const char *text;
        int direction;
        const char *result;
    } kRows[] = {{"5", 1, "6"},     {"5", -1, "4"},   {"", 1, "0"},  {"10", 1, "10"},
                 {"999", -1, "10"}, {"-3", -1, "-3"}, {"x", -1, "0"}};
    for (const auto &row : kRows) {
        edit.SetWindowText(row.text);
        EXPECT_STREQ(edit.GetWindowText(), row.text);
        // The spin button is 20 high; its upper half steps up and its lower half down.
        Click(spin, {8, row.direction > 0 ? 3 : 17});
        EXPECT_STREQ(edit.GetWindowText(), row.result);
        edit.SetWindowText(row.text);
        Press(row.direction > 0 ? VK_UP : VK_DOWN);
        EXPECT_STREQ(edit.GetWindowText(), row.result);
    }
    spin.SetRange32(-999999999, 999999999);
    edit.SetWindowText("999999998");
    // Holding the button repeats the step, and the test clock replaces a real wait. With only one
    // step left to the limit, the repeats must stop there.
    CTestClock clock;
    PressMouse(spin, {8, 3});
    clock.Advance(1000);
    ReleaseMouse(spin, {8, 3});
    EXPECT_STREQ(edit.GetWindowText(), "999999999");
}

} // namespace
