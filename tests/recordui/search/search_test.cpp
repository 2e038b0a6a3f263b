/*
 * Plays the search windows of the dog register through scripted clicks and typing: the three-page
 * sheet for a search, power find, the organiser of saved searches, and the lookup of typed
 * beginnings in a sorted index. A window test builds its CSteps script first and then opens a
 * modal window, in which the script runs. The steps act on whichever window is on top, so their
 * order has to match the order in which dialogs open and close. A message is announced to
 * m_messages before the click that raises it.
 */
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "recordui/conditions/field_compare_dlg.h"
#include "recordui/conditions/field_match_page.h"
#include "recordui/replace/find_and_replace.h"
#include "recordui/search/find_dialogs.h"
#include "recordui/search/organise_saved_searches_dlg.h"
#include "recordui/search/quick_search.h"
#include "recordui/search/search_parameters_sheet.h"
#include "tests/recordui/conditions/field_dialogs.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

enum : int { kAvailable = 39817, kAdd = 39820, kDown = 39825, kChosen, kRemove, kUp, kChangeColumn = 40036 };

CWnd &Page() { return *dynamic_cast<CPropertySheet &>(Top()).GetActivePage(); }
void Next() { Click(Top(), ID_WIZNEXT); }

// The host is looked up when the step runs, because the sheet does not exist yet while the script
// is built. Only the label's pointer is captured, so its text must outlive the script.
CSteps::Step Add(const char *label, CWnd &(*getHost)() = &Page) {
    return [=] {
        ChooseText(getHost(), kAvailable, label);
        Click(getHost(), kAdd);
    };
}

CSteps::Step Push(int id) {
    return [=] { Click(Top(), id); };
}

CSteps::Step Enter(int id, const char *text) {
    return [=] {
        TypeInto(Top(), id, text);
        Click(Top(), IDOK);
    };
}

class Searching : public CKennelTest {
protected:
    // One condition, one sort field and three columns are enough for Next to pass the pages of the
    // sheet untouched, which the tests that begin with Next rely on.
    CSavedSearch MakeSearch(const char *name) {
        CSavedSearch search;
        search.m_name = name;
        search.m_filter.Add(MakeCondition(m_dogs, field::Sex));
        search.m_sortOrder.Add(MakeSortComponent(m_dogs, field::Name));
        search.m_columns = {field::Title, field::Name, field::Breed};
        return search;
    }
    int Edit(CSavedSearch &search) { return CSearchParametersSheet(m_dogs, search, nullptr).DoModal(); }

    std::unique_ptr<CRegisterIndex> MakeIndex(int fieldId, BOOL ascending) {
        CRegisterIndex::CDefinition definition{"test"};
        definition.sortOrder.Add(MakeSortComponent(m_dogs, fieldId)).m_components[0]->SetAscending(ascending);
        auto index = std::make_unique<CRegisterIndex>(m_dogs, definition);
        index->Rebuild();
        return index;
    }
};

TEST_F(Searching, ANewSearchInThreeSteps) {
    CSavedSearch search;
    const CSteps steps{
        [&] {
            m_messages.Expect("at least one match condition");
            Next();
        },
        Add("Breed"),
        Enter(40162, "Beagle"),
        [] { EXPECT_FALSE(Page().GetDlgItem(39377)->IsWindowEnabled()); },
        Add("Sex"),
        Push(IDOK),
        [&] {
            // The control clicked is the one after 39377 in window order, and m_matchAny is
            // expected to be TRUE at the end. With only one condition 39377 was still disabled.
            Click(*Page().GetDlgItem(39377)->GetNextWindow(), {5, 5});
            SavePicture(Top(), "search_criteria");
            Next();
            m_messages.Expect("at least one sort field");
            Next();
        },
        Add("Breed"),
        Push(IDOK),
        Add("Name"),
        Push(IDOK),
        [] {
            // kUp moves the selected entry, here the one added last, so that Breed, Name becomes
            // Name, Breed.
            Click(Page(), kUp);
            SavePicture(Top(), "search_order");
            Next();
            // Nothing was added on this page: the proposed columns are the sort fields Name and
            // Breed, followed by Sex, which occurs only in a condition.
            EXPECT_THAT(ListTexts(Page(), kChosen), ElementsAre("Name", "Breed", "Sex"));
            SavePicture(Top(), "search_columns");
            Click(Top(), ID_WIZFINISH);
        },
    };
    EXPECT_EQ(Edit(search), IDOK);
    EXPECT_TRUE(search.m_filter.m_matchAny);
    EXPECT_EQ(search.m_filter.m_conditions.GetSize(), 2);
    EXPECT_EQ(search.m_sortOrder.m_components[0]->m_fieldId, field::Name);
    EXPECT_TRUE(search.m_columns.IsEqual({field::Name, field::Breed, field::Sex}));
}

