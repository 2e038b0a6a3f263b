/*
 * Tests the two KCBS imports: a database made of DTL, XTR and NAM files, and a merge file of
 * additions, renamings and updates. The fixtures build the binary files byte by byte at fixed
 * offsets, and the readers' records are compared as lines of text. A merge changes the register
 * while it is read and then shows a report, whose answer decides whether the changes stay. Dialog
 * tests cover cancelling and refusing, after which the register must be as before.
 */
#include "tests/exchange/exchange_test.h"

#include "db/transaction.h"
#include "exchange/importers/kcbs/import_kcbs_dlgs.h"
#include "exchange/importers/kcbs/kcbs_database_reader.h"
#include "exchange/importers/kcbs/kcbs_merge_reader.h"
#include "tests/support/verify_database.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class KcbsTest : public CExchangeTest {
protected:
    KcbsTest() { m_options.m_path = GetPath("my.dogs.DTL"); }

    // The entries start 38 bytes apart. BK occurs twice and the first one counts, giving Black And
    // Tan; bk is a code of its own, as case matters here.
    void InstallColours() {
        m_options.m_folder = GetPath("pds");
        WriteFile("pds/WIN/Colour.cde",
                  CFixtureFile(195).Put(76, "BK  BLACK AND TAN  ").Put(114, "BK  Second").Put(152, "bk  BLUE"));
    }

    Lines ReadDatabase() { return Read(CImportKcbsDatabaseReader(m_document, m_options)); }

    // The lines of the report.
    Lines Merge(const std::string &lines) {
        m_options.m_path = WriteFile("merge.txt", "KC100001AAABBB05112001Spring\n" + lines);
        Lines report;
        // The reader alters the document as it goes, hence the transaction around it. The callback
        // collects the report and accepts it by returning TRUE; the records go to m_records for
        // tests that need them.
        InTransaction([&] {
            m_records = Read(CImportKcbsMergeReader(m_document, m_options, [&](const CStringArray &shown) {
                for (const CString &line : shown)
                    report.emplace_back(line.View());
                return TRUE;
            }));
        });
        return report;
    }

    CImportKcbsOptions m_options;
    Lines m_records;
};

// Max is deleted; Rex is his son by Bess, has an owner and a breeder, and a ring of extra texts.
CFixtureFile MakeAnimals() {
    // Records are 135 bytes long, so Max starts at 135, Rex at 270 and Bess at 405. Rex opens with
    // his own number 2, then sire 1 and dam 3, each in four bytes. His stud book number fills its
    // six bytes right up to the name at 359, and "lden" after the end of the name is a leftover
    // that must not be read.
    return CFixtureFile(540)
        .Put(135, {255, 255, 255, 255})
        .Put(224, "Max")
        .Put(270, {2, 0, 0, 0, 1, 0, 0, 0, 3})
        .Put(294, {10})
        .Put(306, {1, 0, 2})
        .Put(314, {31, 4, 0xD1, 7, 'D'})
        .Put(324, "BK")
        .Put(328, "Ch")
        .Put(353, "SB1234")
        .Put(359, "Rex")
        .Put(363, "lden")
        .Put(405, {3})
        .Put(453, "b")
        .Put(459, "XX")
        .Put(494, "Bess");
}

// Records are 50 bytes long and Rex's chain starts at number 10, offset 500. Each holds a slot,
// the number of the next record and a text: 10 leads to 11, 11 to 12, and 12 back to 10, so a
// reader has to notice the ring. Slot 2 occurs twice and the later text, new, wins.
CFixtureFile MakeExtras() {
    return CFixtureFile(650)
        .Put(504, {2, 0, 11})
        .Put(510, "old")
        .Put(554, {6, 0, 12})
        .Put(560, "r1")
        .Put(604, {2, 0, 10})
        .Put(610, "new");
}

// Records are 388 bytes long. Joanna fills the six bytes for forenames, so the address follows
// without a gap. Ray's number is 255, 255: he isn't imported as a contact but still serves as
// breeder.
CFixtureFile MakePeople() {
    return CFixtureFile(1164)
        .Put(388, {1})
        .Put(402, "Lee")
        .Put(432, "Dr")
        .Put(452, "Joanna1 High St")
        .Put(578, "Bala")
        .Put(608, "555")
        .Put(632, "a")
        .Put(704, "b")
        .Put(776, {255, 255})
        .Put(790, "Ray");
}

