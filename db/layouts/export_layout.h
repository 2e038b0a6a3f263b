#pragma once

#include "db/layouts/text_layout.h"

#include <initializer_list>

// How records become the lines of a text file: by columns (output_field.h), or by one template for the whole line.
//
//   list text: "d" | other delimiter | other quotation | list text of the columns | "t", "c", "o" | "n", "s", "d", "o"
//     | headings (from "b") | by template, the template (from "c") | without accents (from "d")
class CExportLayout : public CTextLayout {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    static constexpr int kItemId = 51;

    CExportLayout();

    CExportLayout *Clone() const override { return new CExportLayout(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Reset() override { *this = CExportLayout(); }

    BOOL m_includeHeadings = TRUE;
    BOOL m_useExportString = FALSE;
    CString m_exportString;
    BOOL m_removeDiacritics = FALSE;

protected:
    CTextForm GetTextForm() override;
};

// The texts of layouts that have the defaults otherwise.
CString BuildExportLayoutText(std::initializer_list<const char *> fieldCodes);
CString BuildExportStringLayoutText(const CString &exportString);
