/*
 * Edits a copy of an output field, which Edit hands back only after OK. An empty custom label
 * stands for the default one, so the state of the radio button is derived from it and not stored.
 */
#include "exchange/text/export/output_field_dlg.h"

#include "core/texts/texts.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"
#include "ui/framework/windows/window_functions.h"

enum : int { kDefaultLabel = 40449, kLabelEdit, kTextEdit };

BOOL CAdornedOutputFieldDlg::Edit(CAdornedOutputField &field, CRegister &reg, CWnd *parent) {
    CAdornedOutputFieldDlg dialog(field, reg, parent);
    if (dialog.DoModal() != IDOK)
        return FALSE;
    field = dialog.m_field;
    return TRUE;
}

BOOL CAdornedOutputFieldDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    // Doubling "&" makes the control show it instead of underlining the next letter: "A & B"
    // becomes "A && B".
    SetDlgItemText(kDefaultLabel,
                   ReplaceAll(GetDlgItemText(kDefaultLabel), "%s", ReplaceChar(m_defaultLabel, '&', "&&")));
    EnableDlgItemOf(this, kTextEdit, m_field.IsCustom());
    GetDlgItem(kTextEdit)->GetPreviousWindow()->EnableWindow(m_field.IsCustom());
    UpdateControlStates();
    return result;
}

void CAdornedOutputFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    BOOL usesDefault = m_field.m_customLabel.IsEmpty();
    DDX_RadioBool(exchange, kDefaultLabel, usesDefault);
    DDX_TextLength(exchange, kLabelEdit, m_field.m_customLabel, usesDefault ? 0 : 1, kMostTextLength);
    // Text may be left in the disabled edit; if it were not cleared, it would count as a custom
    // label.
    if (usesDefault)
        m_field.m_customLabel.Empty();
    if (m_field.IsCustom())
        DDX_TextLength(exchange, kTextEdit, m_field.m_customText, 1, kMostTextLength);
}

void CAdornedOutputFieldDlg::UpdateControlStates() {
    EnableDlgItemOf(this, kLabelEdit, !IsDlgButtonChecked(kDefaultLabel));
}
