/*
 * Stores, reads and compares a box of several texts, whose list text joins the common settings of
 * the base class with the areas.
 */
#include "forms/kinds/text_areas_box.h"

#include "forms/storage/stored_items.h"

const CRuntimeClass CTextAreasBox::kClass{"CTextAreasBox", &CContentBox::kClass};

CString CTextAreasData::ToText() const {
    CItemWriter items('a');
    items.Object(m_areas);
    return items.GetText();
}

BOOL CTextAreasData::FromText(const CString &text) {
    // The reset comes first, so that a reading that stops early doesn't leave the former texts in
    // place.
    m_areas.SetDefaults();
    // The 2 counts the letter and the one object behind it.
    CItemReader items(text, {{'a', 2}});
    items.Object(m_areas);
    return items.IsGood();
}

BOOL CTextAreasBox::IsEqual(const CPersistentObject &other) const {
    const auto *box = AsEqualKind<CTextAreasBox>(other);
    return box && box->m_data == m_data;
}

void CTextAreasBox::SetDefaults() {
    CContentBox::SetDefaults();
    m_data = {};
}

CString CTextAreasBox::ToText() const { return JoinWithSettings(m_data.ToText()); }

BOOL CTextAreasBox::FromText(const CString &text) {
    CString own;
    return SplitFromSettings(text, own) && m_data.FromText(own);
}
