/*
 * Stores a box with a single text as list text, reads it back and measures it. Writer and reader
 * both go through ExchangeItems, which keeps their items in the same order. The box itself only
 * joins and splits off the common settings and leaves the rest to its contents.
 */
#include "forms/kinds/static_text_box.h"

#include "forms/storage/stored_items.h"

const CRuntimeClass CStaticTextBox::kClass{"CStaticTextBox", &CContentBox::kClass};

template <class Items, class Contents> static void ExchangeItems(Items &items, Contents &contents) {
    items.Text(contents.m_text);
    items.Text(contents.m_styleName);
    items.Number(contents.m_justification, kLeftJustified, kRightJustified);
    items.Number(contents.m_placement, 0, kAreaCount - 1);
    // Texts under earlier letters have fewer items, so a new item belongs at the end, under a new
    // letter that ToText must write as well.
    if (items.Since('b'))
        items.TriState(contents.m_reduceBlankLines);
    if (items.Since('c'))
        items.TriState(contents.m_vertical);
}

CString CStaticTextContents::ToText() const {
    CItemWriter items('c');
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CStaticTextContents::FromText(const CString &text) {
    // Texts under "a" or "b" lack one or both of the switches, which then keep these defaults and
    // not what the object held before.
    SetDefaults();
    // The counts include the letter itself: "a" has four items behind it, which makes 5.
    CItemReader items(text, {{'a', 5}, {'b', 6}, {'c', 7}});
    ExchangeItems(items, *this);
    return items.IsGood();
}

CTextAreas CStaticTextContents::BuildAreas() const {
    CTextAreas areas;
    areas.SetArea(m_placement, m_styleName, m_text);
    areas[m_placement].justification = m_justification;
    return areas;
}

BOOL CStaticTextBox::IsEqual(const CPersistentObject &other) const {
    const auto *box = AsEqualKind<CStaticTextBox>(other);
    return box && m_contents.IsEqual(box->m_contents);
}

void CStaticTextBox::SetDefaults() {
    CContentBox::SetDefaults();
    m_contents.SetDefaults();
}

CString CStaticTextBox::ToText() const { return JoinWithSettings(m_contents.ToText()); }

BOOL CStaticTextBox::FromText(const CString &text) {
    CString own;
    return SplitFromSettings(text, own) && m_contents.FromText(own);
}

CSize CStaticTextBox::MeasureContent(CRegister *reg, const CForm &, CDC *dc, const CContentRoom &room) {
    UINT flags = 0;
    if (m_contents.m_reduceBlankLines)
        flags |= CBoxAreaTexts::kReduceBlankLines;
    if (m_contents.m_vertical)
        flags |= CBoxAreaTexts::kVertical;
    return MeasureAreas(reg, dc, room, flags, FALSE);
}
