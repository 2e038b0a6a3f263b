#pragma once

#include "exchange/importers/letter_targets.h"

// Of both importers for KCBS 4; a merge needs only the folder.
//
//   list text: "a" | the common options | folder | with people | with extra texts | flags are merged | their field
//     | 4 fields for them alone | 5 fields for the extra texts, 3 for R1 to R3
class CImportKcbsOptions : public TImportOptions<CImportKcbsOptions> {
public:
    static constexpr char kDefaultFolder[] = "C:\\PDS";

    CString m_folder = kDefaultFolder; // in which KCBS is installed, with its table of colours
    BOOL m_importPeople = TRUE, m_importExtras = TRUE;
    CLetterTargets m_flags;
    std::array<int, 8> m_extras{field::UserText1,     field::UserText1 + 1, field::UserText1 + 2, field::UserText1 + 3,
                                field::UserText1 + 4, field::Ignored,       field::Ignored,       field::Ignored};

protected:
    CTextForm GetTextForm() override;
};
