#include "core/commands.h"
#include "records/sample_records.h"
#include "tests/app/started_program.h"
#include "tests/core/message_script.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "tests/support/verify_database.h"

namespace {

class RecordCommands : public CStartedProgramTest {
protected:
    void RunWithHerd(std::function<void(CMainFrame &, CRecordListView &, CRegister &)> use) {
        Run(
            [&](CMainFrame &frame, CRecordListView &view) {
                view.FocusList();
                use(frame, view, view.GetRegister());
                ExpectSoundDatabase(view.GetRegister().GetDocument());
            },
            {}, {[] { Press(VK_RETURN); }});
    }
    static void EnterMale(const char *name) {
        Type(name);
        Press({VK_MENU, 'M'});
        Press(VK_RETURN);
    }
    static CString GetCurrentName(const CRecordListView &view) {
        return view.GetRegister().GetRecord(view.GetCurrentRecordNo()).GetText(field::Name);
    }
};

TEST_F(RecordCommands, TheListFollowsAddingChangingAndDeleting) {
    RunWithHerd([](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        const int first = view.GetCurrentIndex()->m_entries[0];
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
        frame.SendMessage(WM_COMMAND, command::SearchFatherSideSiblings);
        EXPECT_EQ(view.GetCurrentIndex()->m_entries.GetSize(), 3);

        messages.Expect("This dog does not meet the inclusion criteria for the active index('Search Results').");
        const CSteps steps{[] { EnterMale("Zoe"); }};
        frame.SendMessage(WM_COMMAND, command::AddRecord);
    });
}

TEST_F(RecordCommands, AllAreDeletedAtOnce) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &, CRegister &dogs) {
        CMessageScript messages;
        messages.Expect("You are about to delete the details of 30 dogs", IDYES);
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
        EXPECT_FALSE(IsEnabled(frame, command::UpdateRecord));
        EXPECT_TRUE(IsEnabled(frame, command::AddRecord));
    });
}

TEST_F(RecordCommands, AFamilyIsEnteredByKeyboardAlone) {
    const auto enter = [](const char *text) { return [=] { Type(text); }; };
    const CString path = m_folder + "/family.sdg";
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            view.FocusList();
            const CSteps steps{
                [] { // the first that Tab reaches of the breeder's controls adds one
                    Type("Pup");
                    Press({VK_MENU, 'M'});
                    Type("\t\t ");
                },
                enter("\t\tSmith\n"),
                [] {
                    Press({VK_CONTROL, VK_TAB});
                    Press(VK_SPACE);
                },
                enter("Sire\n"),
                [] {
                    Press({VK_SHIFT, VK_TAB}), Press(VK_SPACE);
                },
                enter("Grandsire\n"),
                enter("\t\t\t\t "),
                enter("Dam\n"),
                [] { Press(VK_RETURN); },
            };
            Press(VK_ADD);
            EXPECT_TRUE(view.GetRegister().GetDocument().OnSaveDocument(path));
            EXPECT_TRUE(IsEnabled(frame, command::AddLitter));
        },
        {}, {[] { Press(VK_DOWN), Press(VK_RETURN); }});
    Run(
        [](CMainFrame &, CRecordListView &view) {
            CRegister &dogs = view.GetRegister();
            EXPECT_EQ(view.GetCurrentIndex()->m_entries.GetSize(), 4);
            EXPECT_EQ(dogs.ExpandRecordTemplate(FindOrAddAnimalByName(dogs, "Pup"),
                                                "<FatherName> <MotherName> <BreederSurname>"),
                      "Sire Dam Smith");
        },
        path);
}

TEST_F(RecordCommands, TheOtherWindowsOpenTwice) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &, CRegister &dogs) {
        dogs.GetDocument().SetModifiedFlag(FALSE);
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
