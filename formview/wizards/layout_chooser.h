#pragma once

#include "formview/pane/forms_display_menu.h"
#include "formview/window/doc_form_wnd.h"
#include "formview/wizards/form_wizard.h"
#include "ui/controls/choices/my_tree.h"
#include "ui/controls/config_items/config_item_combo.h"

// Layout, style and paper of a new form, with a preview that follows them. It drives whichever of its controls the
// source of its host has.
class CWizardLayoutChooser {
public:
    CWizardLayoutChooser(CWnd &host, CWizardBase &wizard, const CWizardRun &run);

    CLayoutChoice m_choice;
    CPageDecoration m_pageDecoration; // the layout's, with the chosen paper
    std::function<void(int style)> m_onStyleChosen;

    // --- From the host
    void DoDataExchange(CDataExchange *exchange);
    void AfterInitDialog();
    void OnMessage(UINT message, WPARAM wParam, LPARAM lParam); // once the host has had it

private:
    void ExchangeLayoutTree(CDataExchange *exchange);
    void CreatePreview(CWnd &placeholder);
    CString GetSelectedLayout();
    void TakePageOfLayout(const CString &key);
    void OnLayoutChanged();
    void OrganisePrinterPapers();
    void RefreshPreview();

    CWnd &m_host;
    CWizardBase &m_wizard;
    CRegister &m_register;
    const BOOL m_isForm;
    bool m_isReady = false;    // controls that are being filled tell of changes too
    CString m_layoutPaperName; // that the chosen layout names

    CMyComboBox m_layoutCombo, m_styleCombo;
    CFormsDisplayMenu m_layoutMenu;
    CMyTreeCtrl m_layoutTree;
    CConfigItemCombo m_printerPaperChooser;
    CDocFormWnd m_preview{CDocFormWnd::kTemplates};
};
