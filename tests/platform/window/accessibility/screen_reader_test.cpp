// What the toolkit hands to a screen reader: all that a blind breeder knows of a window.

#include "platform/data/resources/ids.h"
#include "platform/window/accessibility/screen_reader.h"
#include "platform/window/controls/tab.h"
#include "platform/window/controls/tool_tip.h"
#include "platform/window/controls/tree.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/frames/menu.h"
#include "tests/driver/driver.h"

#include <gmock/gmock.h>

#include <QAccessible>
#include <QApplication>
#include <QWidget>

using testing::Contains;
using testing::ElementsAre;

namespace {

// The order of the lines matters: a static names the control behind it, so "&Sex:" becomes the
// name of the combo box. Button 9 follows an edit and takes its name from a tool tip; the tab
// control has no label either and is heard under the dialog's title. A single ampersand is
// dropped, a double one is heard as one.
constexpr const char *kSource = R"(
dialog 590 300 200 "New Dog"
    static - 7 7 40 10 "&Name:"
    edit 10 50 7 80 12
    button 9 131 7 12 12 ownerdraw
    static - 7 27 40 10 "&Sex:"
    droplist 13 50 25 80 60 vscroll
    check 14 7 45 80 10 "&Alive"
    radio 15 7 60 80 10 group "&Dog"
    radio 16 7 72 80 10 "B&itch"
    static - 100 35 80 10 "Litter"
    list 17 100 45 80 40 group
    static - 190 35 80 10 "Breeds"
    tree 18 190 45 80 40
    static - 7 85 80 10 "N&otes && more:"
    edit 19 7 95 80 30 multiline readonly
    tab 20 100 95 80 40
    default 1 7 180 50 14 "OK"
    button 2 60 180 50 14 disabled "Cancel"
)";

const std::map<QAccessible::Role, std::string> kRoles{
    {QAccessible::Dialog, "dialog"},     {QAccessible::StaticText, "label"}, {QAccessible::EditableText, "text"},
    {QAccessible::Button, "button"},     {QAccessible::ComboBox, "combo"},   {QAccessible::CheckBox, "check box"},
    {QAccessible::RadioButton, "radio"}, {QAccessible::List, "list"},        {QAccessible::ListItem, "item"},
    {QAccessible::Tree, "tree"},         {QAccessible::TreeItem, "branch"},  {QAccessible::PageTabList, "tabs"},
    {QAccessible::PageTab, "tab"},       {QAccessible::PopupMenu, "menu"},   {QAccessible::MenuItem, "line"},
};

// Turns one interface into a line of role, name, text after an equals sign, and states, such as
// "text Name=Rex". A role that is not in kRoles gives a question mark. The states keep the order
// of the table below.
std::string Describe(QAccessibleInterface &heard) {
    const auto role = kRoles.find(heard.role());
    std::string line = (role == kRoles.end() ? "?" : role->second) + " " + heard.text(QAccessible::Name).toStdString();
    if (QAccessibleTextInterface *text = heard.textInterface())
        line += "=" + text->text(0, text->characterCount()).toStdString();
    const QAccessible::State state = heard.state();
    const std::pair<bool, const char *> words[] = {
        {state.checked, "checked"},   {state.selected, "selected"}, {state.disabled, "disabled"},
        {state.readOnly, "readonly"}, {state.expanded, "open"},
    };
    for (const auto &[is, word] : words)
        if (is)
            line += std::string(", ") + word;
    return line;
}

// Lists an interface and all below it, parents before children, and checks that each child leads
// back to its parent and index. ASSERT_TRUE needs a void function, hence the lines parameter; a
// null child ends only the current level of the recursion.
void Walk(QAccessibleInterface &heard, std::vector<std::string> &lines) {
    lines.push_back(Describe(heard));
    for (int i = 0; i < heard.childCount(); ++i) {
        QAccessibleInterface *child = heard.child(i);
        ASSERT_TRUE(child) << lines.back();
        EXPECT_EQ(child->parent(), &heard) << Describe(*child);
        EXPECT_EQ(heard.indexOfChild(child), i) << Describe(*child);
        Walk(*child, lines);
    }
}

std::vector<std::string> heardEvents;

// Notes focus and state events only. The line is made when the event arrives, so it shows the
// state of that moment.
void Hear(QAccessibleEvent &event) {
    const std::string heard = Describe(*event.accessibleInterface());
    if (event.type() == QAccessible::Focus)
        heardEvents.push_back(heard);
    if (event.type() == QAccessible::StateChanged)
        heardEvents.push_back("now " + heard);
}

// Empties the list too, so a step sees only what has happened since the last call.
std::vector<std::string> TakeEvents() { return std::exchange(heardEvents, {}); }

class ScreenReaderTest : public testing::Test {
protected:
    // m_dialog exists by now, but only with its number; the source has to be there before a test
    // opens it.
    void SetUp() override { AddResourceSource("dialogs.txt", kSource); }
    void TearDown() override { RemoveAddedResources(); }

    const CValueScope<std::function<void(QAccessibleEvent &)>> m_hearing{ReaderHook(), &Hear};

    // Relies on the dialog being the active window, so the tests call it from a step while DoModal
    // runs.
    static QAccessibleInterface *FindWindow() {
        return QAccessible::queryAccessibleInterface(QApplication::activeWindow());
    }

