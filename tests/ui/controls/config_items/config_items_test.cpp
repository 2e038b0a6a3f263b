// Named items of a kind: organised, chosen, added and edited.

#include "core/program/messages.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/two_list_chooser.h"
#include "ui/controls/config_items/config_item_combo.h"
#include "ui/controls/config_items/config_item_windows.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/framework/dialogs/config_item_editors.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// Ids of the organiser's controls, numbered in sequence from kDuplicate, so a new one in the
// middle would shift those after it.
enum : int { kDuplicate = 39117, kDelete, kPreview, kUpdate, kList, kNew, kRename, kCount };
// kShade and the three from kCombo on must agree with the numbers in kSource.
enum : int { kName = 39520, kShade = 10, kCombo = 20, kComboButton, kListBox };

// The smallest useful item: its whole state is one text, which it gives to the list and takes back
// through GetText and SetText.
class CColour : public CConfigItem {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CPersistentObject *Clone() const override { return new CColour(*this); }
    // No two items ever count as equal here, so where an edit is found to change nothing, that
    // cannot come from this method.
    BOOL IsEqual(const CPersistentObject &) const override { return FALSE; }

    void Reset() override { m_shade = "plain"; }
    CString GetText() const override { return m_shade; }
    // The text is stored even when it is refused. "damaged" stands in for a stored text that
    // cannot be read.
    BOOL SetText(const CString &text) override {
        m_shade = text;
        return text != "damaged";
    }
    CString GetDescription() const override { return "Shade: " + m_shade; }
    BOOL Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option) override;

    CString m_shade;
};
const CRuntimeClass CColour::kClass{"CColour", &CConfigItem::kClass, 0xFFFF, &CreateObjectOf<CColour>};

class CColourDlg : public CConfigItemDlg<CColour> {
public:
    using CConfigItemDlg::CConfigItemDlg;
    void DoDataExchange(CDataExchange *exchange) override {
        CConfigItemDlg::DoDataExchange(exchange);
        DDX_Text(exchange, kShade, m_item.m_shade);
    }
};

// Only OK counts as an edit. Whether the item is new, the context and the option make no
// difference to a colour.
BOOL CColour::Edit(CWnd *parent, const CString &caption, BOOL, CObject *, LPARAM) {
    return CColourDlg(*this, 60030, caption, parent).DoModal() == IDOK;
}

// The list under test. It lets a test name the items that are fixed, and counts the change notices
// in m_changes.
class CColourList : public CConfigItemListBase {
public:
    CColourList() : CConfigItemListBase(17, CColour::kClass) {
        m_kindName = "Colour";
        m_pluralKindName = "Colours";
        m_hint = "The colour of the coat";
    }
    CStringArray GetFixedNames() const override { return m_fixed; }
    void OnChanged(CObject *) override { ++m_changes; }
    CStringArray m_fixed;
    int m_changes = 0;
};

constexpr char kSource[] = R"(
dialog 60030 160 50
  static - 5 7 40 8 "&Shade:"
  edit 10 50 5 105 12
  default 1 50 31 50 14 "OK"
  button 2 105 31 50 14 "Cancel"

dialog 60031 200 110 "Coat"
  static - 5 7 40 8 "&Colour:"
  combo 20 50 5 120 80 sorted
  button 21 170 5 12 12 ownerdraw
  list 22 50 22 120 60 sorted
  default 1 90 91 50 14 "OK"
  button 2 145 91 50 14 "Cancel"
)";

// Two choosers on the same list: a combo box with an edit button, and a list box without one that
// may be left empty.
class CCoatDlg : public CMyDialog {
public:
    explicit CCoatDlg(CColourList &list) : CMyDialog(60031), m_list(list) {}
    void DoDataExchange(CDataExchange *exchange) override {
        CMyDialog::DoDataExchange(exchange);
        // m_flags is read again at each exchange, so a test can change the rules while the dialog
        // is open.
        m_list.SetUpChooser(exchange, kCombo, kComboButton, m_chooser, m_colour, nullptr, 0, m_flags);
        m_list.SetUpChooser(exchange, kListBox, 0, m_second, m_markings, nullptr, 0, CConfigItemCombo::kMayBeEmpty);
    }
    CColourList &m_list;
    CConfigItemCombo m_chooser, m_second;
    CString m_colour, m_markings;
    int m_flags = 0;
};

