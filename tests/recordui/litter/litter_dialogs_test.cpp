/*
 * Drives the litter dialogs and the contact list through windows that open on top of one another.
 * Each step serves the next window to appear or the one returned to, so the order of the steps
 * must follow that of the windows. Messages are announced before the modal call, and the results
 * are read from the register afterwards.
 */
#include "recordui/litter/litter_dialogs.h"
#include "tests/recordui/window/record_windows.h"

namespace {

using Litters = CRecordWindowTest;

// Values without a number count on from the one before: kDuplicate is 40045, kLitterDate 41734,
// kFather 41735 and kMother 41736. An insertion in between would shift those after it.
enum : int { kAdd = 40044, kDuplicate, kHeading = 41733, kLitterDate, kFather, kMother };

TEST_F(Litters, NewDogsBeginWithParentsDateAndTheMothersOwner) {
    const int owner = AddContact("Adams"), sire = AddDog({.name = "Sire & Co", .isMale = TRUE});
    const int dam = AddDog({.name = "Dam", .isMale = FALSE, .owner = owner}), indexes = m_dogs.m_indexes.GetSize();
    // The first OK fails for want of a date and the second for want of a father; the third goes
    // through.
    m_messages.Expect("A date is required here");
    m_messages.Expect("You must specify the father.");
    const CSteps steps{[] {
                           EXPECT_EQ(Top().GetDlgItemText(kMother), "Dam");
                           SavePicture(Top(), "add_litter");
                           Ok();
                           TypeInto(Top(), kLitterDate, "1/6/2005");
                           Ok();
                           Pick(Top(), kFather, "s");
                           Ok();
                       },
                       [] {
                           EXPECT_TRUE(
                               Top().GetDlgItemText(kHeading).View().ends_with("'Sire & Co x Dam, 01/06/2005':"));
                           // There is no pup yet on which another could be based.
                           EXPECT_FALSE(Top().GetDlgItem(kDuplicate)->IsWindowEnabled());
                           // Space presses the button that has the focus, which opens the window
                           // for the first pup.
                           Press(VK_SPACE);
                       },
                       [] {
                           // The litter decides these two, so they cannot be changed for a single
                           // pup.
                           for (int id : {kBorn, kBreeder})
                               EXPECT_FALSE(Page().GetDlgItem(id)->IsWindowEnabled());
                           Type("Pup 1");
                           Click(Page(), kFemale);
                           Ok();
                       },
                       [] { Click(Top(), kDuplicate); },
                       [] {
                           EXPECT_EQ(Top().GetWindowText(), "New Dog (based on Pup 1)");
                           Type("Pup 2\n");
                       },
                       [] { SavePicture(Top(), "litter_mates"), Cancel(); }};
    EXPECT_TRUE(AddLitter(m_dogs, dam));
    // Sire, Dam and two pups: leaving the list by Cancel drops none of them.
    ASSERT_EQ(m_dogs.GetRecordCount(), 4);
    // This would add a dog if Pup 2 were missing, which is why the count is asserted first.
    const int pup = FindOrAddAnimalByName(m_dogs, "Pup 2");
    // Breeder and owner are both Adams, the owner of the dam; the sire has no owner.
    for (const auto &[fieldId, expected] :
         {std::pair{field::Father, sire}, {field::Mother, dam}, {field::Breeder, owner}, {field::Owner, owner}})
        EXPECT_EQ(Link(pup, fieldId), expected);
    EXPECT_EQ(m_dogs.GetRecord(pup).GetDate(field::DateOfBirth).m_year, 2005);
    // An index made for the dialogs must be gone again when they close.
    EXPECT_EQ(m_dogs.m_indexes.GetSize(), indexes);
}

TEST_F(Litters, CancelDropsTheParentsAddedOnTheWay) {
    m_messages.Expect("You are about to lose possibly extensive changes.", IDYES);
    const CSteps steps{[] { ClickAfter(Top(), kFather, kNew); }, [] { Type("Sire\n"); }, Cancel};
    EXPECT_FALSE(AddLitter(m_dogs, kNoRecord));
    // The sire had been stored from his own window, yet cancelling the litter takes him back too.
    EXPECT_EQ(m_dogs.GetRecordCount(), 0);
    // With an empty litter the dialog ends by itself; no step is left to close it.
    EXPECT_EQ(CLitterMatesDlg(nullptr, m_dogs, {}).DoModal(), IDABORT);
}

TEST_F(Litters, ContactsAreOpenedAndReplacedFromTheirList) {
    const int adams = AddContact("Adams"), baker = AddContact("Baker");
    const int dog = AddDog({.name = "Rex", .owner = adams});
    m_messages.Expect("Are you sure you want to remove the contact 'Adams' permanently?", IDYES);
    m_messages.Expect("Do you wish to replace", IDYES);
    CRegisterListDlg dialog(nullptr, m_contacts);
    const CSteps steps{[&] {
                           // Nobody begins with "bx", so nothing is selected and the Return that
                           // follows opens no window. Backspace shortens the text to "b", which
                           // finds Baker. Later "\ba\n" replaces the b by an a and opens Adams.
                           Type("bx");
                           EXPECT_EQ(dialog.GetCurrentRecord(), kNoRecord);
                           Type("\n\b");
                           EXPECT_EQ(dialog.GetCurrentRecord(), baker);
                           SavePicture(Top(), "breeders");
                           Type("\ba\n");
                       },
                       [] {
                           EXPECT_EQ(Text(kSurname), "Adams");
                           Cancel();
                       },
                       [] { Press(VK_DELETE); }, [] { SavePicture(Top(), "replace_link"), Ok(); },
                       [&] {
                           EXPECT_EQ(dialog.GetCurrentRecord(), baker);
                           Cancel();
                       }};
    dialog.DoModal();
    // Rex has passed from the deleted contact to the one confirmed in the replacement dialog.
    EXPECT_EQ(Link(dog, field::Owner), baker);
}

} // namespace