TEST_F(KcbsTest, ADogWithoutItsCompanions) {
    // The bytes at 179 are day 5, month 11, year 07D1 (2001) and d for a male. The letters after
    // them, A and C with blanks between, are merged into the tattoo as AC.
    WriteFile(
        "my.dogs.dtl",
        CFixtureFile(270).Put(135, {1}).Put(179, {5, 0x0B, 0xD1, 7, 0x64, 0x41, 0x20, 0x43, 0x20}).Put(224, "Rex"));
    m_options.m_flags = {.isMerged = TRUE, .merged = field::Tattoo};
    // Extra texts can only go to text fields, so a date as the target must leave the record
    // unchanged.
    m_options.m_extras.fill(field::DateOfBirth); // no text field
    const Lines rex{"Name=Rex|Sex=t|DateOfBirth=2001/11/05|Title=-|StudBook=-|Tattoo=AC"};
    m_messages.Expect("Cannot locate colour lookup table");
    EXPECT_EQ(ReadDatabase(), rex);

    InstallColours();
    WriteFile("my.dogs.xtr", CFixtureFile(500));
    EXPECT_EQ(ReadDatabase(), rex);
    // The person in place 1 claims number 9, so the file is refused.
    WriteFile("my.dogs.nam", CFixtureFile(776).Put(388, {9}));
    EXPECT_THAT(ReadDatabase(), ElementsAre(testing::MatchesRegex("NAM file .*nam is in an unexpected format")));
    // 450 bytes are one 50-byte record short of the 500 accepted above. The NAM file is still bad
    // at this point, so the XTR file is checked before it.
    WriteFile("my.dogs.xtr", CFixtureFile(450));
    EXPECT_THAT(ReadDatabase(), ElementsAre(testing::MatchesRegex("XTR file .*xtr is in an unexpected format")));
    // With both switched off, the bad XTR and NAM files no longer matter and the empty DTL file is
    // what gets reported.
    m_options.m_importExtras = m_options.m_importPeople = FALSE;
    WriteFile("my.dogs.dtl", "");
    EXPECT_THAT(ReadDatabase(), ElementsAre(HasSubstr("DTL file")));
}

TEST_F(KcbsTest, PeopleComeFirstThenDogsWithAllTheirLinks) {
    InstallColours();
    WriteFile("my.dogs.dtl", MakeAnimals());
    WriteFile("MY.DOGS.XTR", MakeExtras());
    WriteFile("my.dogs.nam", MakePeople());
    // Slots count from 1, so the second entry takes slot 2 and the sixth takes slot 6.
    m_options.m_extras = {1, field::UserText1, 1, 1, 1, field::Tattoo, 1, 1};
    // Values that can't be used are kept with a question mark: 31 April doesn't exist and XX isn't
    // in the colour table. Max, though deleted, is still named as father.
    EXPECT_EQ(ReadDatabase(),
              (Lines{"Surname=Lee|Forenames=Joanna|Title=Dr|Address=1 High St\r\nBala|Phone=555|Notes=a\r\nb",
                     "Name=Rex|Sex=t|DateOfBirth?31/4/2001|Variety=Black And "
                     "Tan|Title=Ch|Father.Name=Max|Mother.Name=Bess|StudBook=SB1234|Breeder.Surname=Ray|"
                     "Breeder.Forenames=-|Breeder.Title=-|Owner.Surname=Lee|Owner.Forenames=Joanna|Owner.Title=Dr|"
                     "User1=new|Tattoo=r1",
                     "Name=Bess|Sex=f|Variety?XX|Title=-|StudBook=-|User1=-|Tattoo=-"}));

    DamageFile(
        "my.dogs.dtl", MakeAnimals(), [&] { ReadDatabase(); }, 135);
    DamageFile(
        "MY.DOGS.XTR", MakeExtras(), [&] { ReadDatabase(); }, 490);
    DamageFile(
        "my.dogs.nam", MakePeople(), [&] { ReadDatabase(); }, 388);

    // A second layout of the people file, with records of 412 bytes and 30 instead of 6 for the
    // forenames. The only person isn't number 1, so Rex is left without an owner.
    WriteFile("my.dogs.nam", CFixtureFile(824)
                                 .Put(412, {254, 255})
                                 .Put(428, "Fox")
                                 .Put(458, "Ms")
                                 .Put(478, "Eve")
                                 .Put(508, "A")
                                 .Put(628, "E")
                                 .Put(658, "7")
                                 .Put(682, "n")
                                 .Put(754, "m"));
    const Lines lines = ReadDatabase();
    EXPECT_EQ(lines[0], "Surname=Fox|Forenames=Eve|Title=Ms|Address=A\r\nE|Phone=7|Notes=n\r\nm");
    EXPECT_THAT(lines[1], testing::Not(HasSubstr("Owner")));
}

