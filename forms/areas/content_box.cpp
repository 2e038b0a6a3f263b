/*
 * Connects a box to its nine text areas: it measures and draws them through CBoxAreaTexts and
 * keeps the box settings together with the text of the kind. The areas are built anew for
 * measuring, but the texts laid out are those that were prepared before.
 */
#include "forms/areas/content_box.h"

#include "forms/storage/stored_items.h"

const CRuntimeClass CContentBox::kClass{"CContentBox", &CBox::kClass};

void CContentBox::SetDefaults() {
    CBox::SetDefaults();
    m_areaTexts.Clear();
}

void CContentBox::ClearLayout() {
    CBox::ClearLayout();
    m_areaTexts.DeleteLayouts();
}

CSize CContentBox::MeasureContent(CRegister *reg, const CForm &, CDC *dc, const CContentRoom &room) {
    return MeasureAreas(reg, dc, room, 0, FALSE);
}

CSize CContentBox::MeasureAreas(CRegister *reg, CDC *dc, const CContentRoom &room, UINT flags, BOOL fixedHeight) {
    if (m_settings.m_stretchHeight && !(flags & CBoxAreaTexts::kVertical))
        flags |= CBoxAreaTexts::kBreakWords; // rather than set a whole sheet smaller for one of them
    return m_areaTexts.LayOut(GetTextStyleMap(reg), dc, BuildAreas(), room, flags, fixedHeight);
}

void CContentBox::DrawContent(const CBoxDrawing &drawing, const CRect &content, const CRect &clip) {
    // The layout is scaled by m_drawRect to m_layoutSize, so CBox::Draw must have set m_drawRect
    // first.
    m_areaTexts.Draw(drawing.dc, content, clip, m_drawRect.Size(), m_layoutSize, drawing.deviceFlags);
}

CString CContentBox::JoinWithSettings(const CString &own) const {
    CItemWriter items('a');
    items.Object(m_settings);
    items.Text(own);
    return items.GetText();
}

BOOL CContentBox::SplitFromSettings(const CString &text, CString &own) {
    // Three items: the letter, the settings and the kind's own text.
    CItemReader items(text, {{'a', 3}});
    items.Object(m_settings);
    items.Text(own);
    // The settings are read in place; after FALSE nothing here restores the former ones.
    return items.IsGood();
}
