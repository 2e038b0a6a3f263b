/*
 * Lets the user say whether a dialog works on the current record, the listed ones or all of them.
 * The register and the index come from m_scope; without an index the caption stays as it is and no
 * choice is offered. Data exchange moves the choice between the list and m_scope.m_kind.
 */
#include "formview/scope/output_dlg.h"

#include "core/texts/texts.h"
#include "db/register.h"
#include "ui/controls/choices/choice_exchange.h"

CRegistersDocument *COutputDlg::GetDocument() const { return GetRegister() ? &GetRegister()->GetDocument() : nullptr; }

BOOL COutputDlg::OnInitDialog() {
    if (const CRegister *reg = GetRegister())
        SetWindowText(ReplaceAll(GetWindowText(), "%s", CapitaliseName(reg->Schema().m_plural)));
    return CMyDialog::OnInitDialog();
}

// Needs a register and an index; DoDataExchange checks for the index first.
CStringArray COutputDlg::DescribeScopes() const {
    CRegister &reg = *GetRegister();
    const char *const plural = reg.Schema().m_plural;
    CString current, listed, all;
    current.Format("The currently selected %s, only", reg.Schema().m_singular.GetString());
    // A record that is not in use adds no title.
    if (reg.IsUsed(m_scope.m_currentRecord))
        current += " (" + reg.GetRecordTitle(m_scope.m_currentRecord) + ")";
    listed.Format("All %s currently listed (in the index '%s' - %d)", plural,
                  ExpandTerms(GetIndex()->m_displayName).GetString(), GetIndex()->m_entries.GetSize());
    all.Format("All %s in the current database (%d)", plural, reg.GetRecordCount());
    return {current, listed, all};
}

void COutputDlg::DoDataExchange(CDataExchange *exchange) {
    // In the order of the texts from DescribeScopes, for the two are matched by position.
    static constexpr int kOffered[] = {CRecordScope::kCurrent, CRecordScope::kListed, CRecordScope::kAll};
    CMyDialog::DoDataExchange(exchange);
    if (GetIndex() && GetDlgItem(kScopeCombo))
        DDX_ComboItemData(exchange, kScopeCombo, m_scope.m_kind, kOffered, DescribeScopes());
}
