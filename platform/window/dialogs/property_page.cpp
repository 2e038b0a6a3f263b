/*
 * Keeps a page's title and exchanges its data as the sheet turns to it and away from it. The sheet
 * calls OnSetActive when showing the page, OnKillActive before leaving it and OnApply at the end.
 */
#include "platform/window/dialogs/property_sheet.h"

const CRuntimeClass CPropertyPage::kClass{"CPropertyPage", &CDialog::kClass};

CPropertyPage::CPropertyPage(UINT templateId, UINT titleId) : CDialog(templateId) {
    // Without a loaded string the flag stays off, and GetTitle takes the caption of the template.
    if (titleId && m_title.LoadString(titleId))
        m_pageFlags |= PSP_USETITLE;
}

CPropertyPage::~CPropertyPage() {
    if (m_sheet)
        m_sheet->RemovePage(*this);
}

CString CPropertyPage::GetTitle() const {
    if (m_pageFlags & PSP_USETITLE)
        return m_title;
    const CDialogSource *source = FindDialogSource(m_templateId);
    CString title = source ? source->caption : CString();
    g_stringHost.expandTerms(title);
    return title;
}

void CPropertyPage::SetTitle(const CString &title) {
    m_title = title;
    m_pageFlags |= PSP_USETITLE;
    if (!m_sheet || !m_sheet->m_hWnd)
        return;
    if (m_sheet->IsWizard())
        m_sheet->SetTitle(title);
    else
        m_sheet->GetTabControl()->SetItem(m_sheet->GetPageIndex(this), TCITEM{TCIF_TEXT, title});
}

BOOL CPropertyPage::OnSetActive() {
    if (!std::exchange(m_isNew, false))
        UpdateData(FALSE);
    return TRUE;
}

BOOL CPropertyPage::OnKillActive() { return UpdateData(TRUE); }

BOOL CPropertyPage::OnApply() {
    // Does nothing in this class; a page that has work to do on OK overrides it and is reached
    // here.
    OnOK();
    return TRUE;
}
