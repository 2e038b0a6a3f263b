/*
 * Lets the user pick one record from an index shown as a list. Data exchange carries the caret
 * between the list and m_position, and GetChosenRecord turns that position into a record number.
 * The list's window class is registered before the dialog is created, and its index is set before
 * the base class initialises the dialog.
 */
#include "recordui/database/contact_picker_dlg.h"

#include "db/index/register_index.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"

#include <algorithm>

constexpr UINT kContactList = 40041;

const CMessageMap CContactPickerDlg::messageMap{
    &CMyDialog::messageMap, {on::Notify<&CContactPickerDlg::OnActivated>(LWN_ACTIVATE, kContactList)}};

int CContactPickerDlg::DoModal() {
    // Checked before the dialog is created, so no empty list is ever shown.
    if (m_source.m_entries.GetSize() == 0)
        return IDABORT;
    m_list.RegisterInstance(kContactList);
    return CMyDialog::DoModal();
}

BOOL CContactPickerDlg::OnInitDialog() {
    m_list.SetIndex(&m_source, m_settingsKey);
    m_list.ShowCurrent(FALSE);
    return CMyDialog::OnInitDialog();
}

void CContactPickerDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    if (exchange->m_bSaveAndValidate) {
        m_position = m_list.GetCaretIndex();
        return;
    }
    // A position of -1 becomes 0, the first row.
    m_list.SetCaretIndex(std::max(m_position, 0));
    m_list.EnsureCaretVisible(TRUE);
}

// Looks the position up in the index as it is now, so the index must not change between the
// closing of the dialog and this call.
int CContactPickerDlg::GetChosenRecord() const { return m_position < 0 ? kNoRecord : m_source.m_entries[m_position]; }

// Posted, not sent, so the list finishes its notification before the dialog closes.
void CContactPickerDlg::OnActivated(NMHDR *, LRESULT *) { PostMessage(WM_COMMAND, IDOK); }