    class CDogDialog : public CDialog {
    public:
        CDogDialog() : CDialog(590) {}
        BOOL OnInitDialog() override {
            CDialog::OnInitDialog();
            SetDlgItemText(10, "Rex");
            m_tip.Create(this);
            // Only the first line of the tip becomes the button's name.
            m_tip.AddTool(GetDlgItem(9), "Choose a kennel name\r\nOf those in use");
            m_pHintToolTip = &m_tip;
            for (const char *text : {"Male", "Female"}) {
                GetDlgItem(13)->SendMessage(CB_ADDSTRING, 0, LPARAM(text));
                GetDlgItem(17)->SendMessage(LB_ADDSTRING, 0, LPARAM(text));
            }
            GetDlgItem(13)->SendMessage(CB_SETCURSEL, 0);
            CheckDlgButton(14, 1);
            CTreeCtrl tree;
            // The wrapper borrows the handle of a control that the dialog already has. Small stays
            // closed, so Pug below it is not among the lines heard.
            tree.m_hWnd = GetDlgItem(18)->m_hWnd;
            tree.InsertItem("Pug", tree.InsertItem("Small"));
            CTabCtrl tabs;
            tabs.m_hWnd = GetDlgItem(20)->m_hWnd;
            tabs.InsertItem(0, "&General");
            tabs.InsertItem(1, "&Notes");
            return TRUE;
        }
        CToolTipCtrl m_tip;
    };
    CDogDialog m_dialog;
};

TEST_F(ScreenReaderTest, EveryControlHasItsRoleNameValueAndState) {
    for (int opening = 0; opening < 2; ++opening) { // the toolkit may use the places of the first controls again
        CDogDialog dialog;
        std::vector<std::string> lines;
        // DoModal returns only once the dialog has ended, so the walk and EndDialog must be set up
        // as a step before the call.
        CSteps steps{[&] {
            Walk(*FindWindow(), lines);
            dialog.EndDialog(1);
        }};
        dialog.DoModal();
        EXPECT_THAT(lines,
                    ElementsAre("dialog New Dog", "label Name", "text Name=Rex", "button Choose a kennel name",
                                "label Sex", "combo Sex=Male", "item Male, selected", "item Female",
                                "check box Alive, checked", "radio Dog", "radio Bitch", "label Litter", "list Litter",
                                "item Male", "item Female", "label Breeds", "tree Breeds", "branch Small",
                                "label Notes & more", "text Notes & more=, readonly", "tabs New Dog",
                                "tab General, selected", "tab Notes", "button OK", "button Cancel, disabled"));
    }
}

TEST_F(ScreenReaderTest, TellsWhereTheFocusIsAndWhatChangesThere) {
    std::vector<std::string> focus, combo, check, list;
    // A step takes the events of the keys pressed in the one before. Two tabs lead from the edit
    // over button 9 to the combo box, where Down moves from Male to Female. Tab and Space then
    // reach and clear the check box, so its line lacks "checked". The list has no selection at
    // first, and Down picks Male.
    CSteps steps{
        [&] { focus = TakeEvents(), Press(VK_TAB), Press(VK_TAB); },
        [&] { TakeEvents(), Press(VK_DOWN); },
        [&] { combo = TakeEvents(), Press(VK_TAB), Press(VK_SPACE); },
        [&] { check = TakeEvents(), m_dialog.GetDlgItem(17)->SetFocus(), Press(VK_DOWN); },
        [&] { list = TakeEvents(), m_dialog.EndDialog(1); },
    };
    m_dialog.DoModal();
    EXPECT_THAT(focus, Contains("text Name=Rex"));
    EXPECT_THAT(combo, ElementsAre("item Female, selected"));
    EXPECT_THAT(check, Contains("now check box Alive"));
    EXPECT_EQ(list.back(), "item Male, selected");
}

TEST_F(ScreenReaderTest, AMenuIsHeardLineByLine) {
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 5, "&Open\tCtrl+O");
    menu.AppendMenu(MF_GRAYED, 6, "Close");
    std::vector<std::string> heard;
    // The first call drops what the dialog itself caused. Escape closes only the menu, so one more
    // step has to end the dialog.
    CSteps steps{
        [&] { TakeEvents(), menu.TrackPopupMenu(0, 50, 50, &m_dialog); },
        [] { Press(VK_DOWN); },
        [&] { heard = TakeEvents(), Press(VK_ESCAPE); },
        [&] { m_dialog.EndDialog(1); },
    };
    m_dialog.DoModal();
    // The tab between text and shortcut is heard as a comma.
    EXPECT_EQ(heard.back(), "line Open, Ctrl+O, selected");
}

TEST_F(ScreenReaderTest, AnInterfaceOutlivesItsWindow) {
    std::vector<QAccessibleInterface *> held;
    QAccessible::Id button = 0;
    CSteps steps{[&] {
        QAccessibleInterface *window = FindWindow();
        for (int i = 0; i < window->childCount(); ++i)
            held.push_back(window->child(i));
        // Counted from 0 in the order of the dialog's lines, 4 is the combo box and 2 the button.
        held.push_back(held[4]->child(0)); // an item
        button = QAccessible::uniqueId(held[2]);
        m_dialog.EndDialog(1);
        m_dialog.DestroyWindow();
        // The window is gone, but the interfaces can still be asked and must answer as invalid and
        // empty.
        for (QAccessibleInterface *gone : held) {
            EXPECT_FALSE(gone->isValid());
            EXPECT_EQ(Describe(*gone), "? ");
            EXPECT_EQ(gone->childCount(), 0);
            EXPECT_TRUE(gone->rect().isEmpty());
        }
    }};
    m_dialog.DoModal();
    Settle();
    // After Settle the pointers in held may no longer be valid, so the button is looked up by its
    // id, which must lead nowhere.
    EXPECT_FALSE(QAccessible::accessibleInterface(button));
}

} // namespace
