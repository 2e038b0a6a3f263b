/*
 * Drives the ancestors page of a dog's window with scripted steps and compares its cells with the
 * links in the register. A test adds its dogs, opens a window with a list of steps, and reads the
 * stored links once the window has closed. Cells are numbered by generation, father before mother:
 * 0 and 1 are the parents, 2 to 5 the grandparents, 6 to 13 and 14 to 29 the two generations
 * behind them.
 */
#include "recordui/animal/ancestors_page.h"
#include "recordui/links/parent_check.h"
#include "tests/recordui/window/record_windows.h"

#include <random>

namespace {

class AncestorsPage : public CRecordWindowTest {
protected:
    // First of the sixteen cells of the fourth generation, after 2 + 4 + 8 others.
    static constexpr int kLastColumn = 14;
    static CAnimalAncestorsPage &Show() { return dynamic_cast<CAnimalAncestorsPage &>(GoToPage(kAncestors)); }
    static int Id(int cell) { return CAnimalAncestorsPage::GetControlId(cell); }

    // As the page counts its cells.
    std::vector<int> ListStoredAncestors(int dog) {
        // Index 0 is the dog itself, and the parents of index i land at 2i + 1 and 2i + 2, so cell
        // c is index c + 1 and the parents of cell 0 are cells 2 and 3. An unknown dog still
        // pushes two unknown parents; without them all later cells would move up.
        std::vector<int> dogs{dog};
        for (int i = 0; i < 15; ++i)
            for (int parent : {field::Father, field::Mother})
                dogs.push_back(dogs[i] == kNoRecord ? kNoRecord : Link(dogs[i], parent));
        return {dogs.begin() + 1, dogs.end()};
    }
};

TEST_F(AncestorsPage, ShowsFourGenerationsAndChangesOnlyWhatWasChosen) {
    AddSampleHerd();
    // With every date emptied first, a date found after Ok marks a record that was stored: row 23
    // alone.
    for (int row = 1; row <= 30; ++row)
        EditRecord(m_dogs, SampleDog(row), [](CRecord &dog) { dog.ClearField(field::DateUpdated); });
    const int rows[] = {22, 13, 25, 18, 4, 27, 14, 27, 7, 10, 25, 18, 4, 27, 14, 27};
    EXPECT_TRUE(Open(m_dogs, SampleDog(11), {[&] {
                         CAnimalAncestorsPage &page = Show();
                         SavePicture(Top(), "ancestors");
                         for (int i = 0; i < 16; ++i)
                             EXPECT_EQ(page.GetCell(kLastColumn + i).GetRecord(), SampleDog(rows[i])) << i;
                         for (int row : {2, 5, 6, 11})
                             EXPECT_GE(page.GetCell(kLastColumn + 2).m_excluded.Find(SampleDog(row)), 0) << row;
                         Pick(page, Id(kLastColumn + 2), "dog 103");
                         // Cells 16 and 24 are the father of the same dog, seen in two places, so
                         // a choice in one must show in the other.
                         EXPECT_EQ(page.GetCell(kLastColumn + 10).GetRecord(), SampleDog(3));
                         Ok();
                     }}));
    EXPECT_EQ(Link(SampleDog(23), field::Father), SampleDog(3));
    for (int row = 1; row <= 30; ++row)
        EXPECT_EQ(m_dogs.GetRecord(SampleDog(row)).IsFieldEmpty(field::DateUpdated), row != 23) << row;

    g_bOverlappingAncestorEntry = TRUE;
    Open(m_dogs, SampleDog(11), {[] { Show(), SavePicture(Top(), "ancestors_overlapping"), Cancel(); }});
}

TEST_F(AncestorsPage, StoresWhatItShowedAfterManyChoices) {
    AddSampleHerd();
    const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDOK; }); // who is refused isn't shown
    // The fixed seed repeats the same choices in every run. Each round starts from the links the
    // last one stored.
    std::mt19937 random(3);
    for (int round = 0; round < 6; ++round) {
        const int dog = SampleDog(1 + int(random() % 30));
        std::vector<int> shown;
        Open(m_dogs, dog, {[&] {
                 CAnimalAncestorsPage &page = Show();
                 for (int choice = 0; choice < 60; ++choice) {
                     CAncestorLink &cell = page.GetCell(int(random() % page.kCells));
                     const CEntryNoArray &offered = cell.GetSource().main->m_entries;
                     const int chosen = random() % 20 ? offered[int(random() % offered.GetSize())] : kNoRecord;
                     if (cell.m_nameBox.IsWindowEnabled() && cell.m_excluded.Find(chosen) < 0)
                         cell.Choose(chosen);
                 }
                 // Leaving the page and returning before the cells are read checks that the
                 // choices survive a change of page.
                 GoToPage(kNotes);
                 Show();
                 for (int cell = 0; cell < page.kCells; ++cell)
                     shown.push_back(page.GetCell(cell).GetRecord());
                 Ok();
             }});
        EXPECT_EQ(ListStoredAncestors(dog), shown) << round;
        for (int row = 1; row <= 30; ++row)
            for (int parent : {field::Father, field::Mother})
                EXPECT_EQ(CParentCheck().FindObjection(m_dogs.GetRecord(SampleDog(row)), parent), "") << round;
    }
}

