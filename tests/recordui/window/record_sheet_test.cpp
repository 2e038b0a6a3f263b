/*
 * Opens the windows of dogs and contacts and checks what is stored, refused or taken back when
 * they close. Add and Open from the fixture run a list of steps inside the modal window; a click
 * on the button of a link opens another window, and the following steps act on that one until it
 * closes. Afterwards the tests compare the stored fields, the value returned or the modified flag
 * of the document, which is cleared beforehand where it is judged.
 */
#include "records/record_window_flags.h"
#include "recordui/contact/contact_sheet.h"
#include "recordui/window/record_page.h"
#include "recordui/window/text_bindings.h"
#include "recordui/window/value_bindings.h"
#include "tests/recordui/window/record_windows.h"
#include "ui/controls/config_items/organise_dlg.h"

namespace {

using RecordWindow = CRecordWindowTest;

constexpr int kPhone = 39143, kContactTitle = 39148, kUserNumber = 39414, kCreatedDate = 39382, kAutoCreated = 39380;

TEST_F(RecordWindow, AContactIsAddedAndChanged) {
    const int contact = Add(m_contacts, {[] {
                                EXPECT_EQ(Top().GetWindowText(), "New Contact");
                                EXPECT_EQ(ListTexts(Page(), kContactTitle).size(), 21u);
                                // A tab goes on to the next field, so the text fills title,
                                // forenames and surname. The two spaces in the forenames are
                                // stored as one, because the fixture switches
                                // g_bCoalesceMultipleSpaces on.
                                Type("Herr\tHans  Peter\tMeyer & {Co} ~50%~\tRose Hill");
                                for (int page : {3, 2, 1, 0}) {
                                    GoToPage(page);
                                    SavePicture(Top(), ("contact_" + std::to_string(page)).c_str());
                                }
                                Ok();
                            }});
    ASSERT_NE(contact, kNoRecord);
    EXPECT_EQ(m_contacts.GetRecord(contact).GetText(field::Forenames), "Hans Peter");
    EXPECT_EQ(m_contacts.GetRecord(contact).GetText(field::Surname), "Meyer & {Co} ~50%~");
    EXPECT_FALSE(m_contacts.GetRecord(contact).IsFieldEmpty(field::DateCreated));

    EXPECT_TRUE(Open(m_contacts, contact, {[] {
                         EXPECT_EQ(ListTexts(Page(), kContactTitle).size(), 22u);
                         TypeInto(Page(), 39134, "hans peter"); // only its case changes
                         Ok();
                     }}));
    EXPECT_FALSE(m_contacts.GetRecord(contact).IsFieldEmpty(field::DateUpdated));
}

TEST_F(RecordWindow, AMissingFieldIsToldWithItsPage) {
    AddDog({.name = "Rex"});
    // The messages come in this order: the first OK fails for the missing name, the second because
    // a dog called Rex exists already. Cancel then gives kNoRecord and the count stays 1.
    m_messages.Expect("The Name field must be specified.\n\nNOTE: The Name field is located on the General tab.");
    m_messages.Expect("Rex");
    EXPECT_EQ(kNoRecord, Add(m_dogs, {[] {
                                 ClickAfter(Page(), kFemale, 1);
                                 GoToPage(kNotes);
                                 Ok();
                                 // The sheet stays on the page where OK was pressed, which is why
                                 // the message has to name the General tab.
                                 EXPECT_EQ(Sheet().GetActiveIndex(), kNotes);
                                 TypeInto(GoToPage(kGeneral), kName, "Rex");
                                 Ok();
                                 Cancel();
                             }}));
    EXPECT_EQ(m_dogs.GetRecordCount(), 1);

    m_messages.Expect("The Surname/Organisation field must be specified.");
    const int contact = Add(m_contacts, {[] {
                                Type("Mr\tTom");
                                Ok();
                                Type("Barker"); // where it was missing
                                Ok();
                            }});
    EXPECT_STREQ(m_contacts.GetRecord(contact).GetText(field::Surname), "Barker");
}

TEST_F(RecordWindow, LookingAtEveryPageChangesNothing) {
    // With a two-digit year, 1925 is shown as 25, which could be read back as another century.
    // Like the breed that differs only in case from the other dog's, the line break in the notes
    // and the large count, it would show up if the window stored values that were merely
    // displayed.
    g_strDataEntryDateFormat = "dd/mm/yy";
    const int dog = AddDog({.name = "Old", .isMale = TRUE, .breed = "beagle", .born = CDate(1925, 6, 5)});
    AddDog({.name = "Young", .father = dog, .breed = "Beagle"});
    EditRecord(m_dogs, dog, [](CRecord &record) {
        record.SetText(field::Notes, "Two\r\nlines");
        record.SetTimeOfDay(field::TimeCreated, CTimeOfDay(3 * 60));
        record.SetInt(field::UserCount1, 5'000'000);
    });
    m_document.SetModifiedFlag(FALSE);
    EXPECT_FALSE(
        Open(m_dogs, dog, {[] {
                 for (int page : {kAdmin, kUserFields, kNotes, kAncestors, kGeneral, kAdmin, kUserFields, kAncestors}) {
                     GoToPage(page);
                     SavePicture(Top(), ("dog_" + std::to_string(page)).c_str());
                 }
                 Ok();
             }}));
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(RecordWindow, CancelTakesBackWhatWasChangedBehindIt) {
    const int breeder = AddContact("Smith"), dog = AddDog({.name = "Rex", .isMale = TRUE, .breeder = breeder});
    m_document.SetModifiedFlag(FALSE);
    m_messages.Expect("You are about to lose possibly extensive changes.", IDYES);
    EXPECT_FALSE(Open(m_dogs, dog,
                      {[] {
                           TypeInto(Page(), kName, "Max");
                           ClickAfter(Page(), kBreeder, kDetails);
                       },
                       [] {
                           EXPECT_EQ(Top().GetWindowText(), "Contact Details");
                           TypeInto(Page(), kSurname, "Smythe");
                           TypeInto(Page(), kPhone, "123");
                           // This OK ends only the inner window. The new surname shows in the
                           // dog's link at once, yet the later Cancel of the dog's window must
                           // take back the contact's changes too.
                           Ok();
                       },
                       [] {
                           EXPECT_EQ(Text(kBreeder), "Smythe");
                           for (int page : {kAncestors, kNotes, kUserFields, kAdmin})
                               GoToPage(page);
                           Cancel();
                       }}));
    EXPECT_TRUE(m_contacts.GetRecord(breeder).IsFieldEmpty(field::Phone));
    EXPECT_EQ(m_dogs.GetRecordTitle(dog), "Rex");
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(RecordWindow, CancelBehindALinkTakesBackOnlyItsOwnRecord) {
    // The inner script is made before the click that opens the contact window. It is a local
    // object, so ClickAfter must not come back until that window has closed.
    const auto enterContact = [](int link, const char *surname, void (*end)()) {
        const CSteps steps{[=] { TypeInto(Page(), kSurname, surname), end(); }};
        ClickAfter(Page(), link, kNew);
    };
    // Cancel has to come first: the contact "Kept" remains after the OK round, and a Cancel round
    // after it would count one entry instead of none.
    for (const auto end : {Cancel, Ok}) {
        m_document.SetModifiedFlag(FALSE);
        // A question is expected only when the dog is cancelled, because the contact "Kept" saved
        // from within its window would be lost. The Cancel on "Dropped" raises none, although a
        // surname was typed.
        if (end == Cancel)
            m_messages.Expect("You are about to lose possibly extensive changes.", IDYES);
        const int dog = Add(m_dogs, {[&] {
                                Type("Rex");
                                Click(Page(), kFemale);
                                enterContact(kBreeder, "Kept", Ok);
                                enterContact(kOwner, "Dropped", Cancel);
                                end();
                            }});
        // The comparison serves as a number here: no contact after Cancel, one after OK, so
        // "Dropped" must be absent in both rounds.
        EXPECT_EQ(m_contacts.FindIndex("d-uniq")->m_entries.GetSize(), end == Ok);
        EXPECT_EQ(m_document.IsModified(), end == Ok);
        if (end == Ok) {
            EXPECT_EQ(m_dogs.ExpandRecordTemplate(dog, "<BreederSurname>,<OwnerSurname>"), "Kept,");
        }
    }
}

// Also when that was a record which had been changed before.
TEST_F(RecordWindow, CancelAsksOnlyAboutChangesSinceItsWindowWasOpened) {
    constexpr int kFather = 41141;
    const int breeder = AddContact("Smith"), sire = AddDog({.name = "Sire", .isMale = TRUE, .breeder = breeder});
    const int dog = AddDog({.name = "Rex", .father = sire, .isMale = TRUE, .breeder = breeder});
    const auto enterPhone = [](const char *number) { TypeInto(Page(), kPhone, number), Ok(); };
    EXPECT_TRUE(Open(m_dogs, dog,
                     {[] { ClickAfter(Page(), kBreeder, kDetails); }, [=] { enterPhone("1"); },
                      [] { ClickAfter(GoToPage(kAncestors), kFather, kDetails); }, Cancel,
                      [] { ClickAfter(Page(), kFather, kDetails); }, [] { ClickAfter(Page(), kBreeder, kDetails); },
                      [=] { enterPhone("2"); },
                      [this] {
                          // Only this Cancel announces a question, since the phone became "2"
                          // after the father's window was opened again. The earlier Cancel closed
                          // a father's window in which nothing had been changed, even though the
                          // phone had become "1" before it opened.
                          m_messages.Expect("You are about to lose possibly extensive changes.", IDYES);
                          Cancel();
                      },
                      Ok}));
    EXPECT_STREQ(m_contacts.GetRecord(breeder).GetText(field::Phone), "2");
}

TEST_F(RecordWindow, OddNamesShowAsTheyWereTyped) {
    // Percent signs and ampersands can have a meaning of their own in format strings and captions,
    // so the name must reach both window titles and the message unchanged.
    const CString name = "100%s R&D ~Dog~ {b+}";
    const int dog = AddDog({.name = name, .isMale = TRUE});
    const CSteps steps{[&] {
                           EXPECT_EQ(Top().GetWindowText(), "New Dog (based on " + name + ")");
                           // OK is refused because the new dog, based on this one, still has the
                           // same name. The window therefore stays open for the click on the
                           // ancestors page.
                           m_messages.Expect(name);
                           Ok();
                           ClickAfter(GoToPage(kAncestors), 41141, kNew);
                       },
                       [&] {
                           EXPECT_EQ(Top().GetWindowText(), "New Dog - Father of " + name);
                           Cancel();
                       },
                       Cancel};
    CRegister::CLock lock;
    m_dogs.AddRecord({.basedOn = &m_dogs.GetRecord(dog)}, lock);
}

// Whatever has been typed into it, and also when its window goes first.
TEST_F(RecordWindow, APopupMayVanishAtAnyMoment) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE, .breeder = AddContact("Smith")});
    AddDog({.name = "Sire", .isMale = TRUE});
    const struct {
        int page, id, button;
        const char *keys;
    } popups[] = {{kGeneral, kBorn, 1, "x"},
                  {kGeneral, kBreeder, 0, "sm"},
                  {kAncestors, 41141, 0, "si"},
                  {kUserFields, 39399, 1, "8/0="}};
    for (const auto &[page, id, button, keys] : popups)
        EXPECT_FALSE(Open(m_dogs, dog, {[&] {
                              GoToPage(page);
                              // The popup is opened anew for a growing part of the keys: for "sm"
                              // with nothing, then "s", then "sm".
                              for (int typed = 0; typed <= CString(keys).GetLength(); ++typed) {
                                  ClickAfter(Page(), id, button);
                                  Type(CString(keys).Left(typed));
                                  // After an even number of characters the focused window is
                                  // destroyed outright, after an odd number it loses the focus to
                                  // the page, so both ways of vanishing occur. The casts to void
                                  // give the two branches of the conditional one type.
                                  typed % 2 ? void(Page().SetFocus()) : void(CWnd::GetFocus()->DestroyWindow());
                                  Settle();
                                  EXPECT_TRUE(Page().GetDlgItem(id)->IsWindowEnabled()) << keys << typed;
                              }
                              ClickAfter(Page(), id, button);
                              // The command goes straight to the sheet without a click, so the
                              // popup opened just before has not lost the focus to a button when
                              // OK arrives.
                              Sheet().SendMessage(WM_COMMAND, IDOK);
                          }}));
}

