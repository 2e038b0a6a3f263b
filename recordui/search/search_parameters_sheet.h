#pragma once

#include "db/lists/saved_search.h"
#include "recordui/search/search_editors.h"
#include "ui/framework/dialogs/my_property_sheet.h"

// A page that is one of the editors.
template <class Editor> class TEditorPage : public CMyPropertyPage {
public:
    TEditorPage(UINT templateId, CRegister &reg) : CMyPropertyPage(templateId), m_editor(reg) {}

    Editor m_editor;

    void DoDataExchange(CDataExchange *exchange) override {
        CMyPropertyPage::DoDataExchange(exchange);
        m_editor.DoDataExchange(exchange);
    }
};

using CMatchConditionsPage = TEditorPage<CMatchConditionsEditor>;
using CSortFieldsPage = TEditorPage<CSortFieldsEditor>;
using CDisplayedColumnsPage = TEditorPage<CColumnChooser>;

// A search in three steps: which records, in which order, with which columns.
class CSearchParametersSheet : public CMyPropertySheet {
public:
    // The search changes only when the user has finished; its name never does.
    CSearchParametersSheet(CRegister &reg, CSavedSearch &search, CWnd *parent);

    int DoModal() override;
    LRESULT WizardNextFrom(CMyPropertyPage *page) override;

private:
    void ProposeColumns();

    CRegister &m_register;
    CSavedSearch &m_search;
    CMatchConditionsPage m_criteriaPage;
    CSortFieldsPage m_sortPage;
    CDisplayedColumnsPage m_columnsPage;
};
