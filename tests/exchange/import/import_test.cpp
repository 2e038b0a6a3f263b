/*
 * Runs the import dialog for text files in-process and checks what it leaves in the registers of
 * dogs and contacts. Each test hands over the columns and the text, and the fixture stores them as
 * a layout, a file and saved options before it opens the dialog. A run is driven by a list of
 * steps, each acting on whatever window is on top when its turn comes, while message boxes are
 * announced beforehand with their answers. Afterwards the tests compare formatted listings of the
 * records, in order, and often the lines of the closing report. Options and the automatic mode are
 * fixture state that lasts from one import to the next within a test.
 */
#include "tests/exchange/exchange_test.h"

#include "core/program/preferences.h"
#include "exchange/text/import/import_text_dlg.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/desktop/desktop.h"
#include "tests/support/verify_database.h"

// Matching, linking and the review, through the importer of text files.

namespace {

// Control numbers of the review window. The enumerators without a value count on from kEditField,
// so kExisting is 39761 and kStatus 39765; a name put in between would shift those after it to
// other controls.
enum : int {
    kAddAll = 39755,
    kAddRange = 39757,
    kEditField = 39760,
    kExisting,
    kRecordNumber,
    kSkip,
    kSkipAll,
    kStatus
};
// Control numbers of the other windows that the steps meet. kFirstMode starts a run of four radio
// buttons, addressed as kFirstMode + mode for modes 0 to 3, so 39790 to 39793.
enum : int {
    kSameForAll = 39759,
    kFirstMode = 39790,
    kImported = 40434,
    kAutomatic = 40440,
    kFirstChoice = 40029,
    kReportLines = 39425
};

// A column with one field fills the record of the row itself. A column with two goes through a
// link: the first field is the link and the second belongs to the record at its other end, so
// kFathersNumber is the registration number of the father, not of the dog.
const CImportColumn kName{field::Name}, kBreed{field::Breed}, kTitle{field::Title}, kFather{field::Father, field::Name},
    kFathersNumber{field::Father, field::RegistrationNo}, kOwner{field::Owner, field::FullContactName},
    kBorn{field::DateOfBirth}, kFullName{field::FullContactName}, kPhone{field::Phone};

class ImportTest : public CExchangeTest {
protected:
    // Derives from the dialog to reach its m_manner. The advice on large imports and the summary
    // are switched off, so the steps and expected messages of a test need not allow for them;
    // LinkedRecordsAreMadeOnce uses the plain dialog instead and has to expect the summary.
    struct CImporter : CImportTextDlg {
        CImporter(CRegister &reg, BOOL isAutomatic) : CImportTextDlg(reg.GetDocument(), reg.GetId()) {
            m_manner.isAutomatic = isAutomatic;
            m_manner.advisesOnLargeImports = m_manner.showsSummary = FALSE;
        }
    };

    // Puts everything where the dialog looks for it: the layout, the file, and last the options,
    // which name both. The options are turned into text here, so a change to m_options counts only
    // if it is made before this call. Since each import stores all of it anew, a test may empty
    // the document with OnNewDocument in between.
    void Prepare(CRegister &reg, const std::vector<CImportColumn> &columns, const std::string &text) {
        SetImportLayout(reg, columns);
        m_options.m_path = WriteFile("in.csv", text);
        m_options.m_layoutName = kLayout;
        m_document.GetSettings().SetListText(reg.GetId(), CDocSettings::ImportTextData, m_options.ToText());
    }

    // Gives back the result of the run: in these tests TRUE when something was added or changed,
    // FALSE when the run was cancelled or had nothing to change. With no steps given, any window
    // that needs an answer is unexpected. The layout and options must be stored before the
    // importer is constructed, hence the order of the lines.
    BOOL Import(CRegister &reg, const std::vector<CImportColumn> &columns, const std::string &text,
                std::initializer_list<CSteps::Step> steps = {}) {
        Prepare(reg, columns, text);
        CImporter importer(reg, m_isAutomatic);
        return RunImporter(importer, steps);
    }

    // The step looks up Top() when it runs, not when it is made. The list of steps is built before
    // the dialog exists, so a window fetched here would be the wrong one.
    static CSteps::Step Push(int id) {
        return [id] { Click(Top(), id); };
    }

    // The wording depends on the mode, so m_isAutomatic has to be set before this is called, and
    // the call has to come before the import. It doesn't suit an automatic run that left rows out:
    // such a run says "No record has been added or changed." and the tests expect that text
    // themselves.
    void ExpectNoChange() {
        m_messages.Expect(m_isAutomatic ? "all of these records are in the database already" : "No record has been");
    }

    CImportTextOptions m_options;
    // Read when the importer of each import is made, so a test can switch to the manual review
    // between two imports.
    BOOL m_isAutomatic = TRUE;
};

TEST_F(ImportTest, LinkedRecordsAreMadeOnce) {
    // Rex is named as father in both rows and Lee as owner and breeder of one dog, yet one record
    // of each may result. Rex has no row of his own: he is listed after the dogs of the rows, and
    // his sex follows from his being a father. Bob's empty owner and breeder make no contact.
    Prepare(m_dogs, {kName, kFather, {field::Owner, field::Surname}, {field::Breeder, field::Surname}},
            "Ann,Rex,Lee,Lee\nBob,Rex,,\n");
    CImportTextDlg importer(m_document, kAnimalRegister);
    m_messages.Expect("2 import records processed");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(List(m_dogs, "<Name>,<Sex>,<FatherName>,<OwnerSurname>,<BreederSurname>"),
              (Lines{"Ann,,Rex,Lee,Lee", "Bob,,Rex,,", "Rex,Male,,,"}));
    EXPECT_EQ(m_contacts.GetRecordCount(), 1);
    EXPECT_TRUE(m_document.IsModified());
}

TEST_F(ImportTest, ParentsMayComeLaterButAreNeverTheDogItself) {
    AddDog({"Zo\xEB"});
    // Case and accents don't count, so "Zoe" is the known Zo\xEB, who gets her breed and keeps her
    // spelling. Pup names his father before that dog's own row is read; the later row
    // "Rex,Rex,Boxer" must complete the same dog rather than make a second. Rex and Zoe each name
    // themselves as father, which leaves the father empty.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, kBreed}, "Pup,rex\nRex,Rex,Boxer\nZoe,ZOE,Pug\n"));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<Breed>"), (Lines{"Zo\xEB,,Pug", "Pup,Rex,", "Rex,,Boxer"}));
}

TEST_F(ImportTest, BlanksInARowMakeNoOtherName) {
    const CValueScope coalescing(g_bCoalesceMultipleSpaces, TRUE);
    AddDog({"Old  Boy"});
    // Runs of blanks in new names shrink to one, and the no-break space \xA0 matches a plain one,
    // so Pup and Cub get the same father. Notes keep "a  b" as written. The known "Old  Boy" also
    // keeps his two blanks, and both his own row and Son's father column still find him.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, {field::Notes}},
                       "Rex  of   Ayr,,a  b\nPup,Rex of Ayr\nCub,Rex\xA0of Ayr\nOld  Boy,Max  II\nSon,Old  Boy\n"));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<Notes>"),
              (Lines{"Old  Boy,Max II,", "Rex of Ayr,,a  b", "Pup,Rex of Ayr,", "Cub,Rex of Ayr,", "Son,Old  Boy,",
                     "Max II,,"}));
}

