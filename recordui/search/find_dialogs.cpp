/*
 * Adds to the dialogs for one and for several conditions the choice of starting at the top,
 * exchanged after the conditions themselves.
 */
#include "recordui/search/find_dialogs.h"

enum : int { kFindFromTop = 40024, kPowerFindFromTop = 39942 };

void CFindRecordDlg::DoDataExchange(CDataExchange *exchange) {
    CFieldFindDlg::DoDataExchange(exchange);
    if (IsWholeExchange())
        DDX_Check(exchange, kFindFromTop, m_startAtTop);
}

void CPowerFindDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    m_editor.DoDataExchange(exchange);
    DDX_Check(exchange, kPowerFindFromTop, m_startAtTop);
}
