/*
 * Runs a modal dialog around a pick list. The proposed record goes in through m_recordNo, which is
 * overwritten with the selected one when the dialog is saved.
 */
#include "recordui/pick/record_picker_dlg.h"

#include "core/texts/texts.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/windows/window_functions.h"

#include <cstdarg>

static constexpr UINT kPrompt = 40035, kList = 40065;

const CMessageMap CRecordPickerDlg::messageMap{&CMyDialog::messageMap,
                                               {
                                                   on::Notify<&CRecordPickerDlg::OnRowActivated>(LWN_ACTIVATE, kList),
                                               }};

void CRecordPickerDlg::SetPrompt(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    m_prompt = FormatTextV(format, arguments);
    va_end(arguments);
}

int CRecordPickerDlg::DoModal() {
    // With nothing to choose, no window is created at all.
    if (!m_list.SetSource(*m_index, m_recordNo, m_excluded))
        return IDCANCEL;
    // The list's window class must be registered before the dialog template creates the control.
    m_list.RegisterInstance(kList);
    return CMyDialog::DoModal();
}

BOOL CRecordPickerDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    // The prompt may shrink the list, so this comes before ShowRecords, which scrolls the caret
    // into view.
    if (!m_prompt.IsEmpty())
        ShowPrompt();
    m_list.ShowRecords();
    return result;
}

// A long one takes its room from the list.
void CRecordPickerDlg::ShowPrompt() {
    CWnd *prompt = GetDlgItem(kPrompt);
    prompt->SetWindowText(m_prompt);
    CRect room = GetWindowRectInParent(prompt), needed = room, list = GetWindowRectInParent(&m_list);
    CDC dc;
    dc.SelectObject(prompt->GetFont());
    // DT_CALCRECT only measures, wrapping at the prompt's present width. If the text needs 48
    // pixels and has 32, the prompt grows by 16 and the list's top moves down by 16, while its
    // bottom stays.
    const int missing = dc.DrawText(m_prompt, &needed, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX) - room.Height();
    if (missing <= 0)
        return;
    room.bottom += missing;
    list.top += missing;
    prompt->MoveWindow(room);
    m_list.MoveWindow(list);
}

void CRecordPickerDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    if (!exchange->m_bSaveAndValidate)
        return;
    exchange->PrepareCtrl(kList);
    // Nobody is selected after letters typed in vain, so OK is refused with a beep.
    if (m_list.GetSelectedRecord() == kNoRecord) {
        Beep();
        exchange->Fail();
    }
    m_recordNo = m_list.GetSelectedRecord();
}