TEST_F(RecordWindow, BadValuesKeepTheirPageAndGetTheFocus) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE});
    // The same "?/5/2003" is good for a birth date and bad for the creation date, which needs its
    // day. User Count 1 refuses 1000000000, which is one above its limit.
    const struct {
        int page, id;
        const char *bad, *message, *good;
    } cases[] = {
        {kGeneral, kBorn, "31/2/2005", "", "?/5/2003"},
        {kUserFields, 39399, "12 pounds", "", "12"},
        {kUserFields, kUserNumber, "many", "A number is expected here", "1"},
        {kUserFields, kUserNumber, "1000000000", "for the User Count 1 field is 999999999", "5000000"},
        {kAdmin, kCreatedDate, "?/5/2003", "The day in the month must be given", "1/5/2003"},
    };
    EXPECT_TRUE(Open(m_dogs, dog, {[&] {
                         Click(GoToPage(kAdmin), kAutoCreated);
                         for (const auto &[page, id, bad, message, good] : cases) {
                             TypeInto(GoToPage(page), id, bad);
                             // Tab leaves the field with the bad value still in it, so OK has to
                             // bring the focus back.
                             Press(VK_TAB);
                             m_messages.Expect(message);
                             Ok();
                             EXPECT_EQ(CWnd::GetFocus(), Page().GetDlgItem(id)) << bad;
                             TypeInto(Page(), id, good);
                         }
                         GoToPage(kNotes);
                         Click(GoToPage(kAdmin), kAutoCreated); // back to what it was
                         // The second click drops the date typed in the last case, so DateCreated
                         // is still empty after OK.
                         EXPECT_EQ(Text(kCreatedDate), "");
                         Ok();
                     }}));
    EXPECT_EQ(m_dogs.GetRecord(dog).GetInt(field::UserCount1, 0), 5'000'000);
    EXPECT_EQ(m_dogs.GetRecord(dog).GetDate(field::DateOfBirth).m_month, 5);
    EXPECT_TRUE(m_dogs.GetRecord(dog).IsFieldEmpty(field::DateCreated));
}

