#include "recordui/conditions/field_match_dlg.h"

#include "db/register.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_exchange.h"

const CMessageMap CFieldMatchDlg::messageMap{
    &CMyDialog::messageMap, {on::CommandRange<&CFieldMatchDlg::OnKindClicked>(kMatchAnyValue, kMatchSpecificValue)}};

BOOL EditCondition(CFieldMatchData &condition, CRegister &reg, CWnd *parent) {
    const std::unique_ptr<CFieldMatchPage> page = MakePage(reg, condition);
    if (!page || CFieldMatchDlg(*page, parent).DoModal() != IDOK)
        return FALSE;
    page->GetData(condition);
    return TRUE;
}

int CFieldMatchDlg::DoModal() {
    m_page.PreInitDialog(*this);
    return CMyDialog::DoModal();
}

BOOL CFieldMatchDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    FillInNames(GetDlgItem(kMatchCaption), {m_page.GetRegister().GetFieldLabel(m_page.GetCondition().m_fieldId)});
    m_page.InitDialog(*this);
    if (!IsDlgButtonChecked(kMatchSpecificValue))
        return result;
    GotoDlgCtrl(m_page.GetValueControl(*this, GetDlgItem(kMatchGroupBox))); // the value is what he has come to give
    return FALSE;
}

void CFieldMatchDlg::DoDataExchange(CDataExchange *exchange) {
    int &kind = m_page.GetCondition().m_kind;
    if (IsWholeExchange()) {
        CMyDialog::DoDataExchange(exchange);
        DDX_Radio(exchange, kMatchSpecificValue, kind);
    }
    m_page.DoDataExchange(exchange, {.find = IsValidating(exchange) && kind == CFieldMatchData::SpecificValue});
}

// The page's own controls stand between the group box and OK.
void CFieldMatchDlg::OnKindClicked() {
    const bool isSpecific = IsDlgButtonChecked(kMatchSpecificValue);
    for (CWnd *control = GetDlgItem(kMatchGroupBox)->GetNextWindow(); control->GetDlgCtrlID() != IDOK;
         control = control->GetNextWindow())
        control->EnableWindow(isSpecific);
    m_page.EnableControls(*this, {.find = isSpecific});
}