// Makes the organiser for colours, which the list reaches through the kWindows table by the item's
// class. The limit of 4 leaves room for one more than the three items of the fixture.
std::unique_ptr<COrganiseDlg> CreateColourOrganiser(const CConfigItemListBase &, CObject *) {
    auto dialog = std::make_unique<COrganiseDlg>(428);
    dialog->m_buttonNoun = "Colour";
    dialog->m_titlePattern = "Organise %s";
    dialog->m_extendedNames = TRUE;
    dialog->m_maximumCount = 4;
    return dialog;
}
constexpr CConfigItemWindows kWindows[] = {{&CColour::kClass, nullptr, CreateColourOrganiser}};

// Holds a list of three colours and puts its own message function in place of the real message
// boxes: each text is kept, and m_answer is returned as the button pressed.
class ConfigItemsTest : public testing::Test {
    const CValueScope<CConfigItemHost> m_windows{g_configItemHost, MakeConfigItemHost(kWindows)};
    // Given no new value, this only remembers the host and restores it at the end. SetUp stores a
    // function that refers to this fixture, which must not stay behind once the fixture is gone.
    const CValueScope<CMessageHost> m_messageHost{g_messageHost};

protected:
    void SetUp() override {
        AddResourceSource("dialogs_test.txt", kSource);
        g_messageHost.show = [this](const CAppMessage &message) {
            m_messages.emplace_back(message.text.View());
            return m_answer;
        };
        // In sorted order these are "50%s & more", "Foo" and "Foo*", which is the order the keys
        // move through. Each shade is the name with " shade" after it.
        for (const char *name : {"Foo", "Foo*", "50%s & more"})
            m_list.SetItem(name, name + CString(" shade"), 15);
    }
    void TearDown() override { RemoveAddedResources(); }
    // The steps open dialogs on top of each other, so they address whichever is active at that
    // moment.
    static CWnd &Top() { return *CWnd::GetActiveWindow(); }
    // Organise does not return until its dialog closes, so the steps must be set up before it and
    // live until it ends.
    static void Organise(CColourList &list, std::initializer_list<CSteps::Step> steps, int answer = IDOK) {
        const CSteps all(steps);
        EXPECT_EQ(list.Organise(nullptr), answer == IDOK);
    }
    std::vector<std::string> GetNames() const {
        std::vector<std::string> names;
        for (const CString &name : m_list.GetNames())
            names.emplace_back(name.View());
        return names;
    }

    CColourList m_list;
    std::vector<std::string> m_messages;
    int m_answer = IDOK;
};

// One pass through update, new and rename. Each step acts on the window that the step before it
// opened or returned to: the organiser, the name prompt or the editor.
TEST_F(ConfigItemsTest, ItemsAreOrganisedByKeyboard) {
    Organise(m_list, {
                         [] {
                             SavePicture(Top(), "organise");
                             EXPECT_EQ(Top().GetWindowText(), "Organise Colours");
                             EXPECT_EQ(Top().GetDlgItemText(kCount), "3 colours");
                             EXPECT_EQ(Top().GetDlgItemText(kPreview), "Shade: 50%s & more shade");
                             Press({VK_MENU, 'U'});
                         },
                         [] {
                             EXPECT_EQ(Top().GetWindowText(), " '50%s & more' Colour Properties");
                             Type("dark\n");
                         },
                         [] {
                             EXPECT_EQ(Top().GetDlgItemText(kPreview), "Shade: dark");
                             Press({VK_MENU, 'N'});
                         },
                         [] { Type("foo\n"); }, // taken, whatever the capitals
                         [] {
                             // The prompt comes back with the refused name still in it, and typing
                             // replaces it.
                             EXPECT_EQ(Top().GetDlgItemText(kName), "foo");
                             Type("Teal\n");
                         },
                         [] { Press(VK_RETURN); }, // the editor
                         [] {
                             // "Teal" is the fourth item and reaches the organiser's limit.
                             EXPECT_FALSE(Top().GetDlgItem(kNew)->IsWindowEnabled()) << "four at most";
                             Press({VK_MENU, 'R'});
                         },
                         [] { Type("Blue/green\n"); }, [] { Type("\t\t\n"); }, // past "Delete"
                     });
    EXPECT_THAT(GetNames(), ElementsAre("50%s & more", "Blue/green", "Foo", "Foo*"));
    // "Teal" was accepted in the editor as Reset left it, and renaming kept its text.
    EXPECT_EQ(m_list.m_texts["Blue/green"], "plain");
    // An update, a new item and a rename give a single notice for the whole visit.
    EXPECT_EQ(m_list.m_changes, 1);
    EXPECT_THAT(m_messages, ElementsAre(testing::StartsWith("There is already a colour with the name 'foo'.")));
}

