/*
 * Exchanges a time of day with an edit box, as text in both directions, and offers a dialog with
 * one such box and a prompt that can be replaced.
 */
#include "fields/entry/time_entry.h"

#include "core/program/messages.h"
#include "platform/window/dialogs/data_exchange.h"

void DDX_TimeOfDay(CDataExchange *exchange, int editId, CTimeOfDay &time, UINT checks) {
    CString text = time.Format(), error;
    DDX_Text(exchange, editId, text);
    if (!exchange->m_bSaveAndValidate)
        return;

    // A text that parses but leaves no time set is an error only with kTimeRequired. When parsing
    // fails, error keeps what Parse put there.
    if (time.Parse(text, &error))
        error = !time.IsSet() && (checks & kTimeRequired) ? "A time is required here" : "";
    if (!error.IsEmpty() && !(checks & kTimeUnchecked)) {
        WarningBox(nullptr, 0, "%s", error.GetString());
        exchange->Fail();
    }
    if (!time.IsSet())
        exchange->m_pDlgWnd->SetDlgItemText(editId, "");
}

static constexpr UINT kDialog = 647, kEdit = 40223, kPrompt = 40224;

CTimeDlg::CTimeDlg(CWnd *parent) : CMyDialog(kDialog, parent) {}

BOOL CTimeDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    if (!m_prompt.IsEmpty())
        SetDlgItemText(kPrompt, m_prompt);
    return result;
}

void CTimeDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_TimeOfDay(exchange, kEdit, m_time);
}
