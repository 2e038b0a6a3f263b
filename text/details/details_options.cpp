/*
 * Converts between details kinds and their letters, and turns pedigree detail flags into captions
 * and display styles. A kind is an index into one table that also holds its default alignment, so
 * letters and default styles agree. The functions that make a style reset it before they switch
 * options on.
 */
#include "text/details/details_options.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// The rows stand in the order of EDetailsKind, which indexes them.
constexpr struct {
    const char *letter;
    int alignment;
    bool hasBreederAndOwner;
} kKinds[] = {
    {"i", kCentre, false},  {"u", kBottomLeft, true}, {"a", kBottomLeft, true},
    {"s", kTopLeft, false}, {"c", kCentre, false},
};

bool IsKind(int kind) { return kind >= 0 && kind < int(std::size(kKinds)); }

void SetDetails(CDisplayStyle &style, int detailFlags) {
    style.SetOption(option::Breed, detailFlags & kBreedDetail);
    style.SetOption(option::Variety, detailFlags & kVarietyDetail);
    style.SetOption(option::RegNo, detailFlags & kRegNoDetail);
    style.SetOption(option::Inbreeding, detailFlags & kInbreedingDetail);
}

} // namespace

CString DetailsKindToLetter(int kind) { return IsKind(kind) ? kKinds[kind].letter : ""; }

BOOL DetailsKindFromLetter(const CString &text, int &kind) {
    for (int known = 0; IsKind(known); ++known)
        if (text == kKinds[known].letter) {
            kind = known;
            return TRUE;
        }
    // An unknown letter leaves kind as it was.
    return FALSE;
}

CString DescribePedigreeDetails(int detailFlags) {
    CString text = detailFlags & kBreedDetail ? "~Breed~" : "", extras;
    // Without the breed, the variety is named even if its flag is off: 0 gives "~Variety~", while
    // 13 gives "~Breed~ + Reg. No.s & Inbreeding".
    if (detailFlags & kVarietyDetail || text.IsEmpty())
        AppendWithSeparator(text, "~Variety~", " + ");
    if (detailFlags & kRegNoDetail)
        extras = "Reg. No.s";
    if (detailFlags & kInbreedingDetail)
        AppendWithSeparator(extras, "Inbreeding", " & ");
    AppendWithSeparator(text, extras, " + ");
    return ExpandTerms(text);
}

std::vector<CPedigreeDetailChoice> ListPedigreeDetailChoices() {
    std::vector<CPedigreeDetailChoice> choices;
    // After the default, 3, come the other combinations with breed or variety; 4, 8 and 12 have
    // neither and are left out.
    for (int flags : {DefaultBreedVarietyFlags(), 13, 5, 9, 1, 14, 6, 10, 2, 15, 7, 11})
        choices.push_back({flags, DescribePedigreeDetails(flags)});
    return choices;
}

void MakeDefaultDetailsStyle(int kind, int detailFlags, CDisplayStyle &style) {
    style.Reset();
    if (!IsKind(kind) || kind == kNoDetails)
        return;
    for (int number : {option::DateOfBirth, option::Labels, option::Sex, option::PedigreeOf})
        style.SetOption(number);
    style.SetOption(option::BreederOwner, kKinds[kind].hasBreederAndOwner);
    style.m_alignment = kKinds[kind].alignment;
    SetDetails(style, detailFlags);
}

// The further back, the less room there is.
void MakeGenerationDisplayStyle(int detailFlags, int generation, CDisplayStyle &style) {
    style.Reset();
    // Of flags 15, generation 4 keeps 7, generation 5 keeps 3 and generation 6 none. Inbreeding is
    // in no mask.
    const int possible = (generation <= 5 ? DefaultBreedVarietyFlags() : 0) | (generation <= 4 ? kRegNoDetail : 0);
    SetDetails(style, detailFlags & possible);
}
