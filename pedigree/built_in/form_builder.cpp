/*
 * Turns positions and percentages into box settings, and makes text boxes and frames. PlaceBeside
 * and PlaceBelow both go through Place; they keep the number of the other box and not its
 * coordinates, so that box must have its number already.
 */
#include "pedigree/built_in/form_builder.h"

#include "forms/kinds/static_text_box.h"

namespace form_builder {

void Place(CBox &box, const CBoxPosition &x, const CBoxPosition &y, int width, int height) {
    CBoxSettings &settings = box.GetSettings();
    settings.m_horizontalPosition = x;
    settings.m_verticalPosition = y;
    settings.m_width = CBoxMeasure::OfPage(width);
    settings.m_height = CBoxMeasure::OfPage(height);
}

void PlaceBeside(CBox &box, const CBox &other, const CBoxPosition &x, int width) {
    Place(box, x, AlignedWith(other), width, 0);
    // Replaces the height of 0 above by 100 per cent of the other box's, so the two stay equal
    // when that one's height is changed.
    box.GetSettings().SetHeight(CBoxMeasure::OfBox(other.GetSettings().m_number, 100));
}

void PlaceBelow(CBox &box, const CBox *other, int gap, int height) {
    Place(box, AtStart(), other ? After(*other, gap) : AtStart(), 100, height);
}

CStaticTextBox &AddText(CForm &form, const CString &name, const CString &styleName, const CString &text, int place) {
    CStaticTextBox &box = Add<CStaticTextBox>(form, name);
    box.GetContents().SetTexts(styleName, text);
    box.GetContents().SetPlacement(place);
    return box;
}

void SetTextFrame(CBox &box, double lineSize) {
    CFrameStyle &frame = box.GetSettings().m_frameStyle;
    frame.SetPlainFrame(Inches(lineSize), Inches(0.02), kAutomaticColour);
    frame.m_padX = Inches(0.07);
}

} // namespace form_builder
