/*
 * Checks the saved text forms of import options, layouts, output columns and import fields. The
 * tests write objects to text, then read older, altered or damaged texts and check what is
 * accepted, refused or replaced by defaults. Options, layouts and columns are encoded string
 * lists, sometimes nested, whose first item is a version letter; import fields use a form split by
 * semicolons.
 */
#include "tests/exchange/exchange_test.h"

#include "db/layouts/export_layout.h"
#include "db/layouts/output_field.h"
#include "exchange/import/fields/import_field.h"
#include "exchange/importers/anim_all/anim_all_reader.h"
#include "exchange/importers/compuped/compuped_options.h"
#include "exchange/importers/kcbs/kcbs_options.h"
#include "persist/list_text.h"

using TextFormsTest = CExchangeTest;

// Goes through decoding and encoding because the text carries the length of its items up front, so
// a plain replacement could leave the lengths wrong. The place must exist in the list, as it isn't
// checked here.
static CString ChangeItem(const CString &text, int place, const char *item) {
    CStringArray items;
    DecodeStringList(text, items);
    items[place] = item;
    return EncodeStringList(items);
}

TEST_F(TextFormsTest, CommonOptionsReadEveryVersionOrFallBack) {
    CImportOptions options;
    const CString defaults = options.ToText();
    // The count comes first, then the lengths, then the items run together. 2:1 stands for two
    // items of length 1, so the nine items are e, empty, f, t, empty, empty, f, f, f.
    EXPECT_STREQ(defaults, "a9,1,0,2:1,2:0,3:1,eftfff");

    // Whatever version is read, version e is written. Items that an older version lacks come out
    // as defaults, and older spellings are converted: "Y" becomes t, the "2" of version c becomes
    // i, the "1" of version d becomes t.
    const std::pair<CStringArray, CStringArray> cases[] = {
        {{"a", "/f.csv"}, {"e", "/f.csv", "f", "t", "", "", "f", "f", "f"}},
        {{"b", "x", "Y"}, {"e", "x", "t", "t", "", "", "f", "f", "f"}},
        {{"c", "x", "f", "2", "p", "q", "t"}, {"e", "x", "f", "i", "p", "q", "t", "f", "f"}},
        {{"d", "x", "f", "t", "", "", "f", "1"}, {"e", "x", "f", "t", "", "", "f", "t", "f"}},
    };
    for (const auto &[read, written] : cases) {
        options.FromText(EncodeStringList(read));
        EXPECT_EQ(options.ToText(), EncodeStringList(written));
    }
    // One bad item, too few items, and a list cut short. The three texts are built before the
    // first is read, so the first still holds the path x; losing it shows that a single bad item
    // discards the rest too.
    for (const CString &damaged :
         {ChangeItem(options.ToText(), 8, "?"), EncodeStringList({"e", "x"}), CString("a9,")}) {
        options.FromText(damaged);
        EXPECT_EQ(options.ToText(), defaults);
    }
}

TEST_F(TextFormsTest, AnImporterResetsAllButForADamagedCommonPart) {
    CImportKcbsOptions kcbs;
    kcbs.m_path = "/a.dtl";
    kcbs.m_extras[7] = field::Tattoo;
    const CString text = kcbs.ToText();
    // Item 1 is the nested text of the common options, so this damage costs the path but not the
    // importer's own fields.
    kcbs.FromText(ChangeItem(text, 1, "damaged"));
    EXPECT_TRUE(kcbs.m_path.IsEmpty());
    EXPECT_EQ(kcbs.m_extras[7], field::Tattoo);
    kcbs.FromText(ChangeItem(text, 18, "89"));
    EXPECT_EQ(kcbs.ToText(), CImportKcbsOptions().ToText());

    CImportCompupedOptions compuped;
    CStringArray items;
    DecodeStringList(compuped.ToText(), items);
    EXPECT_STREQ(JoinStringArray(items, " ", 5), "t 2 3 4 5 6 1 5 7 2 3 4 t 6 1 1 1 1");
    // The second item is itself a list of two items, a and x, which is where the path x comes
    // from.
    compuped.FromText(EncodeStringList({"a", "a2,1,1,ax", "f", "t", "Peru"}));
    EXPECT_STREQ(compuped.m_path + compuped.m_defaultCountry, "xPeru");
    EXPECT_TRUE(compuped.m_importNotes && !compuped.m_importContacts);
    compuped.FromText(EncodeStringList({"b", "", "t", "f", "", "f"}));
    EXPECT_FALSE(compuped.m_importNotes);
}

TEST_F(TextFormsTest, ImportLayouts) {
    CImportLayout layout, read;
    layout.m_delimiterKind = CImportLayout::Tab;
    layout.m_quotationKind = CImportLayout::DoubleQuotes;
    layout.AddField({field::Name});
    layout.AddField({field::Father, field::Name});
    // The seventh item, 32 characters long, is a nested list of two fields: 34;0 is the name
    // itself, 45;34 the name of the father.
    EXPECT_STREQ(layout.GetText(), "a8,3:1,0,1,0,32,1,bt02a2,11,12,+;34;0;1;1;+;45;34;1;1;t");
    EXPECT_TRUE(read.SetText(ChangeItem(layout.GetText(), 1, "i")) && read.IsEqual(layout));

    // Version a has seven items, so the header flag takes its default. The kinds 5 and 7 don't
    // fail the read; the getters answer with a comma and a double quote.
    EXPECT_TRUE(read.SetText(EncodeStringList({"a", "f", "5", "", "7", "", "a0,"})));
    EXPECT_TRUE(read.m_ignoreHeader && !read.m_isDelimited && read.GetDelimiter() == ',' && read.GetQuote() == '"');
    EXPECT_FALSE(read.SetText(EncodeStringList({"b", "f", "0", "", "0", "", "a0,"})));
}

