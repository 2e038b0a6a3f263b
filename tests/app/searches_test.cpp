/*
 * Runs finds, searches and favourites in a started program and checks which dogs they reach and
 * whether the document counts as modified afterwards. RunWithHerd starts the program with the
 * sample herd, clears the modified flag and hands the frame, view and register to the test body.
 * Rows are counted in the index named "", which lists the whole herd by name, while results of a
 * search go into the index named "subset". Expected messages and dialog steps have to be set up
 * before the command that needs them, because a modal dialog does not return until it is closed.
 */
#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "fields/text/text_match_data.h"
#include "recordui/conditions/field_match_page.h"
#include "tests/app/started_program.h"
#include "tests/core/program/message_script.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "ui/controls/menus/icon_menu.h"

#include <random>

namespace {

constexpr int kFindField = 39455, kPattern = 40162;

class Searches : public CStartedProgramTest {
protected:
    // With the sample herd.
    void RunWithHerd(std::function<void(CMainFrame &, CRecordListView &, CRegister &)> use) {
        // The last argument answers the dialog of a first start with Return, which brings in the
        // 30 sample dogs. The empty middle argument means that no file is passed to the start.
        Run(
            [&](CMainFrame &frame, CRecordListView &view) {
                CRegister &dogs = view.GetRegister();
                ASSERT_EQ(dogs.GetRecordCount(), 30);
                // The sample herd leaves its document modified, so without this line a later check
                // of IsModified could not tell what the test itself has changed.
                dogs.GetDocument().SetModifiedFlag(FALSE);
                view.FocusList();
                use(frame, view, dogs);
            },
            {}, {[] { Press(VK_RETURN); }});
    }
    // Builds a search with a single condition: the field's text is matched against the given
    // pattern. Sort order and columns are taken from the "subset" index, so that showing the
    // results brings in no layout of its own.
    static CSavedSearch MakeSearch(CRegister &dogs, const CString &name, int fieldId, const CString &beginning) {
        const CRegisterIndex &results = *dogs.FindIndex("subset");
        auto condition = std::make_unique<CTextFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
        condition->m_pattern = beginning;
        CSavedSearch search;
        search.m_name = name;
        search.m_filter.Add(std::move(condition));
        search.m_sortOrder = results.m_sortOrder;
        search.m_columns = results.m_columns;
        return search;
    }
    // The row counts from 0 in the index named "", not in the index that the view shows at the
    // moment.
    static int GetDog(CRegister &dogs, int row) { return dogs.FindIndex("")->m_entries[row]; }
    static CString GetName(CRegister &dogs, int row) { return dogs.GetRecord(GetDog(dogs, row)).GetText(field::Name); }
};

TEST_F(Searches, TheFindBoxGoesToWhatIsTyped) {
    RunWithHerd([](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        const int wanted = GetDog(dogs, 20);
        Press(VK_F10);
        ASSERT_EQ(CWnd::GetFocus(), view.GetDlgItem(kFindBoxId));
        // Each letter typed moves the list on. The question mark fits no name, so the current
        // record must remain the one reached by the full name.
        Type(GetName(dogs, 20) + "?"); // the last letter finds nobody
        EXPECT_EQ(view.GetCurrentRecordNo(), wanted);
        {
            // One step serves both Returns below: the first has no matching dog to open, and only
            // the second, after Backspace has removed the question mark, opens a window for Escape
            // to close.
            const CSteps opened{[] { Press(VK_ESCAPE); }};
            Press(VK_RETURN); // opens nobody
            Press(VK_BACK);
            Press(VK_RETURN);
        }
        // Coming back to the box must find it empty, so that the next name does not get appended
        // to the last one.
        Press(VK_F10);
        EXPECT_EQ(view.GetDlgItemText(kFindBoxId), "");
    });
}

TEST_F(Searches, ResultsThatWereNotSavedGiveWayToTheWholeHerd) {
    RunWithHerd([](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        // The setting names the results index as the one to show, but no search has been run.
        // OnUpdate then has to fall back to the index of the whole herd instead of showing an
        // empty list.
        dogs.SetIndexesSetting("subset");
        dogs.m_indexes.m_hasChanged = TRUE;
        view.OnUpdate(nullptr, 0, nullptr);
        EXPECT_EQ(view.GetCurrentIndex(), dogs.FindIndex(""));
    });
}

TEST_F(Searches, OnlyTheSavedOneIsBackAtTheNextStart) {
    const CString path = m_folder + "/Herd.sdg";
    // Runs a search whose name and pattern are the same text. The message is announced first,
    // since it comes up during ShowSearchResults, and the script lives only as long as this one
    // search.
    const auto search = [](CRecordListView &view, const char *beginning) {
        CMessageScript messages;
        messages.Expect("matching record(s) found");
        view.m_searches.ShowSearchResults(MakeSearch(view.GetRegister(), beginning, field::Name, beginning));
    };
    // Three starts follow one another. The first saves the herd after its search, so the second
    // opens with "subset". The second searches again without saving, so the third must begin with
    // the index named "".
    RunWithHerd([&](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        search(view, "Wind");
        ASSERT_TRUE(dogs.GetDocument().DoSave(path));
    });
    Run([&](CMainFrame &, CRecordListView &view) {
        EXPECT_EQ(view.GetShownPlace().indexName, "subset");
        search(view, "Hart"); // stays unsaved
    });
    Run([](CMainFrame &, CRecordListView &view) { EXPECT_EQ(view.GetShownPlace().indexName, ""); });
}

TEST_F(Searches, RepeatingAFindModifiesNothing) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &view, CRegister &dogs) {
        const int wanted = GetDog(dogs, 20);
        EXPECT_FALSE(IsEnabled(frame, command::FindNext));
        // The first step belongs to the first Ctrl+F and fills in the field and the name, with the
        // newline accepting the dialog. The second belongs to the repeated Ctrl+F, where Return
        // accepts what the dialog already holds.
        const CSteps steps{[&] {
                               ChooseField(Top(), kFindField, field::Name);
                               TypeInto(Top(), kPattern, GetName(dogs, 20) + "\n");
                           },
                           [] { Press(VK_RETURN); }};
        Press({VK_CONTROL, 'F'});
        EXPECT_EQ(view.GetCurrentRecordNo(), wanted);
        // The first find may well count as a change, so the flag is cleared before the repetition,
        // which is what the test is about.
        dogs.GetDocument().SetModifiedFlag(FALSE);
        Press({VK_CONTROL, 'F'});
        EXPECT_FALSE(dogs.GetDocument().IsModified());
        // No further dog fits the full name, so the record stays where it is and the command is
        // disabled from then on.
        Press({VK_CONTROL, 'N'});
        EXPECT_EQ(view.GetCurrentRecordNo(), wanted);
        EXPECT_FALSE(IsEnabled(frame, command::FindNext));
    });
}

