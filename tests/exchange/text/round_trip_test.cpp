/*
 * Takes one register through a full circle and compares texts rather than records. ExpectItBack
 * fills the document, exports the register to out.csv, starts an empty document, runs the import
 * dialog on that file and exports again; the second text must equal the first. Each test supplies
 * an export layout and the import columns that match it, and those must stand in the order of the
 * layout's fields. The reader's delimiter, quotation and header settings are copied from the
 * export layout, because both sides have to agree on them.
 */
#include "tests/exchange/exchange_test.h"

#include "core/texts/numbers.h"
#include "db/layouts/export_layout.h"
#include "exchange/text/export/text_export.h"
#include "exchange/text/import/import_text_dlg.h"

// What a text file takes out of a database comes back into an empty one, whatever the layout and the values.

namespace {

using namespace field;

class TextRoundTrip : public CExchangeTest {
protected:
    void MakeHerd() {
        m_document.OnNewDocument();
        InTransaction([&] {
            for (CRegister *reg : {&m_contacts, &m_dogs})
                reg->GetPrototype().AddSampleRecords(CTermMap());
        });
        EditRecord(m_dogs, 1, [](CRecord &record) {
            record.SetText(Name, "Zo\xEB \"Zo\", the 1st; \xDF");
            CString letters = "\""; // those that the code page lacks too, for they stand in names of files
            // The counter is an int, since a byte could not go beyond 0xFF and the loop would not
            // end.
            for (int byte = 0x80; byte <= 0xFF; ++byte)
                letters += char(byte);
            record.SetText(Breed, letters);
            record.SetText(Notes, "one, \"two\";\r\n\r\n\"\r\nthr\xE9\xE9\t'4'");
            // Only the year is known: zero stands for a missing month or day, and the gap has to
            // survive the circle too.
            record.SetDate(DateOfBirth, {1998, 0, 0});
        });
        m_contacts.ForEachRecordNo([&](int recordNo) {
            EditRecord(m_contacts, recordNo, [=](CRecord &record) {
                // The number keeps surnames distinct, so record 3 becomes Lee-3 and a dog's link
                // by name finds a single contact.
                record.SetText(Surname, (recordNo ? "Lee-" : "M\xFCller,\"Hans\"") + FormatIntText(recordNo));
            });
        });
    }

    // Each call overwrites out.csv, so the caller must hold on to the text returned earlier if it
    // wants to compare.
    std::string Export(CRegister &reg, const CExportLayout &layout) {
        std::vector<int> all;
        reg.ForEachRecordNo([&](int recordNo) { all.push_back(recordNo); });
        CProgress progress;
        EXPECT_EQ(CTextExport(reg, layout).WriteFile(GetPath("out.csv"), all, progress), CTextExport::Result::Done);
        return ReadFile("out.csv");
    }

    void ExpectItBack(CRegister &reg, const CExportLayout &layout, const std::vector<CImportColumn> &columns) {
        MakeHerd();
        const std::string written = Export(reg, layout);
        EXPECT_THAT(written, testing::StartsWith("\xEF\xBB\xBF"));

        std::vector<CImportColumn> fields;
        for (const CImportColumn &column : columns)
            fields.push_back(CImportField(reg, column.m_fieldId, column.m_linkedFieldId));
        // Nothing of the herd may stay behind, or a field that the import missed could still look
        // right.
        m_document.OnNewDocument();
        SetImportLayout(reg, fields, [&](CImportLayout &reader) {
            // A first line is skipped only where the layout writes headings and has no export
            // string. Otherwise the first record would be lost as a header, or the headings read
            // as a record.
            reader.m_ignoreHeader = layout.m_includeHeadings && !layout.m_useExportString;
            reader.m_delimiterKind = layout.m_delimiterKind;
            reader.m_otherDelimiter = layout.m_otherDelimiter;
            if (layout.m_quotationKind != CTextLayout::NoQuotes)
                reader.m_quotationKind = layout.m_quotationKind;
            reader.m_otherQuotation = layout.m_otherQuotation;
        });
        CImportTextOptions options;
        options.m_path = GetPath("out.csv");
        options.m_layoutName = kLayout;
        // The dialog's constructor takes neither path nor layout, so they go into the document's
        // settings before it is made.
        m_document.GetSettings().SetListText(reg.GetId(), CDocSettings::ImportTextData, options.ToText());
        CImportTextDlg importer(m_document, reg.GetId());
        m_messages.Expect("import records processed");
        EXPECT_TRUE(RunImporter(importer));
        EXPECT_EQ(Export(reg, layout), written);
    }
};

TEST_F(TextRoundTrip, BuiltInLayouts) {
    const CImportColumn breeder{Breeder, FullContactName}, owner{Owner, FullContactName}, father{Father, Name},
        mother{Mother, Name};
    // A pair such as {Father, Name} reads a field of the linked record. Ignored takes up a column
    // of the file without reading it, so that the count of columns still fits.
    const struct {
        CRegister &reg;
        const char *name;
        std::vector<CImportColumn> columns;
    } rows[] = {
        {m_dogs, "Sample", {{Name}, {Sex}, {RegistrationNo}, {DateOfBirth}, breeder, owner, father, mother, {Picture}}},
        {m_dogs,
         "CustomSample",
         {{Name}, {Title}, {Sex}, {DateOfBirth}, {Breed}, {RegistrationNo}, father, mother, breeder, owner}},
        {m_dogs, "FSpeed", {{Name}, father, mother, {Ignored}, {Ignored}}},
        {m_contacts, "Sample", {{FullContactName}, {Phone}, {Prefixes}, {Email}, {Website}}},
        {m_contacts, "CustomSample", {{ContactTitle}, {Forenames}, {Surname}, {Prefixes}, {Phone}, {Email}, {Website}}},
    };
    for (const auto &row : rows) {
        SCOPED_TRACE(row.name);
        CExportLayout layout;
        ASSERT_TRUE(layout.LoadFromList(row.reg.m_exportLayouts.m_texts, row.name));
        ExpectItBack(row.reg, layout, row.columns);
    }
}

TEST_F(TextRoundTrip, EachKindOfLayout) {
    CExportLayout layout;
    layout.SetText(BuildExportLayoutText({"Name", "Sex", "DateOfBirth", "Breed", "Notes", "FatherName"}));
    // The semicolon also occurs in the name that MakeHerd gives dog 1, so this delimiter meets a
    // value containing it.
    layout.m_otherDelimiter = ";";
    layout.m_otherQuotation = "|";
    for (const int delimiter : {CTextLayout::Tab, CTextLayout::Comma, CTextLayout::OtherDelimiter})
        for (int quotation = CTextLayout::NoQuotes; quotation <= CTextLayout::OtherQuotes; ++quotation) {
            SCOPED_TRACE(testing::Message() << "delimiter " << delimiter << ", quotation " << quotation);
            layout.m_delimiterKind = delimiter;
            layout.m_quotationKind = quotation;
            ExpectItBack(m_dogs, layout, {{Name}, {Sex}, {DateOfBirth}, {Breed}, {Notes}, {Father, Name}});
        }
}

} // namespace
