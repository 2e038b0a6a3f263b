/*
 * Checks dialogs from template to result: layout, nested modal loops, keyboard handling, data
 * exchange, scrolling, command updates and message boxes. The templates are added as a resource
 * before each test and removed after it. A test dialog lets each test supply its own exchange and
 * start, and records the commands that arrive. For modal dialogs the work is handed over as steps,
 * which run while DoModal is still waiting.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/dialogs/message_box.h"
#include "platform/window/drawing/system_colours.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Some tests lean on details here: in 572 a label and a button share the letter N, and in 573 the
// radio buttons have numbers out of order, a label stands among them and Cancel is greyed.
constexpr const char *kSources = R"(
dialog 570 200 120 "New ~Animal~"
    static 5 7 7 80 10 "~Animal~ name"
    button 6 125 40 50 14 "&Here"

dialog 571 200 100 "Enter"
    edit 10 7 7 80 12
    default 1 7 80 50 14 disabled "OK"
    button 20 60 80 50 14 "Apply"

dialog 572 200 100 "Letters"
    static - 7 7 40 10 "&Name:"
    edit 10 50 7 80 12
    static - 7 27 40 10 "No&te:"
    edit 11 50 27 80 12
    button 12 7 80 50 14 "&Next"

dialog 573 200 120 "Radios"
    radio 30 7 7 80 10 group "First"
    static - 7 19 80 10 "between"
    radio 10 7 31 80 10 "Second"
    radio 20 7 43 80 10 "Third"
    radio 40 7 55 80 10 group "Other"
    edit 50 7 70 80 12 group
    button 2 60 80 50 14 disabled "Cancel"

dialog 574 200 120 "Numbers"
    edit 10 7 7 80 12
    edit 11 7 27 80 12
    edit 12 7 47 80 12
    default 1 7 80 50 14 "OK"
    button 2 60 80 50 14 "Cancel"
)";

// A dialog whose exchange and start a test gives.
class CTestDlg : public CDialog {
public:
    using CDialog::CDialog;
    void DoDataExchange(CDataExchange *exchange) override {
        if (m_exchange)
            m_exchange(exchange);
    }
    // The test's own start comes after that of the base class, so it can clear what that left
    // behind or end the dialog at once.
    BOOL OnInitDialog() override {
        const BOOL result = CDialog::OnInitDialog();
        if (m_init)
            m_init();
        return result;
    }
    // Notes the control's number before the base class handles the command, so that even one that
    // has no further effect is recorded.
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override {
        m_commands.push_back(LOWORD(wParam));
        return CDialog::OnCommand(wParam, lParam);
    }
    std::vector<int> TakeClicks() {
        auto commands = std::exchange(m_commands, {});
        return commands;
    }

    std::function<void(CDataExchange *)> m_exchange;
    std::function<void()> m_init;
    std::vector<int> m_commands;
};

class DialogsTest : public testing::Test {
protected:
    void SetUp() override {
        AddResourceSource("dialogs.txt", kSources);
        RegisterWindowClass("Plain", {.backgroundColour = COLOR_BTNFACE});
        m_main.CreateEx(0, "Plain", "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(20, 20, 620, 420), nullptr, 0);
        Settle();
    }
    void TearDown() override { RemoveAddedResources(); }
    // Gives -1 if no window has the focus.
    static int Focused() { return CWnd::GetFocus() ? CWnd::GetFocus()->GetDlgCtrlID() : -1; }
    // The result packs the start of the selection into the low word and its end into the high
    // word.
    static LRESULT Selection(const CWnd &edit) { return edit.SendMessage(EM_GETSEL); }

    CWnd m_main;
};

TEST_F(DialogsTest, TermsAreExpandedBeforeTheOnlyExchange) {
    const CValueScope terms(g_stringHost.expandTerms, [](CString &text) { text.Replace("~Animal~", "Dog"); });
    CTestDlg dialog(570, &m_main);
    std::vector<CString> exchanged;
    dialog.m_exchange = [&](CDataExchange *exchange) {
        exchanged.push_back(exchange->PrepareCtrl(5)->GetWindowText());
    };
    CRect button;
    CString caption;
    CSteps steps{[&] {
        caption = dialog.GetWindowText();
        // Four units across are 6 pixels and eight units down are 13: 54 becomes 81, and 22
        // becomes 35.75, rounded to 36.
        EXPECT_EQ(MapDialogUnits({4, 8, 54, 22}), CRect(6, 13, 81, 36));
        button = dialog.GetDlgItem(6)->GetWindowRect() - dialog.GetWindowRect().TopLeft();
        SavePicture(dialog, "dialog");
        dialog.EndDialog(42);
    }};
    EXPECT_EQ(dialog.DoModal(), 42);
    // A single entry shows that ending with EndDialog runs no second exchange, and its text that
    // the terms were replaced before the first.
    EXPECT_THAT(exchanged, ElementsAre("Dog name"));
    EXPECT_EQ(caption, "New Dog");
    // The template's 125 40 50 14 gives 187.5 to 262.5 across and 65 to 87.75 down, each rounded
    // to the nearest pixel with halves going up.
    EXPECT_EQ(button, CRect(188, 65, 263, 88));
}

TEST_F(DialogsTest, AWordOfTheUserKeepsItsAmpersandAndGetsASecondLine) {
    AddResourceSource("dialogs_label.txt", "dialog 590 120 60 \"\"\n  static 7 5 20 40 8 \"~&~Breed~:\"\n");
    // The ampersand within the word has to be doubled, or it would mark a letter instead of being
    // shown.
    for (const auto &[word, shown, lines] : {std::tuple("Breed", "~&Breed:", 1),
                                             {"Race & Colour", "~&Race && Colour:", 2},
                                             {"Rassebezeichnung", "~&Rassebezeichnung:", 2}}) {
        // Static, because the lambda below captures nothing and could not reach a local variable.
        static const char *breed;
        breed = word;
        const CValueScope terms(g_stringHost.expandTerms, [](CString &text) { text.Replace("~Breed~", breed); });
        CTestDlg dialog(590, &m_main);
        dialog.Create(590, &m_main);
        const CWnd &label = *dialog.GetDlgItem(7);
        CRect place = label.GetWindowRect();
        dialog.ScreenToClient(&place);
        EXPECT_EQ(label.GetWindowText(), shown);
        EXPECT_EQ(place.Height(), 13 * lines);
        // The label spans 20 to 28 units, about 33 to 46 pixels, and a second line must grow it
        // equally up and down around that middle.
        EXPECT_NEAR(place.CenterPoint().y, 39, 1);
        dialog.DestroyWindow();
    }
}

TEST_F(DialogsTest, AnInnerDialogEndsBeforeTheOuterOne) {
    CMessageLog log{WM_DESTROY, WM_ENABLE};
    CTestDlg outer(571, &m_main), inner(572, &outer);
    log.Watch(m_main, "main");
    std::vector<int> results;
    CSteps steps{[&] {
                     log.Watch(outer, "outer");
                     // Doesn't return until the last step has ended the inner dialog, so the steps
                     // after this one run inside its loop.
                     results.push_back(inner.DoModal());
                 },
                 [&] {
                     log.Watch(inner, "inner");
                     EXPECT_FALSE(outer.IsWindowEnabled());
                     outer.EndDialog(5);
                 },
                 [&] {
                     // The outer dialog was told to end but is still there, since its own loop
                     // can't finish before the inner one returns.
                     EXPECT_TRUE(IsWindow(outer.m_hWnd) && IsWindow(inner.m_hWnd));
                     inner.EndDialog(1);
                 }};
    results.push_back(outer.DoModal());
    EXPECT_THAT(results, ElementsAre(1, 5));
    // Each owner is enabled before the dialog over it is destroyed, so that the activation can go
    // back to the owner.
    EXPECT_THAT(log.Take(), ElementsAre("main WM_ENABLE 0", "outer WM_ENABLE 0", "outer WM_ENABLE 1",
                                        "inner WM_DESTROY", "main WM_ENABLE 1", "outer WM_DESTROY"));
    EXPECT_EQ(CWnd::GetActiveWindow(), &m_main);
}

TEST_F(DialogsTest, ADialogMayEndBeforeItIsSeenOrHaveNoSource) {
    CMessageLog log{WM_SHOWWINDOW};
    CTestDlg early(571, &m_main), missing(9999, &m_main);
    early.m_init = [&] {
        log.Watch(early, "early");
        early.EndDialog(7);
    };
    EXPECT_EQ(early.DoModal(), 7);
    EXPECT_THAT(log.Take(), IsEmpty());
    // Without a template the result is -1, and the main window must not stay disabled.
    EXPECT_EQ(missing.DoModal(), -1);
    EXPECT_TRUE(m_main.IsWindowEnabled());
}

TEST_F(DialogsTest, IdleWorkWaitsForTheOutermostLoop) {
    class CCountingThread : public CWinThread {
    public:
        // FALSE asks for no further idle calls.
        BOOL OnIdle(int) override { return ++m_idle, FALSE; }
        int m_idle = 0;
    } thread;
    CTestClock clock;
    m_main.SetTimer(1, 1000);
    CTestDlg dialog(571, &m_main);
    CMessageLog log{WM_KICKIDLE, WM_TIMER};
    CSteps steps{[&] {
                     log.Watch(m_main, "main");
                     log.Watch(dialog, "dialog");
                     clock.Advance(1000);
                 },
                 [&] {
                     Click(dialog, {5, 5});
                 },
                 [&] { PostQuitMessage(3); }};
    // The quit message ends the dialog as if cancelled, but is not used up: the loop started
    // afterwards still returns its code 3.
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    EXPECT_EQ(thread.m_idle, 0);
    EXPECT_THAT(log.Take(), ElementsAre("main WM_TIMER 1", "dialog WM_KICKIDLE", "dialog WM_KICKIDLE"));
    EXPECT_EQ(thread.Run(), 3) << "the end of the program stays pending until the main loop takes it";
}

TEST_F(DialogsTest, EnterPressesTheFocusedButtonOrTheDefaultOne) {
    CTestDlg dialog(571, &m_main);
    dialog.m_init = [&] { dialog.m_commands.clear(); };
    std::vector<int> commands;
    dialog.Create(571, &m_main);
    dialog.ShowWindow(SW_SHOW);
    const auto press = [&](int id) {
        dialog.GotoDlgCtrl(dialog.GetDlgItem(id));
        // Moving the focus may bring commands of its own, and just those caused by Enter are to
        // count.
        dialog.m_commands.clear();
        Press(VK_RETURN);
        commands.insert(commands.end(), dialog.m_commands.begin(), dialog.m_commands.end());
        dialog.ShowWindow(SW_SHOW);
    };
    press(10);
    press(20);
    dialog.SetDefID(20);
    press(10);
    // From the edit Enter gives the default button, first 1 and then 20 once that is made the
    // default; on button 20 it gives that button itself.
    EXPECT_THAT(commands, ElementsAre(1, 20, 20));
}

TEST_F(DialogsTest, LettersGoToTheNextControlThatShowsThem) {
    CTestDlg dialog;
    dialog.Create(572, &m_main);
    dialog.SetDlgItemText(10, "Rex");
    dialog.ShowWindow(SW_SHOW);
    EXPECT_EQ(Focused(), 10);
    dialog.m_commands.clear();
    // The search starts behind the focused edit, so it meets the button before it comes round to
    // the label. As two controls answer to N, the button gets the focus but is not pressed.
    Press({VK_MENU, 'N'});
    EXPECT_EQ(Focused(), 12);
    Type("t"); // without Alt it is no command
    EXPECT_EQ(Focused(), 12);
    EXPECT_THAT(dialog.TakeClicks(), ElementsAre());
    Press({VK_MENU, 'N'});
    EXPECT_EQ(Focused(), 10);
    // A letter on a label goes to the control after it, whose text is then selected whole: three
    // characters of "Rex".
    EXPECT_EQ(Selection(*dialog.GetDlgItem(10)), LRESULT(MAKELONG(0, 3)));
    Press({VK_MENU, 'T'});
    EXPECT_EQ(Focused(), 11);
    Type("\t\t");
    EXPECT_EQ(Focused(), 10);
    Press({VK_SHIFT, VK_TAB});
    EXPECT_EQ(Focused(), 12);
}

TEST_F(DialogsTest, RadioButtonsAreOneStopAndOneValue) {
    CTestDlg dialog;
    int choice = 1;
    dialog.m_exchange = [&](CDataExchange *exchange) { DDX_Radio(exchange, 30, choice); };
    dialog.Create(573, &m_main);
    dialog.ShowWindow(SW_SHOW);
    const auto checked = [&] {
        std::vector<int> ids;
        for (int id : {30, 10, 20, 40})
            if (dialog.IsDlgButtonChecked(id))
                ids.push_back(id);
        return ids;
    };
    // The value is the place within the group, not a number: 30, 10 and 20 are 0, 1 and 2. The
    // label between them is not counted.
    EXPECT_THAT(checked(), ElementsAre(10));
    EXPECT_EQ(Focused(), 10);
    Click(dialog, 20);
    EXPECT_THAT(checked(), ElementsAre(20));
    EXPECT_TRUE(dialog.UpdateData());
    EXPECT_EQ(choice, 2);
    dialog.m_commands.clear();
    // From the last button of the group the arrow goes round to its first and doesn't enter the
    // next group.
    Press(VK_DOWN);
    EXPECT_THAT(checked(), ElementsAre(30));
    EXPECT_THAT(dialog.TakeClicks(), testing::Contains(30));
    Type("\t");
    EXPECT_EQ(Focused(), 40);
    // The first Tab reaches the edit. The second passes the greyed button and returns to the first
    // group, at its checked button.
    Type("\t\t");
    EXPECT_EQ(Focused(), 30);
    Press(VK_ESCAPE);
    EXPECT_TRUE(dialog.IsWindowVisible()) << "its cancel button is greyed";
}

TEST_F(DialogsTest, ARefusedValueKeepsTheDialogOpen) {
    const CValueScope system(System());
    std::vector<CString> messages;
    System().messageBox = [&](const CString &text, const CString &, UINT) { return messages.push_back(text), IDOK; };
    CTestDlg dialog(574, &m_main);
    int values[] = {1, 2, 3};
    dialog.m_exchange = [&](CDataExchange *exchange) {
        for (int i = 0; i < 3; ++i)
            DDX_Text(exchange, 10 + i, values[i]);
        // Follows the exchange of the control it checks, because the user is sent back to the
        // control exchanged last.
        DDV_MinMaxInt(exchange, values[2], 1, 9);
    };
    CSteps steps{[&] {
                     Type("7\tx\t9");
                     Click(dialog, IDOK);
                     EXPECT_THAT(messages, ElementsAre("Please enter a whole number."));
                     // The exchange stops at the refused "x", so the third value stays 3 although
                     // a valid 9 was typed.
                     EXPECT_THAT(values, ElementsAre(7, 2, 3));
                     EXPECT_EQ(Focused(), 11);
                     EXPECT_EQ(Selection(*dialog.GetDlgItem(11)), LRESULT(MAKELONG(0, 1)));
                     SavePicture(dialog, "refused_value");
                 },
                 [&] {
                     // The refused text is selected, so typing replaces it. Then 10 is a whole
                     // number but beyond 9, and the dialog stays open once more.
                     Type("8\t10\n");
                     EXPECT_EQ(messages.back(), "Please enter a whole number between 1 and 9.");
                     Type("5\n");
                 }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_THAT(values, ElementsAre(7, 8, 5));
}

TEST_F(DialogsTest, WhatIsHigherThanTheScreenScrollsAboveItsButtons) {
    const CValueScope system(System());
    CRect area(0, 0, 800, 170);
    // Reads the variable anew at each call, so the smaller area set further down counts for the
    // second run.
    System().workArea = [&] { return area; };
    CTestDlg dialog(574, &m_main);
    const auto getTop = [&](int id) { return dialog.GetDlgItem(id)->GetWindowRect().top - dialog.GetWindowRect().top; };
    CSteps steps{[&] {
                     EXPECT_LE(dialog.GetWindowRect().Height(), 170);
                     // The template is 195 pixels high but its buttons end at about 153, so an
                     // area of 170 just cuts off empty room. With 120 the fields have to scroll.
                     EXPECT_FALSE(dialog.GetStyle() & WS_VSCROLL) << "its empty room was enough";
                     dialog.EndDialog(1);
                 },
                 [&] {
                     // The right and bottom edges of a rectangle lie outside it, hence the step
                     // back by one.
                     EXPECT_TRUE(area.PtInRect(dialog.GetWindowRect().BottomRight() - CPoint(1, 1)));
                     EXPECT_TRUE(dialog.GetStyle() & WS_VSCROLL);
                     const int first = getTop(10), button = getTop(IDOK);
                     Type("\t\t");
                     EXPECT_EQ(Focused(), 12);
                     // At least ten pixels of the focused field must show above the buttons, which
                     // stay where they are.
                     EXPECT_LT(getTop(12) + 10, getTop(IDOK));
                     EXPECT_LT(getTop(10), first);
                     SavePicture(dialog, "dialog_that_scrolls");
                     TurnWheel(dialog, {5, 5}, 120);
                     EXPECT_EQ(getTop(10), first);
                     EXPECT_EQ(getTop(IDOK), button);
                     Click(dialog, IDOK);
                 }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    area.bottom = 120;
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

class CCommands : public CCmdTarget {
public:
    void OnUpdateApply(CCmdUI *ui) { ui->SetText("Now"); }
    static inline const CMessageMap messageMap{&CCmdTarget::messageMap, {on::Update<&CCommands::OnUpdateApply>(20)}};
    const CMessageMap &GetMessageMap() const override { return messageMap; }
};

TEST_F(DialogsTest, ControlsAreUpdatedInTheirOrder) {
    CCommands commands;
    class CNotedCmdUI : public CCmdUI {
    public:
        // Only notes the call, with the number negative when disabling, and leaves the control as
        // it is.
        void Enable(BOOL on) override { m_notes.push_back(on ? int(m_nID) : -int(m_nID)); }
        std::vector<int> m_notes;
    } noted;
    CTestDlg dialog;
    dialog.Create(571, &m_main);
    dialog.UpdateDialogControls(&commands, TRUE);
    EXPECT_EQ(dialog.GetDlgItemText(20), "Now");
    EXPECT_TRUE(dialog.GetDlgItem(10)->IsWindowEnabled()) << "an edit needs no handler";
    EXPECT_FALSE(dialog.GetDlgItem(IDOK)->IsWindowEnabled());
    dialog.UpdateDialogControls(&commands, TRUE, &noted);
    // Button 1 comes first in the template and has no handler, so it is disabled. Button 20 has
    // one and is enabled.
    EXPECT_THAT(noted.m_notes, ElementsAre(-1, 20));
    dialog.UpdateDialogControls(&commands, FALSE, &noted);
    // With FALSE a missing handler disables nothing, so no further call is noted.
    EXPECT_EQ(noted.m_notes.size(), 2u);
}

TEST_F(DialogsTest, ADialogBelongsToTheTopmostModalOne) {
    CWinThread thread;
    thread.m_pMainWnd = &m_main;
    // None of them is given a parent, so each has to find its owner when it starts. The tool
    // window is visible but not modal and must not be chosen.
    CTestDlg first(571), second(572), tool;
    tool.Create(573);
    tool.ShowWindow(SW_SHOW);
    CWnd *firstOwner = nullptr, *secondOwner = nullptr;
    CSteps steps{[&] {
                     firstOwner = first.GetOwner();
                     second.DoModal();
                 },
                 [&] {
                     secondOwner = second.GetOwner();
                     second.SendMessage(WM_CLOSE);
                 },
                 [&] { Press(VK_ESCAPE); }};
    EXPECT_EQ(first.DoModal(), IDCANCEL);
    EXPECT_EQ(firstOwner, &m_main);
    EXPECT_EQ(secondOwner, &first);
}

TEST_F(DialogsTest, EscapeAnswersAMessageBoxThatLeavesNoChoice) {
    const auto press = [](std::initializer_list<int> keys) {
        // Keeps a copy of its own, since the array behind an initializer list is gone by the time
        // the keys are pressed.
        return [keys = std::vector<int>(keys)] {
            for (int key : keys)
                Press(key);
        };
    };
    const struct {
        UINT type;
        std::function<void()> answer;
        int result;
    } cases[] = {{MB_OK, press({VK_ESCAPE}), IDOK},
                 {MB_OKCANCEL, press({VK_ESCAPE}), IDCANCEL},
                 {MB_YESNO | MB_ICONQUESTION,
                  [] {
                      // Yes and No leave a real choice, so Escape must do nothing; the box is then
                      // still open for Alt+N.
                      Press(VK_ESCAPE), Press({VK_MENU, 'N'});
                  },
                  IDNO}};
    for (const auto &row : cases) {
        CSteps steps{row.answer};
        EXPECT_EQ(ShowPlainMessageBox("Rex & Co", "Message", row.type), row.result) << row.type;
    }
}

} // namespace
