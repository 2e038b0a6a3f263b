#pragma once

#include "formview/form_properties/form_editors.h"
#include "formview/window/doc_form_wnd.h"
#include "ui/controls/config_items/config_item_combo.h"

// Chooses a form's printer/paper configuration, and shows the form on that paper. Its host includes the block
// "printer-paper" and calls Exchange; from then on the panel hears its controls by itself.
class CPrinterPaperPanel : private CWindowHook {
public:
    explicit CPrinterPaperPanel(CFormUnderEdit &edited) : m_edited(edited) {}
    void Exchange(CDataExchange *exchange);

private:
    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void CreateSample(CWnd &host);
    void Refresh();
    void OrganiseConfigurations();

    CFormUnderEdit &m_edited;
    CConfigItemCombo m_chooser;
    CDocFormWnd m_sample{CDocFormWnd::kForms};
};
