/*
 * Drives the started program with key presses and menu commands, then checks what the records, the
 * list, the status line and the menus show. Run starts the program and hands over its frame and
 * list view; RunWithHerd does so with a herd of 30 dogs and checks the database at the end. Where
 * an action opens a window, a CSteps object with the entries for it has to exist before the
 * action, since the action returns after the window has closed. Expected questions are announced
 * in the same way to a CMessageScript, with the answer to give.
 */
#include "core/program/commands.h"
#include "records/record_kinds.h"
#include "records/sample_records.h"
#include "recordui/links/link_controls.h"
#include "tests/app/started_program.h"
#include "tests/core/program/message_script.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "tests/support/verify_database.h"
#include "ui/controls/menus/icon_menu.h"

#include <set>

namespace {

// Works in the record window that is open. Typing replaces a name that is already there, so a
// renamed 'Aaa' becomes 'Zzz' and not a mixture of both. Return closes the window and keeps the
// entry.
void EnterMale(const char *name) {
    Type(name);
    Press({VK_MENU, 'M'});
    Press(VK_RETURN);
}

class RecordCommands : public CStartedProgramTest {
protected:
    void RunWithHerd(std::function<void(CMainFrame &, CRecordListView &, CRegister &)> use) {
        Run(
            [&](CMainFrame &frame, CRecordListView &view) {
                // The tests' key presses go to whatever has the focus, so the list must have it
                // before they begin.
                view.FocusList();
                use(frame, view, view.GetRegister());
                // Comes after the test's own steps, so a command that looks right on the screen
                // but damages the database still fails.
                ExpectSoundDatabase(view.GetRegister().GetDocument());
            },
            {}, {[] { Press(VK_RETURN); }});
    }
    // Goes by the view's current record and not by a row of the list, so it also shows whether the
    // view has moved on to the dog just entered.
    static CString GetCurrentName(const CRecordListView &view) {
        return view.GetRegister().GetRecord(view.GetCurrentRecordNo()).GetText(field::Name);
    }
};

TEST_F(RecordCommands, TheListFollowsAddingChangingAndDeleting) {
    RunWithHerd([](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        const int first = view.GetCurrentIndex()->m_entries[0];
        // One step for each of the three windows below, in this order. The plus key adds Aaron as
        // dog 31, the multiplication key adds Aaa as dog 32, and Return renames Aaa to Zzz. The
        // two deletions then lead back to 30.
        const CSteps steps{[] { EnterMale("Aaron"); }, [] { EnterMale("Aaa"); }, [] { EnterMale("Zzz"); }};
        Press(VK_ADD);
        EXPECT_EQ(GetCurrentName(view), "Aaron");
        Press(VK_MULTIPLY);
        EXPECT_EQ(GetCurrentName(view), "Aaa");
        Press(VK_RETURN);
        EXPECT_EQ(GetCurrentName(view), "Zzz");

        CMessageScript messages;
        messages.Expect("remove the dog 'Zzz'", IDYES);
        Press(VK_DELETE);
        EXPECT_EQ(GetCurrentName(view), "Aaron"); // after the last row, the first
        messages.Expect("remove the dog 'Aaron'", IDYES);
        Press(VK_DELETE);
        // Aaron was sorted before the herd, so without him the row that was first at the start is
        // current again.
        EXPECT_EQ(view.GetCurrentRecordNo(), first);
        EXPECT_EQ(dogs.GetRecordCount(), 30);
    });
}

TEST_F(RecordCommands, ADogOutsideTheViewIsExplained) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &view, CRegister &dogs) {
        view.GoToRecord(nullptr, FindOrAddAnimalByName(dogs, "Windermoor Kestrel"));
        EXPECT_TRUE(IsEnabled(frame, command::SearchDescendants));
        EXPECT_FALSE(IsEnabled(frame, command::SearchLittermates));
        CMessageScript messages;
        // The search replaces the rows of the view by its three hits. Zoe, who is added below, is
        // not one of them, and the message has to say so instead of leaving the user to look for
        // her.
        frame.SendMessage(WM_COMMAND, command::SearchFatherSideSiblings);
        EXPECT_EQ(view.GetCurrentIndex()->m_entries.GetSize(), 3);

        messages.Expect("This dog does not meet the inclusion criteria for the active index('Search Results').");
        const CSteps steps{[] { EnterMale("Zoe"); }};
        frame.SendMessage(WM_COMMAND, command::AddRecord);
    });
}