TEST_F(ImportTest, DogsOfUnknownParentsAreNotRelated) {
    // A question mark, a hyphen and the dash \x96 stand for "unknown". Taken as names they would
    // make one dog called "?" the father of Ann, Eve and Joe. "Mrs ?" has a title beside the mark
    // and does become an owner.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, kOwner}, "Ann,?,?\nBob,-,-\nEve,?,\x96\nJoe,?,Mrs ?\n"));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<OwnerFullName>"), (Lines{"Ann,,", "Bob,,", "Eve,,", "Joe,,Mrs ?"}));
}

TEST_F(ImportTest, ANameMayBeWrittenInTwoWays) {
    // Sharp s equals "ss", the ligature \x9C equals "oe", and \x92 and \xB4 equal the plain
    // apostrophe. The spelling met first stays: BOSS VOM FLUSSTAL takes the breed from the later
    // row but not its lettering. The letter e after \xDF is written \x65 because a hex escape in
    // C++ runs on over every hex digit that follows it.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, kBreed},
                       "Cassy vom Schlo\xDF\nBOSS VOM FLUSSTAL\nPup,CASSY VOM SCHLOSS\nBoss vom Flu\xDFtal,,Pug\n"
                       "Ann's O'Neill\nCub,Ann\x92s O\x92Neill\nC\x9Cur,Ann\xB4s O'Neill\nSon,COEUR\n"
                       "Ben\xB4s Gro\xDF\x65 Stra\xDF\x65\nKid,BEN'S GROSSE STRASSE\n"));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<Breed>"),
              (Lines{"Cassy vom Schlo\xDF,,", "BOSS VOM FLUSSTAL,,Pug", "Pup,Cassy vom Schlo\xDF,", "Ann's O'Neill,,",
                     "Cub,Ann's O'Neill,", "C\x9Cur,Ann's O'Neill,", "Son,C\x9Cur,",
                     "Ben\xB4s Gro\xDF\x65 Stra\xDF\x65,,", "Kid,Ben\xB4s Gro\xDF\x65 Stra\xDF\x65,"}));
}

TEST_F(ImportTest, EachModeMergesItsOwnWay) {
    m_isAutomatic = FALSE;
    const int rex = AddDog({"Rex"});
    // What each mode makes of "Ch" and "Boxer" when the row brings an empty title and "Beagle".
    // Mode 0 takes the breed but doesn't let the empty title erase "Ch"; modes 1 and 2 leave this
    // record as it was; mode 3 takes the row as it stands, so the title goes too.
    const char *results[] = {"Ch Beagle", "Ch Boxer", "Ch Boxer", " Beagle"};
    for (int mode = 0; mode < 4; ++mode) {
        // Puts the record back to "Ch" and "Boxer", since modes 0 and 3 alter it and each mode has
        // to start from the same state.
        EditRecord(m_dogs, rex,
                   [](CRecord &record) { record.SetText(field::Title, "Ch"), record.SetText(field::Breed, "Boxer"); });
        const bool changes = mode == 0 || mode == 3;
        if (!changes)
            ExpectNoChange();
        // Runs once per import although the text has the row twice. The tick in kSameForAll
        // answers for the second row, so a second question would find no step waiting.
        const auto choose = [&] {
            EXPECT_STREQ(Top().GetDlgItemText(39758), "'Ch Rex' is already in the database. Do you want to:");
            EXPECT_FALSE(Top().GetDlgItem(kSameForAll)->IsWindowEnabled());
            Click(Top(), kFirstMode + mode);
            // MFC refreshes the enabled state of dialog controls on this message, which normally
            // arrives when the queue is empty. Without it the box, which was disabled until a mode
            // was chosen, could still be disabled when it is clicked.
            Top().SendMessage(WM_KICKIDLE);
            Click(Top(), kSameForAll);
            SavePicture(Top(), "import_clash");
            Click(Top(), IDOK);
        };
        EXPECT_EQ(Import(m_dogs, {kName, kTitle, kBreed}, "Rex,,Beagle\nRex,,Beagle\n", {Push(kAddAll), choose}),
                  changes);
        EXPECT_EQ(List(m_dogs, "<Title> <Breed>"), Lines{results[mode]});
    }
}

TEST_F(ImportTest, AnotherDogOfTheSameNameIsLeftOut) {
    const int rex = AddDog({.name = "Rex", .isMale = TRUE, .born = {2015, 5, 3}});
    AddDog({.name = "Max", .isMale = TRUE, .born = {2015, 5, 3}});
    AddDog({.name = "Bella", .isMale = FALSE});
    EditRecord(m_dogs, rex, [](CRecord &record) { record.SetText(field::RegistrationNo, "R1"); });
    const CImportField sex(m_dogs, field::Sex);
    const CImportColumn number{field::RegistrationNo};
    // Dates are day first. The first three rows contradict the known dogs in sex, full date or
    // year and are left out. Row 4 gives only the year 2015, which fits 3/5/2015, and its other
    // number R2 doesn't make it another dog. Row 5 has day 13 instead of 3 and an unknown sex, but
    // the number R1 agrees, and its Boxer is stored.
    const std::string text = "Rex,F,,,,Pug\nRex,M,3/5/2020,,,Pug\nMax,,2014,,,Pug\n" // others
                             "Rex,M,2015,,R2,\nRex,U,13/5/2015,,R1,Boxer\n"          // the same
                             "Ann,,,Max\nBob,,,Bella\nCid,,,Rex\n";
    // Ann gets no father, because the only row for a Max in this file was about another dog. Cid
    // does get Rex, since rows 4 and 5 were accepted as the known one. Bella is female, so she
    // can't be Bob's father. Lines about links carry no line number.
    EXPECT_TRUE(Import(m_dogs, {kName, sex, kBorn, kFather, number, kBreed}, text, {[] {
                           EXPECT_EQ(GetItems(kReportLines),
                                     (Lines{"Line 1\tRex: Sex Female, not Male",
                                            "Line 2\tRex: Date of Birth 03/05/2020, not 03/05/2015",
                                            "Line 3\tMax: Date of Birth 2014, not 03/05/2015",
                                            "\tBella: Father of Bob, not Female", "\tMax: Father of Ann"}));
                           SavePicture(Top(), "import_other_dogs");
                           Click(Top(), IDOK);
                       }}));
    EXPECT_EQ(List(m_dogs, "<Name>,<Sex>,<Breed>,<FatherName>"),
              (Lines{"Rex,Male,Boxer,", "Max,Male,,", "Bella,Female,,", "Ann,,,", "Bob,,,", "Cid,,,Rex"}));

    m_messages.Expect("No record has been added or changed.");
    EXPECT_FALSE(Import(m_dogs, {kName, sex}, "Rex,F\n", {Push(IDOK)}));
    m_isAutomatic = FALSE;
    // Records count from zero, so 2 is Bella. The import then offers Max as mother, a male who
    // can't be linked. Bella has to stay even though the user picks the mode that takes over new
    // values.
    EditRecord(m_dogs, rex, [](CRecord &record) { record.SetReference(field::Mother, 2); });
    Import(m_dogs, {kName, sex, {field::Mother, field::Name}}, "Rex,F,Max\n",
           {Push(IDOK), [] { Click(Top(), kFirstMode), Click(Top(), IDOK); }, Push(IDOK)});
    EXPECT_EQ(m_dogs.GetRecord(rex).GetReference(field::Mother), 2);
}