TEST_F(RecordWindow, TheArrowsOfANumberStopShortOfWhatCanBeTyped) {
    Open(m_dogs, AddDog({.name = "Rex", .isMale = TRUE}), {[] {
             // From 16382 the first press gives 16383 and the second must change nothing, though
             // larger numbers such as 5000000 can be typed into the same field. Downwards it is
             // the same with the sign reversed.
             for (const auto &[typed, key, last] :
                  {std::tuple{"16382", VK_UP, "16383"}, {"-16382", VK_DOWN, "-16383"}}) {
                 TypeInto(Page(), kUserNumber, typed);
                 Press(key), Press(key);
                 EXPECT_EQ(Text(kUserNumber), last);
             }
             Cancel();
         }},
         kStartOnUserFields);
}

TEST_F(RecordWindow, FlagsChooseTheFirstPageAndFixControls) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE});
    for (const auto &[flag, page] : {std::pair{kStartOnNotes, kNotes}, {kStartOnUserFields, kUserFields}})
        Open(m_dogs, dog, {[&] { EXPECT_EQ(Sheet().GetActiveIndex(), page); }, Cancel}, flag);
    Open(m_dogs, dog, {[] {
             EXPECT_EQ(Sheet().GetPageCount(), 4);
             for (int id : {kFemale, kBorn})
                 EXPECT_FALSE(Page().GetDlgItem(id)->IsWindowEnabled());
             EXPECT_FALSE(After(Page(), kOwner, kNew).IsWindowEnabled());
             EXPECT_TRUE(After(Page(), kBreeder, kNew).IsWindowEnabled());
             Cancel();
         }},
         kWithoutAncestors | kSexFixed | kBirthDateFixed | kOwnerFixed);
}