TEST_F(Searching, AFieldSortsOnceUnlessItIsALink) {
    CSavedSearch search = MakeSearch("");
    const CSteps steps{
        &Next,
        Add("Father"),
        Push(IDOK),
        Add("Father"),
        [] { ChooseField(Top(), 40031, field::Breed), Click(Top(), IDOK); },
        Add("Name"),
        [] { SavePicture(Top(), "compare"), Click(Top(), 39451), Click(Top(), IDOK); },
        [&] {
            // The list now holds Name from MakeSearch, Father by Name, Father by Breed and a
            // second Name. The two Father entries pass because they sort by different fields of
            // the linked dog, while the repeated Name stops Next until it is removed.
            m_messages.Expect("the same sort field (Name) twice or more");
            Next();
            Click(Page(), kRemove);
            EXPECT_THAT(ListTexts(Page(), kChosen),
                        ElementsAre("Name, ascending", "Father, Name, ascending", "Father, Breed, ascending"));
            Next();
            EXPECT_TRUE(Top().GetDlgItem(ID_WIZFINISH)->IsWindowVisible());
            Click(Top(), IDCANCEL);
        },
    };
    EXPECT_EQ(Edit(search), IDCANCEL);
    EXPECT_TRUE(search.IsEqual(MakeSearch("")));
}

TEST_F(Searching, ColumnsFollowTheirFieldUnlessRelabelled) {
    CSavedSearch search = MakeSearch("");
    const auto change = [] { Click(Page(), kChangeColumn); };
    const CSteps steps{
        [] {
            Next(), Next();
            EXPECT_EQ(ListTexts(Page(), kAvailable).size(), 51u);
            EXPECT_EQ(ListTexts(Page(), kAvailable).front(), "#Offspring");
        },
        Add("Sex"),
        change,
        Enter(40038, "Gender"),
        [] {
            EXPECT_EQ(ListTexts(Page(), kChosen).back(), "Gender");
            Click(Page(), kRemove);
        },
        Add("Sex"),
        change,
        Enter(40038, "Sex"),
        Add("Custom Column"),
        [] { SavePicture(Top(), "custom_column"); },
        Enter(40040, "<FatherName>"),
        [] {
            EXPECT_EQ(ListTexts(Page(), kChosen).back(), "Custom Column: 'Custom'");
            Click(Top(), ID_WIZFINISH);
        },
    };
    Edit(search);
    // Sex stands here without a label: typing the field's own name as its label must give the same
    // column as never relabelling it.
    CCustomColumnArray expected{field::Title, field::Name, field::Breed, field::Sex};
    expected.Add({"Custom", "<FatherName>"});
    EXPECT_TRUE(search.m_columns.IsEqual(expected));
}

TEST_F(Searching, TheLastColumnCannotBeDoneWithout) {
    CSavedSearch search = MakeSearch("");
    search.m_columns = {field::Name};
    const CSteps steps{[&] {
        Next(), Next(), Click(Page(), kRemove);
        m_messages.Expect("You must select at least one column");
        Click(Top(), ID_WIZFINISH);
        // The refusal puts the focus in the list from which a column can be added, and the sheet
        // stays open until Cancel.
        EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), kAvailable);
        Click(Top(), IDCANCEL);
    }};
    EXPECT_EQ(Edit(search), IDCANCEL);
}

