#pragma once

#include "persist/display_style.h"

// What can be printed about a dog, as options of a display style. Their numbers are stored with forms.

// How a details box sets the name above the details.
enum EDetailsKind : int {
    kNoDetails,
    kPedigreeDetails,
    kPedigreeOfDetails, // may say "Pedigree Of"
    kRecordDetails,
    kCoverSheetDetails,
};
CString DetailsKindToLetter(int kind);
BOOL DetailsKindFromLetter(const CString &text, int &kind);

namespace option {
enum : int {
    Breed = 3,
    Variety = 4,
    DateOfBirth = 5,
    RegNo = 6,
    Inbreeding = 16,
    Labels = 31,
    Sex = 34,
    // of the dog itself
    Owner = 17,
    Breeder = 25,
    BreederOwner = 41,
    HipScore = 47,
    PedigreeOf = 230,
    // of an ancestor
    PictureAboveName = 36,
    AncestorHipScore = 38,
};
}

// The places of CDisplayOption::texts. Only the combined breeder and owner has more than two: it prints one line when
// the compared texts are equal, and else a second.
enum EOptionText { kFieldLabel, kTemplate, kCompareA, kLabel2, kTemplate2, kCompareB };

const CDisplayStyleOptions &GetDetailsStyleOptions();    // the same for every kind
const CDisplayStyleOptions &GetAncestorDetailsOptions(); // each "<" of its templates is followed by "%s"
void RelabelDetailsOptions();                            // when the user's words have changed
CString BuildOptionDescription(const CString &what, const CString &defaultLabel, const CString &fieldTemplate);

inline bool HasPictureAboveName(const CDisplayStyle &style) { return style.IsOn(option::PictureAboveName); }
inline bool IncludesPedigreeOf(const CDisplayStyle &style) { return style.IsOn(option::PedigreeOf); }

// --- What tells the dogs of a pedigree apart
enum EDetailFlags : int { kBreedDetail = 1, kVarietyDetail = 2, kRegNoDetail = 4, kInbreedingDetail = 8 };
constexpr int DefaultBreedVarietyFlags() { return kBreedDetail | kVarietyDetail; }

CString DescribePedigreeDetails(int detailFlags); // "Breed + Variety + Reg. No.s"
struct CPedigreeDetailChoice {
    int flags;
    CString caption;
};
std::vector<CPedigreeDetailChoice> ListPedigreeDetailChoices(); // the default first

void MakeDefaultDetailsStyle(int kind, int detailFlags, CDisplayStyle &style);
void MakeGenerationDisplayStyle(int detailFlags, int generation, CDisplayStyle &style); // 0: the parents