TEST_F(TextFormsTest, ExportLayoutsAndTheirColumns) {
    CAdornedOutputField column{"DateOfBirth", {"a", "b"}, "Born"};
    EXPECT_STREQ(column.GetText(), "a5,1,11,9,4,0,bDateOfBirtha2,2:1,abBorn");
    EXPECT_STREQ(column.GetOutputString(), "<DateOfBirth,a,b>");
    // An unknown field name still loads; it only shows up later as a column that can't be
    // resolved.
    EXPECT_TRUE(column.SetText(EncodeStringList({"a", "Nonsense", "a0,"})));
    EXPECT_STREQ(column.GetDescription(m_dogs), "Custom");
    EXPECT_FALSE(column.CanBeResolved(m_dogs));
    EXPECT_FALSE(column.SetText(EncodeStringList({"b", "Name", "a0,", ""})));

    CExportLayout layout, read;
    const CStringArray all{"d", "|", "#", "a0,", "o", "s", "f", "t", "<Name>", "t"};
    ASSERT_TRUE(layout.SetText(EncodeStringList(all)));
    EXPECT_EQ(layout.GetText(), EncodeStringList(all));
    // The letter fixes the number of items: 6 for a, 7 for b, 9 for c, 10 for d. Ten items under
    // an older letter are refused, while the right number loads with defaults for the rest.
    for (const auto &[letter, count] : {std::pair("a", 6), {"b", 7}, {"c", 9}}) {
        CStringArray older = all;
        older[0] = letter;
        EXPECT_FALSE(read.SetText(EncodeStringList(older)));
        older.SetSize(count);
        EXPECT_TRUE(read.SetText(EncodeStringList(older)));
        EXPECT_EQ(read.m_includeHeadings, count == 6);
        EXPECT_EQ(read.m_useExportString, count == 9);
        EXPECT_FALSE(read.IsEqual(layout));
    }
    EXPECT_FALSE(read.SetText(ChangeItem(layout.GetText(), 4, "T")));
}

TEST_F(TextFormsTest, DeletedLayoutsReturnAndChangedOnesStay) {
    CLayoutList &layouts = m_dogs.m_exportLayouts;
    layouts.RemoveItem("CustomSample");
    layouts.SetItem("Sample", "mine", 7);
    m_document.ResetTransientStates();
    EXPECT_EQ(layouts.GetNames(), (CStringArray{"CustomSample", "FSpeed", "Sample"}));
    EXPECT_STREQ(layouts.m_texts["Sample"], "mine");
    EXPECT_EQ(layouts.GetProtectedNames(), (CStringArray{"Sample", "FSpeed"}));
    EXPECT_TRUE(layouts.GetFixedNames().IsEmpty());
}

TEST_F(TextFormsTest, AnImportFieldMustFitItsRegister) {
    const CFieldIdArray allowed = BuildImportTargetFields(m_dogs);
    const auto describe = [&](const char *text, CImportField::Flags flags = CImportField::ByColumns) -> CString {
        const std::optional<CImportField> field = CImportField::CreateFromText(text, m_dogs, allowed);
        return field ? field->GetDescription(flags) : "refused";
    };
    // Without the leading plus there is no tag; the numbers are field, subfield, width and column.
    EXPECT_STREQ(describe("34;0;28;1;"), "Name, Column 1, Width 28");
    EXPECT_STREQ(describe("+;1;0;1;0;"), "Ignore Field*** Column/Width not set ***");
    // What follows the fifth semicolon is the format, which may hold semicolons of its own, as in
    // a;b.
    EXPECT_STREQ(describe("+A|B;45;34;1;1;1,,a;b", CImportField::ByTag),
                 "Father, Name, tag=A|B, make UPPER CASE, lookup via a;b");
    // Among the refused are a text without its last semicolon, a name with a subfield (34;34) and
    // a father without one (45;0).
    for (const char *text : {"", "+x", "+;34;0;1;1", "+;89;0;1;1;", "+;-5;0;1;1;", "+;65;0;1;1;", "+;34;34;1;1;",
                             "+;45;0;1;1;", "+;45;46;1;1;", "+;43;34;1;1;", "+;27;0;1;1;"})
        EXPECT_STREQ(describe(text), "refused") << text;
}

TEST_F(TextFormsTest, NoFieldIsFilledTwice) {
    const auto check = [&](std::vector<CImportField> fields) { return CheckImportFields(fields, m_dogs); };
    const CImportField father(m_dogs, field::Father, field::Name), ignored(m_dogs, field::Ignored);
    // SexAndStatus fills the sex as well, so it clashes with Sex. Father:Name and Name are
    // different targets, and ignored fields may repeat.
    EXPECT_STREQ(check({{m_dogs, field::SexAndStatus}, {m_dogs, field::Sex}}), "Duplicate field detected - Sex.");
    EXPECT_STREQ(check({father, {m_dogs, field::Name}, father}), "Duplicate field detected - Father:Name.");
    EXPECT_STREQ(check({ignored, ignored}), "");
    EXPECT_STREQ(check({}), "No import fields were specified.");
}