TEST_F(ImportTest, NoParentIsLostForASlip) {
    const CImportColumn mother{field::Mother, field::Name};
    // The first row has the parents exchanged. Over all rows Rex is father twice and mother once,
    // and Bella the reverse, so the first row must not settle their sexes. Ann ends up with
    // neither parent, both are reported, and Bob and Cid keep theirs.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, mother}, "Ann,Bella,Rex\nBob,Rex,Bella\nCid,Rex,Bella\n", {[] {
                           EXPECT_EQ(GetItems(kReportLines),
                                     (Lines{"\tRex: Mother of Ann, not Male", "\tBella: Father of Ann, not Female"}));
                           Click(Top(), IDOK);
                       }}));
    EXPECT_EQ(List(m_dogs, "<Name>,<Sex>,<FatherName>,<MotherName>"),
              (Lines{"Ann,,,", "Bob,,Rex,Bella", "Cid,,Rex,Bella", "Bella,Female,,", "Rex,Male,,"}));

    m_document.OnNewDocument();
    const std::vector<CImportColumn> columns{kName, kBorn, kFather, mother, kBreed};
    Import(m_dogs, columns, "Max,3/5/2015,Gro\xDF,Ute,\n");
    // The second import gives Max's birthday as 5/3 instead of 3/5, day and month exchanged, and
    // once with the year 2016. With the same parents, GROSS being Gro\xDF, neither makes a second
    // Max or bars him as Dot's father, and the breed still reaches him. Compare
    // ANamesakeIsNoMother, where nothing but the name agrees.
    EXPECT_TRUE(
        Import(m_dogs, columns, "Max,5/3/2015,GROSS,Ute,Pug\nDot,,Max,,\nMax,3/5/2016,Gro\xDF,Ute,\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<Breed>"),
              (Lines{"Max,Gro\xDF,Pug", "Gro\xDF,,", "Ute,,", "Dot,Max,"}));
}

TEST_F(ImportTest, ARowThatIsSkippedTellsNobodysSex) {
    Import(m_dogs, {kName}, "Bella\nRex\n");
    m_isAutomatic = FALSE;
    for (int attempt = 1; attempt <= 2; ++attempt)
        m_messages.Expect("missing from the import data"); // the owner's surname
    // Jo has no surname, so the first row fails on both presses of IDOK, with a message each time,
    // and is then skipped. The review window stays on top throughout, so one step can press all
    // four buttons. Had the failed tries marked Bella as male and Rex as female, Bob could not
    // have got them as his parents.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, {field::Mother, field::Name}, {field::Owner, field::Forenames}},
                       "Ann,Bella,Rex,Jo\nBob,Rex,Bella,\n", {[] {
                           for (int button : {int(IDOK), int(IDOK), int(kSkip), int(IDOK)})
                               Click(Top(), button);
                       }}));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<MotherName>"), (Lines{"Bella,,", "Rex,,", "Bob,Rex,Bella"}));
}

TEST_F(ImportTest, NoDogIsBothFatherAndMother) {
    const CImportColumn mother{field::Mother, field::Name};
    // A dog named in both columns remains the father and the mother is left empty, which is
    // reported. Rex is still made only once.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, mother}, "Ann,Rex,Rex\nBob,Rex,Rex\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<MotherName>"), (Lines{"Ann,Rex,", "Bob,Rex,", "Rex,,"}));
}

TEST_F(ImportTest, PupsOfTwoLittersMayHaveOneName) {
    // Same name, but born two weeks later and by another father. The row is left out rather than
    // merged, and Max, whom only this row names, isn't made either.
    const std::string next = "Pup 1,17/5/2023,Max\n";
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn, kFather}, "Pup 1,3/5/2023,Rex\n" + next, {Push(IDOK)}));
    m_messages.Expect("No record has been added or changed."); // nor when the next has a file of its own
    EXPECT_FALSE(Import(m_dogs, {kName, kBorn, kFather}, next, {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>"), (Lines{"Pup 1,Rex", "Rex,"}));
}

TEST_F(ImportTest, WhoHasGotATitleIsFoundAgain) {
    Import(m_contacts, {{field::Forenames}, {field::Surname}}, "Karl Heinz,Lange\n");
    // The hyphen doesn't count, so the first row finds Karl Heinz Lange and adds his title and
    // telephone. The second row means him again, but his number stays 1. The row without a title
    // then becomes a person of its own with number 3.
    EXPECT_TRUE(Import(m_contacts, {kFullName, kPhone},
                       "Dr. Karl-Heinz Lange,1\nDr. Karl-Heinz Lange,2\nKarl Heinz Lange,3\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone>"), (Lines{"Dr. Karl Heinz Lange 1", "Karl Heinz Lange 3"}));
}

TEST_F(ImportTest, ANamesakeIsNoMother) {
    const CImportColumn mother{field::Mother, field::Name};
    Import(m_dogs, {kName, kBorn}, "Bella,1/2/2019\n");
    // The Bella in this file was born on another day than the known one, so her row is left out.
    // Ann's mother may well be that other Bella, and linking the known one would be a guess; Ann
    // is added without a mother.
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn, mother}, "Bella,3/4/2019,\nAnn,,Bella\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<Name>,<MotherName>"), (Lines{"Bella,", "Ann,"}));
}

TEST_F(ImportTest, WhatIsSaidOfNobodyIsListed) {
    const CImportColumn phone{field::Owner, field::Phone};
    // A telephone or a registration number can't make a record without a name. Max has neither
    // owner nor father, so both values are listed. The next import gives Rex a telephone without
    // naming the owner, and as he already has one, Jo Fox's number changes from 1 to 3.
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner, phone, kFathersNumber}, "Rex,Jo Fox,1,\nMax,,2,K9\n", {[] {
                           EXPECT_EQ(GetItems(kReportLines),
                                     (Lines{"Line 2\tMax: Owner, Phone \"2\" (expected a name beside it)",
                                            "Line 2\tMax: Father, Reg. No. \"K9\" (expected a name beside it)"}));
                           Click(Top(), IDOK);
                       }}));
    EXPECT_TRUE(Import(m_dogs, {kName, phone}, "Rex,3\n")) << "his owner is known";
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone>"), Lines{"Jo Fox 3"});
}

