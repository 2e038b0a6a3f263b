/*
 * Checks how text files and the clipboard are turned into records by way of a layout, which says
 * what field a column holds and how columns are separated. Most tests store a layout for a
 * register, pass text to ReadText and compare the records, or the message that took their place,
 * as lines. The layout has to be stored first, as the reader looks it up by the name in m_options.
 * The last tests work through the windows, first the importer's and then those in which layouts
 * are edited.
 */
#include "tests/exchange/exchange_test.h"

#include "core/program/preferences.h"
#include "exchange/text/import/import_text_dlg.h"
#include "exchange/text/layout_windows.h"
#include "platform/window/desktop/desktop.h"

using namespace std::string_literals;

namespace {

// Points m_options at the layout named kLayout, the one SetImportLayout fills. Tests of built-in
// layouts put another name there.
class ImportTextTest : public CExchangeTest {
protected:
    ImportTextTest() { m_options.m_layoutName = kLayout; }

    // Replaces in.csv on every call, so one test can read several texts. Other options stay as
    // they are: with m_fromClipboard set, the text given here plays no part.
    Lines ReadText(const std::string &text) {
        m_options.m_path = WriteFile("in.csv", text);
        return Read(CImportTextReader(m_dogs, m_options));
    }

    CImportTextOptions m_options;
};

// m_column counts from 1: in "Ch  Rex" the R is the fifth character. In delimited layouts the
// order of the fields decides, and these positions do not matter.
const std::vector<CImportColumn> kTwoColumns{{.m_fieldId = field::Title, .m_width = 2},
                                             {.m_fieldId = field::Name, .m_width = 10, .m_column = 5}};

TEST_F(ImportTextTest, DelimitedColumns) {
    SetImportLayout(m_dogs, {{field::Name}, {field::Title}, {field::Breed}, {field::Notes}},
                    [](CImportLayout &layout) { layout.m_ignoreHeader = TRUE; });
    // Empty lines are passed over, even before the header. Quotes may open in the middle of a
    // value, and a doubled quote stands for one. Missing columns are empty and surplus ones
    // ignored. Reading ends at the zero character, which the s suffix keeps in the string.
    EXPECT_EQ(ReadText("\r\nName,Sex\r\n\r\n  a\"x, y\"b,\"q\"\"r\"\r\n,,z,\r\n\xC9,,,\"1\r\n2\",more\n\0lost"s),
              (Lines{"Name=ax, yb|Title=q\"r|Breed=-|Notes=-", "Name=-|Title=-|Breed=z|Notes=-",
                     "Name=\xC9|Title=-|Breed=-|Notes=1\r\n2"}));
}

TEST_F(ImportTextTest, AQuoteThatIsNeverClosedIsNamedByItsLine) {
    SetImportLayout(m_dogs, {{field::Name}, {field::Notes}});
    m_messages.Expect("quotation mark in line 6 that is never closed");
    EXPECT_EQ(ReadText("\n\nRex,\"1\n2\"\n\nMax,5 \"\nAnn,\n"), (Lines{"Name=Rex|Notes=1\r\n2", "Cancelled"}));
}

TEST_F(ImportTextTest, ALayoutWithMoreFieldsThanColumnsIsQuestioned) {
    m_options.m_layoutName = "BreedMate";
    const std::string rows = "Name,Colour,Number\nRex,Black,\nMax\n";
    m_messages.Expect("have 3 columns, but the import layout 'BreedMate' is for 53 columns", IDNO);
    EXPECT_EQ(ReadText(rows), Lines{"Cancelled"});
    // After a yes the rows are read in spite of the missing columns. Two records come from three
    // lines, since this layout skips the header.
    m_messages.Expect("53 columns", IDYES);
    EXPECT_EQ(ReadText(rows).size(), 2u);
}

TEST_F(ImportTextTest, ATabInFrontIsAnEmptyColumn) {
    SetImportLayout(m_dogs, kTwoColumns, [](CImportLayout &layout) { layout.m_delimiterKind = CImportLayout::Tab; });
    // Trimming must not swallow the leading tab, or Rex would become a title. A line with nothing
    // but blanks in its columns gives no record.
    EXPECT_EQ(ReadText("\tRex\n \t \nCh\tMax"), (Lines{"Title=-|Name=Rex", "Title=Ch|Name=Max"}));
}

TEST_F(ImportTextTest, FixedColumns) {
    SetImportLayout(m_dogs, kTwoColumns,
                    [](CImportLayout &layout) { layout.m_isDelimited = FALSE, layout.m_ignoreHeader = TRUE; });
    const Lines expected{"Title=H|Name=-", "Title=Ch|Name=Rex", "Title=-|Name=-", "Title=xx|Name=xxxxxxxxxx"};
    // With fixed columns the header is simply the first line, here an empty one, so H is read as
    // data. A later empty line gives no record, but a line of blanks gives an empty one.
    // Characters beyond the last column are dropped.
    EXPECT_EQ(ReadText("\nH\n\nCh  Rex\n   \n" + std::string(3000, 'x')), expected);

    m_options.m_fromClipboard = TRUE;
    // Mixes three kinds of line ends, which must all separate records.
    SetClipboardText("\r\nH\rCh  Rex\n   \r\nxxxxxxxxxxxxxxxxxx");
    EXPECT_EQ(ReadText(""), expected);
    SetClipboardText("");
    EXPECT_EQ(ReadText(""), Lines{"Could not find any text on the clipboard to import"});
}

TEST_F(ImportTextTest, ADamagedFileIsStillRead) {
    m_options.m_path = GetPath("in.csv");
    for (const BOOL isDelimited : {TRUE, FALSE}) {
        SetImportLayout(m_dogs, kTwoColumns, [=](CImportLayout &layout) { layout.m_isDelimited = isDelimited; });
        DamageFile("in.csv", "\xEF\xBB\xBF\"Ch\",Zo\xC3\xAB\r\n,Rex\r\n",
                   [&] { Read(CImportTextReader(m_dogs, m_options)); });
    }
}

TEST_F(ImportTextTest, Utf8IsConvertedOnlyWhenAllOfTheFileIsValid) {
    SetImportLayout(m_dogs, {{field::Name}});
    // The literal is split because a hexadecimal escape takes in as many digits as follow, and the
    // B of Bj would be one of them.
    EXPECT_EQ(ReadText("\xEF\xBB\xBF"
                       "Bj\xC3\xB6rn"),
              Lines{"Name=Bj\xF6rn"});
    // After 65535 line breaks, the first byte of the letter is the last one of a block of 65536,
    // and its second byte opens the next.
    const std::string gap(65535, '\n'); // the letter lies across two blocks
    EXPECT_EQ(ReadText(gap + "\xC3\x89va"), Lines{"Name=\xC9va"});
    // The lone \xEB at the end is not valid UTF-8. The whole file is then taken as it is, even the
    // first letter, whose two bytes would have been valid.
    EXPECT_EQ(ReadText("\xC3\x89" + gap + "Zo\xEB"), (Lines{"Name=\xC3\x89", "Name=Zo\xEB"}));
}

TEST_F(ImportTextTest, AForeignLetterTakesOneColumn) {
    SetImportLayout(m_dogs, kTwoColumns, [](CImportLayout &layout) { layout.m_isDelimited = FALSE; });
    // Columns are counted in letters, not in UTF-8 bytes: Name starts at the fifth letter and
    // takes ten, up to the blank after the 2. Letters that do not fit the code page are replaced
    // or dropped, which the "instead:" entries report.
    EXPECT_EQ(ReadText("α   Piłó– 1 2 3 4"), Lines{"instead:|Title=-|instead:Pil\xF3\x96 1 2|Name=Pil\xF3\x96 1 2"});
}

TEST_F(ImportTextTest, UnicodeTextOfASpreadsheetIsRefused) {
    SetImportLayout(m_dogs, {{field::Name}});
    // The mark at the start decides, as the bytes after it are the same in both rounds. The s
    // suffix is needed for the zeros in the text.
    for (const std::string &mark : {"\xFF\xFE"s, "\xFE\xFF"s})
        EXPECT_THAT(ReadText(mark + "R\0e\0x\0"s)[0], testing::HasSubstr("save it as \"CSV UTF-8\""));
}

TEST_F(ImportTextTest, FrenchAmountsHaveProtectedBlanks) {
    // The scopes need names: unnamed temporaries would be gone before the text is read. The group
    // symbol is a plain blank, yet both protected blanks in the text must pass for it.
    const CValueScope decimal(g_strCurrencyFractionalSymbol, ","), group(g_strCurrencyGroupSymbol, " ");
    SetImportLayout(m_dogs, {{field::UserCurrency1}},
                    [](CImportLayout &layout) { layout.m_delimiterKind = CImportLayout::Tab; });
    EXPECT_EQ(ReadText("1\u00A0234,50\n1\u202F234,50"), (Lines{"UserCurrency1=1,234.50", "UserCurrency1=1,234.50"}));
}

TEST_F(ImportTextTest, CompositeColumnsAreTakenApart) {
    SetImportLayout(m_dogs, {{field::SexAndStatus}, {field::Owner, field::FullContactName}});
    // A single word is a surname unless it is a title, and a title alone leaves the owner empty.
    // Sex and status are read separately, so -N sets the status alone. Words such as Bitch are not
    // understood here.
    EXPECT_EQ(ReadText("Mn,Dr Jo Lee\nF,Lee\n-N\nBitch,Mr\n1,Mr"),
              (Lines{"Sex=t|Status=f|Owner.Title=Dr|Owner.Forenames=Jo|Owner.Surname=Lee",
                     "Sex=f|Status=t|Owner.Title=-|Owner.Forenames=-|Owner.Surname=Lee",
                     "Sex=-|Status=f|Owner.Title=-|Owner.Forenames=-|Owner.Surname=-",
                     "Sex=-|Status=-|Owner.Title=-|Owner.Forenames=-|Owner.Surname=-",
                     "Sex=-|Status=-|Owner.Title=-|Owner.Forenames=-|Owner.Surname=-"}));
}

TEST_F(ImportTextTest, TheBuiltInLayoutsReadTheirPrograms) {
    m_options.m_layoutName = "K9PED Data Converter";
    EXPECT_THAT(
        ReadText("Rex,Max,Bess,M,11/05/2001,K9,Ch,x,Lee,,,,,,Black,O1,C1\n")[0],
        testing::AllOf(
            testing::StartsWith("Name=Rex|Father.Name=Max|Mother.Name=Bess|Sex=t|DateOfBirth=2001/11/05|RegNo=K9"),
            testing::HasSubstr("Breeder.Surname=Lee"), testing::EndsWith("Variety=Black|OFANumber=O1|CERFNumber=C1")));
    // The two layouts read dates differently: 11/05/2001 above and 05/11/2001 below both mean 5
    // November.
    m_options.m_layoutName = "BreedMate";
    std::string numbers = "1,Female,05/11/2001";
    // From the fourth column on, the value is the column's own number, so Variety=9 shows that the
    // ninth column was taken. Going up to 53 avoids the question about missing columns.
    for (int column = 4; column <= 53; ++column)
        numbers += "," + std::to_string(column);
    EXPECT_THAT(
        ReadText("head\n" + numbers)[0],
        testing::AllOf(
            testing::StartsWith(
                "Name=1|Sex=f|DateOfBirth=2001/11/05|Father.Name=4|Mother.Name=5|RegNo=6|Title=7|Variety=9"),
            testing::EndsWith("Breeder.Surname=12|StudBook=14|Tattoo=17|Breed=21|Notes=23|PictureFileName=28|User1=31|"
                              "User2=32|User3=33|User4=34|User5=35|OFANumber=41|CERFNumber=42")));
}

TEST_F(ImportTextTest, WhatIsMissingIsNamed) {
    EXPECT_EQ(ReadText("Rex"), Lines{"Invalid import format 'Test'"});
    // Surname is a field of contacts. A layout without a single field for dogs is refused just
    // like one that does not exist.
    SetImportLayout(m_dogs, {{field::Surname}});
    EXPECT_EQ(ReadText("Rex"), Lines{"Invalid import format 'Test'"});
    SetImportLayout(m_dogs, {{field::Name}});
    m_options.m_path = GetPath("gone.csv");
    EXPECT_THAT(Read(CImportTextReader(m_dogs, m_options))[0], testing::StartsWith("Failed to open file"));
}

TEST_F(ImportTextTest, TheImporterRemembersItsChoicesAndTakesTheClipboard) {
    SetImportLayout(m_contacts, {{field::Surname}});
    for (const char *name : {"Lee", "Ray"}) {
        SetClipboardText(name);
        CImportTextDlg importer(m_document, kContactRegister);
        m_messages.Expect("Please make sure that you may use the data");
        // Must be determined before the dialog runs, because the import adds a contact. The second
        // round gets a new dialog and no options from the test, so what it finds set was
        // remembered from the first.
        const bool isFirst = m_contacts.GetRecordCount() == 0;
        if (isFirst)
            m_messages.Expect("must be given");
        m_messages.Expect("1 import record processed");
        const CSteps steps{[&] {
                               EXPECT_EQ(importer.GetDlgItem(39785)->IsWindowEnabled(), isFirst);
                               if (isFirst) {
                                   SavePicture(importer, "import_text");
                                   Click(importer, IDOK);
                                   Click(importer, 39784);
                               }
                               Click(importer, 40447);
                           },
                           [&] {
                               EXPECT_EQ(Top().IsDlgButtonChecked(40446), !isFirst);
                               SavePicture(Top(), "import_text_options");
                               Click(Top(), 40446);
                               Click(Top(), IDOK);
                           },
                           [&] { Click(importer, IDOK); }};
        EXPECT_EQ(importer.DoModal(), IDOK);
    }
    EXPECT_EQ(List(m_contacts, "<Surname>"), (Lines{"Lee", "Ray"}));
}

// --- The editor of layouts

enum : int { kAvailable = 39817, kAdd = 39820, kChosen = 39826, kRemove, kUp, kEdit = 39766, kFixedWidth = 39773 };

TEST_F(ImportTextTest, ALayoutIsPutTogetherFromFields) {
    SetImportLayout(m_dogs, {{field::Breed}, {field::Surname}});
    const auto add = [](const char *name) -> CSteps::Step {
        // Captures the name by value, because the step runs long after add has returned.
        return [=] { Choose(kAvailable, name), Click(Top(), kAdd); };
    };
    m_messages.Expect("Colon character not allowed here");
    m_messages.Expect("Please enter between 1 and 1 characters");
    const CSteps steps{[] { Choose(39121, kLayout), Click(Top(), 39120); },
                       [] {
                           // The layout also holds Surname, but the dogs' register has no such
                           // field, so it is not listed.
                           EXPECT_EQ(GetItems(kChosen), Lines{"Breed"});
                           EXPECT_THAT(GetItems(kAvailable), testing::Not(testing::Contains("Breed")));
                           Click(Top(), kRemove);
                       },
                       add("Ignore Field"),
                       add("Ignore Field"),
                       add("Father, Name"),
                       [] {
                           SavePicture(Top(), "import_field_text");
                           Click(Top(), 39744);
                           Press(VK_DOWN);
                           Click(Top(), IDOK);
                       },
                       add("Sex"),
                       [] {
                           SavePicture(Top(), "import_field_flag");
                           // The colon is refused and the window stays open, so the second entry
                           // replaces the word for a male.
                           Type("Bitch\tDog:\n");
                           Type("Dog\n");
                       },
                       add("Date of Birth"),
                       [] { SavePicture(Top(), "import_field_date"), Click(Top(), IDOK); },
                       add("Name"),
                       [] { Click(Top(), IDCANCEL); },
                       [] {
                           // Moves Date of Birth in front of Sex; the cancelled Name was not
                           // added. This gives the order of the line read at the end: two ignored
                           // columns, father, date, sex.
                           Click(Top(), kUp);
                           Click(Top(), 39770);
                           Click(Top(), IDOK);
                       },
                       [] {
                           Top().SetDlgItemText(39771, ";");
                           SavePicture(Top(), "import_layout");
                           Click(Top(), IDOK);
                       },
                       [] { SavePicture(Top(), "import_layouts"), Click(Top(), IDOK); }};
    OrganiseImportLayouts(m_dogs);
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_EQ(ReadText("a;b;Max;1/2/2003;dog"), Lines{"Father.Name=MAX|DateOfBirth=2003/02/01|Sex=t"});
}

TEST_F(ImportTextTest, FixedColumnsMustNotOverlap) {
    CImportLayout layout;
    layout.AddField({.m_fieldId = field::Name, .m_width = 10});
    // Name covers columns 1 to 10, so a field that starts at 10 shares one column with it.
    layout.AddField({.m_fieldId = field::UserCount1, .m_width = 10, .m_column = 10});
    m_messages.Expect("The 'User Count 1' field overlaps with another field");
    m_messages.Expect("This field extends beyond the maximum line length of 2048");
    const CSteps steps{[] {
                           Choose(kChosen, "User");
                           Click(Top(), kFixedWidth);
                           EXPECT_EQ(GetItems(kChosen)[1], "User Count 1, Column 10, Width 10");
                           Click(Top(), IDOK);
                       },
                       [] {
                           EXPECT_FALSE(Top().GetDlgItem(39772)->IsWindowEnabled());
                           Click(Top(), kEdit);
                       },
                       [] {
                           SavePicture(Top(), "import_field");
                           // Column and width together may reach 2048: 1100 + 949 = 2049 is
                           // refused, 1100 + 948 = 2048 is accepted. The focus is on the width
                           // after the message, so the second entry leaves the column alone.
                           Type("1100\t949\n");
                           Type("948\n");
                       },
                       [] { Click(Top(), IDOK); }};
    EXPECT_TRUE(layout.Edit(nullptr, "Fixed", FALSE, &m_dogs, 0));
    EXPECT_FALSE(layout.m_isDelimited);
    EXPECT_STREQ(layout.m_fields[1], "+;22;0;948;1100;");
}

} // namespace
