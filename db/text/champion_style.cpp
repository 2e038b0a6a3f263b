/*
 * Gives the style its runtime class and compares two styles by value.
 */
#include "db/text/champion_style.h"

const CRuntimeClass CChampionStyle::kClass{"CChampionStyle", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                           &CreateObjectOf<CChampionStyle>};

BOOL CChampionStyle::IsEqual(const CPersistentObject &other) const {
    // The cast is unchecked: the caller must pass a CChampionStyle.
    const auto &style = static_cast<const CChampionStyle &>(other);
    return style.m_itemId == m_itemId && style.m_emphasis == m_emphasis;
}
