// Edit boxes, cells edited in place, and the dialogs that ask for a text or a choice.

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/choice_dlg.h"
#include "ui/controls/edits/edit_text_dlg.h"
#include "ui/controls/edits/in_place_edit.h"
#include "ui/controls/edits/input_text_dlg.h"
#include "ui/controls/menus/menu_commands.h"
#include "ui/framework/dialogs/decimal_exchange.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <optional>

using testing::ElementsAre;

namespace {

// Answers message boxes with OK instead of showing them and keeps the last text in m_message. The
// function stored in g_messageHost captures the fixture, so m_host has to put the former host back
// when the fixture ends.
class EditsTest : public testing::Test {
protected:
    void SetUp() override {
        g_messageHost.show = [this](const CAppMessage &message) { return m_message = message.text, int(IDOK); };
    }
    void TearDown() override { RemoveAddedResources(); }

    const CValueScope<CMessageHost> m_host{g_messageHost};
    CString m_message;
};

// --- In place

struct CEnd {
    std::string text;
    // 0 where the edit ended because the focus went elsewhere, not by a key.
    UINT key;
    friend bool operator==(const CEnd &, const CEnd &) = default;
};

// Hands its end to the test through a reference, so the optional must outlive the edit. Nobody in
// the test deletes these objects: the caller raises count before new, the destructor lowers it,
// and 0 shows that the edit has deleted itself.
class CCellEdit : public CInPlaceEditBase {
public:
    CCellEdit(CWnd *parent, UINT firstKey, std::optional<CEnd> &end)
        : CInPlaceEditBase(parent, {10, 10, 60, 30}, 0, 5, "Rex", firstKey), m_end(end) {}
    ~CCellEdit() override { --count; }
    void EndEdit() override {
        EXPECT_FALSE(m_end) << "ended twice";
        m_end = CEnd{std::string(GetWindowText().View()), m_endKey};
        // Posted, not sent, so that the window is not destroyed while the handler that called
        // EndEdit is still running.
        PostMessage(WM_CLOSE);
    }
    static inline int count = 0;

private:
    std::optional<CEnd> &m_end;
};

TEST_F(EditsTest, ACellIsEditedInPlace) {
    CWnd parent;
    RegisterWindowClass("Grid", {.backgroundColour = COLOR_BTNFACE});
    parent.CreateEx(0, "Grid", "", WS_POPUP | WS_VISIBLE, {50, 50, 250, 150}, nullptr, 0);
    struct {
        // The key that opened the cell: 'A' takes the place of "Rex", VK_BACK drops its last
        // letter, while 0 and 1 leave the text whole.
        UINT firstKey;
        const char *shown;
        std::function<void()> act;
        // With Escape the text is "Rex" again, even where the first key had already changed it to
        // "A" or "Re".
        CEnd end;
    } const kCases[] = {
        {'A', "A", [] { Type("jax\t"); }, {"Ajax", VK_TAB}},
        {VK_BACK, "Re", [] { Type("\n"); }, {"Re", VK_RETURN}},
        {'A', "A", [] { Press(VK_ESCAPE); }, {"Rex", VK_ESCAPE}},
        {VK_BACK, "Re", [] { Press(VK_ESCAPE); }, {"Rex", VK_ESCAPE}},
        {0, "Rex", [] { Type("Fido"), Press(VK_DOWN); }, {"Fido", VK_DOWN}},
        {1,
         "Rex",
         [] {
             // With 1 the text is not selected and the caret stands at its end, so one step left
             // puts the i between e and x. With 0 the text is selected, and typing "Fido" replaces
             // it.
             Press(VK_LEFT), Type("i"), Press({VK_CONTROL, VK_UP});
         },
         {"Reix", VK_UP}},
        {0,
         "Rex",
         [] {
             Press({VK_CONTROL, 'C'}), Type("+\t");
         },
         {"+", VK_TAB}}, // it copies, and the edit goes on
        {0, "Rex", [&] { parent.SetFocus(); }, {"Rex", 0}},
    };
    for (const auto &row : kCases) {
        std::optional<CEnd> end;
        ++CCellEdit::count;
        const CWnd *edit = new CCellEdit(&parent, row.firstKey, end);
        EXPECT_EQ(edit->GetWindowText(), row.shown);
        // The action ends the edit and Settle lets the posted WM_CLOSE arrive, after which edit
        // points to a deleted object and only end may be read.
        row.act();
        Settle();
        ASSERT_TRUE(end) << row.end.text;
        EXPECT_EQ(end->text, row.end.text);
        EXPECT_EQ(end->key, row.end.key) << row.end.text;
        EXPECT_EQ(CCellEdit::count, 0);
    }
    CString copied;
    GetClipboardText(copied);
    EXPECT_EQ(copied, "Rex");

    std::optional<CEnd> end;
    ++CCellEdit::count;
    CWnd *edit = new CCellEdit(&parent, 0, end);
    Type("Ch. Brindle Lad of Thornfield");
    SavePicture(parent, "in_place");
    EXPECT_GT(edit->GetClientRect().Width(), 120);
    Type(" and all of his many descendants");
    // More text does not take the edit past the right edge of its parent.
    EXPECT_EQ(edit->GetWindowRect().right, parent.GetWindowRect().right);
    parent.DestroyWindow(); // may happen at any time
    EXPECT_EQ(CCellEdit::count, 0);
}

// --- Edit boxes

class CMenuEdit : public CMyEdit {
public:
    // Command 100 goes to the window that GetMenuTarget returns, so m_target must be set before
    // the menu opens; the dialog's message map then finds OnInsertName.
    BOOL BuildContextMenu(CIconMenu &menu) override { return menu.AppendItem(0, 100, "&Insert Name"); }
    CWnd *GetMenuTarget() override { return m_target; }
    CWnd *m_target = nullptr;
};

class CEditsDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    void OnInsertName() { m_edit.ReplaceSel("Bess"); }
    void OnUpdateInsertName(CCmdUI *ui) { ui->Enable(); }
    // The tests use templates that lack some of these ids: one has no 10 and 11, another has
    // nothing else. The exchange therefore also runs for controls that do not exist.
    void DoDataExchange(CDataExchange *exchange) override {
        CMyDialog::DoDataExchange(exchange);
        DDX_Control(exchange, 10, m_edit);
        DDX_Control(exchange, 11, m_notes);
        DDX_Measurement(exchange, 12, m_width, m_checks);
        // Has to follow DDX_Measurement, since it checks the m_width just read: "11" is read and
        // then refused, as 11 lies above 10.
        DDV_MeasurementRange(exchange, m_width, CDecimal(0, 0), CDecimal(10, 0));
        DDX_Percentage(exchange, 13, m_share, 0);
        DDX_SpinRange(exchange, 14, 1, 20);
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override {
        m_commands.push_back(LOWORD(wParam));
        return CMyDialog::OnCommand(wParam, lParam);
    }
    CMenuEdit m_edit;
    CMyEdit m_notes;
    CDecimal m_width = CDecimal::CDecimalForLength(1), m_share{2};
    UINT m_checks = kMustBeReadable | kMustBePositive;
    std::vector<int> m_commands;
};

const CMessageMap CEditsDlg::messageMap{&CMyDialog::messageMap,
                                        {
                                            on::Command<&CEditsDlg::OnInsertName>(100),
                                            on::Update<&CEditsDlg::OnUpdateInsertName>(100),
                                        }};

TEST_F(EditsTest, OptionsOfEditBoxes) {
    AddResourceSource("dialogs_test.txt", "dialog 7 160 120 \"Form\"\n"
                                          "  edit 10 5 5 100 12\n"
                                          "  edit 11 5 20 100 40 multiline\n"
                                          "  edit 12 5 62 50 12\n"
                                          "  edit 13 60 62 50 12\n"
                                          "  edit 14 5 80 30 12\n"
                                          "  spin 15 35 80 8 12\n"
                                          "  default 1 105 100 50 14 \"OK\"\n");
    CEditsDlg dialog;
    dialog.Create(7);
    dialog.m_edit.m_target = &dialog;
    dialog.m_edit.SetBackgroundColour(RGB(255, 240, 200));
    dialog.m_edit.SetTextColour(RGB(120, 0, 0));
    dialog.m_edit.SetWindowText("Ch. Rex of Thornfield");
    dialog.ShowWindow(SW_SHOW);
    Settle();
    EXPECT_EQ(dialog.m_edit.SetTextColour(RGB(120, 0, 0)), RGB(120, 0, 0));

    // Counts characters from 0: "Ch. " takes 0 to 3, so 4 to 7 is "Rex", the end being excluded.
    dialog.m_edit.SetSel(4, 7);
    const CMyEdit::CParts parts = dialog.m_edit.GetSelectionParts();
    EXPECT_THAT((std::vector{parts.before, parts.selected, parts.after}), ElementsAre("Ch. ", "Rex", " of Thornfield"));

    const CPoint middle = dialog.m_notes.GetWindowRect().CenterPoint();
    dialog.m_notes.SetHeightForLines(2);
    EXPECT_EQ(dialog.m_notes.GetWindowRect().CenterPoint(), middle);
    SavePicture(dialog, "edits");

    dialog.m_commands.clear();
    dialog.m_notes.SetWindowText("quiet");
    dialog.m_notes.m_notifyOnSetText = TRUE;
    dialog.m_notes.SetWindowText("loud");
    // A multiline edit sends no EN_CHANGE for WM_SETTEXT, so "quiet" leaves no command; with
    // m_notifyOnSetText set, "loud" leaves exactly one, with the id 11 of the notes.
    EXPECT_THAT(dialog.m_commands, ElementsAre(11));

    dialog.m_notes.m_deselectOnFocus = TRUE;
    dialog.m_edit.SetFocus();
    // Tabbing into an edit normally selects its text, and "er" would then replace "loud".
    Type("\t");
    Type("er");
    EXPECT_THAT(dialog.m_notes.GetWindowText().GetString(), testing::HasSubstr("loud"));
    dialog.m_edit.SetFocus();
    dialog.m_edit.SetSel(4, 7);
    CSteps steps{[&] { Press('I'); }};
    Press({VK_SHIFT, VK_F10}); // its own menu
    EXPECT_EQ(dialog.m_edit.GetWindowText(), "Ch. Bess of Thornfield");
}

TEST_F(EditsTest, NumbersAreReadAndShownAgain) {
    AddResourceSource("dialogs_test.txt", "dialog 7 160 120 \"Form\"\n"
                                          "  edit 12 5 62 50 12\n"
                                          "  edit 13 60 62 50 12\n"
                                          "  edit 14 5 80 30 12\n"
                                          "  spin 15 35 80 8 12\n");
    CEditsDlg dialog;
    dialog.Create(7);
    EXPECT_EQ(dialog.GetDlgItemText(12), "1 in");
    struct {
        const char *typed;
        // Without kMustBeReadable an unreadable text is no error.
        UINT checks;
        const char *shown, *message;
    } const kCases[] = {
        {"2 cm", kMustBeReadable, "0.7874 in", ""},
        {"2,54 cm", kMustBeReadable, "1 in", ""},
        {"1 cubit", kMustBeReadable, "1 cubit", "Invalid measurement. "},
        {"2 cm", kMustBeReadable, "0.7874 in", ""},
        {"--", kMustBeReadable, "--", "Invalid measurement. "},
        {"--", 0, "0.7874 in", ""},
        {"0", kMustBePositive, "0", "A positive measurement is expected here."},
        {"0", kMustNotBeNegative, "0 in", ""},
        {"-1", kMustNotBeNegative, "-1", "A non-negative measurement is expected here."},
        {"11", 0, "11 in", "A measurement between 0 in and 10 in is expected. "},
    };
    // The rows build on each other through m_width, so their order matters: "2 cm" sets 2 / 2.54 =
    // 0.7874, the refused "--" leaves that alone, and "--" without checks falls back on it and
    // shows "0.7874 in".
    for (const auto &row : kCases) {
        m_message.Empty();
        dialog.m_checks = row.checks;
        dialog.SetDlgItemText(12, row.typed);
        dialog.SetDlgItemText(13, "12,5 %");
        const BOOL saved = dialog.UpdateData(TRUE);
        EXPECT_EQ(saved, m_message.IsEmpty());
        // A text refused by the reading stays as typed. "11" passes that step and is shown as "11
        // in", though the range check then refuses it.
        EXPECT_EQ(dialog.GetDlgItemText(12), row.shown);
        EXPECT_EQ(m_message, row.message);
    }
    EXPECT_EQ(dialog.m_share.GetDouble(), 12.5);
    int lower = 0, upper = 0;
    dialog.GetDlgItem(15)->SendMessage(UDM_GETRANGE32, WPARAM(&lower), LPARAM(&upper));
    // Packs both limits into one number: 1 * 100 + 20 = 120, the range that DDX_SpinRange set
    // through edit 14 for the spin beside it.
    EXPECT_EQ(lower * 100 + upper, 120);
}

// --- Dialogs

TEST_F(EditsTest, ATextThatMayNotBeUsedKeepsTheDialogOpen) {
    constexpr int kProblem = 39521;
    struct {
        const char *allowed, *forbidden, *text, *message;
    } const kCases[] = {
        {"0123456789", "", "12a4", "You may not use the a character here. "},
        {"", ":/\\", "a\\b", "You may not use the \\ character here. "},
        {"", "", "  ", "You must enter a non-empty string in the box. "},
    };
    for (const auto &row : kCases) {
        CInputTextDlg dialog(498);
        dialog.SetTitle("%s", "New Form");
        dialog.m_prompt = "Enter a name for \"50% & more\":";
        dialog.m_text = "Form";
        dialog.m_emptyAllowed = FALSE;
        dialog.m_allowedCharacters = row.allowed;
        dialog.m_forbiddenCharacters = row.forbidden;
        CSteps steps{
            [&] { Type(row.text); },
            [&] {
                // OK is disabled, yet Return still tries to accept the text and brings up the
                // message, whose text the next step finds in m_message.
                EXPECT_FALSE(dialog.GetDlgItem(IDOK)->IsWindowEnabled());
                EXPECT_EQ(dialog.GetDlgItemText(kProblem) + ". ", row.message);
                SavePicture(dialog, "input_text");
                Press(VK_RETURN);
            },
            [&] {
                EXPECT_EQ(m_message, row.message);
                EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(39520));
                Press({VK_CONTROL, 'A'});
                Type(" 42 ");
                EXPECT_EQ(dialog.GetDlgItemText(kProblem), "");
                Press(VK_RETURN);
            },
        };
        EXPECT_EQ(dialog.DoModal(), int(IDOK));
        // The spaces typed around 42 do not count, which is also why the row of two blanks is
        // taken as empty.
        EXPECT_EQ(dialog.m_text, "42");
    }
}

