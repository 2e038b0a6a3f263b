/*
 * Runs small GEDCOM trees through the reader and through the import dialog. The reader tests write
 * a file, read it with the fields chosen in the options and compare the records as lines of text;
 * the dialog tests look at the dogs stored in the register. Individuals are linked to their
 * parents by the ids in the family records, wherever in the file those stand before the trailer.
 */
#include "tests/exchange/exchange_test.h"

#include "core/program/preferences.h"
#include "exchange/importers/gedcom/import_gedcom_dlg.h"
#include "fields/date/date_field_value.h"
#include "platform/data/base/foreign_letters.h"

namespace {

class GedcomTest : public CExchangeTest {
protected:
    // Overwrites the same file on each call and leaves the path in the options, so a test can
    // afterwards open a reader of its own on the last tree.
    Lines ReadTree(const std::string &text) {
        m_options.m_path = WriteFile("a.ged", text);
        return Read(CImportGedcomReader(m_dogs, m_options));
    }

    CImportGedcomOptions m_options;
};

constexpr char kTree[] = // with blanks at some ends
    "0 @I1@ INDI \n1 NAME Rex /Brown/\n1 SEX M \n1 BIRT\n2 PLAC Lee\n3 CONC ds\n\n\n\n\n0 @I2@ INDI\n1 SEX F\n"
    "0 @I3@ INDI\n1 NAME Max\n0 @I5@ INDI\n0 @F1@ FAM\n1 HUSB @I3@\t\n1 CHIL @I1@\n0 TRLR\n0 @I4@ INDI\n1 NAME Lost\n";

TEST_F(GedcomTest, IndividualsComeWithTheirParentsAndChosenTags) {
    // The two tags differ only in case, and just one of the fields gets a value. CONC joins
    // without a blank, so Lee and ds give Leeds.
    m_options.m_fields = {"+birt|plac;48;0;1;1;", "+BIRT|PLAC;53;0;1;1;"};
    m_messages.Expect("NAME tag not found for the individual in line 11.");
    EXPECT_EQ(ReadTree(kTree), (Lines{"Tattoo=Leeds|Name=Rex Brown|Sex=t|Father.Name=Max", "Name=Max"}));
    DamageFile("a.ged", kTree, [&] { Read(CImportGedcomReader(m_dogs, m_options)); });
}

TEST_F(GedcomTest, ALaterFamilyReplacesOnlyTheParentsItNames) {
    m_options.m_fields = {"+NOTE;32;0;1;1;"};
    const std::string longLine(2000, 'x');
    // The second family names only a husband, so C gets D as father but keeps B as mother. The
    // literals are split before the b because it would otherwise be read as part of the hex
    // escape. The lower-case f gives A no sex, and the second blank after CONT belongs to the
    // note.
    EXPECT_EQ(ReadTree("0 @F1@ FAM\n1 HUSB @A@\n1 WIFE @B@\n1 CHIL @C@\n0 @F2@ FAM\n1 HUSB @D@\n1 CHIL @C@\n0 @A@ "
                       "INDI\n1 NAME A\n1 SEX f\n"
                       "0 @B@ INDI\n1 NAME B\n0 @D@ INDI\n1 NAME D\n0 @C@ INDI\n1 NAME Amla\xC3\xAD"
                       "b\n1 NOTE " +
                       longLine + "\n2 CONT  y"),
              (Lines{"Name=A", "Name=B", "Name=D",
                     "Notes=" + longLine +
                         "\r\n y|Name=Amla\xED"
                         "b|Father.Name=D|Mother.Name=B"}));
}

TEST_F(GedcomTest, ForeignLettersAreTold) {
    // The ř has no place in the single-byte text and becomes r, while á is kept as E1. The child
    // is marked too, since its father's name carries the changed letter.
    EXPECT_EQ(ReadTree("0 @A@ INDI\n1 NAME Dvořák\n0 @F@ FAM\n1 HUSB @A@\n1 CHIL @B@\n0 @B@ INDI\n1 NAME B"),
              (Lines{"instead:Dvor\xE1k|Name=Dvor\xE1k", "Name=B|instead:Dvor\xE1k|Father.Name=Dvor\xE1k"}));
    CImportGedcomReader reader(m_dogs, m_options);
    // The foreign word is known once the source is open, before a record has been read.
    EXPECT_EQ(reader.OpenSource(), "");
    EXPECT_EQ(reader.GetForeignWord(), TextWithForeignLetters("Dvořák"));
}

TEST_F(GedcomTest, NoDateIsLostForWhatItSaysBesides) {
    CImportField birth(m_dogs, field::DateOfBirth);
    birth.m_tag = "BIRT|DATE";
    birth.m_format = MakeDateImportFormat("dd mmm yyyy");
    m_options.m_fields = {birth.ToText()};
    // Words such as ABT are passed over, the double year 1708/9 counts as 1708, and a missing day
    // or month becomes a question mark. The date also ends the file without a line break.
    const std::pair<const char *, const char *> rows[] = {{"3 MAR 1998", "1998/03/03"},
                                                          {"ABT 12 FEB 1708/9", "1708/02/12"},
                                                          {"Bef MAR 1934", "1934/03/?"},
                                                          {"1934", "1934/?/?"}};
    for (const auto &[written, date] : rows)
        EXPECT_EQ(ReadTree(std::string("0 @I1@ INDI\n1 NAME Rex\n1 BIRT\n2 DATE ") + written),
                  Lines{std::string("DateOfBirth=") + date + "|Name=Rex"});
}

TEST_F(GedcomTest, AWrongLevelOrFieldEndsTheImport) {
    m_messages.Expect("a level 2 line followed a level 0 line");
    EXPECT_EQ(ReadTree("0 @A@ INDI\n1 NAME A\n0 @B@ INDI\n2 NAME B\n"), (Lines{"Name=A", "Cancelled"}));
    // Field 34 is the name, which the reader takes from NAME by itself, so choosing it again is
    // refused.
    m_options.m_fields = {"+NAME;34;0;1;1;"};
    EXPECT_EQ(ReadTree(kTree), Lines{"Invalid import field"});
}

TEST_F(GedcomTest, NamesakesOfATreeBecomeOneAndNamesStayAsTheyAre) {
    // With this setting on, the two blanks in Rex  Lee would show if the import ran names through
    // the coalescing.
    const CValueScope coalescing(g_bCoalesceMultipleSpaces, TRUE);
    m_options.m_path = WriteFile("a.ged", "0 @I1@ INDI\n1 NAME Rex  Lee\n1 SEX M\n0 @I2@ INDI\n1 NAME Rex  Lee\n"
                                          "1 SEX F\n0 @I3@ INDI\n1 NAME Ann\n0 @F1@ FAM\n1 HUSB @I1@\n1 WIFE @I2@\n"
                                          "1 CHIL @I3@\n0 TRLR\n");
    m_storedOptions = m_options.ToText();
    CImportGedcomDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    // Three individuals are processed but two dogs stored, as both namesakes end up as one dog
    // that is father and mother of Ann.
    m_messages.Expect("3 import records processed");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(List(m_dogs, "<Name>,<FatherName>,<MotherName>"), (Lines{"Rex  Lee,,", "Ann,Rex  Lee,Rex  Lee"}));
}

TEST_F(GedcomTest, TheUserGivesFieldsTheirTags) {
    CImportGedcomDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    for (const char *message :
         {"Please make sure", "Please enter between 1 and 32767", "NAME tag not found", "2 import records processed"})
        m_messages.Expect(message);
    // The steps alternate between the importer and the box for the tag that its button opens.
    const CSteps steps{
        [&] {
            Press({VK_MENU, 'F'});
            Type(WriteFile("a.ged", kTree));
            EXPECT_THAT(GetItems(39817), testing::Not(testing::Contains("Name")));
            Choose(39817, "Tattoo");
            Click(importer, 39820);
        },
        [] {
            // The leading line break confirms an empty tag, which is answered by the message about
            // 1 to 32767; the box stays open for the real tag.
            Type("\nBIRT|PLAC");
            SavePicture(Top(), "import_field_tag");
            Type("\n");
        },
        [&] { Choose(39817, "Date of Birth"), Click(importer, 39820); }, [] { Type("BIRT|DATE\n"); },
        [&] {
            EXPECT_THAT(GetItems(39826),
                        testing::ElementsAre("Tattoo, tag=BIRT|PLAC",
                                             testing::StartsWith("Date of Birth, tag=BIRT|DATE, dd mon yyyy, e.g. ")));
            SavePicture(importer, "import_gedcom");
            Click(importer, IDOK);
        }};
    EXPECT_EQ(importer.DoModal(), IDOK);
    EXPECT_EQ(List(m_dogs, "<Name>,<Tattoo>,<FatherName>"), (Lines{"Rex Brown,Leeds,Max", "Max,,"}));
    // The dialog has written its options back to the stored text, so both fields are found there.
    m_options.FromText(m_storedOptions);
    EXPECT_EQ(m_options.m_fields.GetSize(), 2);
}

} // namespace