TEST_F(Searching, NoConditionsMayMeanAllOnlyWhenAnyOneIsEnough) {
    CPowerFindDlg dialog(m_dogs, nullptr);
    dialog.m_editor.m_allowEmpty = TRUE;
    // One script serves two runs of the dialog. The first step ends the first DoModal with a yes
    // to the question; the second belongs to the run with m_matchAny FALSE, where the refusal
    // leaves the dialog open for Cancel.
    const CSteps steps{
        [&] {
            SavePicture(dialog, "power_find");
            m_messages.Expect("matching all dogs", IDYES);
            Click(dialog, IDOK);
        },
        [&] {
            m_messages.Expect("when using restrictive matching");
            Click(dialog, IDOK);
            Click(dialog, IDCANCEL);
        },
    };
    EXPECT_EQ(dialog.DoModal(), IDOK);
    dialog.m_editor.m_matchAny = FALSE;
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
}

TEST_F(Searching, ALabelOfTheUserReadsAsTyped) {
    const CString label = "Weight & height, 50%";
    m_dogs.m_labelMap.SetAt(GetFieldInternalName(field::UserText1),
                            label + "\n" + label + "\n" + label + "\nUser1\n10");
    const auto expectCaption = [&] {
        bool isShown = false;
        for (const CWnd *control = Top().GetTopWindow(); control; control = control->GetNextWindow()) {
            // Without SS_NOPREFIX a static control takes a single ampersand as the mark of an
            // access key, so its text must hold "Weight && height, 50%" to show the label as
            // typed. One matching control is enough.
            const bool isLiteral = control->GetStyle() & SS_NOPREFIX;
            isShown |= control->GetWindowText().Find(isLiteral ? label : ReplaceAll(label, "&", "&&")) >= 0;
        }
        EXPECT_TRUE(isShown) << Top().GetWindowText().GetString();
    };
    const auto expectListed = [&] {
        EXPECT_THAT(ListTexts(Page(), kChosen), ElementsAre(testing::StartsWith(label.GetString())));
    };
    CSavedSearch search;
    const CSteps steps{
        Add(label),
        [&] { expectCaption(), Enter(40162, "5")(); },
        [&] { expectListed(), Next(); },
        Add(label),
        [&] { expectCaption(), Click(Top(), IDOK); },
        [&] { expectListed(), Next(), expectListed(), Click(Page(), kChangeColumn); },
        [&] { expectCaption(), Click(Top(), IDCANCEL); },
        Push(IDCANCEL),
        [&] {
            ChooseField(Top(), 39462, field::UserText1);
            expectCaption();
            Click(Top(), IDCANCEL);
        },
    };
    Edit(search);
    // The step before the last has cancelled the sheet, which leaves the last one for this window.
    FindAndReplace(*m_dogs.FindIndex(""), AddDog({.name = "Rex"}));
}