TEST_F(AncestorsPage, TheGridFillsThePage) {
    Open(m_dogs, AddDog({.name = "Rex", .isMale = TRUE}), {[] {
             CAnimalAncestorsPage &page = Show();
             const auto getPlace = [&](int cell) {
                 const CRect first = page.GetCell(cell).m_nameBox.GetWindowRect();
                 const CRect last = page.GetCell(cell).GetLastControl().GetWindowRect();
                 CRect place(first.left, first.top, last.right, last.bottom);
                 page.ScreenToClient(&place);
                 return place;
             };
             // The places below hold only for this size, so a mismatch ends the step. Cell 29 ends
             // at 320 + 216 = 536, leaving the 3 pixels on the right that cell 0 has on the left.
             ASSERT_EQ(page.GetClientRect().Size(), CSize(539, 450));
             EXPECT_EQ(getPlace(0), CRect(CPoint(3, 31), CSize(75, 204)));
             EXPECT_EQ(getPlace(6), CRect(CPoint(161, 31), CSize(155, 48)));
             EXPECT_EQ(getPlace(29), CRect(CPoint(320, 421), CSize(216, 22)));
             Cancel();
         }});
}

TEST_F(AncestorsPage, RefusesADescendantAndSurvivesALoop) {
    // Y is already a son of X, so he can't become X's father. The braces in the name must reach
    // the message unchanged.
    const int x = AddDog({.name = "X {1}", .isMale = TRUE}), y = AddDog({.name = "Y", .father = x, .isMale = TRUE});
    m_messages.Expect("Y descends from X {1}.");
    Open(m_dogs, x, {[&] { Pick(Show(), Id(0), "y"), Ok(); }});
    EXPECT_EQ(Link(x, field::Father), kNoRecord);

    // Stores the loop directly, past the page's refusal. Cell 0 is then Y and cell 2, his father,
    // is X again, whose window is already open.
    EditRecord(m_dogs, x, [=](CRecord &dog) { dog.SetReference(field::Father, y); });
    m_messages.Expect("The details of X {1} are already open.");
    Open(m_dogs, x, {[&] {
             Show();
             EXPECT_EQ(Text(Id(2)), "X {1}");
             ClickAfter(Page(), Id(2), kDetails);
             SavePicture(Top(), "ancestors_loop");
             Ok();
         }});
    EXPECT_EQ(Link(x, field::Father), y);
}

TEST_F(AncestorsPage, FatherAndSonChangePlaces) {
    const int max = AddDog({.name = "Max", .isMale = TRUE}),
              rex = AddDog({.name = "Rex", .father = max, .isMale = TRUE});
    const int pup = AddDog({.name = "Pup", .father = rex, .isMale = TRUE});
    const int tom = AddDog({.name = "Tom", .isMale = TRUE}), ann = AddDog({.name = "Ann", .isMale = FALSE});
    Open(m_dogs, pup, {[&] {
             // Pup's line is Rex, then Max. Emptying cell 2 parts Rex from Max on the page, so Max
             // can then take Rex as his father.
             ClickAfter(Show(), Id(2), kClear); // what is stored no longer counts
             Pick(Page(), Id(0), "m"), Pick(Page(), Id(2), "r"), Ok();
         }});
    EXPECT_EQ(Link(max, field::Father), rex);
    EXPECT_EQ(Link(rex, field::Father), kNoRecord);

    Open(m_dogs, pup, {[&] { // neither is stored yet
             Pick(Show(), Id(0), "t"), Pick(Page(), Id(2), "r"), Pick(Page(), Id(3), "a");
             // The first picks made Rex the father of Tom. Now Tom goes above Rex, so that entry
             // has to give way or the two would form a loop, while Ann stays Tom's mother.
             Pick(Page(), Id(0), "r"), Pick(Page(), Id(2), "t"), Ok();
         }});
    EXPECT_EQ(Link(rex, field::Father), tom);
    EXPECT_EQ(Link(tom, field::Father), kNoRecord);
    EXPECT_EQ(Link(tom, field::Mother), ann);

    AddDog({.name = "Eve", .isMale = FALSE});
    m_messages.Expect("Rex descends from Tom.");
    Open(m_dogs, pup, {[&] { // what she has entered outlives the refusal
             // Cell 8 is the father of cell 3, so Rex gets Eve and Eve gets Tom. Rex is now stored
             // as Tom's son and is refused as his father; back in cell 0, he must bring Eve's line
             // with him.
             Pick(Show(), Id(3), "e"), Pick(Page(), Id(8), "t");
             Pick(Page(), Id(0), "t"), Pick(Page(), Id(2), "r"), Pick(Page(), Id(0), "r");
             EXPECT_EQ(Text(Id(8)), "Tom");
             Cancel();
         }});
}

TEST_F(AncestorsPage, ParentsAreAddedByKeyboardToAnEmptyDatabase) {
    const int dog = Add(m_dogs, {[] {
                                     Type("Pup");
                                     ClickAfter(Page(), kFemale, 0);
                                     Show().GetDlgItem(41140)->SetFocus();
                                     // Cell 2 is the father of whoever is in cell 0, and that cell
                                     // is still empty. Once the mother exists, the same button
                                     // works for her father in cell 4.
                                     EXPECT_FALSE(After(Page(), Id(2), kNew).IsWindowEnabled());
                                     Press({VK_SHIFT, VK_TAB});
                                     Press(VK_SPACE);
                                 },
                                 [] {
                                     EXPECT_EQ(Top().GetWindowText(), "New Dog - Mother of Pup");
                                     EXPECT_EQ(Sheet().GetPageCount(), 4);
                                     Type("Mum\n");
                                 },
                                 [] {
                                     EXPECT_TRUE(After(Page(), Id(4), kNew).IsWindowEnabled());
                                     Ok();
                                 }});
    EXPECT_EQ(m_dogs.GetRecordTitle(Link(dog, field::Mother)), "Mum");
    // Nobody entered a sex for her; being added as a mother settles it.
    EXPECT_EQ(m_dogs.GetRecord(Link(dog, field::Mother)).GetFlag(field::Sex), FALSE);
}

} // namespace
