#include "recordui/conditions/reference_match_page.h"

#include "db/register.h"
#include "fields/entry/field_choice.h"
#include "platform/data/base/scopes.h"
#include "ui/controls/lists/list_items.h"

constexpr int kLinkedFieldCombo = 40032;

// Whether the link has any value at all is told by the outer condition.
static void SetNested(CReferenceFieldMatchData &condition, const CFieldMatchData &nested) {
    std::unique_ptr<CFieldMatchData> copy(nested.Clone());
    copy->m_kind = CFieldMatchData::SpecificValue;
    condition.SetNested(std::move(copy));
}

static void Copy(CReferenceFieldMatchData &to, const CReferenceFieldMatchData &from) {
    to.m_fieldId = from.m_fieldId;
    to.m_kind = from.m_kind;
    SetNested(to, *from.GetNested());
}

void CReferenceFieldMatchPage::SetData(const CFieldMatchData &condition) {
    Copy(m_condition, checked_cast<const CReferenceFieldMatchData &>(condition));
}

void CReferenceFieldMatchPage::GetData(CFieldMatchData &out) const {
    Copy(checked_cast<CReferenceFieldMatchData &>(out), m_condition);
}

CRegister &CReferenceFieldMatchPage::GetLinkedRegister() const {
    return *m_register.LinkedRegister(m_condition.m_fieldId);
}

CWnd *CReferenceFieldMatchPage::GetValueControl(const CMyDialog &dialog, CWnd *) const {
    CWnd *list = dialog.GetDlgItem(kLinkedFieldCombo);
    const auto *inner = checked_cast<CFieldMatchPage *>(m_inner.Get());
    return inner ? inner->GetValueControl(dialog, list) : list;
}

void CReferenceFieldMatchPage::DoDataExchange(CDataExchange *exchange, CSides validate) {
    const CRegister &linked = GetLinkedRegister();
    if (int fieldId = m_condition.GetNested()->m_fieldId; !m_isSwitching) // the condition follows the list by itself
        DDX_FieldChoice(exchange, kLinkedFieldCombo, fieldId, linked.Schema().m_linkedSortFields, linked);
    auto *inner = checked_cast<CFieldMatchPage *>(m_inner.Get());
    if (!inner)
        return;
    inner->DoDataExchange(exchange, validate);
    if (exchange->m_bSaveAndValidate && !m_isSwitching)
        SetNested(m_condition, inner->GetCondition());
}

void CReferenceFieldMatchPage::InitDialog(CMyDialog &dialog) {
    FillInNames(dialog.GetDlgItem(kLinkedFieldCombo)->GetPreviousWindow(),
                {m_register.GetFieldLabel(m_condition.m_fieldId)});
    ShowInnerPage(dialog);
}

void CReferenceFieldMatchPage::ShowInnerPage(CMyDialog &dialog) {
    const CFieldMatchData &nested = *m_condition.GetNested();
    std::unique_ptr<CFieldMatchPage> &page = m_pages[nested.GetClass()];
    if (!page)
        page = MakePage(GetLinkedRegister(), nested);
    if (!page)
        return m_inner.Leave(dialog);
    page->GetCondition().m_fieldId = nested.m_fieldId;

    const CValueScope switching(m_isSwitching, true);
    if (!m_inner.Show(dialog, *page, GetPlaceBelowCombo(*dialog.GetDlgItem(kLinkedFieldCombo)), kLinkedFieldCombo))
        page->InitDialog(dialog); // its texts are those of the field before
}

BOOL CReferenceFieldMatchPage::OnDialogMessage(CMyDialog &dialog, UINT message, WPARAM wParam, LPARAM, LRESULT *) {
    if (message != WM_COMMAND || wParam != MAKELONG(kLinkedFieldCombo, CBN_SELCHANGE))
        return FALSE;
    if (const int fieldId = int(CListComboAdapter(*dialog.GetDlgItem(kLinkedFieldCombo)).GetSelectedData(0))) {
        SetNested(m_condition, *MakeCondition(GetLinkedRegister(), fieldId));
        ShowInnerPage(dialog);
    }
    return TRUE;
}