TEST_F(Searching, TheOrganiserWorksOnCopies) {
    enum : int { kDuplicate = 39117, kDelete, kList = 39121, kNew, kRename, kName = 39520 };
    for (const char *name : {"Bitches", "Dogs"})
        m_dogs.m_savedSearches.Add(std::make_unique<CSavedSearch>(MakeSearch(name)));
    // "Dogs" gets columns of its own, so that the copy made from it can be told from a copy of
    // "Bitches".
    m_dogs.m_savedSearches[1]->m_columns = {field::Name};
    COrganiseSavedSearchesDlg dialog(m_dogs, nullptr);
    const CSteps steps{
        [&] { ChooseText(dialog, kList, "Dogs"), Click(dialog, kDuplicate); },
        Enter(kName, "Young dogs"),
        [] { Next(), Next(), Click(Top(), ID_WIZFINISH); },
        [&] { Click(dialog, kNew); },
        Enter(kName, "All"),
        Add("Sex"),
        Push(IDOK),
        [] { Next(), Next(), Click(Top(), ID_WIZFINISH); }, // an order and columns are proposed
        [&] { ChooseText(dialog, kList, "Dogs"), Click(dialog, kRename); },
        Enter(kName, "Hunters"),
        [&] {
            SavePicture(dialog, "organise_favourites");
            ChooseText(dialog, kList, "Bitches");
            Click(dialog, kDelete);
            Click(dialog, IDOK);
        },
    };
    EXPECT_EQ(dialog.DoModal(), IDOK);
    // Bitches, Dogs grows by Young dogs and All, then Dogs becomes Hunters in its place and
    // Bitches goes, which leaves Hunters, Young dogs, All.
    ASSERT_EQ(dialog.m_searches.GetSize(), 3);
    EXPECT_STREQ(dialog.m_searches[0]->m_name, "Hunters");
    EXPECT_STREQ(dialog.m_searches[1]->m_name, "Young dogs");
    EXPECT_STREQ(dialog.m_searches[2]->m_name, "All");
    EXPECT_TRUE(dialog.m_searches[1]->m_columns.IsEqual({field::Name}));
    // OK leaves the register's list alone; the edited copies are in dialog.m_searches for the
    // caller to take.
    EXPECT_STREQ(m_dogs.m_savedSearches[1]->m_name, "Dogs");
}

TEST_F(Searching, TypingFindsTheFirstInEitherDirection) {
    const int rex = AddDog({.name = "Rex", .isMale = TRUE, .title = "Ch"});
    for (const char *breed : {"Zoe", "Smythe", "Smith", "Smart", "Ann"})
        AddDog({.name = breed, .father = breed[0] == 'Z' ? rex : kNoRecord, .breed = breed});
    for (int i = 0; i < 9; ++i)
        AddDog({.name = FormatIntText(i)});
    // Ascending, the breeds stand as Ann, Smart, Smith, Smythe, Zoe, so "sm" gives 1 and "SMY"
    // gives 3, whatever the case. Descending, Zoe, Smythe, Smith, Smart, Ann give 1 for "sm" and 4
    // for "a", so the dogs without a breed must not come before them. "Ch" finds nothing because a
    // father is looked up by his name, not by his title.
    const struct {
        int fieldId;
        BOOL ascending;
        const char *typed;
        int position;
    } cases[] = {
        {field::Breed, TRUE, "sm", 1},   {field::Breed, TRUE, "SMY", 3}, {field::Breed, TRUE, "q", -1},
        {field::Breed, FALSE, "sm", 1},  {field::Breed, FALSE, "a", 4},  {field::Father, TRUE, "Rex", 0},
        {field::Father, TRUE, "Ch", -1},
    };
    for (const auto &[fieldId, ascending, typed, position] : cases)
        EXPECT_EQ(FindByBeginning(*MakeIndex(fieldId, ascending), typed), position) << typed;
}

TEST_F(Searching, TypingFindsDatesFromTheTop) {
    const CDate dates[] = {{2004, 6, 12}, {2003, 12, 25}, {2003, 7, 4}, {2003, 5, 25},
                           {2003, 2, 1},  {2001, 1, 25},  {2000, 3, 3}};
    for (const CDate &born : dates)
        AddDog({.name = FormatIntText(m_dogs.GetRecordCount()), .born = born});
    // Newest first, the days are 12, 25, 4, 25, 1, 25, 3. So "25" gives position 1, the topmost of
    // three, and "04" gives 2 rather than 0, where only the year ends in 04.
    const auto newestFirst = MakeIndex(field::DateOfBirth, FALSE);
    EXPECT_EQ(FindByBeginning(*newestFirst, "25"), 1);
    EXPECT_EQ(FindByBeginning(*newestFirst, "04"), 2);
}

} // namespace
