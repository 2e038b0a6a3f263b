#include "recordui/pick/record_picker_dlg.h"

#include "core/texts.h"
#include "platform/data/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"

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
    if (!m_list.SetSource(*m_index, m_recordNo, m_excluded))
        return IDCANCEL;
    m_list.RegisterInstance(kList);
    return CMyDialog::DoModal();
}

BOOL CRecordPickerDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    m_list.ShowRecords();
    if (!m_prompt.IsEmpty())
        SetDlgItemText(kPrompt, m_prompt);
    return result;
}

void CRecordPickerDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    if (exchange->m_bSaveAndValidate)
        m_recordNo = m_list.GetSelectedRecord();
}