TEST_F(ImportTest, TheSurnameMayStandFirst) {
    // The part before the comma is read as the surname, and a title may follow the comma, as in
    // "M\xFCller, Dr. Hans". "Jo Fox, Ayr" is not turned round: the comma stays in the forenames
    // and Ayr is the surname. Below, "Heide, Ute" doesn't match "von der Heide" and makes a new
    // contact.
    EXPECT_TRUE(Import(m_contacts, {kFullName},
                       "\"Lee, Eva\"\n\"M\xFCller, Dr. Hans\"\n\"von der Heide, Anne Marie\"\n\"Jo Fox, Ayr\"\n"));
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "Rex,Eva Lee\nMax,\"Heide, Ute\"\nBob,\"Lee, Eva\"\n"));
    EXPECT_EQ(
        List(m_contacts, "<Title>/<Forenames>/<Surname> <OwnedCount>"),
        (Lines{"/Eva/Lee 2", "Dr./Hans/M\xFCller ", "/Anne Marie/von der Heide ", "/Jo Fox,/Ayr ", "/Ute/Heide 1"}));
}

TEST_F(ImportTest, TheSurnameMayStandFirstOfWhoIsNotTheSimilarOne) {
    Import(m_contacts, {kFullName}, "Mrs Eva Lee\n");
    m_options.m_promptToResolve = TRUE;
    m_messages.Expect("similar, but not identical", IDNO);
    // The user denies that this is Mrs Eva Lee, so a new contact is made. Its name must still be
    // split at the comma into Eva and Lee.
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "Rex,\"Lee, Eva\"\n"));
    EXPECT_EQ(List(m_dogs, "<OwnerForenames>/<OwnerSurname>"), Lines{"Eva/Lee"});
}

TEST_F(ImportTest, AnOwnerInPartsMayLackHisTitle) {
    const std::vector<CImportColumn> inParts{
        kName, {field::Owner, field::ContactTitle}, {field::Owner, field::Forenames}, {field::Owner, field::Surname}};
    Import(m_contacts, {kFullName}, "Mrs Eva Lee\n");
    // A title given on one side only doesn't separate two people, whichever side has it: B finds
    // Mrs Eva Lee and D finds Jo Fox. An owner found this way is not given the title from the row,
    // so D's is still plain "Jo Fox".
    EXPECT_TRUE(Import(m_dogs, inParts, "A,Mrs,Eva,Lee\nB,,Eva,Lee\nC,,Jo,Fox\nD,Mr,Jo,Fox\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<OwnerFullName>"), (Lines{"Mrs Eva Lee", "Mrs Eva Lee", "Jo Fox", "Jo Fox"}));
}

TEST_F(ImportTest, WhoIsTakenForASimilarOneDoesNotReplaceHisTelephone) {
    const std::vector<CImportColumn> columns{kName, kOwner, {field::Owner, field::Phone}, {field::Owner, field::Email}};
    Import(m_contacts, {kFullName, kPhone}, "Hans Lee,1\n");
    // Someone taken for a similar contact may fill gaps in that record but not overwrite it: the
    // telephone stays 1, while the empty e-mail becomes x. On the second import both are filled,
    // so nothing changes.
    EXPECT_TRUE(Import(m_dogs, columns, "Rex,Dr Hans Lee,2,x\n", {Push(IDOK)}));
    ExpectNoChange();
    EXPECT_FALSE(Import(m_dogs, columns, "Rex,Dr Hans Lee,3,y\n"));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone> <Email>"), Lines{"Hans Lee 1 x"});
}

TEST_F(ImportTest, TheReviewShowsBothRecordsAndLetsTheUserAmendOne) {
    m_isAutomatic = FALSE;
    AddDog({.name = "Rex", .father = AddDog({"Max"}), .breed = "Boxer"});
    // The steps follow the rows. Ann is added and the second row skipped. IDOK on Rex opens the
    // question about the known Rex, and IDCANCEL there leads back to the review with both records
    // shown. Renamed to "Rex II", the row goes in as a new dog, and the known Rex keeps his breed
    // and father. The last row is shown and skipped, so "Unread" is never stored.
    EXPECT_TRUE(
        Import(m_dogs, {kName, kFather, kBreed, kOwner}, "Ann\nSkipped\nRex,Sam,Pug,Mr John Lee\nUnread\n",
               {Push(IDOK), Push(kSkip), Push(IDOK), Push(IDCANCEL),
                [&] {
                    EXPECT_THAT(GetItems(kImported), testing::IsSupersetOf({"Breed:\tPug", "Father, Name:\tSam"}));
                    EXPECT_THAT(GetItems(kExisting), testing::IsSupersetOf({"Breed:\tBoxer", "Father, Name:\tMax"}));
                    EXPECT_STREQ(Top().GetDlgItemText(kRecordNumber), "Record Number 3");
                    EXPECT_STREQ(Top().GetDlgItemText(kStatus), "1 dog added");
                    SavePicture(Top(), "import_review");
                    Top().SendMessage(WM_KICKIDLE);
                    EXPECT_FALSE(Top().GetDlgItem(kEditField)->IsWindowEnabled());
                    Choose(kImported, "Name");
                    Click(Top(), kEditField);
                },
                [&] { Type("Rex II\n"); }, Push(IDOK),
                [&] {
                    // Sam isn't counted yet: the two dogs are Ann and Rex II, and the contact is
                    // the new owner. As a dog known only as a father, Sam comes last in the
                    // listing.
                    EXPECT_STREQ(Top().GetDlgItemText(kStatus), "1 contact added, 2 dogs added");
                    EXPECT_EQ(GetItems(kExisting), Lines{});
                    Click(Top(), kSkipAll);
                }}));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>"), (Lines{"Max,", "Rex,Max", "Ann,", "Rex II,Sam", "Sam,"}));
}

TEST_F(ImportTest, ARecordThatNamesNobodyStopsTheRun) {
    AddDog({"Rex"});
    const std::string before = DescribeRecords(m_document);
    m_messages.Expect("The Name field is not given.");
    // A row of empty fields is passed over without a message but still counts, so the one that
    // stops the run is number 2. A breed without a name can't be stored, and even an automatic run
    // then shows the review.
    EXPECT_FALSE(Import(m_dogs, {kName, kBreed}, ",\n,Boxer\n", {[&] {
                            EXPECT_STREQ(Top().GetDlgItemText(kRecordNumber), "Record Number 2");
                            Click(Top(), IDCANCEL);
                        }}));
    m_messages.Expect("field is missing from the import data for the 'Owner' field. The record cannot be imported.");
    m_messages.Expect("No record has been added or changed.");
    EXPECT_FALSE(Import(m_dogs, {kName, {field::Owner, field::Forenames}}, "Max,John\n", {Push(kSkip)}));
    EXPECT_EQ(DescribeRecords(m_document), before);
}

TEST_F(ImportTest, TheRecordThatAMessageIsAboutIsShown) {
    CString shown;
    // Reads the review while the message box is up. The review must already show the second row
    // then, not only after the user has answered.
    g_messageHost.show = [&](const CAppMessage &) {
        shown = Top().GetDlgItemText(kRecordNumber);
        return int(IDOK);
    };
    EXPECT_FALSE(Import(m_dogs, {kName, kBreed}, "Rex,\n,Boxer\n", {Push(IDCANCEL)}));
    EXPECT_STREQ(shown, "Record Number 2");
}

