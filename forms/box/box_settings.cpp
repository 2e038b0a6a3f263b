/*
 * Turns the settings of a box into list text and back. The same templates serve writer and reader,
 * so the order of the items is stated once for both directions. Texts are written with the letter
 * 'b'; those with 'a' are still read, by a function of their own for the different tail.
 */
#include "forms/box/box_settings.h"

#include "forms/storage/stored_items.h"

namespace {

template <class Items, class Settings> void ExchangePlacement(Items &items, Settings &settings) {
    items.Text(settings.m_name);
    // Keeps its place in the list, so that the items behind it stay where stored texts have them.
    items.Unused();
    items.Number(settings.m_number, 0, INT_MAX - 1);
    items.Object(settings.m_horizontalPosition);
    items.Object(settings.m_verticalPosition);
    items.Object(settings.m_width);
    items.Object(settings.m_height);
}

template <class Items, class Settings> void ExchangeItems(Items &items, Settings &settings) {
    ExchangePlacement(items, settings);
    items.Unused();
    items.Unused();
    items.TriState(settings.m_allowPageSpanning);
    items.TriState(settings.m_stretchHeight);
    items.Unused();
    items.Colour(settings.m_backgroundColour);
    items.Object(settings.m_frameStyle);
}

void ReadOldItems(CItemReader &items, CBoxSettings &settings) {
    CDecimal lineSize = Inches(0), pad = Inches(0);
    COLORREF lineColour = kAutomaticColour;
    ExchangePlacement(items, settings);
    items.Length(lineSize);
    items.Length(pad);
    items.TriState(settings.m_allowPageSpanning);
    items.TriState(settings.m_stretchHeight);
    items.Colour(lineColour);
    items.Colour(settings.m_backgroundColour);
    // The frame is built only when all items were readable; otherwise it stays as Reset left it.
    if (items.IsGood())
        settings.m_frameStyle.SetPlainFrame(lineSize, pad, lineColour);
}

} // namespace

CString CBoxSettings::ToText() const {
    CItemWriter items('b');
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CBoxSettings::FromText(const CString &text) {
    Reset();
    // The counts include the letter itself: 'b' has 14 items behind it.
    CItemReader items(text, {{'a', 14}, {'b', 15}});
    if (items.Since('b'))
        ExchangeItems(items, *this);
    else
        ReadOldItems(items, *this);
    return items.IsGood();
}

void CBoxSettings::SetFullPage() {
    m_horizontalPosition = m_verticalPosition = {CBoxPosition::kFromStartMargin, CBoxMeasure::Fixed(0)};
    m_width = m_height = StandardBoxMeasures()[100];
}