TEST_F(RecordCommands, TheStatusLineNamesADogAsTyped) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &view, CRegister &dogs) {
        view.GoToRecord(nullptr, FindOrAddAnimalByName(dogs, "Old Corporal"));
        // Return changes the current dog and adds none, so the total in the status line stays at
        // 30.
        const CSteps steps{[] { EnterMale("Rex ~Dog~"); }};
        Press(VK_RETURN);
        frame.SendMessage(WM_COMMAND, command::SearchDescendants);
        CString status;
        // Walks through the sibling windows from the topmost one on. Without a status bar the text
        // stays empty and the comparison fails.
        for (CWnd *control = view.GetTopWindow(); control; control = control->GetNextWindow())
            if (const auto *bar = dynamic_cast<CStatusBarCtrl *>(control))
                status = bar->GetText(kSimplePart);
        EXPECT_STREQ(status, " 1/30 dogs: Direct descendants of Rex ~Dog~");
    });
}

TEST_F(RecordCommands, AllAreDeletedAtOnce) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &, CRegister &dogs) {
        CMessageScript messages;
        messages.Expect("You are about to delete the details of 30 dogs", IDYES);
        // Items count from 0, so choices[2] and the item chosen are the same line, the whole
        // database. As nothing was searched before, the list and the database both have 30 dogs.
        // The question announced above follows the OK.
        const CSteps steps{[] {
            const std::vector<std::string> choices = ListTexts(Top(), 40066);
            EXPECT_EQ(choices[1], "All dogs currently listed (in the index 'By name' - 30)");
            EXPECT_EQ(choices[2], "All dogs in the current database (30)");
            ChooseItem(Top(), 40066, 2);
            SavePicture(Top(), "delete_which");
            Click(Top(), IDOK);
        }};
        Press({VK_SHIFT, VK_DELETE});
        EXPECT_EQ(dogs.GetRecordCount(), 0);
        // With no dog left there is nothing to change, but adding one must remain possible.
        EXPECT_FALSE(IsEnabled(frame, command::UpdateRecord));
        EXPECT_TRUE(IsEnabled(frame, command::AddRecord));
    });
}

// Presses a key that opens a window, and does the steps there.
void Within(int key, std::initializer_list<CSteps::Step> steps) {
    // A named object keeps the steps alive while Press runs; a temporary would be gone before the
    // window opens.
    const CSteps running(steps);
    Press(key);
}

// From the link that has the focus. Tab stops at the star only while there is nobody to choose.
void EnterLinkedRecord(const CString &keys) {
    if (dynamic_cast<CRecordLinkNameBox *>(CWnd::GetFocus()))
        Press(VK_RIGHT);
    // The lambda refers to keys, which is valid because Within returns only after the step has
    // been done.
    Within(VK_SPACE, {[&] { Type(keys + "\n"); }});
}

void EnterDogWithAncestors() {
    Type("Rex");
    Press({VK_MENU, 'M'});
    Type("\t\t");
    EnterLinkedRecord("\t\tSmith");
    Press({VK_CONTROL, VK_TAB});
    // The cells run generation by generation, 2 + 4 + 8 + 16 = 30. Cells 0 and 1 are the parents,
    // 2 to 5 the grandparents, 6 to 13 the next ones and 14 to 29 the last. So the mother's father
    // is cell 4, and the last generation goes from Ancestor 14 to Ancestor 29.
    for (int cell = 0; cell < 30; ++cell) {
        EnterLinkedRecord(CString("Ancestor " + std::to_string(cell)));
        Press(VK_TAB);
    }
    Press(VK_RETURN);
}