TEST_F(EditsTest, ALongTextOpensInAWindowOfItsOwn) {
    AddResourceSource("dialogs_test.txt", "dialog 7 160 60 \"Form\"\n"
                                          "  edit 10 5 5 100 12\n"
                                          "  edit 11 5 20 100 20 multiline\n");
    CEditsDlg dialog;
    dialog.Create(7);
    dialog.ShowWindow(SW_SHOW);
    dialog.m_notes.SetWindowText("first\r\nsecond");
    dialog.m_notes.m_textDialogId = 567;
    // Cancel comes first because it must leave the text as it was; OK after it then starts from
    // the same two lines.
    for (int answer : {int(IDCANCEL), int(IDOK)}) {
        CSteps steps{
            [&] {
                // The double click returns only when the opened dialog closes, so that dialog is
                // found as the active window while it is up.
                CWnd *opened = CWnd::GetActiveWindow();
                EXPECT_EQ(opened->GetDlgItemText(39904), "first\r\nsecond");
                Press({VK_CONTROL, VK_END});
                Type("\nthird");
                opened->MoveWindow(opened->GetWindowRect().left, opened->GetWindowRect().top, 500, 300);
                Settle();
                SavePicture(*opened, "edit_text");
                Click(*opened, answer);
            },
        };
        DoubleClick(dialog.m_notes, POINT{10, 5});
        EXPECT_EQ(dialog.m_notes.GetWindowText(), answer == IDOK ? "first\r\nsecond\r\nthird" : "first\r\nsecond");
    }
}