// "Foo*" and "Foo" are separate items, so deleting the last one leaves "Foo", which then becomes
// the selected item in the preview.
TEST_F(ConfigItemsTest, AStarCanBePartOfAName) {
    Organise(m_list, {[] {
                          Press(VK_END);
                          Click(Top(), kDelete);
                          EXPECT_EQ(Top().GetDlgItemText(kCount), "2 colours");
                          EXPECT_EQ(Top().GetDlgItemText(kPreview), "Shade: Foo shade");
                      },
                      [] { Click(Top(), IDOK); }});
    EXPECT_THAT(GetNames(), ElementsAre("50%s & more", "Foo"));
}

TEST_F(ConfigItemsTest, WhatIsFixedOrProtectedStays) {
    // Fixed names are compared without regard to capitals, so this protects "50%s & more", the
    // item selected when the organiser opens.
    m_list.m_fixed = {"50%S & MORE"};
    Organise(m_list,
             {[] {
                  SavePicture(Top(), "organise_note");
                  for (int id : {kUpdate, kRename, kDelete})
                      EXPECT_FALSE(Top().GetDlgItem(id)->IsWindowEnabled()) << id;
                  // A fixed item can still be copied, since that leaves the item itself alone.
                  EXPECT_TRUE(Top().GetDlgItem(kDuplicate)->IsWindowEnabled());
                  DoubleClick(*Top().GetDlgItem(kList), POINT{40, 8});
              },
              [] { Press(VK_ESCAPE); }},
             IDCANCEL);
    EXPECT_FALSE(m_list.EditItem("50%s & more", nullptr, nullptr, 0));
    // One message in all: the double click and the direct EditItem call do not each add one.
    EXPECT_THAT(m_messages, ElementsAre("Sorry, this colour is fixed and may not be edited."));
    EXPECT_EQ(m_list.m_changes, 0);
}

// Accepting the editor with the text unchanged gives FALSE and no notice.
TEST_F(ConfigItemsTest, OnlyAChangeIsStored) {
    const CSteps steps{[] { Press(VK_RETURN); }, [] { Type("light\n"); }};
    EXPECT_FALSE(m_list.EditItem("Foo", nullptr, nullptr, 0));
    EXPECT_TRUE(m_list.EditItem("Foo", nullptr, nullptr, 0));
    m_list.SetItem("Bad", "damaged", 0);
    // SetText refuses this text, so no editor opens. That is why there are only two steps for
    // three calls. SetItem is not counted as a change either.
    EXPECT_FALSE(m_list.EditItem("Bad", nullptr, nullptr, 0));
    EXPECT_EQ(m_list.m_texts["Foo"], "light");
    EXPECT_EQ(m_list.m_changes, 1);
}

