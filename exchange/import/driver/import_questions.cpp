/*
 * Asks the two questions of an import: which range of records to add, and how to merge a record
 * with an existing one.
 */
#include "exchange/import/driver/import_questions.h"

#include "core/program/messages.h"
#include "exchange/import/matching/import_pass.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/windows/window_functions.h"

enum : int { kEndEdit = 39731, kStartEdit };
enum : int { kQuestion = 39758, kSameForAll, kFirstMode = 39790, kExamineMode = 39794 };

void CImportRangeDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Text(exchange, kStartEdit, m_start);
    DDV_MinMaxInt(exchange, m_start, 1, kRecordLimit);
    DDX_Text(exchange, kEndEdit, m_end);
    DDV_MinMaxInt(exchange, m_end, 0, kRecordLimit);
    // An end of 0 passes, as it stands for the end of the source. From 5 to 5 is one record, from
    // 5 to 3 is refused.
    if (exchange->m_bSaveAndValidate && m_end > 0 && m_end < m_start) {
        WarningBox(nullptr, 0, "Ending record number may not be less than the starting record number.");
        exchange->Fail();
    }
}

BOOL CImportMergeDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    SetDlgItemText(kQuestion, m_question);
    UpdateControlStates();
    // This needs the ids of the radio buttons to follow the order of the modes, beginning with
    // kMergeImportedFirst. Returning FALSE then keeps the focus there.
    GetDlgItem(kFirstMode + m_mode - kMergeImportedFirst)->SetFocus();
    return FALSE;
}

void CImportMergeDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_RadioOffset(kMergeImportedFirst, kExamine, exchange, kFirstMode, m_mode);
    DDX_Check(exchange, kSameForAll, m_sameForAll);
}

// Examining can't be chosen for all records at once.
void CImportMergeDlg::UpdateControlStates() { EnableDlgItemOf(this, kSameForAll, !IsDlgButtonChecked(kExamineMode)); }