TEST_F(EditsTest, ChoicesAreProposedAndDisabled) {
    AddResourceSource("dialogs_test.txt", "dialog 7 180 80 \"Import Field Error\"\n"
                                          "  static 40030 5 5 170 8 noprefix\n"
                                          "  radio 40029 5 16 170 10 group \"Use %s\"\n"
                                          "  radio - 5 27 170 10 \"Use %s instead of %s\"\n"
                                          "  radio - 5 38 170 10 \"Ignore\"\n"
                                          "  default 1 125 61 50 14 group \"OK\"\n");
    struct {
        // One bit for each choice, counted from 0: 2 bars the second, 6 the second and third. A
        // barred choice 1 gives way to 2 if that is free, else to 0; with 7 nothing is left and
        // the result is -1.
        DWORD disabled;
        int selected, proposed;
    } const kCases[] = {{4, 1, 1}, {2, 1, 2}, {6, 1, 0}, {7, 0, -1}};
    for (const auto &row : kCases) {
        CChoiceDlg dialog(7);
        dialog.m_disabledChoices = row.disabled;
        dialog.m_selectedChoice = row.selected;
        // Text put in for %s is not expanded again, though this one holds a %s of its own.
        dialog.m_arguments[0][0] = "50%s ~Animal~ & Co";
        dialog.m_arguments[1] = {"this", "that"};
        CSteps steps{[&] {
            EXPECT_EQ(dialog.GetDlgItemText(40029), "Use 50%s ~Animal~ && Co"); // as a letter
            SavePicture(dialog, "choice");
            Press(VK_RETURN);
        }};
        EXPECT_EQ(dialog.DoModal(), int(IDOK));
        EXPECT_EQ(dialog.m_selectedChoice, row.proposed);
    }
}

TEST_F(EditsTest, OptionsAreTicked) {
    CCheckChoiceDlg dialog(424);
    dialog.SetTitle("Database Inconsistencies");
    dialog.m_prompt = "Which checks do you want to carry out?";
    // Each option has a bit of its own. From 3, Space on the focused last row adds 8 and, one row
    // up, 4, which makes 15; the 2 stays in although that option is disabled.
    dialog.m_options = {{"Parents that are younger than their children", 1}, {"Links", 2}, {"Names", 4}, {"Dates", 8}};
    dialog.m_checked = 3;
    dialog.m_disabled = 2;
    CSteps steps{
        [&] {
            SavePicture(dialog, "check_choice");
            Press(VK_SPACE); // the last one has the focus
            Press(VK_UP);
            Press(VK_SPACE);
            Press(VK_RETURN);
        },
    };
    EXPECT_EQ(dialog.DoModal(), int(IDOK));
    EXPECT_EQ(dialog.m_checked, 15u);
}

} // namespace