TEST_F(ConfigItemsTest, ATypedNameCanBeAdded) {
    // "No" has to come first: both rounds share m_list, and the second leaves "Teal" in it.
    for (const int answer : {IDNO, IDYES}) {
        m_answer = answer;
        m_messages.clear();
        CCoatDlg dialog(m_list);
        dialog.m_colour = "Foo";
        CSteps steps{
            [&] {
                SavePicture(dialog, "chooser");
                Type("Teal\n");
            },
            [&] {
                if (answer == IDYES)
                    return Press(VK_RETURN); // the editor
                // The focus is in the edit field inside the combo box, so its parent is compared.
                // After "No" the user is back where the name was typed.
                EXPECT_EQ(CWnd::GetFocus()->GetParent(), dialog.GetDlgItem(kCombo));
                Press(VK_ESCAPE);
            },
        };
        // After "Yes", accepting the editor also completes the OK that began with Enter, and the
        // dialog closes without a further step.
        EXPECT_EQ(dialog.DoModal(), answer == IDYES ? IDOK : IDCANCEL);
        EXPECT_THAT(m_messages, ElementsAre("The colour 'Teal' is not known.\n\nDid you mean to add a colour?"));
        EXPECT_EQ(m_list.m_texts.Find("Teal") != nullptr, answer == IDYES);
        EXPECT_EQ(m_list.m_changes, answer == IDYES);
    }
}

TEST_F(ConfigItemsTest, TheButtonEditsTheChosenItem) {
    CCoatDlg dialog(m_list);
    dialog.m_colour = "Foo";
    CSteps steps{
        [&] { Click(dialog, kComboButton); },
        [&] {
            EXPECT_EQ(Top().GetWindowText(), "'Foo' Colour Properties");
            Type("light\n");
        },
        [&] {
            EXPECT_EQ(dialog.m_chooser.GetSelectedName(), "Foo");
            // The beginning of a name is enough to select the item.
            dialog.m_chooser.SelectName("50");
            EXPECT_EQ(dialog.m_chooser.GetSelectedName(), "50%s & more");
            dialog.SetDlgItemText(kCombo, "");
            // m_flags is still 0, so an empty name is refused and the dialog stays open. The empty
            // list box below brings no message, because it has kMayBeEmpty.
            Click(dialog, IDOK);
            EXPECT_THAT(m_messages, ElementsAre("You need to enter or select the colour here. "));
            // With kAnyName an unknown name is accepted without a question. It is not added to the
            // list, so the edit of "Foo" remains the only change.
            dialog.m_flags = CConfigItemCombo::kAnyName;
            dialog.SetDlgItemText(kCombo, "Lilac");
            Click(dialog, IDOK);
        },
    };
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_colour, "Lilac");
    EXPECT_EQ(m_list.m_changes, 1);
}

// The dialog object is kept between runs while its windows are made anew, so the choosers must
// attach again. The second round starts from "Foo*", the result of the first.
TEST_F(ConfigItemsTest, AChooserWorksInADialogThatRunsAgain) {
    CCoatDlg dialog(m_list);
    dialog.m_colour = "Foo";
    for (const char *name : {"Foo*", "50%s & more"}) {
        CSteps steps{[&] {
            EXPECT_EQ(dialog.GetDlgItemText(kCombo), dialog.m_colour);
            dialog.m_chooser.SelectName(name);
            Click(dialog, IDOK);
        }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.m_colour, name);
    }
}

// The editor opens with the source's shade, and the new shade goes to the copy alone. The down key
// first moves from "50%s & more" to "Foo".
TEST_F(ConfigItemsTest, ADuplicateBeginsAsItsSource) {
    Organise(m_list, {[] {
                          Press(VK_DOWN);
                          Click(Top(), kDuplicate);
                      },
                      [] { Press(VK_RETURN); }, // the proposed name
                      [] {
                          EXPECT_EQ(Top().GetDlgItemText(kShade), "Foo shade");
                          Type("dark\n");
                      },
                      [] { Click(Top(), IDOK); }});
    EXPECT_EQ(m_list.m_texts["Duplicate of Foo"], "dark");
    EXPECT_EQ(m_list.m_texts["Foo"], "Foo shade");
}

TEST_F(ConfigItemsTest, AProposedNameIsAlwaysAllowed) {
    // The last argument tells whether a name is taken; here none is, so only the characters are
    // tested. The slash is outside the basic set and is replaced by a hyphen in the proposal.
    const CItemNamePrompt question{"New Colour", "Name:", "Colour", kBasicItemNameCharacters,
                                   [](auto &) { return false; }};
    CString name = "New red/blue colour";
    const CSteps steps{[] { Press(VK_RETURN); }};
    EXPECT_TRUE(question.Ask(name, nullptr));
    EXPECT_STREQ(name, "New red-blue colour");
}

