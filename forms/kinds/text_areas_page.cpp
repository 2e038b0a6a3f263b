/*
 * Links the page with its box: the page gets a copy of the areas, and the box takes it back when
 * the sheet is applied.
 */
#include "forms/kinds/text_areas_page.h"

void CTextAreasPage::DoDataExchange(CDataExchange *exchange) {
    m_controls.DoDataExchange(exchange, m_data.m_areas, GetDocument());
}

void CTextAreasBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CContentBox::AddPropertyPages(sheet);
    sheet.AddBoxPage<CTextAreasPage>().m_data = m_data;
}

BOOL CTextAreasBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
    return TakeIfChanged(m_data, sheet.GetBoxPage<CTextAreasPage>().m_data) || changed;
}
