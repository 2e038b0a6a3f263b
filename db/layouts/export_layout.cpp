/*
 * Turns an export layout into its list text and back, and compares two layouts. One table of
 * items, GetTextForm, serves both directions through GetText and SetText of the base class. The
 * two builders at the end fill a temporary layout and return only its text.
 */
#include "db/layouts/export_layout.h"

#include "db/layouts/output_field.h"
#include "persist/text_form.h"

const CRuntimeClass CExportLayout::kClass{"CExportLayout", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CExportLayout>};

CExportLayout::CExportLayout() {
    m_itemId = kItemId;
    m_otherDelimiter = ";";
}

// The exclamation marks reduce each BOOL to true or false, so that 1 and another nonzero value
// count as equal.
BOOL CExportLayout::IsEqual(const CPersistentObject &other) const {
    const auto *layout = DynamicDownCast<CExportLayout>(&other);
    return layout && HasSameColumns(*layout) && m_exportString == layout->m_exportString &&
           !m_includeHeadings == !layout->m_includeHeadings && !m_useExportString == !layout->m_useExportString &&
           !m_removeDiacritics == !layout->m_removeDiacritics;
}

// Each letter stands with the number of items its texts have: "a" ends after the quotation kind,
// "d" has all nine. The order is therefore part of the stored format, and a new item belongs at
// the end under a new letter. The strings "tco" and "nsdo" follow the order of the Delimiter and
// Quotation enums.
CTextForm CExportLayout::GetTextForm() {
    return {{{"a", 5}, {"b", 6}, {"c", 8}, {"d", 9}},
            {CTextItem::Text(m_otherDelimiter), CTextItem::Text(m_otherQuotation), CTextItem::List(m_fields),
             CTextItem::Letter(m_delimiterKind, "tco"), CTextItem::Letter(m_quotationKind, "nsdo"),
             CTextItem::Flag(m_includeHeadings), CTextItem::Flag(m_useExportString), CTextItem::Text(m_exportString),
             CTextItem::Flag(m_removeDiacritics)}};
}

CString BuildExportLayoutText(std::initializer_list<const char *> fieldCodes) {
    CExportLayout layout;
    // A column is stored as the text of a CAdornedOutputField, so a plain code is wrapped in one
    // first.
    for (const char *code : fieldCodes)
        layout.m_fields.Add(CAdornedOutputField{.m_fieldName = code}.GetText());
    return layout.GetText();
}

CString BuildExportStringLayoutText(const CString &exportString) {
    CExportLayout layout;
    layout.m_useExportString = TRUE;
    layout.m_exportString = exportString;
    return layout.GetText();
}