TEST_F(ImportTest, ATitleOrAForenameAloneIsNobodysName) {
    const CImportColumn kForenames{field::Forenames}, kSurname{field::Surname};
    Import(m_contacts, {kForenames, kSurname}, "John,Smith\n,John\n");
    m_messages.Expect("The Surname/Organisation field is not given.");
    // The forename John alone matches neither John Smith nor the contact whose surname is John, so
    // both imports stop. Guessing here would hang the telephone or the dog on the wrong person.
    EXPECT_FALSE(Import(m_contacts, {kForenames, kSurname, kPhone}, "John,,555\n", {Push(IDCANCEL)}));
    m_messages.Expect("is missing from the import data for the 'Owner' field.");
    EXPECT_FALSE(Import(m_dogs, {kName, {field::Owner, field::Forenames}}, "Rex,John\n", {Push(IDCANCEL)}));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone>"), (Lines{"John Smith ", "John "}));

    // What is known from the linked record completes the name.
    EXPECT_TRUE(Import(m_dogs, {kName, {field::Owner, field::Surname}}, "Rex,Smith\n", {Push(IDOK)}));
    EXPECT_TRUE(Import(m_dogs, {kName, kBreed, {field::Owner, field::Forenames}}, "Rex,Boxer,John\n"));
    EXPECT_EQ(List(m_dogs, "<Breed> <OwnerFullName>"), Lines{"Boxer John Smith"});
}

TEST_F(ImportTest, FurtherValuesGoOnlyToTheLinkedRecordThatWasNamed) {
    AddDog({"Max"});
    AddDog({.name = "Pup", .father = AddDog({"Rex"})});
    ExpectNoChange();
    // The existing father Rex is not replaced by Max, and so K9 goes to neither of them: it was
    // said of Max, who isn't Pup's father. Once the row names Rex, he gets the number. With the
    // father's name left empty, K10 goes to the father already linked.
    EXPECT_FALSE(Import(m_dogs, {kName, kFather, kFathersNumber}, "Pup,Max,K9\n"));
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, kFathersNumber}, "Pup,Rex,K9\n"));
    EXPECT_EQ(List(m_dogs, "<Name> <RegNo>"), (Lines{"Max ", "Rex K9", "Pup "}));
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, kFathersNumber}, "Pup,,K10\nCub,Sam,K11\n"));
    EXPECT_EQ(List(m_dogs, "<Name> <RegNo>"), (Lines{"Max ", "Rex K10", "Pup ", "Cub ", "Sam K11"}));
}

TEST_F(ImportTest, AnExactNameWinsOverAnEarlierSimilarOne) {
    AddContact("Smith");
    // "Smith" has to find the contact of exactly that name although John Smith also fits. "Lee"
    // becomes a contact of its own instead of being taken for Ann Lee, who stands in the same
    // file.
    EXPECT_TRUE(Import(m_contacts, {kFullName, kPhone}, "John Smith,1\nSmith,2\nAnn Lee\nLee,3\n"));
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "Rex,Smith\n"));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone> <OwnedCount>"),
              (Lines{"Smith 2 1", "John Smith 1 ", "Ann Lee  ", "Lee 3 "}));
}

TEST_F(ImportTest, WhomAFullNameMeans) {
    Import(m_contacts, {{field::ContactTitle}, {field::Forenames}, {field::Surname}, kPhone},
           ",Piet,de Vries,1\n,,Smith family,2\nFam.,,Ray,3\nMr & Mrs,,M\xFCller,5\nMr & Mrs,Paul,M\xFCller,4\n"
           ",Jo,Fox,7\nSir,Jo,Fox,6\n,Juan,Martin Garcia,8\n");
    // Each name with the telephone of the one contact it should find. Names that differ only in
    // title or forename, such as Jo Fox and Sir Jo Fox, are both in the register, so a match on
    // the surname alone would give a wrong number.
    const std::pair<const char *, const char *> rows[] = {
        {"piet de vries", "1"},       {"Smith Family", "2"}, {"Fam. Ray", "3"}, {"Mr & Mrs Paul M\xFCller", "4"},
        {"Mr & Mrs M\xFCller", "5"},  {"Sir Jo Fox", "6"},   {"Jo Fox", "7"},   {"de Vries, Piet", "1"},
        {"Martin Garcia, Juan", "8"},
    };
    std::string dogs, people;
    Lines phones, names = List(m_contacts, "<FullName> <Phone>");
    for (const auto &[name, phone] : rows) {
        const std::string quoted = "\"" + std::string(name) + "\"";
        // The name serves as dog, owner and breeder. It is quoted because some contain a comma.
        dogs += quoted + "," + quoted + "," + quoted + "\n";
        people += quoted + ",here\n";
        // The listing prints the owner's and the breeder's number side by side, so "1" is expected
        // as "11".
        phones.push_back(std::string(phone) + phone);
    }
    const CImportColumn breeder{field::Breeder, field::FullContactName}, address{field::Address};
    // The flag is also the expected result. The first pass makes the dogs with prompting on, and
    // as no question is announced, each name must match exactly. The second finds everything in
    // place and changes nothing.
    for (const BOOL prompts : {TRUE, FALSE}) {
        m_options.m_promptToResolve = prompts;
        if (!prompts)
            ExpectNoChange();
        EXPECT_EQ(Import(m_dogs, {kName, kOwner, breeder}, dogs), prompts);
    }
    EXPECT_EQ(List(m_dogs, "<OwnerPhone><BreederPhone>"), phones);
    EXPECT_TRUE(Import(m_contacts, {kFullName, address}, people));
    // Unchanged names show that no contact was added or renamed. The rows cover all eight
    // contacts, so each must have the address.
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone>"), names);
    EXPECT_EQ(List(m_contacts, "<Address>"), Lines(names.size(), "here"));
}