TEST_F(KcbsTest, CancelInTheSecondPassUndoesTheFirst) {
    InstallColours();
    WriteFile("my.dogs.DTL", MakeAnimals());
    WriteFile("my.dogs.nam", MakePeople());
    m_storedOptions = m_options.ToText();
    struct CManual : CImportKcbsDatabaseDlg {
        CManual(CRegistersDocument &document, CString &options)
            : CImportKcbsDatabaseDlg(document, CStoredOptions::In(options)) {
            // Each record now waits for the user, which lets the steps below answer one at a time.
            m_manner.isAutomatic = FALSE;
        }
    } importer(m_document, m_storedOptions);
    const std::string before = DescribeRecords(m_document);
    EXPECT_FALSE(RunImporter(importer, {[] { Click(Top(), IDOK); },
                                        [&] {
                                            // The contact of the first pass is already in the
                                            // register when the dogs begin, so cancelling here has
                                            // something to undo.
                                            EXPECT_EQ(m_contacts.GetRecordCount(), 1);
                                            Click(Top(), IDCANCEL);
                                        }}));
    EXPECT_EQ(DescribeRecords(m_document), before);
    EXPECT_FALSE(m_document.IsModified());
}

TEST_F(KcbsTest, AMergeIsKeptOnlyWhenItsReportIsAccepted) {
    m_options.m_path =
        WriteFile("merge.txt", "KC100001AAABBB05112001Spring\nhello\n"
                               "KC231BLK D05112001XXXXXXRex$*** No Sire Record ***$Bess\nKC131Rex$REX\n");
    m_storedOptions = m_options.ToText();
    // The refusal comes first: it must leave the register empty, so that the second round starts
    // from the same state.
    for (const int answer : {IDNO, IDYES}) {
        CImportKcbsMergeDlg importer(m_document, CStoredOptions::In(m_storedOptions));
        m_messages.Expect("05/11/2001\n   AAA -> BBB\n   Spring", IDYES);
        m_messages.Expect("Cannot locate colour lookup table");
        // The two additions are Rex and his dam Bess, who is added because she isn't known. The
        // text in place of the sire adds nobody, and the two lines that can't be used don't stop
        // the merge.
        if (answer == IDYES)
            m_messages.Expect("0 record(s) were updated, 2 record(s) were added");
        const auto onReport = [&] {
            EXPECT_STREQ(Top().GetWindowText(), "Merge Report");
            SavePicture(Top(), "import_merge_report");
            Press({VK_MENU, answer == IDYES ? 'Y' : 'N'});
        };
        EXPECT_EQ(RunImporter(importer, {onReport}), answer == IDYES);
        EXPECT_EQ(List(m_dogs, "<Name>,<Sex>,<FatherName>,<MotherName>"),
                  answer == IDYES ? (Lines{"Rex,Male,,Bess", "Bess,Female,,"}) : Lines{});
    }
}