// Kinds of rows that no page of the program has.
TEST_F(RecordWindow, FlagPairsFilesAndCombosFromMaps) {
    struct CPage : CRecordPage {
        explicit CPage(CRecordSheet &window) : CRecordPage(window, 402) {
            // The captions follow the radio buttons in window order, so "Gelded" is two controls
            // after kFemale. Choosing it has to store the pair Sex TRUE and Status FALSE.
            Bind<CFlagPairRadiosBinding>(kFemale, field::Sex, field::Status, CStringArray{"Spayed", "Bitch", "Gelded"});
            Bind<CFileBinding>(41756, field::UserText1, 0, CFileRequest{}, 0);
            Bind<CComboBinding>(41741, field::Breed, [] {
                CNamedStringMap names;
                names.SetAt("Pug", "");
                return CComboBinding::ListItems(names, nullptr);
            });
        }
    };
    EditRecord(m_dogs, AddDog({.name = "Rex"}), [](CRecord &dog) {
        // The page is constructed with the sheet, so the sheet has to come first, and the script
        // must exist before RunModal blocks.
        CRecordSheet sheet(dog, {FALSE, 0, "Pairs", nullptr});
        sheet.AddOwnPage(std::make_unique<CPage>(sheet));
        const CSteps steps{[] {
            EXPECT_EQ(After(Page(), kFemale, 2).GetWindowText(), "&Gelded");
            EXPECT_EQ(ListTexts(Page(), 41741), std::vector<std::string>{"Pug"});
            ClickAfter(Page(), kFemale, 2);
            TypeInto(Page(), 41756, "/tmp/rex.txt");
            Ok();
        }};
        EXPECT_TRUE(sheet.RunModal());
        EXPECT_EQ(std::pair(dog.GetFlag(field::Sex), dog.GetFlag(field::Status)), std::pair(TRUE, FALSE));
        EXPECT_EQ(dog.GetText(field::UserText1), "/tmp/rex.txt");
    });
}

} // namespace