TEST_F(RecordCommands, AFamilyIsEnteredByKeyboardAlone) {
    // Up in a freshly opened menu starts at the last line, so five presses select the fifth from
    // the end, separators aside. A line added near the end of a menu changes what these numbers
    // hit.
    const auto chooseLine = [](int key, int times) { // of the menu that has opened
        return [=] {
            for (int i = 0; i < times; ++i)
                Press(key);
            Press(VK_RETURN);
        };
    };
    const auto expectFamily = [](CMainFrame &, CRecordListView &view) {
        CRegister &dogs = view.GetRegister();
        // Rex, his 30 ancestors and three pups.
        EXPECT_EQ(view.GetCurrentIndex()->m_entries.GetSize(), 34);
        // Adams comes from the window of breeders, Smith from the link in Rex's record.
        EXPECT_EQ(dogs.GetDocument().GetRegister(kContactRegister).GetRecordCount(), 2);
        EXPECT_EQ(dogs.ExpandRecordTemplate(FindOrAddAnimalByName(dogs, "Rex"),
                                            "<BreederSurname>, <FatherName>, <MotherFatherName>, "
                                            "<FatherFatherFatherFatherName>, <MotherMotherMotherMotherName>"),
                  "Smith, Ancestor 0, Ancestor 4, Ancestor 14, Ancestor 29");
        for (const char *pup : {"Abe", "Ben", "Cid"})
            EXPECT_EQ(dogs.ExpandRecordTemplate(FindOrAddAnimalByName(dogs, pup),
                                                "<FatherName>, <MotherName>, <DateOfBirth,fmt=d mmm yyyy>"),
                      "Rex, Ancestor 29, 5 May 2005");
        ExpectSoundDatabase(dogs.GetDocument());
    };
    const CString path = m_folder + "/family.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            {
                const CSteps steps{chooseLine(VK_UP, 5), [] {
                                       Within(VK_SPACE, {[] { Type("\t\tAdams\n"); }});
                                       Press(VK_ESCAPE);
                                   }};
                Press({VK_MENU, 'B'});
            }
            Within(VK_ADD, {EnterDogWithAncestors});
            {
                // The mother is typed in lower case and must be found as Ancestor 29, not added as
                // a 35th dog. Day and month are equal, so the date means the same in either order.
                const CSteps steps{chooseLine(VK_UP, 3), [] { Type("\tancestor 29\n\t5/5/2005\n"); },
                                   [] {
                                       for (const char *pup : {"Abe", "Ben", "Cid"})
                                           Within(VK_SPACE, {[=] { EnterMale(pup); }});
                                       Press(VK_ESCAPE);
                                   }};
                Press({VK_MENU, 'D'});
            }
            expectFamily(frame, view);
            EXPECT_TRUE(view.GetRegister().GetDocument().OnSaveDocument(path));
        },
        {}, {[] { Press(VK_DOWN), Press(VK_RETURN); }});
    // The same checks on the file just saved show that the family was stored and not merely held
    // in memory.
    Run(expectFamily, path);
}

TEST_F(RecordCommands, TheMenuHasEachLineOnceHoweverOftenItOpens) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &, CRegister &) {
        for (int time = 0; time < 2; ++time) {
            // The first Escape closes the menu, the second leaves the menu bar.
            const CSteps steps{[] { Press(VK_ESCAPE), Press(VK_ESCAPE); }};
            Press({VK_MENU, 'D'});
        }
        const auto &menu = dynamic_cast<const CIconMenu &>(*frame.GetMenu()->GetSubMenu(1));
        std::multiset<CString> lines;
        for (int i = 0; i < menu.GetMenuItemCount(); ++i)
            lines.insert(menu.GetItemText(i, MF_BYPOSITION));
        EXPECT_EQ(lines.count("Linked Records"), 1u);
        // Separators have no text and may occur more than once.
        for (const CString &line : lines)
            EXPECT_TRUE(line.IsEmpty() || lines.count(line) == 1) << line.GetString();
    });
}

TEST_F(RecordCommands, TheOtherWindowsOpenTwice) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &, CRegister &dogs) {
        // Clears what loading the herd may have set, so that a change found at the end comes from
        // the windows below.
        dogs.GetDocument().SetModifiedFlag(FALSE);
        // The second round finds what a window leaves behind when it is closed.
        for (int time = 0; time < 2; ++time)
            for (UINT id : std::initializer_list<UINT>{command::BreedersAndOwners, command::AddLitter,
                                                       command::ContactTitles, command::UpdateNotes}) {
                const CSteps steps{[id] {
                    SavePicture(Top(), ("command_" + std::to_string(id)).c_str());
                    Press(VK_ESCAPE);
                }};
                frame.SendMessage(WM_COMMAND, id);
            }
        EXPECT_FALSE(dogs.GetDocument().IsModified());
    });
}

} // namespace
