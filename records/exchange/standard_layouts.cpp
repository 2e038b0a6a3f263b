/*
 * Supplies the built-in layouts for dogs and contacts. Export layouts are given as a list of field
 * codes or as a string with the codes in place. Import layouts start from a sparse table of the
 * columns in use, which BuildImportLayoutText widens to the full number of columns and turns into
 * text. The two public functions hand the finished texts to the catalogue they are given.
 */
#include "records/exchange/standard_layouts.h"

#include "core/texts/texts.h"
#include "db/layouts/export_layout.h"
#include "db/layouts/import_layout.h"
#include "db/schema/built_in_layouts.h"
#include "db/schema/choice_words.h"
#include "db/schema/field_catalogue.h"
#include "fields/date/date_field_value.h"

#include <span>

namespace {

struct CUsedColumn {
    int number; // from 1
    // The linked field belongs to the record that fieldId refers to; 0 stands for none. {4,
    // Father, Name} reads the fourth column as the father's name.
    int fieldId, linkedFieldId = 0;
};

constexpr CUsedColumn kBreedMateColumns[] = {
    {1, field::Name},
    {2, field::Sex},
    {3, field::DateOfBirth},
    {4, field::Father, field::Name},
    {5, field::Mother, field::Name},
    {6, field::RegistrationNo},
    {7, field::Title},
    {9, field::Variety},
    {11, field::Owner, field::FullContactName},
    {12, field::Breeder, field::FullContactName},
    {14, field::StudBookNo},
    {17, field::Tattoo},
    {21, field::Breed},
    {23, field::Notes},
    {28, field::Picture},
    {31, field::UserText1},
    {32, field::UserText1 + 1},
    {33, field::UserText1 + 2},
    {34, field::UserText1 + 3},
    {35, field::UserText1 + 4},
    {41, field::OfaNumber},
    {42, field::CerfNumber},
};

constexpr CUsedColumn kK9PedColumns[] = {
    {1, field::Name},
    {2, field::Father, field::Name},
    {3, field::Mother, field::Name},
    {4, field::Sex},
    {5, field::DateOfBirth},
    {6, field::RegistrationNo},
    {7, field::Title},
    {9, field::Breeder, field::FullContactName},
    {10, field::Owner, field::FullContactName},
    {15, field::Variety},
    {16, field::OfaNumber},
    {17, field::CerfNumber},
};

// Commas and double quotes; the other columns are ignored. Without a format, dates are read as the preferences say.
CString BuildImportLayoutText(std::span<const CUsedColumn> used, int columnCount, BOOL hasHeader,
                              const char *dateFormat) {
    // Starts with ignored columns throughout, so that unlisted ones keep their place: BreedMate
    // has no entry for column 8, and column 9 is still the variety.
    std::vector<CImportColumn> columns(columnCount, {.m_fieldId = field::Ignored});
    for (const auto &[number, fieldId, linkedFieldId] : used) {
        // The number becomes an index, so it must lie from 1 to columnCount; the highest are 42 of
        // 53 and 17 of 17.
        CImportColumn &column = columns[number - 1] = {fieldId, linkedFieldId};
        // The patterns become part of the layout's text, so words changed later do not reach a
        // text already built.
        if (fieldId == field::Sex)
            column.m_format = JoinStringArray(g_choiceWords.sex.importPatterns, ":");
        if (fieldId == field::DateOfBirth)
            column.m_format = MakeDateImportFormat(dateFormat);
    }
    CImportLayout layout;
    layout.m_ignoreHeader = hasHeader;
    for (const CImportColumn &column : columns)
        layout.AddField(column);
    return layout.GetText();
}

} // namespace

void AddAnimalLayouts(CLayoutCatalogue &layouts) {
    layouts.AddBuiltInExportLayout(
        "Sample",
        BuildExportLayoutText({"TitledName", "Sex", "RegNo", "DateOfBirth", "BreederFullName", "OwnerFullName",
                               "FatherTitledName", "MotherTitledName", "PictureFileName"}),
        CBuiltInLayout::Protected);
    layouts.AddBuiltInExportLayout("CustomSample",
                                   BuildExportStringLayoutText("<Name>,<Title>,<Sex>,<DateOfBirth>,<Breed>,<RegNo>,"
                                                               "<FatherName>,<MotherName>,<BreederFullName>,"
                                                               "<OwnerFullName>"));
    // The name is written first and fourth, and the comma at the end is part of the layout.
    layouts.AddBuiltInExportLayout("FSpeed", BuildExportStringLayoutText("<Name>,<FatherName>,<MotherName>,<Name>,"),
                                   CBuiltInLayout::Protected);
    layouts.AddBuiltInImportLayout("BreedMate", BuildImportLayoutText(kBreedMateColumns, 53, TRUE, ""));
    // No header is skipped here, and the order of the date is fixed: 03/04/2001 is 4 March,
    // whatever the preferences say.
    layouts.AddBuiltInImportLayout("K9PED Data Converter",
                                   BuildImportLayoutText(kK9PedColumns, 17, FALSE, "mm/dd/yyyy"));
}

void AddContactLayouts(CLayoutCatalogue &layouts) {
    layouts.AddBuiltInExportLayout("Sample",
                                   BuildExportLayoutText({"FullName", "Phone", "Prefixes", "Email", "Website"}),
                                   CBuiltInLayout::Protected);
    // Unlike the sample above, this one is added without Protected and gives the name in three
    // parts.
    layouts.AddBuiltInExportLayout(
        "CustomSample",
        BuildExportStringLayoutText("<Title>,<Forenames>,<Surname>,<Prefixes>,<Phone>,<Email>,<Website>"));
}
