/*
 * Converts import layouts and their single columns between members and text. A layout holds each
 * column as the text that CImportColumn::ToText makes, and FromText takes such a text apart again.
 * Whether a column's place in a line is usable is a separate question, answered by
 * HasValidColumns.
 */
#include "db/layouts/import_layout.h"

#include "core/texts/numbers.h"
#include "persist/text_form.h"

CString CImportColumn::ToText() const {
    CString text = "+" + m_tag + ";";
    for (int number : {m_fieldId, m_linkedFieldId, m_width, m_column})
        text += FormatIntText(number) + ";";
    return text + m_format;
}

BOOL CImportColumn::FromText(std::string_view text) {
    // A text without a tag leaves this "+" in place, and substr(1) below then gives an empty tag.
    std::string_view item = "+";
    // Cuts the next item off the front of text, and fails when no semicolon is left.
    const auto takeItem = [&] {
        const std::size_t end = text.find(';');
        if (end == text.npos)
            return false;
        item = text.substr(0, end);
        text.remove_prefix(end + 1);
        return true;
    };
    if (text.starts_with('+') && !takeItem())
        return FALSE;
    m_tag = CString(item.substr(1));
    for (int *number : {&m_fieldId, &m_linkedFieldId, &m_width, &m_column})
        if (!takeItem() || !ParseIntText(item, *number))
            return FALSE;
    // The format is whatever remains, so it may contain semicolons itself.
    m_format = CString(text);
    return TRUE;
}

// The width is checked before it is subtracted, which keeps the arithmetic within range where
// adding a huge column could overflow. With width 1024 the last valid column is 1024.
BOOL CImportColumn::HasValidColumns() const {
    return m_column >= 1 && m_width >= 1 && m_width <= kMostWidth && m_column <= kMostLineLength - m_width;
}

const CRuntimeClass CImportLayout::kClass{"CImportLayout", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CImportLayout>};

BOOL CImportLayout::IsEqual(const CPersistentObject &other) const {
    const auto *layout = DynamicDownCast<CImportLayout>(&other);
    return layout && HasSameColumns(*layout) && !m_isDelimited == !layout->m_isDelimited &&
           !m_ignoreHeader == !layout->m_ignoreHeader;
}

// Unlike in export layouts, the delimiter and quotation kinds are stored as numbers, so the values
// of both enums are part of the format.
CTextForm CImportLayout::GetTextForm() {
    return {{{"a", 6}, {"b", 7}},
            {CTextItem::Flag(m_isDelimited), CTextItem::Number(m_delimiterKind), CTextItem::Text(m_otherDelimiter),
             CTextItem::Number(m_quotationKind), CTextItem::Text(m_otherQuotation), CTextItem::List(m_fields),
             CTextItem::Flag(m_ignoreHeader)}};
}
