/*
 * Runs the bindings of a page in the order in which they were bound and passes cancelling and
 * finishing on to the sheet.
 */
#include "recordui/window/record_page.h"

#include "recordui/window/record_sheet.h"

CRecord &CRecordPage::GetRecord() const { return m_window.GetRecord(); }

CFieldBinding *CRecordPage::FindBinding(int fieldId) const {
    const auto found =
        std::ranges::find(m_bindings, fieldId, [](const auto &binding) { return binding->GetFieldId(); });
    return found == m_bindings.end() ? nullptr : found->get();
}

BOOL CRecordPage::OnInitDialog() {
    for (const auto &binding : m_bindings)
        binding->Declare(m_hints);
    const BOOL result = TRecordLinkOwner::OnInitDialog();
    // Only now, because the first exchange attaches controls that some bindings use in Label, such
    // as the edit box of CMultiLineTextBinding.
    for (const auto &binding : m_bindings)
        binding->Label();
    return result;
}

void CRecordPage::DoDataExchange(CDataExchange *exchange) {
    TRecordLinkOwner::DoDataExchange(exchange);
    for (const auto &binding : m_bindings)
        binding->Exchange(exchange);
}

BOOL CRecordPage::OnQueryCancel() { return m_window.ConfirmCancel(); }

// The sheet checks the required fields only after the base class has agreed to finish.
BOOL CRecordPage::OnWizardFinish() { return TRecordLinkOwner::OnWizardFinish() && m_window.CheckRequiredFields(); }