TEST_F(KcbsTest, AFormerNameIsFreeForAnotherDog) {
    AddDog({.name = "Spot", .isMale = TRUE});
    m_options.m_path = WriteFile("merge.txt", "KC100001AAABBB05112001Spring\nKC231BLK D05112001XXXXXXZoe$Max$Bess\n"
                                              "KC131Spot$Oakhill Spot\nKC231BLK D05112011XXXXXXCub$Spot$Bess\n");
    m_storedOptions = m_options.ToText();
    CImportKcbsMergeDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    // Answers yes to whatever is asked, since this test is only about the resulting dogs.
    const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDYES; });
    EXPECT_TRUE(RunImporter(importer));
    // Once Spot has become Oakhill Spot, the sire Spot of Cub is a different dog and is added as
    // new instead of being linked to the renamed one.
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>"),
              (Lines{"Oakhill Spot,", "Zoe,Max", "Cub,Spot", "Max,", "Bess,", "Spot,"}));
}

TEST_F(KcbsTest, UpdatesAreAppliedAsTheyAreRead) {
    InstallColours();
    AddDog({.name = "Old", .isMale = TRUE, .title = "Ch"});
    AddDog({"Bess"});
    // The order matters: the first line renames Old to Rex, and the others look for that name,
    // without regard to case. A dash clears the sex and an empty value the title. The bare KC12
    // and KC23 are passed over without a report.
    const std::string lines =
        "KC131Old$ Rex\nKC321Max$rex\nKC322Bess$Rex\nKC323$05112001$Rex\nKC324$-$Rex\nKC325$bk$Rex\n"
        "KC326$S1$Rex\nKC327$$Rex\nKC12\nKC23\n";
    m_messages.Expect("Are you sure", IDYES);
    EXPECT_EQ(Merge(lines), Lines{"Wline 3, new sire 'Max' of 'rex' not known, and had to be added"});
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<MotherName>,<DateOfBirth>,<Sex>,<Variety>,<StudBook>,<Title>"),
              (Lines{"Rex,Max,Bess,05/11/2001,,Blue,S1,", "Bess,,,,,,,", "Max,,,,Male,,,"}));

    DamageFile("merge.txt", ReadFile("merge.txt") + "KC231BLK D05112001XXXXXXRex$A$B\n", [&] {
        // Nothing commits this transaction, so changes made by one damaged file don't carry over
        // to the next.
        const CTransaction undone(m_document);
        Read(CImportKcbsMergeReader(m_document, m_options, [](const CStringArray &) { return TRUE; }));
    });
}

TEST_F(KcbsTest, WhatCantBeMergedIsReported) {
    InstallColours();
    AddDog({"Rex"});
    const std::string before = DescribeRecords(m_document);
    // Each line fails for a reason of its own. REX$Rex would make the dog its own sire, 31022001
    // is 31 February, and REX is taken because names are compared without regard to case.
    const std::pair<const char *, const char *> cases[] = {
        {"KC10", "unrecognized line"},
        {"KC231BLK D05112001XXXXXXRex$A$B$C", "unrecognized addition format"},
        {"KC132Rex$Max", "unrecognized name change format"},
        {"KC131 $Max", "old name missing"},
        {"KC131Rex$", "new name missing"},
        {"KC131Max$Sam", "cannot locate record with name 'Max'"},
        {"KC131Rex$REX", "cannot rename record 'Rex' as 'REX' because the new name already exists"},
        {"KC328$x$Rex", "unrecognized update format"},
        {"KC322$Rex", "new dam for 'Rex' not given"},
        {"KC321REX$Rex", "update error"},
        {"KC323$31022001$Rex", "update error"},
        {"KC325$XX$Rex", "update error"},
        {"KC327$Ch$Max", "could not locate 'Max' for update"},
    };
    for (const auto &[line, message] : cases) {
        m_messages.Expect("Are you sure", IDYES);
        EXPECT_EQ(Merge(line), Lines{std::string("Wline 2, ") + message});
    }
    // Holds for the whole table: a line that is reported must not have changed a record halfway.
    EXPECT_EQ(DescribeRecords(m_document), before);

    m_messages.Expect("Are you sure", IDNO);
    Merge("");
    EXPECT_EQ(m_records, Lines{"Cancelled"});
    // The date in the header is 31 February, so the file is turned down before a question or a
    // report, and the empty callback isn't needed.
    WriteFile("merge.txt", "KC100001AAABBB31022001Spring\n");
    EXPECT_EQ(Read(CImportKcbsMergeReader(m_document, m_options, {})), Lines{"Unrecognised file format."});
}

} // namespace