TEST_F(ImportTest, OnePersonOrTwo) {
    const std::vector<CImportColumn> inParts{{field::ContactTitle}, {field::Forenames}, {field::Surname}, kPhone},
        whole{kFullName, kPhone};
    // One case per row: who is known beforehand, written in parts, then the imported text with its
    // columns, and the contacts that should result. A title on one side only means the same person
    // and fills the gap, while Ms and Mrs, or "Mr & Mrs" and Mrs, are two people. After "Dr Eva
    // Lee" has given Eva Lee her title, "Mrs Eva Lee" in the next row is someone else.
    const struct {
        const char *known;
        const std::vector<CImportColumn> &columns;
        const char *imported;
        Lines people;
        // The report line expected for the case, without its line number. When it stays null no
        // report may appear, as for "KATRIN WEISS", who is exactly the known Katrin Wei\xDF.
        const char *told = nullptr;
    } rows[] = {
        {",Eva,Lee,1", whole, "Mrs Eva Lee,1", {"Mrs/Eva/Lee 1"}, "'Mrs Eva Lee' was taken for 'Eva Lee'"},
        {",Eva,Lee,", inParts, "Mrs,Eva,Lee,2", {"Mrs/Eva/Lee 2"}, "'Mrs Eva Lee' was taken for 'Eva Lee'"},
        {"Ms,Eva,Lee,", whole, "Mrs Eva Lee,2", {"Ms/Eva/Lee ", "Mrs/Eva/Lee 2"}},
        {"Frau Dr.,Eva,Lee,",
         whole,
         "Frau Eva Lee,2",
         {"Frau Dr./Eva/Lee 2"},
         "'Frau Eva Lee' was taken for 'Frau Dr. Eva Lee'"},
        {"Mr & Mrs,Jo,Fox,", whole, "Mrs Jo Fox,2", {"Mr & Mrs/Jo/Fox ", "Mrs/Jo/Fox 2"}},
        {",Jean,L'H\xF4te,",
         whole,
         "Mme Jean L\x92H\xF4te,2",
         {"Mme/Jean/L'H\xF4te 2"},
         "'Mme Jean L'H\xF4te' was taken for 'Jean L'H\xF4te'"},
        {"Mevr.,Saskia,Bakker,",
         whole,
         "Saskia Bakker,2",
         {"Mevr./Saskia/Bakker 2"},
         "'Saskia Bakker' was taken for 'Mevr. Saskia Bakker'"},
        {",Eva,Lee,",
         whole,
         "Dr Eva Lee,\nMrs Eva Lee,",
         {"Dr/Eva/Lee ", "Mrs/Eva/Lee "},
         "'Dr Eva Lee' was taken for 'Eva Lee'"},
        {"Mr,Piet,de Vries,",
         whole,
         "Piet de Vries,2",
         {"Mr/Piet/de Vries 2"},
         "'Piet de Vries' was taken for 'Mr Piet de Vries'"},
        {"Mr,Piet de,Vries,",
         inParts,
         "Mr,Piet,de Vries,2",
         {"Mr/Piet de/Vries 2"},
         "'de Vries, Piet' was taken for 'Vries, Piet de'"},
        {",Katrin,Wei\xDF,", whole, "KATRIN WEISS,2", {"/Katrin/Wei\xDF 2"}},
        {",,Fam. Ray,", whole, "Fam. Ray,2", {"//Fam. Ray 2"}},
        {",Juan,Martin Garcia,",
         inParts,
         ",Juan Martin,Garcia,2",
         {"/Juan/Martin Garcia 2"},
         "'Garcia, Juan Martin' was taken for 'Martin Garcia, Juan'"},
        {"", inParts, ",Juan,Martin Garcia,\n,Juan Martin,Garcia,", {"/Juan/Martin Garcia ", "/Juan Martin/Garcia "}},
        {"", inParts, "Sir,Jo,Fox,\n,Jo,Fox,\n,,Fox,", {"Sir/Jo/Fox ", "/Jo/Fox ", "//Fox "}},
        {"", whole, "Dr Eva M\xFCller,1\nEva Muller,2", {"Dr/Eva/M\xFCller 1", "/Eva/Muller 2"}},
        {"", whole, "Jo Fox,1\nMrs Fox,2\nFox,3", {"/Jo/Fox 1", "Mrs//Fox 2", "//Fox 3"}},
        {"Mr,Piet,de Vries,",
         whole,
         "Piet de Vries,2\nPiet de Vries,3",
         {"Mr/Piet/de Vries 2"},
         "'Piet de Vries' was taken for 'Mr Piet de Vries'"},
    };
    for (const auto &[known, columns, imported, people, told] : rows) {
        m_document.OnNewDocument();
        if (*known) {
            EXPECT_TRUE(Import(m_contacts, inParts, known));
        }
        // Adds told to the text only when the step runs, and the step is passed on only when told
        // is set, so a null pointer is never appended. The prefix is fixed: each reported case
        // concerns the first row, and a repeated name is reported once.
        const auto expectNotes = [&] {
            EXPECT_EQ(GetItems(kReportLines), Lines{std::string("Line 1\t") + told});
            Click(Top(), IDOK);
        };
        EXPECT_TRUE(told ? Import(m_contacts, columns, imported, {expectNotes})
                         : Import(m_contacts, columns, imported));
        EXPECT_EQ(List(m_contacts, "<Title>/<Forenames>/<Surname> <Phone>"), people) << imported;
    }
}

TEST_F(ImportTest, ANameMeansTheSamePersonToTheEnd) {
    Import(m_contacts, {kFullName}, "Mr Hans Lee\nAnn Ray\n");
    // Dr Hans Lee, made for B, would fit "Hans Lee" as well, but C must get the same person as A.
    // The report has one line per name with the number of dogs, two for Hans Lee.
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "A,Hans Lee\nB,Dr Hans Lee\nC,Hans Lee\nD,Ray\n", {[] {
                           EXPECT_EQ(GetItems(kReportLines),
                                     (Lines{"Line 4\t'Ray' was taken for 'Ann Ray': 1 dog",
                                            "Line 1\t'Hans Lee' was taken for 'Mr Hans Lee': 2 dogs"}));
                           Click(Top(), IDOK);
                       }}));
    const std::vector<CImportColumn> inParts{kName, {field::Owner, field::Forenames}, {field::Owner, field::Surname}};
    EXPECT_TRUE(Import(m_dogs, inParts, "A,Hans,Lee\nE,HANS,LEE\n", {Push(IDOK)}));
    EXPECT_EQ(List(m_dogs, "<OwnerFullName>"),
              (Lines{"Mr Hans Lee", "Dr Hans Lee", "Mr Hans Lee", "Ann Ray", "Mr Hans Lee"}));

    m_document.OnNewDocument(); // also whom the first row makes
    const CImportColumn breeder{field::Breeder, field::FullContactName};
    // The contact may come from the same row: the breeder "Lee" of A is its new owner Eva Lee. C's
    // "Lee" still means her although Ann Lee was added in between, so the report counts A and C.
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner, breeder}, "A,Eva Lee,Lee\nB,Ann Lee,\nC,Lee,\n", {[] {
                           EXPECT_EQ(GetItems(kReportLines), Lines{"Line 1\t'Lee' was taken for 'Eva Lee': 2 dogs"});
                           Click(Top(), IDOK);
                       }}));
    EXPECT_EQ(List(m_dogs, "<OwnerFullName>"), (Lines{"Eva Lee", "Ann Lee", "Eva Lee"}));
}