TEST_F(Searches, CancellingOrRepeatingASearchModifiesNothing) {
    RunWithHerd([](CMainFrame &, CRecordListView &view, CRegister &dogs) {
        CMessageScript messages;
        // Runs while the wizard is open: two pages are passed with Next and the third is finished.
        // The message is announced before the clicks, because Finish is what brings it up. The
        // script is captured by reference and so has to be declared before this step.
        const CSteps::Step finish = [&] {
            messages.Expect("matching record(s) found");
            for (int button : {ID_WIZNEXT, ID_WIZNEXT, ID_WIZFINISH})
                Click(Top(), button);
        };
        const CSavedSearch search = MakeSearch(dogs, "Windermoors", field::Name, "Wind");
        // Makes the dialogs begin with the very filter that is then searched for, so that
        // accepting them unchanged is a true repetition.
        dogs.m_lastFilter = search.m_filter;
        messages.Expect("matching record(s) found");
        view.m_searches.ShowSearchResults(search);
        // Everything up to here prepares the state; from this point on nothing may set the flag
        // again until the check after the loop.
        dogs.GetDocument().SetModifiedFlag(FALSE);

        Choose(command::PowerFind, {[] { Press(VK_RETURN); }});
        Choose(command::Search, {finish});
        for (UINT id : std::initializer_list<UINT>{
                 command::Find, command::PowerFind, command::Search, command::AddFavourite, command::OrganiseFavourites,
                 command::FindAndReplace, command::DetectInconsistencies, command::DatabaseProperties,
                 command::RecentEmails, command::RecentWebSites})
            Choose(id, {[] { Press(VK_ESCAPE); }});
        EXPECT_FALSE(dogs.GetDocument().IsModified());

        // The results of the last search are still there to be kept. Once they are stored as a
        // favourite with an equal filter, CanAddFavourite has to refuse to add them a second time.
        Choose(command::AddFavourite, {[] { Type("Mine\n"); }});
        ASSERT_EQ(dogs.m_savedSearches.GetSize(), 1);
        EXPECT_STREQ(dogs.m_savedSearches[0]->m_name, "Mine");
        EXPECT_TRUE(dogs.m_savedSearches[0]->m_filter.IsEqual(search.m_filter));
        EXPECT_FALSE(view.m_searches.CanAddFavourite());
    });
}

