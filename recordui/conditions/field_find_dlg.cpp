#include "recordui/conditions/field_find_dlg.h"

#include "db/register.h"
#include "fields/entry/field_choice.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/lists/list_items.h"

enum : int { kFieldCombo = 39455, kPageBox = 40023 };

const CMessageMap CFieldFindDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Control<&CFieldFindDlg::OnFieldChosen>(CBN_SELCHANGE, kFieldCombo),
        on::CommandRange<&CFieldFindDlg::ApplyKind>(kMatchAnyValue, kMatchSpecificValue),
    }};

BOOL CFieldFindDlg::OnInitDialog() {
    const CFieldIdArray &fields = m_register.Schema().m_visibleMatchFields;
    if (!m_condition || !fields.Contains(m_condition->m_fieldId) || !MakePage(m_register, *m_condition))
        m_condition = MakeCondition(m_register, fields[0]);
    const BOOL result = CMyDialog::OnInitDialog();
    ShowPage();
    if (!IsDlgButtonChecked(kMatchSpecificValue))
        return result;
    const auto *page = checked_cast<CFieldMatchPage *>(m_page.Get());
    GotoDlgCtrl(page->GetValueControl(*this, GetDlgItem(kMatchNoValue))); // the value is what he has come to give
    return FALSE;
}

void CFieldFindDlg::DoDataExchange(CDataExchange *exchange) {
    int fieldId = m_condition->m_fieldId, kind = m_condition->m_kind;
    if (IsWholeExchange()) {
        CMyDialog::DoDataExchange(exchange);
        DDX_FieldChoice(exchange, kFieldCombo, fieldId, m_register.Schema().m_visibleMatchFields, m_register);
        DDX_Radio(exchange, kMatchSpecificValue, kind);
    }
    auto *page = checked_cast<CFieldMatchPage *>(m_page.Get());
    if (!page)
        return;
    page->DoDataExchange(exchange, {.find = IsValidating(exchange) && kind == CFieldMatchData::SpecificValue});
    if (IsValidating(exchange)) {
        m_condition.reset(page->GetCondition().Clone());
        m_condition->m_kind = kind;
    }
}

void CFieldFindDlg::OnFieldChosen() {
    if (const int fieldId = int(CListComboAdapter(*GetDlgItem(kFieldCombo)).GetSelectedData(0))) {
        m_condition = MakeCondition(m_register, fieldId);
        ShowPage();
    }
}

void CFieldFindDlg::ShowPage() {
    std::unique_ptr<CFieldMatchPage> &page = m_pages[m_condition->m_fieldId];
    if (!page)
        page = MakePage(m_register, *m_condition);
    m_page.Show(*this, *page, GetPlaceInGroupBox(*GetDlgItem(kPageBox)), kMatchNoValue);
    ApplyKind();
}

void CFieldFindDlg::ApplyKind() { m_page.EnableAll(*this, IsDlgButtonChecked(kMatchSpecificValue)); }
