/*
 * The first Exchange fills the configuration chooser and then builds a sample view of the form,
 * which also hooks the host window. From then on a new choice, a changed item list or the organise
 * button leads to Refresh, which puts the form on the newly chosen paper. The sample works on a
 * copy of the form, so the chosen name reaches the edited decoration through Exchange and not
 * through the sample.
 */
#include "formview/form_properties/printer_paper_panel.h"

#include "db/printing/printer_paper_config_list.h"
#include "db/registers_document.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/windows/window_functions.h"

enum : int { kConfigCombo = 39222, kOrganise, kAdjustMargins, kDesignNote = 39230, kSampleFrame = 40442, kSample };

void CPrinterPaperPanel::Exchange(CDataExchange *exchange) {
    CRegistersDocument &document = m_edited.reg.GetDocument();
    CConfigItemKind &configs = document.GetPrinterPaperConfigs();
    CString &name = m_edited.decoration.m_printerPaperName;
    if (!exchange->m_bSaveAndValidate)
        name = CPrinterPaperConfigList::FindForForm(configs, name);
    configs.SetUpChooser(exchange, kConfigCombo, kAdjustMargins, m_chooser, name, &document,
                         CPrinterPaperConfig::kMarginsOnly, 0);
    // A missing window handle marks the first exchange. Without this test a later exchange would
    // create the sample and hook the host a second time. The chooser must be set up before this,
    // because CreateSample ends in Refresh, which reads the selected name from it.
    if (!m_sample.m_hWnd)
        CreateSample(*exchange->m_pDlgWnd);
}

void CPrinterPaperPanel::CreateSample(CWnd &host) {
    if (!m_edited.isForm)
        host.GetDlgItem(kDesignNote)->ShowWindow(SW_HIDE);
    m_sample.SetZoomIndex(kZoomAllPages);
    m_sample.SetMode(CDocFormWnd::kPreview, FALSE);
    m_sample.SetRecord(&m_edited.reg, kNoRecord);
    m_sample.CreateIn(&host, kSample, DeflateByDialogFrame(GetWindowRectInParent(host.GetDlgItem(kSampleFrame))));
    Refresh();
    Hook(host.m_hWnd);
}

LRESULT CPrinterPaperPanel::OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    // Handled here for good: TRUE is returned without CallNext, while the messages below are
    // passed on after the sample has been refreshed.
    if (message == WM_COMMAND && wParam == MAKELONG(kOrganise, BN_CLICKED))
        return OrganiseConfigurations(), TRUE;
    if (message == CConfigItemCombo::WM_ITEMSCHANGED ||
        (message == WM_COMMAND && wParam == MAKELONG(kConfigCombo, CBN_SELCHANGE)))
        Refresh();
    return CallNext(message, wParam, lParam);
}

// The form as it was opened, on the paper that is chosen now.
void CPrinterPaperPanel::Refresh() {
    CForm shown = m_edited.form;
    shown.m_pageDecoration.m_printerPaperName = m_chooser.GetSelectedName();
    m_sample.SetFormText(shown.GetText());
}

void CPrinterPaperPanel::OrganiseConfigurations() {
    CRegistersDocument &document = m_edited.reg.GetDocument();
    CString selected;
    if (!document.GetPrinterPaperConfigs().Organise(&document, &selected, m_chooser.GetSelectedName()))
        return;
    m_chooser.Refill(selected);
    Refresh();
}