// Compares two ways to the same answer, for twenty random filters: stepping from match to match
// with FindNext, and listing all matches at once as search results.
TEST_F(Searches, FindNextVisitsWhatASearchLists) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &view, CRegister &dogs) {
        // The fixed seed gives the same filters on each run, so a round that fails can be
        // repeated; its number is printed with the failure.
        std::mt19937 random(15);
        const CString byName;
        for (int round = 0; round < 20; ++round) {
            // Takes the first one or two letters of some dog's name, so that the name condition
            // alone fits at least that dog.
            const auto anyBeginning = [&] { return GetName(dogs, int(random() % 30)).Left(1 + int(random() % 2)); };
            CSavedSearch search = MakeSearch(dogs, "Some", field::Name, anyBeginning());
            const int others[] = {field::Sex, field::Breed, field::DateOfBirth, field::Father, field::Owner};
            const CFieldValue &value =
                dogs.GetRecord(GetDog(dogs, int(random() % 30))).GetFieldValue(others[random() % std::size(others)]);
            // Adds a second condition, that another field equals the value some dog has there.
            // With m_matchAny either condition is enough, without it both must hold, and then a
            // round can end with no match at all.
            value.AddEqualityCondition(search.m_filter.m_conditions, dogs);
            search.m_filter.m_matchAny = random() % 2;

            std::set<int> visited;
            // Leaves the view in the index by name with no current record, so that the find begins
            // at the top and does not pass over dogs before the current one.
            view.GoToRecord(&byName, kNoRecord);
            dogs.m_lastFilter = search.m_filter;
            {
                const CSteps steps{[] { Click(Top(), IDOK); }};
                frame.SendMessage(WM_COMMAND, command::PowerFind);
            }
            // FindNext stays enabled as long as the last find landed on a dog, so the current
            // record is noted before the next step is sent. If the first find has no match, the
            // body never runs and the set stays empty.
            for (; IsEnabled(frame, command::FindNext); frame.SendMessage(WM_COMMAND, command::FindNext))
                visited.insert(view.GetCurrentRecordNo());

            CMessageScript messages;
            // The message with the count comes only when something was found, so it may not be
            // expected for an empty result.
            if (!visited.empty())
                messages.Expect("matching record(s) found");
            EXPECT_EQ(bool(view.m_searches.ShowSearchResults(search)), !visited.empty());
            const std::vector<int> listed = dogs.FindIndex("subset")->m_entries.GetNumbers();
            // Both sides are compared as sets, because the results have a sort order of their own
            // and need not follow the order of the visits.
            EXPECT_EQ(std::set(listed.begin(), listed.end()), visited) << round;
        }
    });
}

TEST_F(Searches, FavouritesAreListedAndRun) {
    RunWithHerd([](CMainFrame &frame, CRecordListView &view, CRegister &dogs) {
        // This search becomes number 0 and fits no dog, so the first favourite can be used below
        // to see what happens on an empty result.
        dogs.m_savedSearches.Add(std::make_unique<CSavedSearch>(MakeSearch(dogs, "Nobody", field::Name, "???")));
        // All thirty share one name, with an ampersand that menus treat specially. Only their
        // position can tell them apart, so running one by command proves that the right one was
        // taken.
        for (int i = 0; i < 30; ++i)
            dogs.m_savedSearches.Add(
                std::make_unique<CSavedSearch>(MakeSearch(dogs, "Black & tan", field::Name, GetName(dogs, i))));

        CIconPopupMenu menu;
        menu.AppendItem(0, command::OrganiseFavourites, "Organise");
        menu.AppendItem(0, command::AddFavourite, "Add");
        // Listing twice into the same menu must give the same 33 items, so the old favourites are
        // replaced, not added to. There are 31 searches, one more than the menu takes:
        // LastFavourite is already reached at position 29.
        for (int time = 0; time < 2; ++time) {
            view.m_searches.ListFavourites(menu);
            EXPECT_EQ(menu.GetMenuItemCount(), 33);
            EXPECT_EQ(menu.GetMenuItemID(29), command::LastFavourite);
        }

        CMessageScript messages;
        frame.SendMessage(WM_COMMAND, command::FirstFavourite);
        // A favourite without matches leaves the view in the index it was in.
        EXPECT_EQ(view.GetCurrentIndex()->m_name, "");
        for (int time = 0; time < 2; ++time) {
            dogs.GetDocument().SetModifiedFlag(FALSE);
            messages.Expect("1 matching record(s) found");
            // Number 5 is the search made with i = 4, since "Nobody" takes number 0; hence the dog
            // expected below is the one in row 4.
            frame.SendMessage(WM_COMMAND, command::FirstFavourite + 5);
            EXPECT_EQ(view.GetCurrentIndex()->m_name, "subset");
            EXPECT_EQ(view.GetCurrentRecordNo(), GetDog(dogs, 4));
        }
        // The flag was last cleared at the start of the second round, so this checks that running
        // the same favourite again changes nothing.
        EXPECT_FALSE(dogs.GetDocument().IsModified());
    });
}

} // namespace
