/*
 * Writes formatted lines into the list box of a dialog while something else runs. Log formats and
 * hands the text to AddLogLine, which adds it, scrolls to it and paints at once, without waiting
 * for the message loop. The halt button only sets a flag: later lines are dropped, and the running
 * work has to ask IsInterrupted and stop by itself.
 */
#include "ui/controls/list_view/test_log_dlg.h"

#include "core/texts/texts.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT kDialog = 588, kList = 40114, kHaltTest = 40115;
constexpr int kMostLines = 8000, kTextMargins = 2;

} // namespace

const CMessageMap CTestLogDlg::messageMap{&CMyDialog::messageMap, {on::Command<&CTestLogDlg::OnHaltTest>(kHaltTest)}};

CTestLogDlg::CTestLogDlg(CWnd *parent) : CMyDialog(kDialog, parent) {}

void CTestLogDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kList, m_list);
}

BOOL CTestLogDlg::OnInitDialog() {
    m_interrupted = FALSE;
    m_widestLine = 0;
    return CMyDialog::OnInitDialog();
}

void CTestLogDlg::Log(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const CString text = FormatTextV(format, arguments);
    va_end(arguments);
    AddLogLine(text);
}

void CTestLogDlg::AddLogLine(const CString &text) {
    if (m_interrupted)
        return;
    // Tested before adding, so the list grows to 8001 lines; the next one empties it and becomes
    // its first.
    if (m_list.GetCount() > kMostLines) {
        m_list.ResetContent();
        m_widestLine = 0;
    }
    const int line = m_list.AddString(text);

    CDC dc;
    dc.SelectObject(m_list.GetFont());
    if (const int width = dc.GetTextExtent(text).cx + kTextMargins; width > m_widestLine)
        m_list.SetHorizontalExtent(m_widestLine = width);
    m_list.SetTopIndex(line); // as far as it goes
    m_list.UpdateWindow();
}

void CTestLogDlg::OnHaltTest() {
    // Has to come before the flag, since AddLogLine drops whatever follows it.
    Log("*** interrupted");
    m_interrupted = TRUE;
    // The focus leaves the button before it is disabled, or the keyboard would be stuck on a
    // disabled window.
    GotoDlgCtrl(GetDlgItem(IDCANCEL));
    EnableDlgItemOf(this, kHaltTest, FALSE);
}
