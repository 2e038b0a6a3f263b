/*
 * Feeds hand-made files of other programs, and a saved database, to the importers and compares
 * what arrives. Binary files are put together from text and bytes at fixed offsets. A test goes
 * one of two ways: it calls a reader and compares the records as lines of text, or it runs the
 * importer's dialog with scripted clicks and then lists the register. Dialogs get their options as
 * text in m_storedOptions, which the tests that import fill before they build the dialog. Messages
 * are announced ahead of the step that brings them up.
 */
#include "tests/exchange/exchange_test.h"

#include "core/texts/numbers.h"
#include "exchange/importers/anim_all/import_anim_all_dlg.h"
#include "exchange/importers/compuped/compuped_reader.h"
#include "exchange/importers/compuped/import_compuped_dlg.h"
#include "exchange/importers/database/import_database_dlg.h"
#include "exchange/importers/kcbs/import_kcbs_dlgs.h"
#include "exchange/xml/xml_import_dlg.h"

namespace {

using OtherProgramsTest = CExchangeTest;

// --- Compuped 4

TEST_F(OtherProgramsTest, ACompupedDogAlone) {
    CImportCompupedOptions options;
    // No owner or note file is written beside this one, and the dog still comes in. Its title code
    // c leads to the Ch at 760, and N becomes MN. The year is stored low byte first: 0xCE + 7 *
    // 256 = 1998. Day 0 and month 13 make no date, so the year alone is kept. The letters "A b"
    // land in User5 without their blank.
    options.m_path = WriteFile("a.crc", CFixtureFile(1280)
                                            .Put(760, "Ch")
                                            .Put(1024, "Rex")
                                            .Put(1152, "cN")
                                            .Put(1156, "A b")
                                            .Put(1160, {0, 0x0D, 0xCE, 7}));
    m_storedOptions = options.ToText();
    CImportCompupedDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("1 record(s) were added");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(List(m_dogs, "<TitledName>,<SexAndStatus>,<DateOfBirth>,<User5>"), Lines{"Ch Rex,MN,1998,Ab"});
}

// Dogs lie 256 bytes apart from 1024 on, owners 512 bytes apart from 512 on and notes 100 bytes
// apart from 100 on. Deleted and Gone carry a 1 near the end of their records and are missing from
// the result. Links come out as names: Rex gets Max as father and Jo Lee as breeder.
TEST_F(OtherProgramsTest, CompupedOwnersNotesAndLinks) {
    const CFixtureFile animals = CFixtureFile(1792)
                                     .Put(452, "GCh")
                                     .Put(1024, "Rex")
                                     .Put(1065, "K9")
                                     .Put(1084, "Black")
                                     .Put(1103, "u1")
                                     .Put(1114, "u2")
                                     .Put(1133, "u3")
                                     .Put(1152, "AStlA Cd")
                                     .Put(1160, {31, 4, 0xCE, 7})
                                     .Put(1168, {5, 11, 0xD1, 7, 2})
                                     .Put(1180, {3})
                                     .Put(1202, {1})
                                     .Put(1210, {2})
                                     .Put(1222, {1})
                                     .Put(1226, {9})
                                     .Put(1280, "Max")
                                     .Put(1408, "3f")
                                     .Put(1478, {2})
                                     .Put(1536, "Deleted")
                                     .Put(1779, {1});
    // Street lines stay separate in the address, while town and state share one line. The country
    // is kept out of the address and arrives in its own field, with u.s.a. turned into United
    // States. The texts at 802 and 870 are joined into one Notes field.
    const CFixtureFile owners = CFixtureFile(1536)
                                    .Put(512, "Dr Jo Lee")
                                    .Put(555, "1 Main St")
                                    .Put(598, "Flat 2")
                                    .Put(641, "Springfield")
                                    .Put(660, "IL")
                                    .Put(673, "u.s.a.")
                                    .Put(692, "62701")
                                    .Put(710, "p")
                                    .Put(725, "m")
                                    .Put(740, "f")
                                    .Put(755, "1")
                                    .Put(774, "2")
                                    .Put(787, "3")
                                    .Put(802, "n1")
                                    .Put(870, "n2")
                                    .Put(938, "4")
                                    .Put(956, "5")
                                    .Put(1024, "Gone")
                                    .Put(1521, {1});
    const CFixtureFile notes =
        CFixtureFile(300).Put(100, "one").Put(184, {2}).Put(192, {1}).Put(200, "two").Put(284, {1}).Put(292, {1});
    CImportCompupedOptions options;
    options.m_path = WriteFile("a.crc", animals);
    WriteFile("a.cow", owners);
    WriteFile("a.cnt", notes);
    options.m_defaultCountry = "United States";
    options.m_tag = field::Tattoo;
    // Gives the four letters at 1156 a field by position. Of "A Cd", the A goes to HipScore, the
    // blank yields no ElbowScore, the C is dropped and the d goes to DnaProfile. With the default
    // options of the test above, such letters end up together in User5.
    options.m_genes = {.separate = {field::HipScore, field::ElbowScore, field::Ignored, field::DnaProfile}};
    // Builds a new reader on every call, so the files are read as they are on disk at that moment.
    // The damage runs below depend on this.
    const auto read = [&] { return Read(CImportCompupedReader(m_document, options)); };
    // In the expected lines, = stands before a value that was understood, ? before one that was
    // not, and - is an empty field. 31 April does not exist, so the date keeps its raw text. Title
    // code 3 has no text behind it in this file.
    EXPECT_EQ(
        read(),
        (Lines{"Surname=Lee|Forenames=Jo|Title=Dr|Address=1 Main St\r\nFlat 2\r\nSpringfield, "
               "IL\r\n62701|Country=United States|"
               "Phone=p|Mobile=m|Fax=f|User1=1|User2=2|User3=3|User4=4|User5=5|Notes=n1\r\nn2",
               "Name=Rex|RegNo=K9|Variety=Black|Sex=f|Status=f|DateOfBirth?31/4/1998|UserDate1=2001/11/"
               "05|Title=GCh|Breeder.Surname=Lee|"
               "Breeder.Forenames=Jo|Breeder.Title=Dr|Father.Name=Max|Notes=one\r\ntwo|User1=u1|User2=u2|User3=u3|"
               "Tattoo=t|"
               "User4=l|HipScore=A|DNAProfile=d",
               "Name=Max|RegNo=-|Variety=-|Sex?f|Title=-|Title?3|User1=-|User2=-|User3=-"}));
    DamageFile("a.crc", animals, read, 1000);
    DamageFile("a.cow", owners, read, 1000);
    DamageFile("a.cnt", notes, read);
}

// --- ANIM-ALL

TEST_F(OtherProgramsTest, AnimAllDogs) {
    // \6 starts a dog, \4 separates its fields and \5 ends the data. The literal is split before
    // 05 because an octal escape takes up to three digits: "\405" would be read as one character.
    // Capitals and small letters are evened out, so REX becomes Rex and kc12 becomes KC12.
    const CFixtureFile file = CFixtureFile(20490)
                                  .Put(10240, "\6REX\4kc12\4\4\4black\4"
                                              "05/11/2001\4mn\5")
                                  .Put(20480, "\6ACE\4\5");
    CImportAnimAllOptions options;
    options.m_path = WriteFile("a.mas", file);
    const auto read = [&] { return Read(CImportAnimAllAnimalsReader(m_dogs, options)); };
    EXPECT_EQ(read(), (Lines{"Name=Rex|Sex=t|Status=f|RegNo=KC12|Breed=-|Variety=Black|DateOfBirth=2001/11/"
                             "05|Title=-|User1=-|StudBook=-",
                             "Name=Ace|RegNo=-|Breed=-|Variety=-|Title=-|User1=-|StudBook=-"}));
    // Cuts the file short of the second dog. 10240 is the offset at which the first dog starts.
    DamageFile("a.mas", file.substr(0, 10300), read, 10240);

    // The path is unchanged, so read now sees these contents. The dog with a blank name is
    // skipped, the tab inside "A\tB" vanishes, the field after the known ones is ignored, and
    // "cut", which has no separator after it, yields no dog. A lone m, unlike mn, is not
    // understood as a sex, nor is a date with a one-digit day.
    WriteFile("a.mas", CFixtureFile(20600)
                           .Put(10240, "A")
                           .Put(20480, "\6 \4x\6A\tB\4\4\4\4\4"
                                       "5/11/2001\4m\4JO LEE\4RAY\4MAX\4BESS"
                                       "\4\4\4\4\4\4CH\4PUG\4u\4s\4h\4\4\4\4extra\6cut"));
    EXPECT_EQ(
        read(),
        Lines{
            "Name=Ab|Sex?m|RegNo=-|Breed=Pug|Variety=-|DateOfBirth?5/11/"
            "2001|Breeder.Surname=LEE|Breeder.Forenames=JO|Breeder.Title=-|Owner."
            "Surname=RAY|"
            "Owner.Forenames=-|Owner.Title=-|Father.Name=Max|Mother.Name=Bess|Title=Ch|User1=u|StudBook=s|HipScore=h"});
    // Without a \6 anywhere there is no dog to find, however long the file is.
    WriteFile("a.mas", CFixtureFile(41000).Put(10240, "A"));
    EXPECT_EQ(read(), Lines{});
}

TEST_F(OtherProgramsTest, AnAnimAllOwnerMayLackHisTitle) {
    CImportAnimAllOptions options;
    // The owner is the ninth field: the name, five empty ones, the sex, an empty breeder, then the
    // owner.
    options.m_path = WriteFile("a.mas", CFixtureFile(20490).Put(10240, "\6REX\4\4\4\4\4\4mn\4\4MRS EVA LEE"
                                                                       "\6MAX\4\4\4\4\4\4mn\4\4EVA LEE\5"));
    m_storedOptions = options.ToText();
    CImportAnimAllDlg importer(m_document, kAnimalRegister, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("2 import records processed");
    EXPECT_TRUE(RunImporter(importer, {[] { Click(Top(), IDOK); }})); // similar names
    // The second dog's owner came without MRS. Accepting the similar contact links both dogs to
    // the same person, so the title shows up for both.
    EXPECT_EQ(List(m_dogs, "<OwnerFullName>"), (Lines{"MRS EVA LEE", "MRS EVA LEE"}));
}

TEST_F(OtherProgramsTest, AnimAllPeople) {
    CImportAnimAllOptions options;
    // The blank before "1 High St" keeps the digit out of the octal escape, as does the split
    // before 555, and it is trimmed from the address. The empty address line is dropped as well.
    // Unlike owners in the dogs' file, these names lose their capitals.
    options.m_path = WriteFile("a.dba", CFixtureFile(10300).Put(10241, "7\4MR JO LEE\4 1 High St\4\4Bala\4\4"
                                                                       "555\4ACME\5"));
    m_storedOptions = options.ToText();
    CImportAnimAllDlg importer(m_document, kContactRegister, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("1 import record processed");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(List(m_contacts, "<Title>|<Surname>|<Address>|<Phone>|<Prefixes>"),
              Lines{"Mr|Lee|1 High St\r\nBala|555|Acme"});

    // A lone MRS is taken as a title and not as a surname, and the record is kept although it has
    // no name.
    WriteFile("a.dba", CFixtureFile(10300).Put(10241, "7\4MRS\4\4\4\4\4"
                                                      "555\5"));
    EXPECT_EQ(Read(CImportAnimAllHumansReader(m_contacts, options)),
              Lines{"Surname=-|Forenames=-|Title=Mrs|Address=-|Phone=555|Prefixes=-"}); // the user can complete it
}

// --- Another database

std::unique_ptr<CRegistersDocument> MakeDocument() { return std::make_unique<CKennelDocument>(); }

TEST_F(OtherProgramsTest, LinksOfAnotherDatabaseTravelAsNames) {
    const int gone = AddDog({"Gone"}), max = AddDog({"Max"});
    AddDog({.name = "Rex", .father = max, .owner = AddContact("Lee", "Acme"), .breed = "Pug"});
    // The deleted dog stays out of the saved file's import: the dialog counts two dogs, Max and
    // Rex.
    m_dogs.DeleteRecordByNumber(gone);
    CImportDatabaseOptions options;
    options.m_path = GetPath("other.db");
    options.m_kinds = CImportDatabaseOptions::Contacts | CImportDatabaseOptions::Animals;
    ASSERT_TRUE(m_document.OnSaveDocument(options.m_path));
    m_document.OnNewDocument();
    // With Ann already in the new register, Rex must still find his father and his owner among the
    // records that were just imported.
    AddDog({"Ann"});

    m_storedOptions = options.ToText();
    CImportDatabaseDlg importer(m_document, CStoredOptions::In(m_storedOptions), MakeDocument);
    m_messages.Expect("1 import record processed");
    m_messages.Expect("2 import records processed");
    const auto addAll = [] { Click(Top(), 39755); };
    // The first click is for the contacts, the second for the dogs, in the order of the two
    // messages above.
    EXPECT_TRUE(RunImporter(importer, {addAll, addAll}));
    EXPECT_EQ(List(m_dogs, "<Name>,<Breed>,<FatherName>,<OwnerPrefixes>"),
              (Lines{"Ann,,,", "Max,,,", "Rex,Pug,Max,Acme"}));

    WriteFile("other.db", "no database");
    m_messages.Expect("");
    // The dialog takes the function that makes a document, whereas the reader is handed a finished
    // document. A file that cannot be opened is reported as the first line of the result.
    EXPECT_THAT(Read(CImportDatabaseReader(m_document, MakeDocument(), options))[0],
                testing::StartsWith("Failed to open file"));
}

TEST_F(OtherProgramsTest, SameForAllIsNotSaidOfADogThatOnlyHasTheName) {
    for (const char *name : {"Ann", "Bella", "Eve", "Kim", "Stella"})
        AddDog({.name = name, .isMale = FALSE, .breed = "Pug", .born = {2019, 1, 2}});
    CImportDatabaseOptions options;
    options.m_path = GetPath("other.db");
    ASSERT_TRUE(m_document.OnSaveDocument(options.m_path));
    m_document.OnNewDocument();
    // The dogs now lack their breed, and names longer than three letters get another year. Ann,
    // Eve and Kim therefore agree with the saved file on the date of birth, while Bella and Stella
    // differ by four years.
    for (const char *name : {"Ann", "Bella", "Eve", "Kim", "Stella"})
        AddDog({.name = name, .isMale = FALSE, .born = {CString(name).GetLength() > 3 ? 2015 : 2019, 1, 2}});

    m_storedOptions = options.ToText();
    CImportDatabaseDlg importer(m_document, CStoredOptions::In(m_storedOptions), MakeDocument);
    m_messages.Expect("5 import records processed");
    const auto addAll = [] { Click(Top(), 39755); };
    const auto merge = [](bool allSuch) {
        Click(Top(), 39790);
        // WM_KICKIDLE makes an MFC dialog bring its controls up to date, which a running message
        // loop would do when idle. Here it happens between the choice and the click on 39759.
        Top().SendMessage(WM_KICKIDLE);
        if (allSuch)
            Click(Top(), 39759);
        Click(Top(), IDOK);
    };
    const auto acceptAsItStands = [] {
        EXPECT_THAT(Top().GetDlgItemText(39758).GetString(),
                    testing::HasSubstr("another dog (Date of Birth 02/01/2019, not 02/01/2015)"));
        SavePicture(Top(), "import_clash_other");
        Click(Top(), IDOK);
    };
    // Four windows serve five dogs. Merging Ann for all such cases also settles Eve and Kim. Bella
    // has another date and is asked about separately. As she is merged for herself alone, Stella
    // gets her own window, is not merged and stays without a breed.
    EXPECT_TRUE(RunImporter(importer, {addAll, [&] { merge(true); }, [&] { merge(false); }, acceptAsItStands}));
    EXPECT_EQ(List(m_dogs, "<Name> <Breed>"), (Lines{"Ann Pug", "Bella Pug", "Eve Pug", "Kim Pug", "Stella "}));
}

TEST_F(OtherProgramsTest, UserFieldsOfAnotherDatabaseGoWhereTheyMeanTheSame) {
    // The second line of a label is the name the user gave the field, and this is what the import
    // compares.
    const auto nameField = [&](int fieldId, const char *name) {
        m_dogs.m_labelMap.SetAt(GetFieldInternalName(fieldId), CString("User Field\n") + name + "\nx\nx\n0");
    };
    EditRecord(m_dogs, AddDog({"Max"}), [](CRecord &record) {
        for (int i = 0; i < 4; ++i)
            record.SetText(field::UserText1 + i, FormatIntText(i));
        record.SetFlag(field::UserFlag1, FALSE);
        record.SetCurrency(field::UserCurrency1, CCurrency(CMoney(5)));
    });
    nameField(field::UserCurrency1, "Stud Fee");
    nameField(field::UserText1, "Chip");
    nameField(field::UserText1 + 1, "Judge");
    nameField(field::UserText1 + 2, "Coat");
    nameField(field::UserText1 + 3, "Weight");
    CImportDatabaseOptions options;
    options.m_path = GetPath("other.db");
    ASSERT_TRUE(m_document.OnSaveDocument(options.m_path));
    m_document.OnNewDocument();
    // Sets up one case per field. Chip finds "chip" in the fifth text field despite the small
    // letter. Weight exists twice and goes to the one with its own number. Coat meets an unnamed,
    // unused field and keeps its place. Judge meets Hips and is not taken over.
    nameField(field::UserText1, "Weight");
    nameField(field::UserText1 + 1, "Hips");
    nameField(field::UserText1 + 3, "Weight");
    nameField(field::UserText1 + 4, "chip");
    nameField(field::UserFlag1, "Sold");
    // Ann's amount puts the unnamed currency field to use, so Stud Fee cannot simply move in and
    // is reported instead.
    EditRecord(m_dogs, AddDog({"Ann"}),
               [](CRecord &record) { record.SetCurrency(field::UserCurrency1, CCurrency(CMoney(9))); });

    m_storedOptions = options.ToText();
    CImportDatabaseDlg importer(m_document, CStoredOptions::In(m_storedOptions), MakeDocument);
    m_messages.Expect("1 import record processed");
    EXPECT_TRUE(RunImporter(importer, {[] { Click(Top(), 39755); },
                                       [] {
                                           // The flag is not reported although the new database
                                           // names it Sold: Max's flag is FALSE.
                                           EXPECT_EQ(GetItems(39425),
                                                     (Lines{"Record 1\t'Judge' is 'Hips' in your database",
                                                            "Record 1\t'Stud Fee' is 'User Currency 1' in your "
                                                            "database"}));
                                           SavePicture(Top(), "import_other_fields");
                                           Click(Top(), IDOK);
                                       }}));
    CRecord &max = m_dogs.GetRecord(1);
    // Just the first pair states its type, and the others are converted to it. The numbers are
    // offsets from UserText1, so {4, "0"} is the chip in the fifth field.
    for (const auto &[number, text] : {std::pair(0, ""), {1, ""}, {2, "2"}, {3, "3"}, {4, "0"}})
        EXPECT_EQ(max.GetText(field::UserText1 + number), text);
}

// --- Their windows

TEST_F(OtherProgramsTest, EveryImporterOpensItsOptions) {
    const CStoredOptions stored = CStoredOptions::In(m_storedOptions);
    const std::pair<std::string, std::shared_ptr<CImportFileDlg>> importers[] = {
        {"database", std::make_shared<CImportDatabaseDlg>(m_document, stored, MakeDocument)},
        {"xml", std::make_shared<CImportOPSXDlg>(m_document, stored)},
        {"anim_all", std::make_shared<CImportAnimAllDlg>(m_document, kAnimalRegister, stored)},
        {"compuped", std::make_shared<CImportCompupedDlg>(m_document, stored)},
        {"kcbs", std::make_shared<CImportKcbsDatabaseDlg>(m_document, stored)},
        {"kcbs_merge", std::make_shared<CImportKcbsMergeDlg>(m_document, stored)},
    };
    for (const auto &[name, importer] : importers) {
        const auto openOptions = [] { Click(Top(), 40447); };
        // Checks the box as the previous visit left it before changing it, then closes the window
        // with the given button.
        const auto tick = [](UINT before, int button) {
            EXPECT_EQ(Top().IsDlgButtonChecked(39787), before);
            Click(Top(), 39787);
            Click(Top(), button);
        };
        const std::string picture = "import_" + name;
        m_messages.Expect("Please make sure");
        // The first visit ticks the box and cancels, so the second must find it unticked. The
        // second confirms, so the third finds it ticked, and unticks it again.
        const CSteps steps{[&] { SavePicture(Top(), picture.c_str()); },
                           openOptions,
                           [&] { SavePicture(Top(), (picture + "_options").c_str()), tick(FALSE, IDCANCEL); },
                           openOptions,
                           [&] { tick(FALSE, IDOK); },
                           openOptions,
                           [&] { tick(TRUE, IDOK); },
                           [] { Click(Top(), IDCANCEL); }};
        EXPECT_EQ(importer->DoModal(), IDCANCEL);
    }
}

TEST_F(OtherProgramsTest, NoTwoValuesGoIntoOneField) {
    CImportCompupedDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    for (const char *message : {"Please make sure", "Same target field chosen multiple times.", "appears to be empty"})
        m_messages.Expect(message);
    const CSteps steps{[] { Click(Top(), 40447); },
                       [] {
                           // Takes the field that 41791 already uses. The window stays open after
                           // the message and moves the focus to 41791, where the clash can be
                           // resolved.
                           Choose(41787, "User Field 2");
                           Click(Top(), IDOK);
                           EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 41791);
                           Choose(41791, "Undefined - User #2 ignored");
                           Choose(41796, "User Field 2"); // not in use
                           Click(Top(), IDOK);
                       },
                       [&] {
                           // This file is too short to hold a dog. The importer's window stays
                           // open after the message and has to be cancelled.
                           importer.SetDlgItemText(39785, WriteFile("a.crc", "short"));
                           Click(importer, IDOK);
                           Click(importer, IDCANCEL);
                       }};
    importer.DoModal();
    CImportCompupedOptions options;
    // The options confirmed in their window are stored although nothing was imported.
    options.FromText(m_storedOptions);
    EXPECT_EQ(options.m_tag, field::UserText1 + 1);
    EXPECT_EQ(options.m_userTexts[1], field::Ignored);
}

} // namespace
