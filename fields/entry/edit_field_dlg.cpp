/*
 * Two small dialogs edit a text and a choice between states. Each exchanges one public member,
 * which the caller fills before running the dialog and reads afterwards.
 */
#include "fields/entry/edit_field_dlg.h"

#include "ui/framework/dialogs/dialog_exchange.h"

#include <climits>

static constexpr UINT kBooleanDialog = 412, kMultilineDialog = 634, kLineDialog = 635;
static constexpr UINT kFirstRadio = 39071, kEdit = 40174;

CEditFieldDlg::CEditFieldDlg(CWnd *parent, BOOL isMultiline)
    : CMyDialog(isMultiline ? kMultilineDialog : kLineDialog, parent) {}

void CEditFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_TextLength(exchange, kEdit, m_text, 0, SHRT_MAX);
}

void SetRadioTexts(CWnd *first, const CStringArray &texts, const char *prefix) {
    CWnd *radio = first;
    for (const CString &text : texts) {
        // Stops at the first window that is no radio button, so surplus texts cannot overwrite
        // other controls.
        if (!radio || !(radio->SendMessage(WM_GETDLGCODE) & DLGC_RADIOBUTTON))
            return;
        radio->SetWindowText(prefix + text);
        radio = radio->GetNextWindow();
    }
}

CEditBooleanFieldDlg::CEditBooleanFieldDlg(CWnd *parent, const CStringArray &choiceTexts)
    : CMyDialog(kBooleanDialog, parent), m_choiceTexts(choiceTexts) {}

BOOL CEditBooleanFieldDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    SetRadioTexts(GetDlgItem(kFirstRadio), m_choiceTexts);
    return result;
}

void CEditBooleanFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    // The state is the index of the checked button, so 0 is FALSE, 1 is TRUE and 2 is kNotSet, in
    // the order of the choice texts.
    DDX_Radio(exchange, kFirstRadio, m_state);
}