TEST_F(ImportTest, WhoIsTakenForASimilarOneIsListed) {
    Import(m_contacts, {kFullName, kPhone}, "Mr & Mrs Eve M\xFCller,1\nMr & Mrs Paul M\xFCller,2\n");
    const CImportColumn breeder{field::Breeder, field::FullContactName};
    // Two couples fit "Mr & Mrs M\xFCller", and the first one, Eve's, is taken. A names them as
    // owner and as breeder, yet the report says 2 dogs, because it counts dogs and not mentions.
    const std::string dogs = "A,Mr & Mrs M\xFCller,Mr & Mrs M\xFCller\nB,,\nC,Mr & Mrs M\xFCller,\n";
    const auto expect = [](const char *line) -> CSteps::Step {
        return [=] {
            EXPECT_EQ(GetItems(kReportLines), Lines{line});
            SavePicture(Top(), "import_similar");
            Click(Top(), IDOK);
        };
    };
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner, breeder}, dogs,
                       {expect("Line 1\t'Mr & Mrs M\xFCller' was taken for 'Mr & Mrs Eve M\xFCller': 2 dogs")}));
    ExpectNoChange();
    EXPECT_FALSE(Import(m_dogs, {kName, kOwner, breeder}, dogs));
    // Here the telephone decides: the number 2 is that of Paul's record, so the row is taken for
    // him rather than for the first couple, and he gets the e-mail address.
    EXPECT_TRUE(Import(m_contacts, {kFullName, kPhone, {field::Email}}, "Mr & Mrs M\xFCller,2,x\n",
                       {expect("Line 1\t'Mr & Mrs M\xFCller' was taken for 'Mr & Mrs Paul M\xFCller'")}));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone> <Email>"),
              (Lines{"Mr & Mrs Eve M\xFCller 1 ", "Mr & Mrs Paul M\xFCller 2 x"}));
}

TEST_F(ImportTest, LettersThatNoRecordHoldsAreQuestionedThenListed) {
    // The literals are UTF-8; this turns them into the form in which the program holds foreign
    // letters, so that messages, report and listing can be compared with them.
    const auto show = [](std::string_view utf8) { return std::string(TextWithForeignLetters(utf8).View()); };
    const std::string text = "Rex,\nВолк vom Wald,/x/Żwirek.jpg\n\"Ła\nta\",\n";
    const std::vector<CImportColumn> columns{kName, {field::Picture}};
    for (const BOOL isFromClipboard : {FALSE, TRUE}) {
        m_options.m_fromClipboard = isFromClipboard;
        m_document.OnNewDocument();
        SetClipboardText(show(text).c_str());
        // Refusing must leave the register empty. After consent the Cyrillic word is dropped and
        // \"Ła\" becomes \"La\", but the picture keeps its file name, letters and all, since a
        // changed name would point to another file. The report shows the line break inside the
        // third name as a blank.
        m_messages.Expect(CString(show("as in 'Волк'")), IDNO);
        EXPECT_FALSE(Import(m_dogs, columns, text));
        EXPECT_EQ(m_dogs.GetRecordCount(), 0);
        m_messages.Expect(CString(show("as in 'Волк'")), IDYES);
        EXPECT_TRUE(Import(m_dogs, columns, text, {[&] {
                               EXPECT_EQ(GetItems(kReportLines),
                                         (Lines{show("Line 2\t'Волк vom Wald' became 'vom Wald'"),
                                                show("Line 3\t'Ła ta' became 'La ta'")}));
                               SavePicture(Top(), "import_letters");
                               Click(Top(), IDOK);
                           }}));
        EXPECT_EQ(List(m_dogs, "<Name> <PictureFileName>"), (Lines{"Rex ", show("vom Wald /x/Żwirek.jpg"), "La\nta "}));
    }
}

TEST_F(ImportTest, WhoWantsToIsAskedAboutSimilarRecords) {
    Import(m_contacts, {kFullName}, "Ann Lee\nBob Ray\nEve Fox\nJohn Smith\nJane Smith\n");
    m_options.m_promptToResolve = TRUE;
    // Called where several contacts fit. "No to all", given at Bob Ray, covers Fox, who becomes a
    // new contact without a question, but not Smith, for whom there are two to choose from. Jane
    // is preselected; the answer 3 is John, counted from zero.
    g_engineHost.pickRecord = [&](CRegisterIndex &, const CEngineHost::CPickOptions &options) {
        EXPECT_STREQ(m_contacts.GetRecordTitle(options.selectedRecord), "Jane Smith");
        return 3;
    };
    m_messages.Expect("There is an existing contact - 'Ann Lee' - that is similar", IDYES);
    m_messages.Expect("'Bob Ray'", IDNOTOALL);
    EXPECT_TRUE(Import(m_contacts, {kFullName, kPhone}, "Lee,1\nRay,2\nFox,3\nSmith,4\n"));
    EXPECT_EQ(List(m_contacts, "<FullName> <Phone>"),
              (Lines{"Ann Lee 1", "Bob Ray ", "Eve Fox ", "John Smith 4", "Jane Smith ", "Ray 2", "Fox 3"}));
}

TEST_F(ImportTest, WhoWantsToIsAskedAboutSimilarLinks) {
    Import(m_contacts, {kFullName}, "Ann Lee\nBob Ray\nJohn Smith\nJane Smith\n");
    m_options.m_promptToResolve = TRUE;
    g_engineHost.pickRecord = [](CRegisterIndex &, const CEngineHost::CPickOptions &) { return 2; };
    // A link has a second question: whether the answer holds for the same name later on. Yes at
    // the first Lee spares B the question. No at Ray makes a new contact of that name. For Smith
    // the pick of record 2, John, is followed by no further question.
    m_messages.Expect("'Ann Lee' - that is similar, but not identical, to the Owner data", IDYES);
    m_messages.Expect("If the same ambiguous reference occurs again", IDYES);
    m_messages.Expect("'Bob Ray'", IDNO);
    m_messages.Expect("If the same ambiguous reference occurs again", IDNO);
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "A,Lee\nB,Lee\nC,Ray\nD,Smith\n"));
    EXPECT_EQ(List(m_dogs, "<OwnerFullName>"), (Lines{"Ann Lee", "Ann Lee", "Ray", "John Smith"}));

    // Not about a new owner who is known exactly so.
    EXPECT_TRUE(Import(m_dogs, {kName, kOwner}, "E,Dr Eve Fox\n"));
    ExpectNoChange();
    EXPECT_FALSE(
        Import(m_dogs, {kName, {field::Owner, field::Forenames}, {field::Owner, field::Surname}}, "E,Bob,Ray\n"));
}

TEST_F(ImportTest, ARangeLeavesTheRestUnread) {
    m_isAutomatic = FALSE;
    std::string text;
    // Row 11 has a date that can't be read. With a range of 1 to 10 it must not even be looked at,
    // or the window about undecodable fields would appear and find no step.
    for (int i = 1; i <= 12; ++i)
        text += "Dog " + std::to_string(i) + (i == 11 ? ",no date\n" : ",\n");
    m_messages.Expect("Ending record number may not be less than the starting record number.");
    // Typing 11 and 10 is refused with the announced message and the window stays open. Control
    // 39732 takes the first number, so setting it to 1 makes the range 1 to 10.
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn}, text, {Push(kAddRange), [] {
                                                          SavePicture(Top(), "import_range");
                                                          Type("11\t10\n");
                                                          Top().SetDlgItemText(39732, "1");
                                                          Click(Top(), IDOK);
                                                      }}));
    EXPECT_EQ(m_dogs.GetRecordCount(), 10);
    // Only the start is typed; the end stays at the last record, so rows 5 to 12 give eight
    // contacts.
    EXPECT_TRUE(Import(m_contacts, {{field::Surname}}, text, {Push(kAddRange), [] { Type("5\n"); }}));
    EXPECT_EQ(m_contacts.GetRecordCount(), 8);
}