// Three steps serve two calls: "Foo" is taken, so the first call asks again and gets "Teal". The
// second is cancelled and leaves name as it was.
TEST_F(ConfigItemsTest, ANewNameIsAskedForUntilItIsFree) {
    CString name;
    const CSteps steps{[] { Type("Foo\n"); }, [] { Type("Teal\n"); }, [] { Press(VK_ESCAPE); }};
    EXPECT_TRUE(m_list.PromptNewName(name, nullptr, nullptr));
    EXPECT_FALSE(m_list.PromptNewName(name, nullptr, nullptr));
    EXPECT_EQ(name, "Teal");
    EXPECT_THAT(m_messages, ElementsAre(testing::StartsWith("There is already a colour with the name 'Foo'.")));
}

// --- Two lists

class CFieldsDlg : public CMyDialog {
public:
    void DoDataExchange(CDataExchange *exchange) override {
        CMyDialog::DoDataExchange(exchange);
        // The first id is the list of available fields. The group after it holds the chosen list
        // and its Add, Remove, Up and Down buttons, in that order.
        m_fields.DoDataExchange(exchange, 39817, {39826, 39820, 39827, 39828, 39825});
    }
    CTwoListChooser m_fields;
};

TEST_F(ConfigItemsTest, FieldsMoveBetweenTwoLists) {
    AddResourceSource("dialogs_two_lists.txt", R"(
dialog 60032 290 110 "Fields"
  static - 5 5 90 8 "A&vailable Fields:"
  list 39817 5 15 90 90 sorted extended
  button 39820 100 15 60 14 ownerdraw "&Add >>>"
  button 39827 100 34 60 14 ownerdraw "<<< &Remove"
  button 39828 100 53 60 14 ownerdraw "&Up"
  button 39825 100 72 60 14 ownerdraw "&Down"
  static - 165 5 90 8 "&Chosen Fields:"
  list 39826 165 15 120 90 extended
)");
    CFieldsDlg dialog;
    dialog.Create(60032);
    dialog.ShowWindow(SW_SHOW);
    CMyListBox &available = dialog.m_fields.m_available, &chosen = dialog.m_fields.m_chosen.list;
    for (const char *name : {"Name", "Breed", "Sex", "Owner"})
        available.AddString(name);
    const auto getTexts = [](const CMyListBox &list) {
        std::string all;
        for (int i = 0; i < list.GetCount(); ++i)
            all += (i ? "," : "") + std::string(list.Items().GetText(i).View());
        return all;
    };
    // The available list is sorted as Breed, Name, Owner, Sex, so 1 and 2 are "Name" and "Owner".
    available.Items().Select(1);
    available.Items().Select(2);
    // Selecting by code sends no notice to the dialog, so the buttons are updated by hand;
    // otherwise Add would still be off when clicked.
    available.m_actions.UpdateButtons();
    Click(dialog, 39820);
    EXPECT_EQ(getTexts(available) + " / " + getTexts(chosen), "Breed,Sex / Name,Owner");
    // Fields that have just moved arrive selected.
    EXPECT_EQ(chosen.GetSelCount(), 2);
    // The click hits "Breed", now the first available field, and does the same as Add: it goes to
    // the end of the chosen list.
    DoubleClick(available, {20, 5});
    EXPECT_EQ(getTexts(chosen), "Name,Owner,Breed");
    // -1 clears the whole selection, so that only "Breed" at 2 is selected. As the last item it
    // cannot go down, and Up brings it to 1.
    chosen.Items().Deselect(-1);
    chosen.Items().Select(2);
    chosen.m_actions.UpdateButtons();
    EXPECT_FALSE(dialog.GetDlgItem(39825)->IsWindowEnabled());
    Click(dialog, 39828);
    SavePicture(dialog, "two_lists");
    EXPECT_EQ(getTexts(chosen), "Name,Breed,Owner");
}

} // namespace
