#pragma once

#include "forms/form/form.h"

class CStaticTextBox;

// Words for composing a form in code. Sizes and gaps are per cent of the printable page.
namespace form_builder {

inline constexpr char kLandscape[] = "Default-Landscape", kPortrait[] = "Default-Portrait";

inline CBoxPosition AtStart() { return {CBoxPosition::kFromStartMargin, CBoxMeasure::Fixed(0)}; } // left or top
inline CBoxPosition AtEnd() { return {CBoxPosition::kFromEndMargin, CBoxMeasure::Fixed(0)}; }
inline CBoxPosition After(const CBox &other, int gap) {
    return {CBoxPosition::kAfterBox, CBoxMeasure::OfPage(gap), other.GetSettings().m_number};
}
inline CBoxPosition AlignedWith(const CBox &other, const CBoxMeasure &offset = CBoxMeasure::Fixed(0)) {
    return {CBoxPosition::kAtBoxStart, offset, other.GetSettings().m_number};
}

void Place(CBox &box, const CBoxPosition &x, const CBoxPosition &y, int width, int height);
void PlaceBeside(CBox &box, const CBox &other, const CBoxPosition &x, int width); // with the other's top and height
void PlaceBelow(CBox &box, const CBox *other, int gap, int height);               // across the page; null: at its top

// A new box of the form. Without a name it keeps that of its kind.
template <class Kind> Kind &Add(CForm &form, const CString &name = {}) {
    auto box = std::make_unique<Kind>();
    Kind &added = *box;
    if (!name.IsEmpty())
        added.GetSettings().SetName(name);
    form.AddBox(std::move(box));
    return added;
}
CStaticTextBox &AddText(CForm &form, const CString &name, const CString &styleName, const CString &text, int place);

void SetTextFrame(CBox &box, double lineSize); // inches; in the colour of the text, and with some air beside it

} // namespace form_builder
