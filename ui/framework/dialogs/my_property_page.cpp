/*
 * Connects a page with its sheet and with a linked page in another sheet. Coming to the front
 * brings the linked page up as well, and leaving first asks the other sheet's active page. In a
 * wizard, the page has its sheet set the buttons and choose where Back and Next lead.
 */
#include "core/texts/texts.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "ui/framework/dialogs/my_property_sheet.h"

#include <cstdarg>

const CRuntimeClass CMyPropertyPage::kClass{"CMyPropertyPage", &CPropertyPage::kClass};
const CMessageMap CMyPropertyPage::messageMap{&TDialogBase<CPropertyPage>::messageMap,
                                              {
                                                  on::Close<&CMyPropertyPage::OnClose>(),
                                              }};

CMyPropertySheet *CMyPropertyPage::GetSheet() const { return DynamicDownCast<CMyPropertySheet>(m_sheet); }

void CMyPropertyPage::SetPageTitle(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    SetTitle(FormatTextV(format, arguments));
    va_end(arguments);
}

// Posted, not sent, so that this handler has returned before the sheet begins to close.
void CMyPropertyPage::OnClose() { m_sheet->PostMessage(WM_CLOSE); }

// --- Coming and going

static bool IsOpen(const CMyPropertyPage *page) { return page && page->GetSheet() && page->GetSheet()->m_hWnd; }

// Two pages may be linked to each other. While A activates B, A's flag is set; B finds it in its
// own linked page and does not activate A again. OnKillActive uses its own flag in the same way.
BOOL CMyPropertyPage::OnSetActive() {
    if (IsOpen(m_linkedPage) && !m_linkedPage->m_activatingLinkedPage) {
        const CWindowValueScope activating(*this, m_activatingLinkedPage, true);
        m_linkedPage->GetSheet()->SetActivePage(m_linkedPage);
    }
    const BOOL result = TDialogBase::OnSetActive();
    if (CMyPropertySheet *sheet = GetSheet(); sheet && sheet->IsWizard())
        sheet->SetWizardButtonsFor(*this);
    return result;
}

// The page shown beside it may refuse to go as well.
BOOL CMyPropertyPage::OnKillActive() {
    if (IsOpen(m_linkedPage) && !m_linkedPage->m_leavingLinkedPage) {
        const CWindowValueScope leaving(*this, m_leavingLinkedPage, true);
        if (!m_linkedPage->GetSheet()->GetActivePage()->OnKillActive())
            return FALSE;
    }
    return TDialogBase::OnKillActive();
}

LRESULT CMyPropertyPage::OnWizardBack() {
    return GetSheet() ? GetSheet()->WizardBackFrom(this) : TDialogBase::OnWizardBack();
}

LRESULT CMyPropertyPage::OnWizardNext() {
    return GetSheet() ? GetSheet()->WizardNextFrom(this) : TDialogBase::OnWizardNext();
}

// Data that fails the exchange ends the call with FALSE before the base class is asked.
BOOL CMyPropertyPage::OnWizardFinish() { return UpdateData(TRUE) && TDialogBase::OnWizardFinish(); }
