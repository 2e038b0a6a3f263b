/*
 * Writes dogs and their contacts as XML and reads such documents back, by the reader alone or
 * through the import dialog. The constructor points both sets of options at the same a.xml, so
 * what Export writes can be imported at once. Tests of single values pass a few field elements to
 * ReadFields, which wraps them in a whole document and returns the first record as text. Tests
 * that use the import dialog store the options as text first, since the dialog takes them through
 * CStoredOptions.
 */
#include "tests/exchange/exchange_test.h"

#include "core/program/preferences.h"
#include "core/texts/xml_text.h"
#include "exchange/xml/xml_export_dlg.h"
#include "exchange/xml/xml_import_dlg.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/data/base/scopes.h"
#include "tests/driver/full_disk.h"
#include "tests/support/verify_database.h"

using testing::HasSubstr;

namespace {

class XmlTest : public CExchangeTest {
protected:
    XmlTest() { m_settings.m_path = m_options.m_path = GetPath("a.xml"); }

    // Taking the progress by reference lets a test pass a temporary of a derived class without
    // slicing it, so that the overridden IsCancelled is the one asked.
    BOOL Export(CProgress &&progress = {}) {
        std::vector<int> all;
        m_dogs.ForEachRecordNo([&](int recordNo) { all.push_back(recordNo); });
        return CXmlExport(m_document, m_settings, progress).Write(all);
    }

    // Goes past the dialog and hands the file to the reader directly. A refused document gives the
    // single line "Cancelled", one without usable records gives no lines.
    Lines ReadDocument(const std::string &text) {
        WriteFile("a.xml", text);
        return Read(CImportOPSXReader(m_document, m_options));
    }

    // The markup differs from what the export writes: capitals in the tag, a blank in the version
    // and an extra level <x>. The reader has to put up with these in each test that uses it. Table
    // 1 holds the dogs and table 2 the contacts.
    static std::string Wrap(const std::string &fields, int table = 1, const std::string &source = "other") {
        return "<OPSG Version=' 3' source='" + source + "'><data><x><t tid='" + std::to_string(table) + "'><record>" +
               fields + "</record></t></x></data></OPSG>";
    }

    // Returns the first line only, so a case should describe one record; "none" means that nothing
    // in it was accepted.
    std::string ReadFields(const std::string &fields, int table = 1) {
        const Lines lines = ReadDocument(Wrap(fields, table));
        return lines.empty() ? "none" : lines[0];
    }

