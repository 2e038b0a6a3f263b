/*
 * Takes a search through three wizard pages. DoModal copies its parts into the pages' editors and
 * copies them back only on IDOK, so cancelling leaves the search as it was. Between the sort page
 * and a columns page that is still empty, columns are proposed from the first two pages.
 */
#include "recordui/search/search_parameters_sheet.h"

#include "db/register.h"
#include "platform/data/resources/ids.h"

// A function, because the base class needs the caption before any member exists.
static CString LoadCaption() {
    CString caption;
    caption.LoadString(2015);
    return caption;
}

CSearchParametersSheet::CSearchParametersSheet(CRegister &reg, CSavedSearch &search, CWnd *parent)
    : CMyPropertySheet(LoadCaption(), parent), m_register(reg), m_search(search), m_criteriaPage(603, reg),
      m_sortPage(602, reg), m_columnsPage(601, reg) {
    m_criteriaPage.m_hasPreviousPage = FALSE;
    m_columnsPage.m_hasNextPage = FALSE;
    AddPage(&m_criteriaPage);
    AddPage(&m_sortPage);
    AddPage(&m_columnsPage);
    SetWizardMode();
}

int CSearchParametersSheet::DoModal() {
    m_criteriaPage.m_editor.Filter() = m_search.m_filter;
    m_sortPage.m_editor.SortOrder() = m_search.m_sortOrder;
    m_columnsPage.m_editor.m_columns = m_search.m_columns;
    const int result = CMyPropertySheet::DoModal();
    if (result == IDOK) {
        m_search.m_filter = m_criteriaPage.m_editor.Filter();
        m_search.m_sortOrder = m_sortPage.m_editor.SortOrder();
        m_search.m_columns = m_columnsPage.m_editor.m_columns;
    }
    return result;
}

LRESULT CSearchParametersSheet::WizardNextFrom(CMyPropertyPage *page) {
    constexpr LRESULT kNextPage = 0, kStay = -1;
    // Columns that are already there are kept, so going back and forth does not undo the user's
    // choice.
    if (page != &m_sortPage || !m_columnsPage.m_editor.m_columns.IsEmpty())
        return kNextPage;
    // Stores the sort fields on screen first; the proposal would otherwise use the old ones.
    if (!m_sortPage.UpdateData(TRUE))
        return kStay;
    ProposeColumns();
    return kNextPage;
}

// What the search sorts by, then what it asks for.
void CSearchParametersSheet::ProposeColumns() {
    CFieldIdArray unused = m_register.Schema().m_columnFields;
    const auto propose = [&](const auto &parts) {
        // Remove tells whether the field was still unused. Sorting by A and B with conditions on B
        // and C thus proposes A, B, C, and a field that cannot be a column is passed over.
        for (int i = 0; i < parts.GetSize(); ++i)
            if (unused.Remove(parts[i]->m_fieldId))
                m_columnsPage.m_editor.m_columns.Add(CCustomColumn(parts[i]->m_fieldId));
    };
    propose(m_sortPage.m_editor.m_components);
    propose(m_criteriaPage.m_editor.m_conditions);
}
