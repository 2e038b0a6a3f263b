/*
 * Checks how the general page of a dog's window ties the dog's name to its breeder and owner. Two
 * contacts with kennel names, Rose Hill and Oakdale, are added for each test; a name is then typed
 * and the texts of both links are read. Names set the links of a new dog, while a stored dog or a
 * copy keeps the links it came with.
 */
#include "core/texts/texts.h"
#include "records/record_window_flags.h"
#include "tests/recordui/window/record_windows.h"

namespace {

class DogsGeneralPage : public CRecordWindowTest {
protected:
    static std::string Links() { return Text(kBreeder) + ", " + Text(kOwner); }
    std::string LinksAfterTyping(const char *name, int flags = 0) {
        std::string links;
        // The links are read while the window is open, and Cancel then drops the dog, so one call
        // leaves nothing behind for the next.
        Add(m_dogs, {[&] { Type(name), links = Links(), Cancel(); }}, flags);
        return std::string(ReplaceAll(links, "Click here to select", "none").View());
    }

    const int m_adams = AddContact("Adams", "Rose Hill"), m_baker = AddContact("Baker", "Oakdale");
};

TEST_F(DogsGeneralPage, KennelNamesSetBreederAndOwner) {
    EXPECT_EQ(LinksAfterTyping("Rose Hill's Daisy of Oakdale"), "Adams, Baker");
    EXPECT_EQ(LinksAfterTyping("Rose Hill"), "none, none");
    // The space matters: a bare kennel name isn't yet the start of a dog's name. A kennel in front
    // gives both links unless another one ends the name, which then gives the owner.
    EXPECT_EQ(LinksAfterTyping("Rose Hill "), "Adams, Adams");
    EXPECT_EQ(LinksAfterTyping("Daisy von Oakdale"), "none, Baker");
    // Each flag holds back one link and leaves the other to be filled from the same name.
    EXPECT_EQ(LinksAfterTyping("Oakdale Max", kNoAutomaticBreeder), "none, Baker");
    EXPECT_EQ(LinksAfterTyping("Oakdale Max", kOwnerFixed), "Baker, none");
    AddContact("Clark", "Rose");
    EXPECT_EQ(LinksAfterTyping("Rose Hill's Daisy of Oakdale"), "Clark, Baker");
}

TEST_F(DogsGeneralPage, TheBreederBeginsAnEmptyName) {
    m_messages.Expect("Did you mean to leave the sex as unknown?", IDNO);
    m_messages.Expect("Did you mean to leave the sex as unknown?", IDYES);
    const int dog = Add(m_dogs, {[] {
                            Pick(Page(), kBreeder, "a");
                            Type("Daisy");
                            // The first Ok is answered with No and leaves the window open; the
                            // second is answered with Yes and stores the dog.
                            Ok();
                            Ok();
                        }});
    EXPECT_EQ(m_dogs.GetRecordTitle(dog), "Rose Hill Daisy");
    EXPECT_EQ(Link(dog, field::Breeder), m_adams);
    EXPECT_EQ(Link(dog, field::Owner), m_adams);
}

TEST_F(DogsGeneralPage, StoredLinksYieldOnlyToTheButton) {
    const int dog = AddDog({.name = "Oakdale Max", .isMale = TRUE, .breeder = m_adams, .owner = m_adams});
    Open(m_dogs, dog, {[] {
             Press(VK_END);
             // For a new dog, Oakdale in front would give Baker twice. Here the links were stored,
             // so typing leaves them alone until the button is clicked.
             Type("i");
             EXPECT_EQ(Links(), "Adams, Adams");
             Click(Page(), 41197);
             EXPECT_EQ(Links(), "Baker, Baker");
             ClickAfter(Page(), kOwner, kClear);
             EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kOwner));
             Ok();
         }});
    EXPECT_EQ(Link(dog, field::Breeder), m_baker);
    EXPECT_EQ(Link(dog, field::Owner), kNoRecord);
}

TEST_F(DogsGeneralPage, ACopyKeepsItsLinksWhileItsNameIsTyped) {
    const int dog = AddDog({.name = "Oakdale Max", .isMale = TRUE, .breeder = m_adams, .owner = m_adams});
    std::string links;
    const CSteps steps{[&] { Press(VK_END), Type("i"), links = Links(), Cancel(); }};
    CRegister::CLock lock;
    // The steps must be in place before this call, as the window opens and closes within it.
    m_dogs.AddRecord({.basedOn = &m_dogs.GetRecord(dog)}, lock);
    EXPECT_EQ(links, "Adams, Adams");
}

TEST_F(DogsGeneralPage, TheKeyboardReachesTheButtonsOfALink) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE});
    Open(m_dogs, dog,
         {[] {
              Page().GetDlgItem(kBreeder)->SetFocus();
              Press(VK_SPACE);
              Press(VK_ESCAPE); // closes only the list
              EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(kBreeder));
              Press(VK_RIGHT);
              Press(VK_SPACE);
          },
          [] {
              EXPECT_EQ(Top().GetWindowText(), "New Contact");
              Type("\t\tYoung\n");
          },
          [] {
              EXPECT_EQ(Text(kBreeder), "Young");
              Press(VK_RETURN);
          }});
    EXPECT_EQ(m_contacts.GetRecordTitle(Link(dog, field::Breeder)), "Young");
}

} // namespace
