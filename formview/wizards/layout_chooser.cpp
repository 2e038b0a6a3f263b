/*
 * Holds the layout, style and paper for a new form and keeps the host's controls and the preview
 * in step with them. The constructor settles the defaults, so the answers are complete even if no
 * window is shown. With a window, the host calls DoDataExchange to fill the controls, then
 * AfterInitDialog, which creates the preview and lets OnMessage react. After that, a new layout
 * brings its own paper, the paper list follows, and the preview is drawn from the controls, not
 * from the stored choice.
 */
#include "formview/wizards/layout_chooser.h"

#include "db/registers_document.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/windows/window_functions.h"

// The ids count up from the first: 39222, 39223, 39224. A name inserted in the middle would shift
// those after it away from the controls in the dialog's resource.
enum : int { kPrinterPaper = 39222, kOrganisePapers, kEditPaper };
enum : int { kInfoLine = 39245, kPlaceholder, kPreview };
enum : int { kNote = 39472, kLayoutCombo, kLayoutTree, kStyleCombo };

CWizardLayoutChooser::CWizardLayoutChooser(CWnd &host, CWizardBase &wizard, const CWizardRun &run)
    : m_choice(run.choice), m_host(host), m_wizard(wizard), m_register(run.reg), m_isForm(run.isForm) {
    // The empty key and the negative style are replaced before the page is read, because
    // TakePageOfLayout needs the key of a real layout.
    if (m_choice.text.IsEmpty())
        m_choice.text = wizard.GetDefaultLayoutKey();
    if (m_choice.number < 0)
        m_choice.number = wizard.m_defaultStyle;
    TakePageOfLayout(m_choice.text);
}

void CWizardLayoutChooser::TakePageOfLayout(const CString &key) {
    CForm form;
    m_wizard.LoadLayout(key, form);
    m_pageDecoration = form.m_pageDecoration;
    // Kept apart from m_pageDecoration, whose paper may be changed by the user's choice.
    // RefreshPreview compares against this one.
    m_layoutPaperName = m_pageDecoration.m_printerPaperName;
}

// --- Controls

void CWizardLayoutChooser::DoDataExchange(CDataExchange *exchange) {
    if (m_host.GetDlgItem(kLayoutCombo)) {
        DDX_Control(exchange, kLayoutCombo, m_layoutCombo);
        // The exchange runs again when the dialog is saved, so the list is filled only while it is
        // empty.
        if (m_layoutCombo.Items().GetCount() == 0)
            for (const auto &[key, kind] : m_wizard.GetLayoutKinds())
                m_layoutCombo.Items().AddItemWithData(key, -1, kind);
        DDX_ComboText(exchange, kLayoutCombo, m_choice.text, -1);
    }
    if (m_host.GetDlgItem(kLayoutTree))
        ExchangeLayoutTree(exchange);
    if (m_host.GetDlgItem(kStyleCombo)) {
        std::vector<int> styles;
        CStringArray names;
        m_register.Schema().ListWizardsOfClass(m_wizard, styles, names);
        DDX_Control(exchange, kStyleCombo, m_styleCombo);
        // Without registered styles the number chosen in the constructor stays.
        if (!styles.empty())
            DDX_ComboItemData(exchange, kStyleCombo, m_choice.number, styles, names);
    }
    CRegistersDocument &document = m_register.GetDocument();
    m_printerPaperChooser.Exchange(document.GetPrinterPaperConfigs(), exchange, kPrinterPaper, kEditPaper,
                                   m_pageDecoration.m_printerPaperName, &document, 0, 0);
}

void CWizardLayoutChooser::ExchangeLayoutTree(CDataExchange *exchange) {
    m_layoutTree.m_sharedPictures = TRUE;
    DDX_TreeControl(exchange, kLayoutTree, m_layoutTree);
    // Saving reads the selection and leaves the tree as it is; the other direction fills it and
    // selects the current layout.
    if (exchange->m_bSaveAndValidate)
        return DDX_TreeSelection(exchange, m_layoutTree, m_choice.text, "a layout", 0);
    m_layoutMenu.ShowInTree(m_layoutTree, m_wizard.GetLayoutTexts(), m_wizard.GetLayoutKinds(), m_choice.text);
}

