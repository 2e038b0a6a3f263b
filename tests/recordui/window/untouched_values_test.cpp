/*
 * Checks that a dog's window leaves stored values alone until the user types into their fields,
 * and that an ampersand in a linked name does not act as an access key.
 */
#include "platform/data/base/scopes.h"
#include "tests/recordui/window/record_windows.h"

namespace {

using ImportedValues = CRecordWindowTest;

TEST_F(ImportedValues, StayAsTheyAreUntilTheyAreTyped) {
    const CValueScope wholePounds(g_dataEntryCurrency.positive, "SX");
    const int dog = AddDog({.name = "Rex  of Oakdale", .isMale = TRUE});
    EditRecord(m_dogs, dog, [](CRecord &record) {
        // Indentation, double spaces and a backslash could be altered by reading the fields back,
        // so Open must report no change.
        record.SetText(field::Notes, "  indented\nand  spaced\n");
        record.SetText(field::Picture, "photos\\rex.jpg");
        record.SetCurrency(field::UserCurrency1, CCurrency(CMoney(12.99)));
    });
    EXPECT_FALSE(Open(m_dogs, dog, {[] { GoToPage(kNotes), GoToPage(kUserFields), Ok(); }}));

    m_messages.Expect("'photos/max.jpg' does not exist", IDYES);
    EXPECT_TRUE(Open(m_dogs, dog, {[] {
                         // One typed letter makes the name count as edited, so its double space is
                         // now reduced to one.
                         Press(VK_END), Type("s"), TypeInto(Page(), 41756, "photos\\max.jpg");
                         GoToPage(kNotes), GoToPage(kGeneral), Ok();
                     }}));
    EXPECT_EQ(m_dogs.GetRecordTitle(dog), "Rex of Oakdales");
}

TEST_F(ImportedValues, AnAmpersandInALinkedNameIsNoKey) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE, .breeder = AddContact("B&Q")});
    Open(m_dogs, dog, {[] {
             // Alt+Q must not lead to the breeder shown as "B&Q".
             Press({VK_MENU, 'Q'});
             EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kName));
             Cancel();
         }});
}

} // namespace