    CExportOPSXSettings m_settings;
    CImportOPSXOptions m_options;
};

TEST_F(XmlTest, WhatIsWritten) {
    // Does not occur in the expected text below: a contact is written because an exported dog
    // refers to it.
    AddContact("Unlinked");
    const int lee = AddContact("Lee");
    // The same contact is breeder and owner. It is repeated as a group for each link within the
    // dog, but has a single record in the table of contacts.
    EditRecord(m_dogs, AddDog({.name = "A & B", .breeder = lee, .owner = lee, .born = {1998, 0, 0}}),
               [](CRecord &record) { record.SetText(field::Notes, "one\r\n\x80 5"); });
    m_settings.m_description = "Tom's <best>";
    ASSERT_TRUE(Export());
    const std::string text = ReadFile("a.xml");
    EXPECT_THAT(text, testing::StartsWith(
                          "<?xml version=\"1.0\" encoding=\"ISO-8859-15\"?>\r\n<opsg version='2' source='quillmoor' "
                          "sourcever='2.07a' animal='dog' description='Tom&#039;s &#060;best&#062;'>\r\n"
                          "  <definition>\r\n    <table name='Dogs' tid='1'>\r\n"
                          "      <field name='Source' fid='101' type='string'/>\r\n"));
    EXPECT_THAT(text, HasSubstr("<field name='Father Name' fid='506' type='string'/>"));
    // With these settings the definition lists no field with a negative id such as -102.
    EXPECT_THAT(text, testing::Not(HasSubstr("fid='-10")));
    // A date known to the year is written as 19980000. The line break becomes &#013;, because on
    // reading a bare newline in a value turns into a blank. The euro sign is \x80 in the Windows
    // code page and \xA4 in ISO-8859-15, so the byte changes on the way out. It sits in a literal
    // of its own because a raw string takes no escapes.
    EXPECT_EQ(std::string(ToLf(text.substr(text.find("  <data>"))).View()), R"(  <data>
    <t tid='1'>
      <record>
        <f fid='500'>A &#038; B</f>
        <f fid='509'>19980000</f>
        <g>
          <f fid='630'>Lee</f>
          <f fid='633'>Lee</f>
        </g>
        <g>
          <f fid='634'>Lee</f>
          <f fid='637'>Lee</f>
        </g>
        <f fid='804'>one&#013;)"
                                                                            "\xA4"
                                                                            R"( 5</f>
      </record>
    </t>
    <t tid='2'>
      <record>
        <g>
          <f fid='204'>Lee</f>
        </g>
        <f fid='201'>Lee</f>
      </record>
    </t>
  </data>
</opsg>
)");
}

TEST_F(XmlTest, TheSampleHerdComesBackUnchanged) {
    // The amounts in the file must not depend on the user's symbols. With comma and point
    // exchanged here, the text further down still has to read -1,234.05.
    const CValueScope decimalComma(g_strCurrencyFractionalSymbol, ","), groupPoint(g_strCurrencyGroupSymbol, ".");
    InTransaction([&] {
        for (CRegister *reg : {&m_contacts, &m_dogs})
            reg->GetPrototype().AddSampleRecords(CTermMap());
    });
    EditRecord(m_dogs, 0, [](CRecord &record) {
        CString bytes;
        // Begins at 32, since XML allows few of the control characters below that.
        for (int byte = 32; byte <= 255; ++byte)
            bytes += char(byte);
        record.SetText(field::DnaProfile, bytes);
        record.SetText(field::Notes, "one\r\n\r\n\ttwo");
        record.SetDate(field::DateOfBirth, {1998, 0, 0});
        record.SetCurrency(field::UserCurrency1, CCurrency(CMoney(-1234.05)));
        record.SetCurrency(field::UserCurrency1 + 1, CCurrency(CMoney(12.5)));
        record.SetInt(field::UserCount1, -7);
        record.SetFlag(field::UserFlag1, TRUE);
    });
    // The exports before and after the import are compared as text, so the dates of the last
    // update have to be cleared before each of them or they could differ.
    const auto forgetUpdates = [&] {
        for (CRegister *reg : {&m_contacts, &m_dogs})
            reg->ForEachRecordNo([&](int recordNo) {
                EditRecord(*reg, recordNo, [](CRecord &record) { record.ClearField(field::DateUpdated); });
            });
    };
    forgetUpdates();
    m_dogs.ForEachRecordNo([&](int recordNo) { // or the import would give them today's
        EditRecord(m_dogs, recordNo, [](CRecord &record) { record.SetDate(field::DateCreated, {2003, 2, 1}); });
    });
    ASSERT_GT(m_dogs.GetRecordCount(), 20);
    // Both runs share this text through CStoredOptions, so the second dialog starts with what the
    // first has left in it. Hence 41780 is clicked in the first run alone.
    CString exportOptions = m_settings.ToText();
    for (int run = 0; run < 2; ++run) {
        CExportOPSXDlg dialog(nullptr, *m_dogs.FindIndex({}), 0, CStoredOptions::In(exportOptions));
        // The first run has left a.xml behind, so the second has to ask.
        if (run == 1)
            m_messages.Expect("Are you sure you want to overwrite it?", IDYES);
        m_messages.Expect("record(s) were exported to " + GetPath("a.xml"));
        const CSteps steps{[&] {
            if (run == 0)
                Click(dialog, 41780);
            SavePicture(dialog, "export_xml");
            Click(dialog, IDOK);
        }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }
    // Makes the file comparable whatever the order of its records. SplitText is given the byte 1,
    // which no value here contains, in place of <record>, and each piece is cut at </record>. The
    // first piece has no such end and is kept whole, so the definition and the head of the file
    // are compared too.
    const auto sortedLines = [&] {
        CStringArray records;
        SplitText(ReplaceAll(ReadFile("a.xml"), "<record>", "\x01"), records, "\x01");
        Lines lines;
        for (const CString &record : records)
            lines.emplace_back(record.View().substr(0, record.View().find("</record>")));
        std::ranges::sort(lines);
        return lines;
    };
    const Lines written = sortedLines();
    ASSERT_THAT(ReadFile("a.xml"), HasSubstr("<f fid='31' format='%a.%b'>-1,234.05</f>"));

    m_document.OnNewDocument();
    m_storedOptions = m_options.ToText();
    // Both dialogs are made before either runs; the second import then meets a database that holds
    // the same records, adds none and reports failure.
    CImportOPSXDlg importer(m_document, CStoredOptions::In(m_storedOptions)),
        again(m_document, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("record(s) were added");
    EXPECT_TRUE(RunImporter(importer));
    const std::string imported = DescribeRecords(m_document);
    m_messages.Expect("all of these records are in the database already");
    EXPECT_FALSE(RunImporter(again));
    EXPECT_EQ(DescribeRecords(m_document), imported);

    forgetUpdates();
    // Export works from m_settings and not from the options of the dialogs, so the user fields
    // have to be asked for here as well.
    m_settings.m_includeUserFields = TRUE;
    ASSERT_TRUE(Export());
    EXPECT_EQ(sortedLines(), written);
}

TEST_F(XmlTest, OwnersStayApartHoweverAlikeTheirNamesAre) {
    // The full names are made to collide: "Juan" with "Lee Ray" and "Juan Lee" with "Ray" both
    // read Juan Lee Ray, and "Fox" is the end of three others' names or the whole of one. Matching
    // by full name alone would merge owners.
    const std::array<const char *, 3> names[] = {
        {"Sir", "Jo", "Fox"}, {"", "Jo", "Fox"}, {"", "", "Fox"}, {"", "Juan", "Lee Ray"}, {"", "Juan Lee", "Ray"}};
    for (const auto &[title, forenames, surname] : names) {
        const int owner = AddRecord(m_contacts, [&](CRecord &record) {
            record.SetText(field::ContactTitle, title);
            record.SetText(field::Forenames, forenames);
            record.SetText(field::Surname, surname);
        });
        // Joined without blanks the names stay distinct, as in "JuanLee Ray" and "Juan LeeRay", so
        // each dog can be told by its owner.
        AddDog({.name = CString(title) + forenames + surname, .owner = owner});
    }
    const auto list = [&] { return List(m_dogs, "<Name> <OwnerTitle>/<OwnerForenames>/<OwnerSurname>"); };
    const Lines owners = list();
    ASSERT_TRUE(Export());
    m_document.OnNewDocument();
    m_storedOptions = m_options.ToText();
    CImportOPSXDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    // Five dogs and five owners; a lower number would mean that two owners were taken for one.
    m_messages.Expect("10 record(s) were added");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(list(), owners);
}

TEST_F(XmlTest, WhoHasAnotherNameAndTelephoneIsSomebodyElse) {
    const auto add = [&](const char *title, const char *phone) {
        return AddRecord(m_contacts, [=](CRecord &record) {
            record.SetText(field::ContactTitle, title);
            record.SetText(field::Surname, "Lee");
            record.SetText(field::Phone, phone);
        });
    };
    AddDog({.name = "Max", .owner = add("Dr", "2")});
    ASSERT_TRUE(Export());
    m_document.OnNewDocument();
    // The new database already has a Lee, but without the title and with another number. The
    // import must add the dog and Dr Lee, two records, and link the dog to the latter.
    add("", "1");
    m_storedOptions = m_options.ToText();
    CImportOPSXDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("2 record(s) were added");
    EXPECT_TRUE(RunImporter(importer));
    EXPECT_EQ(List(m_contacts, "<Title> <Phone>"), (Lines{" 1", "Dr 2"}));
    EXPECT_EQ(List(m_dogs, "<Name> <OwnerPhone>"), Lines{"Max 2"});
}

TEST_F(XmlTest, AnExportThatFailsLeavesNoFile) {
    struct CImpatient : CProgress {
        void SetPosition(int position) override { m_position = position; }
        // Stays false until a position above 1 was reported, so the cancel falls into the work and
        // not before it.
        bool IsCancelled() const override { return m_position > 1; }
        int m_position = 0;
    };
    AddDog({"Rex"});
    EXPECT_FALSE(Export(CImpatient()));
    EXPECT_FALSE(FileExists(m_settings.m_path));
    m_messages.Expect("Failed to close file");
    // The full disk ends with this statement, so the result is kept and FileExists looks at a
    // normal disk.
    const BOOL isWritten = (CFullDisk(100), Export());
    EXPECT_FALSE(isWritten || FileExists(m_settings.m_path));
}

TEST_F(XmlTest, ValuesAreDecodedByTheirTypes) {
    // In the expected texts "=" precedes a value that was taken and "?" one that was refused.
    // Counts hold up to nine digits: -999999999 is taken, 1000000000 is not. A field nested in
    // another adds its text to the outer one, so "c" and "d" become "cd". A type given in the
    // element counts before that of the field, which is why 5 as an int is no date of birth. Where
    // a field is repeated, as with 507, the last one stands. Foreign negative ids, unknown ids and
    // unknown types are passed over.
    const std::pair<const char *, const char *> cases[] = {
        {"<f fid='500'>a\nb&#013;c<f fid='1'>d</f></f>", "Name=a b\r\ncd"},
        {"<f fid='500'>&#189; &#8220;x&#8221; &#164;&#1046;</f>",
         "Name=\xBD \x93x\x94 \xA4\xA1|instead:\xBD \x93x\x94 \xA4\xA1"},
        {"<f fid='502'>Y</f><f fid='505'>2</f>", "Sex=t"},
        {"<f fid='41'>1000000000</f><f fid='42'>-999999999</f><f fid='43'/>",
         "UserCount2=-999999999|UserCount1?1000000000"},
        {"<f fid='31'>$-3.05</f><f fid='32' format='%a.%b'>7.50</f>", "UserCurrency1=-3.05|UserCurrency2=7.50"},
        {"<f fid='1' type='Date'>20011105</f><f fid='2' type='bool'>1</f><f fid='509' type='int'>5</f>",
         "User1=05/11/2001|User2=t|DateOfBirth?5"},
        {"<f fid='500'>a</f><f fid='506'>b</f><f fid='507'>c</f><f fid='507'>d</f>",
         "Name=a|Father.Name=b|Mother.Name=d"},
        {"<f fid='-102'>foreign</f><f fid='999'>x</f><f fid='500' type='blob'>x</f>", "none"},
    };
    for (const auto &[fields, values] : cases)
        EXPECT_EQ(ReadFields(fields), values);
    // A negative id counts if the source is the program's own name, in capitals or not; the same
    // id from "other" gave "none" above.
    EXPECT_EQ(ReadDocument(Wrap("<f fid='-102'>own</f>", 1, "Quillmoor")), Lines{"DNAProfile=own"});
}

TEST_F(XmlTest, AWordWithForeignLettersIsKnownBeforehand) {
    // The accented letter and the curly quotes in the first row are in the Windows code page, so
    // the search goes on to the next field and returns the bare word without "my" or the
    // exclamation mark. The second row has a stray </g> after the word, which is found
    // nevertheless.
    const std::pair<std::string, std::string_view> rows[] = {
        {Wrap("<f fid='500'>Zo&#235; &#8220;x&#8221;</f><f fid='506'>my Żwirek!</f>"), "Żwirek"},
        {Wrap("<f fid='500'>R&#945;x</f></g>"), "Rαx"},
        {"<opsg", ""},
    };
    for (const auto &[text, word] : rows) {
        WriteFile("a.xml", text);
        CImportOPSXReader reader(m_document, m_options);
        // The source has to be opened first; the word is then asked for before any record is read.
        EXPECT_EQ(reader.OpenSource(), "");
        EXPECT_EQ(reader.GetForeignWord(), TextWithForeignLetters(word));
    }
}

TEST_F(XmlTest, EachKindReadsWhatIsMoreThanOneField) {
    // Repeated titles are trimmed and joined by a comma, while fields 803 and 804 become two lines
    // of the same notes.
    EXPECT_EQ(
        ReadFields("<f fid='520' short='1'> Ch </f><f fid='520' short='1'>CD</f><f fid='803'>a</f><f fid='804'>b</f>"),
        "Title=Ch, CD|Notes=a\r\nb");
    // The parts within the group replace the loose fields 630 and 631, so neither "Not Him" nor
    // "Sir" remains. An owner given by the full name alone is split: "Dr Ray" into title and
    // surname.
    EXPECT_EQ(ReadFields("<f fid='630'>Not Him</f><f fid='631'>Sir</f><g><f fid='632'>Jo</f><f fid='633'>Lee</f></g><f "
                         "fid='634'>Dr Ray</f>"),
              "Breeder.Surname=Lee|Breeder.Forenames=Jo|Owner.Surname=Ray|Owner.Title=Dr");
    m_options.m_defaultCountry = "Wales";
    // Names no country, so the default is filled in. Fields 206 and 209 are put together as lines
    // of one address.
    const std::string contact = "<f fid='201'>Jo Lee</f><f fid='206'>1 High St</f><f fid='209'>Bala</f>";
    EXPECT_EQ(ReadFields(contact, 2), "Surname=Lee|Forenames=Jo|Title=-|Address=1 High St\r\nBala|Country=Wales");
    m_options.m_importContacts = FALSE;
    EXPECT_EQ(ReadFields(contact, 2), "none");
}

TEST_F(XmlTest, ADamagedFileIsRefusedWithAMessage) {
    const auto nest = [](int depth) {
        std::string text;
        // Starts at 5 because Wrap already opens five levels: OPSG, data, x, t and record. For a
        // depth of 25 it adds 20 more, the most that is accepted; 26 overflows.
        for (int i = 5; i < depth; ++i)
            text = "<a>" + text + "</a>";
        return Wrap("<f fid='500'>Rex</f>" + text);
    };
    EXPECT_EQ(ReadDocument(nest(25)), Lines{"Name=Rex"});
    // Without the proper root element the document holds nothing to read, which is no error and
    // brings no message.
    EXPECT_EQ(ReadDocument("<other>" + nest(6) + "</other>"), Lines{});
    // A comment and an attribute of 300,000 characters each must not keep the reader from the
    // field behind them.
    const std::string longText(300'000, 'x');
    EXPECT_EQ(ReadDocument(Wrap("<!--" + longText + "--><f fid='500' x='" + longText + "'>Rex</f>")),
              Lines{"Name=Rex"});
    const std::pair<std::string, const char *> cases[] = {
        {nest(26), "OPSX format error: stack overflow"},
        {"<opsg version='1'/>", "OPSX format error: invalid/unsupported OPSX version seen"},
        {Wrap("<f fid='500'>Rex"), "OPSX format error: record terminated within field"},
        {Wrap("<g>\n<f fid='633'>Lee</f>"), "OPSX format error: record terminated within group near line 2"},
        {Wrap("<f fid='633'>Lee</f></g>"), "OPSX format error: invalid group end tag"},
        {"<?xml version='1.0' encoding='iso-8859-15'?><opsg/>", "XML parse error near line 1: unknown encoding"},
        {"<opsg version='2'>" + std::string(70000, '\n') + "</a>\n\n",
         "XML parse error near line 70001: mismatched tag"},
        {"<opsg version='2'>\n<data>", "XML parse error near line 2"},
    };
    for (const auto &[text, message] : cases) {
        m_messages.Expect(message);
        EXPECT_EQ(ReadDocument(text), Lines{"Cancelled"});
    }
    // What is read from the damaged file is not compared; the reader just has to come through it.
    DamageFile("a.xml", Wrap("<f fid='500'>Rex</f><g><f fid='633'>Lee</f></g><f fid='31'>$1.00</f>"),
               [&] { Read(CImportOPSXReader(m_document, m_options)); });
}

TEST_F(XmlTest, AFileCutShortIsUndone) {
    const std::string whole = Wrap("<f fid='500'>Rex</f>");
    // The last eight characters are </OPSG> and the bracket before it, so the record is complete
    // and has been read when the parser finds the end missing. The import must take the dog back
    // out.
    WriteFile("a.xml", whole.substr(0, whole.size() - 8));
    m_storedOptions = m_options.ToText();
    CImportOPSXDlg importer(m_document, CStoredOptions::In(m_storedOptions));
    m_messages.Expect("XML parse error");
    EXPECT_FALSE(RunImporter(importer));
    EXPECT_EQ(m_dogs.GetRecordCount(), 0);
    EXPECT_FALSE(m_document.IsModified());
}

} // namespace