void CWizardLayoutChooser::AfterInitDialog() {
    // With a single layout there is nothing to choose.
    for (int id : {kLayoutCombo, kLayoutTree})
        EnableDlgItemOf(&m_host, id, m_wizard.GetLayoutTexts().GetCount() > 1);
    if (m_styleCombo.m_hWnd)
        m_styleCombo.EnableWindow(m_styleCombo.Items().GetCount() > 1);
    if (CWnd *note = m_host.GetDlgItem(kNote); note && !m_isForm)
        note->SetWindowText(ExpandTerms("When you subsequently create a form from this template, you can then make "
                                        "further ~customisations~ using Design Mode (on the Form menu)."));
    if (CWnd *placeholder = m_host.GetDlgItem(kPlaceholder))
        CreatePreview(*placeholder);
    // Set last, so that the change messages sent while the controls were being filled have been
    // ignored.
    m_isReady = true;
}

void CWizardLayoutChooser::CreatePreview(CWnd &placeholder) {
    // The hidden placeholder only lends its rectangle to the preview. RefreshPreview comes at the
    // end because it does nothing until the preview has a window.
    placeholder.ShowWindow(SW_HIDE);
    m_preview.SetZoomIndex(kZoomAllPages);
    m_preview.SetMode(CDocFormWnd::kPreview);
    m_preview.SetRecord(&m_register, kNoRecord);
    m_preview.CreateIn(&m_host, kPreview, GetWindowRectInParent(&placeholder));
    m_preview.AttachInfoLine(&m_host, kInfoLine, FALSE, FALSE);
    RefreshPreview();
}

// --- What the user does

void CWizardLayoutChooser::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const auto isCommand = [&](int id, int code) {
        return message == WM_COMMAND && LOWORD(wParam) == id && HIWORD(wParam) == code;
    };
    const auto isTreeChange = [&] {
        // The pointer is followed only after the test for WM_NOTIFY, since lParam means something
        // else in other messages.
        const auto *notice = reinterpret_cast<const NMHDR *>(lParam);
        return message == WM_NOTIFY && notice->idFrom == kLayoutTree && notice->code == TVN_SELCHANGED;
    };
    if (message == WM_DESTROY)
        m_isReady = false;
    if (!m_isReady)
        return;
    if (isCommand(kLayoutCombo, CBN_SELCHANGE) || isTreeChange())
        OnLayoutChanged();
    else if (isCommand(kStyleCombo, CBN_SELCHANGE) && m_onStyleChosen)
        m_onStyleChosen(int(m_styleCombo.Items().GetSelectedData(0)));
    else if (isCommand(kPrinterPaper, CBN_SELCHANGE) || message == CConfigItemCombo::WM_ITEMSCHANGED)
        RefreshPreview();
    else if (isCommand(kOrganisePapers, BN_CLICKED))
        OrganisePrinterPapers();
}

// Reads the live control, because m_choice.text is not updated until the next exchange.
CString CWizardLayoutChooser::GetSelectedLayout() {
    if (m_layoutCombo.m_hWnd)
        return m_layoutCombo.Items().GetText(m_layoutCombo.Items().GetCurSel());
    return m_layoutTree.m_hWnd ? m_layoutTree.GetSelectedFirstLeafName() : m_choice.text;
}

void CWizardLayoutChooser::OnLayoutChanged() {
    // The page comes first: the paper list is refilled with the new layout's paper, and the
    // preview then reads the paper from that list.
    TakePageOfLayout(GetSelectedLayout());
    m_printerPaperChooser.Refill(m_pageDecoration.m_printerPaperName);
    RefreshPreview();
}

void CWizardLayoutChooser::OrganisePrinterPapers() {
    CRegistersDocument &document = m_register.GetDocument();
    CString selected;
    if (!document.GetPrinterPaperConfigs().Organise(&document, &selected, m_printerPaperChooser.GetSelectedName()))
        return;
    m_printerPaperChooser.Refill(selected);
    RefreshPreview();
}

void CWizardLayoutChooser::RefreshPreview() {
    if (!m_preview.m_hWnd)
        return;
    const CString key = GetSelectedLayout(), paper = m_printerPaperChooser.GetSelectedName();
    // If the paper is the layout's own, the stored text can be shown unchanged. Otherwise the
    // layout is loaded, given the selected paper and turned into text again. An unknown key takes
    // that second way too and shows a form with defaults.
    if (const CString *text = m_wizard.GetLayoutTexts().Find(key); text && paper == m_layoutPaperName)
        return m_preview.SetFormText(*text);
    CForm form;
    m_wizard.LoadLayout(key, form);
    form.m_pageDecoration.m_printerPaperName = paper;
    m_preview.SetFormText(form.GetText());
}
