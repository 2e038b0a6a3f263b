#pragma once

#include "exchange/importers/letter_targets.h"
#include "fields/plain/regional_defaults.h"

// Which files of Compuped 4 are read, and which fields take what has no place of its own here.
//
//   list text: "c" | the common options | with contacts | country in the address | default country
//     | with notes (from "b") | the fields, in the order below (in "c")
class CImportCompupedOptions : public TImportOptions<CImportCompupedOptions> {
public:
    BOOL m_importContacts = TRUE;
    BOOL m_includeCountry = FALSE;
    CString m_defaultCountry = GetDefaultCountryName();
    BOOL m_importNotes = TRUE;

    std::array<int, 5> m_contactTexts{field::UserText1, field::UserText1 + 1, field::UserText1 + 2,
                                      field::UserText1 + 3, field::UserText1 + 4};
    int m_tag = field::Ignored, m_userLetter = field::UserText1 + 3, m_userDate = field::UserDate1;
    std::array<int, 3> m_userTexts{field::UserText1, field::UserText1 + 1, field::UserText1 + 2};
    CLetterTargets m_genes{.isMerged = TRUE, .merged = field::UserText1 + 4};

protected:
    CTextForm GetTextForm() override;
};
