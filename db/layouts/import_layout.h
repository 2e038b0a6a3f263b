#pragma once

#include "db/layouts/text_layout.h"

// Where one value lies in an imported record, and which field it fills.
//
//   +tag;field;linked field;width;column;format      older texts begin with the field
struct CImportColumn {
    static constexpr int kMostWidth = 1024, kMostLineLength = 2048;

    CString ToText() const;
    BOOL FromText(std::string_view text); // FALSE keeps what could be read
    BOOL HasValidColumns() const;
    friend bool operator==(const CImportColumn &, const CImportColumn &) = default;

    int m_fieldId = 0;
    int m_linkedFieldId = 0;       // for a link: the field of the linked record
    CString m_format = {};         // only the type of the field understands it
    int m_width = 1, m_column = 1; // in a line of fixed width, from 1
    CString m_tag = {};            // in a family tree: "BIRT|DATE"
};

// How the lines of a text file become records.
//
//   list text: "b" | delimited | delimiter kind | other delimiter | quotation kind | other quotation
//     | list text of the columns | header is ignored (not in "a")
class CImportLayout : public CTextLayout {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    static constexpr int kItemId = 121;

    CImportLayout() {
        m_itemId = kItemId;
        m_quotationKind = DoubleQuotes; // as spreadsheets write them
    }

    CImportLayout *Clone() const override { return new CImportLayout(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Reset() override { *this = CImportLayout(); }

    void AddField(const CImportColumn &column) { m_fields.Add(column.ToText()); }

    BOOL m_isDelimited = TRUE; // otherwise the columns have fixed widths
    BOOL m_ignoreHeader = TRUE;

protected:
    CTextForm GetTextForm() override;
};
