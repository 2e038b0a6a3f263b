/*
 * Keeps the nine texts with their styles and justifications, and turns them into list text and
 * back. Reading and writing share ExchangeItems, so both follow the same order.
 */
#include "forms/areas/text_areas.h"

#include "core/terms/terms.h"
#include "forms/storage/stored_items.h"
#include "ui/framework/drawing/item_face.h"

#include <algorithm>

namespace {

// In the member order of CAreaRow: middle, left, right.
constexpr CAreaRow kRows[] = {
    {kTop, kTopLeft, kTopRight}, {kCentre, kLeft, kRight}, {kBottom, kBottomLeft, kBottomRight}};

// The order of these calls is the stored format; moving one would make existing texts unreadable.
template <class Items, class Areas> void ExchangeItems(Items &items, Areas &areas) {
    items.Number(areas.m_paragraphSpacing, 0);
    for (auto &area : areas.m_areas)
        items.Text(area.text);
    for (auto &area : areas.m_areas)
        items.Number(area.justification, kLeftJustified, kRightJustified);
    for (auto &area : areas.m_areas)
        items.Text(area.styleName);
}

} // namespace

CAreaRow GetAreaRow(int row) { return kRows[row]; }

CTextAreas::CTextAreas() {
    for (const CAreaRow &row : kRows)
        m_areas[row.middle].justification = kCentreJustified;
}

CString CTextAreas::ToText() const {
    CItemWriter items('a');
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CTextAreas::FromText(const CString &text) {
    // The letter, the spacing and three items for each area: 2 + 3 * 9 = 29.
    CItemReader items(text, {{'a', 2 + 3 * kAreaCount}});
    ExchangeItems(items, *this);
    return items.IsGood();
}

void CTextAreas::SetArea(int place, const CString &styleName, const CString &text) {
    m_areas[place].styleName = styleName;
    // Terms are expanded only on this way in; a text assigned through operator[] stays as given.
    m_areas[place].text = ExpandTerms(text);
}

BOOL CTextAreas::AllEmpty() const {
    return std::ranges::all_of(m_areas, [](const CTextArea &area) { return area.text.IsEmpty(); });
}

void CTextAreas::InsertFieldPrefix(const CString &prefix) {
    if (prefix.IsEmpty())
        return;
    for (CTextArea &area : m_areas) {
        CString prefixed;
        char before = 0;
        for (const char character : area.text.View()) {
            prefixed += character;
            // A bracket after a backslash is left alone. A second call would add the prefix again:
            // <FatherName> would become <FatherFatherName>.
            if (character == '<' && before != '\\')
                prefixed += prefix;
            before = character;
        }
        area.text = prefixed;
    }
}