TEST_F(ImportTest, TheUserDecidesAboutTextsThatCantBeDecoded) {
    const std::string text = "A,1/2/2003\nB,x\nC,x\nD,x\nE,x\n";
    const auto answer = [](int choice) -> CSteps::Step {
        return [choice] {
            EXPECT_THAT(Top().GetDlgItemText(40030).GetString(),
                        testing::StartsWith("Unable to decode Date of Birth field from 'x'."));
            SavePicture(Top(), "import_field_error");
            // Choice 1 is selected at first. Choice 3 takes two presses of the down key (i = 1,
            // 2), choice 0 one press of the up key, and choice 1 none.
            for (int i = 1; i != choice; i += choice > 1 ? 1 : -1)
                Press(choice > 1 ? VK_DOWN : VK_UP);
            Click(Top(), IDOK);
        };
    };
    m_isAutomatic = FALSE;
    // Choice 0 ends the run, and A, which was read without trouble, is not kept either.
    EXPECT_FALSE(Import(m_dogs, {kName, kBorn}, text, {Push(kAddAll), answer(0)}));
    EXPECT_EQ(m_dogs.GetRecordCount(), 0);
    // Choice 1 stops at B in the review, from where kAddAll goes on. Choice 2 passes over the date
    // of C, and choice 3 does so for D and asks no more. That leaves E as the only row nobody was
    // asked about, hence the single line in the report.
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn}, text,
                       {Push(kAddAll), answer(1), Push(kAddAll), answer(2), answer(3), [] {
                            EXPECT_EQ(GetItems(kReportLines).size(), 1u); // he knows of the others
                            Click(Top(), IDOK);
                        }}));
    EXPECT_EQ(List(m_dogs, "<DateOfBirth>"), (Lines{"01/02/2003", "", "", "", ""}));

    m_messages.Expect("The Name field is not given.");
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn, kBreed}, "F\nG,x\n,x,Pug\n", {Push(kAddAll), answer(3), Push(kSkipAll)}))
        << "nothing is listed of a record that is skipped";
}

TEST_F(ImportTest, WhatNobodyWasAskedAboutIsListedAtTheEnd) {
    const CValueScope<CString> decimal(g_strCurrencyFractionalSymbol, ","), group(g_strCurrencyGroupSymbol, ".");
    const CValueScope pattern(g_importTextCurrency, CCurrencyPatterns{"X.Y", "-X.Y"});
    const CImportColumn price{field::UserCurrency1};
    std::string text = "Zo\xEB,spring 98,Hen,Mr,\"1,250.50\"\n\nRex,1/2/2003,\n,,dog\n";
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn, CImportField(m_dogs, field::Sex), kOwner, price}, text, {[] {
                           EXPECT_THAT(
                               GetItems(kReportLines),
                               testing::ElementsAre(testing::StartsWith("Line 1\tZo\xEB: Date of Birth \"spring "
                                                                        "98\" (expected dd/mm/yyyy, e.g. "),
                                                    "Line 1\tZo\xEB: Sex \"Hen\" (expected Female, F, Male, M, "
                                                    "Unknown, U)",
                                                    "Line 1\tZo\xEB: Owner, Full Name \"Mr\" (expected a surname)",
                                                    "Line 1\tZo\xEB: User Currency 1 \"1,250.50\" (expected an amount "
                                                    "below ten million, e.g. 1.250,50)",
                                                    testing::StartsWith("Line 4\tSex \"dog\"")));
                           SavePicture(Top(), "import_left_out");
                           Click(Top(), IDOK);
                       }}));
    text.clear();
    // The report stops at 200 lines and sums up the rest: 205 unreadable dates give 200 lines and
    // "... and 5 more", 201 in all.
    for (int i = 0; i < 205; ++i)
        text += "Dog " + std::to_string(i) + ",x\n";
    EXPECT_TRUE(Import(m_dogs, {kName, kBorn}, text, {[] {
                           EXPECT_EQ(GetItems(kReportLines).size(), 201u);
                           EXPECT_EQ(GetItems(kReportLines).back(), "\t... and 5 more");
                           Click(Top(), IDOK);
                       }}));
}

TEST_F(ImportTest, CancelActsWhileRecordsAreAddedAndUndoesAll) {
    // This dog is known before the run and the file has a breed for him, so cancelling has to
    // restore a changed record as well as remove the new ones. The flag is cleared next because
    // adding him counts as a change, and the check at the end needs it to start as FALSE.
    AddDog({"Dog 7"});
    m_document.SetModifiedFlag(FALSE);
    const std::string before = DescribeRecords(m_document);
    std::string text;
    for (int i = 0; i < 2000; ++i)
        text += "Dog " + std::to_string(i) + ",Pug,Dog 1999,Owner" + std::to_string(i % 50) + "\n";

    std::int64_t now = 0;
    int countAtCancel = 0, countAtEnd = 0;
    // Stands in for the system clock and gets its turn whenever the importer asks for the time.
    // Past 600 dogs it presses Cancel, once, as countAtCancel is no longer zero afterwards. The
    // message is posted, not sent, so it takes effect only if the importer handles its queue while
    // it works.
    const CValueScope clock(System().now, [&] {
        countAtEnd = std::max(countAtEnd, m_dogs.GetRecordCount());
        if (!countAtCancel && countAtEnd > 600) {
            countAtCancel = countAtEnd;
            EXPECT_STRNE(Top().GetDlgItemText(kStatus), "");
            Top().PostMessage(WM_COMMAND, IDCANCEL);
        }
        // Time follows the number of dogs, so the test doesn't depend on the speed of the machine.
        // The maximum keeps the clock from running back when the records are taken out again.
        return now = std::max<std::int64_t>(now, countAtEnd); // a millisecond for each record
    });
    EXPECT_FALSE(Import(m_dogs, {kName, kBreed, kFather, kOwner}, text));
    // Fewer than 200 further dogs may be added after the click, which is less than 200
    // milliseconds on this clock.
    EXPECT_LT(countAtEnd - countAtCancel, 200);
    EXPECT_EQ(DescribeRecords(m_document), before);
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(ImportTest, AccentsCanBeTakenOff) {
    m_options.m_removeDiacritics = TRUE;
    // Names lose their accents, for the dog as well as for the father made from the link. The
    // picture keeps its \xEB, because the text has to go on naming the same file.
    EXPECT_TRUE(Import(m_dogs, {kName, kFather, {field::Picture}}, "Zo\xEB,Bj\xF6rn,/zo\xEB.jpg\n"));
    EXPECT_EQ(List(m_dogs, "<Name> <PictureFileName>"), (Lines{"Zoe /zo\xEB.jpg", "Bjorn "}));
}

} // namespace
