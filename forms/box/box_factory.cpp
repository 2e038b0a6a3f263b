/*
 * Makes an empty box from its type letter by searching one shared table, which starts with five
 * kinds and can be extended or overridden at run time.
 */
#include "forms/box/box_factory.h"

#include "forms/details/details_box.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "forms/kinds/static_text_box.h"
#include "forms/kinds/text_areas_box.h"

// Built on the first call, so a kind can be added even while other static objects are being
// constructed.
static std::vector<CBoxKind> &GetKinds() {
    static std::vector<CBoxKind> kinds = {
        {'d', CreateBoxOf<CDetailsBox>},    {'l', CreateBoxOf<CLogoBox>},      {'p', CreateBoxOf<CPictureBox>},
        {'s', CreateBoxOf<CStaticTextBox>}, {'t', CreateBoxOf<CTextAreasBox>},
    };
    return kinds;
}

std::unique_ptr<CBox> CreateBox(char letter) {
    for (const CBoxKind &kind : GetKinds())
        if (kind.letter == letter)
            return kind.create();
    return nullptr;
}

void AddBoxKind(const CBoxKind &kind) {
    std::erase_if(GetKinds(), [&](const CBoxKind &known) { return known.letter == kind.letter; });
    GetKinds().push_back(kind);
}
