/*
 * Turns collected problem lines into a dialog that either just reports or asks a question with Yes
 * and No. ShowErrorWarningReport sorts and counts the lines, then runs the dialog. Asks decides
 * from the error count and the flags which of the two it is, and the template, the default button
 * and the meaning of Enter all follow from that one decision. Copying and printing share the text
 * that GetReportText lays out.
 */
#include "formview/reports/message_report_dlg.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/windows/window_functions.h"

enum : UINT { kCopyButton = 39424, kLineList, kNoButton, kPrintButton, kSummary, kYesButton };
enum : UINT { kOkSource = 485, kQuestionSource = 487 }; // the tall ones follow them

const CMessageMap CMessageReportDlg::messageMap{&CTextReportDlg::messageMap,
                                                {
                                                    on::Command<&CMessageReportDlg::OnCopy>(kCopyButton),
                                                    on::Command<&CMessageReportDlg::OnPrint>(kPrintButton),
                                                    on::Command<&CMessageReportDlg::OnYes>(kYesButton),
                                                    on::Command<&CMessageReportDlg::OnNo>(kNoButton),
                                                }};

BOOL ShowErrorWarningReport(CRegistersDocument *document, const CString &caption, const CStringArray &lines, UINT flags,
                            const CString &explanation, CWnd *parent) {
    CStringArray shown;
    int errorCount = 0;
    for (const CString &line : lines) {
        if (line.IsEmpty())
            continue;
        const bool isError = line[0] == 'E';
        errorCount += isError;
        // The first character is only a mark and is dropped from warnings too: "Wlow ink" becomes
        // "Warning:", a tab and "low ink". The tab separates the columns of the list.
        shown.Add((isError ? "Error:\t" : "Warning:\t") + line.Mid(1));
    }
    if (shown.IsEmpty())
        return FALSE;
    // The dialog keeps a reference to the lines, which holds because they live here until DoModal
    // has returned.
    CMessageReportDlg dialog(document, errorCount, shown.GetSize() - errorCount, shown, flags, explanation, parent);
    // The caption goes in as an argument, so a percent sign in it is not read as a format.
    dialog.SetTitle("%s", caption.GetString());
    return dialog.DoModal() == IDYES;
}

// kReportNeverAsks beats kReportAlwaysAsks. With neither, a single error is enough to turn the
// question into a mere report.
static bool Asks(int errorCount, UINT flags) {
    return !(flags & kReportNeverAsks) && (flags & kReportAlwaysAsks || errorCount == 0);
}

static UINT GetPlainSource(int errorCount, UINT flags) { return Asks(errorCount, flags) ? kQuestionSource : kOkSource; }

CMessageReportDlg::CMessageReportDlg(CRegistersDocument *document, int errorCount, int warningCount,
                                     const CStringArray &lines, UINT flags, const CString &explanation, CWnd *parent)
    : CTextReportDlg(document, GetPlainSource(errorCount, flags) + (flags & kTallReport ? 1 : 0), parent),
      m_errorCount(errorCount), m_warningCount(warningCount), m_lines(lines), m_flags(flags),
      m_explanation(explanation) {
    m_printButtonId = kPrintButton;
    // The tall templates, one number higher, share the help of the plain ones: a tall question
    // opens template 488 but has help number 487.
    m_helpContextId = GetPlainSource(errorCount, flags);
}

void CMessageReportDlg::DoDataExchange(CDataExchange *exchange) {
    CTextReportDlg::DoDataExchange(exchange);
    DDX_Control(exchange, kLineList, m_list);
}

BOOL CMessageReportDlg::OnInitDialog() {
    const BOOL result = CTextReportDlg::OnInitDialog();
    m_list.Items().Fill(m_lines);
    m_list.Items().SetColumnTabs();
    SetDlgItemText(kSummary, GetSummary());
    if (!Asks(m_errorCount, m_flags))
        return result;
    const UINT answer = m_flags & kYesIsDefault ? kYesButton : kNoButton;
    SetDefID(answer);
    GotoDlgCtrl(GetDlgItem(int(answer)));
    // FALSE tells the dialog manager to leave the focus on the button chosen above.
    return FALSE;
}

// A count of 0 gives no text at all, so two warnings without errors are summed up as "2 warnings."
static CString Counted(int count, const char *noun) {
    return count == 0 ? CString() : FormatIntText(count) + " " + noun + (count == 1 ? "" : "s");
}

CString CMessageReportDlg::GetSummary() const {
    CString summary = Counted(m_errorCount, "error");
    AppendWithComma(summary, Counted(m_warningCount, "warning"));
    if (!summary.IsEmpty())
        summary += '.';
    AppendWithSeparator(summary, m_explanation, "\n\n");
    return summary;
}

CString CMessageReportDlg::GetReportText() const {
    // Replaces the first tab by blanks, so the texts line up in a font of fixed width: "Error:"
    // has 6 characters and gets 5 blanks, "Warning:" has 8 and gets 3. A line without a tab before
    // column 11 stays as it is.
    constexpr int kTextColumn = 11;
    CStringArray lines;
    for (const CString &line : m_lines) {
        const int tab = line.Find('\t');
        const bool hasPrefix = tab >= 0 && tab < kTextColumn;
        lines.Add(hasPrefix ? line.Left(tab) + CString(' ', kTextColumn - tab) + line.Mid(tab + 1) : line);
    }
    return JoinStringArray(lines, "\r\n");
}

void CMessageReportDlg::OnCopy() { CopyTextToClipboard(GetReportText()); }

void CMessageReportDlg::OnOK() {
    // kEnterAnswersYes holds with errors too, kYesIsDefault here only without them. A dialog that
    // doesn't ask ends with No whatever the flags, so the caller gets FALSE.
    const bool meansYes = m_flags & kEnterAnswersYes || (m_errorCount == 0 && m_flags & kYesIsDefault);
    EndDialog(Asks(m_errorCount, m_flags) && meansYes ? IDYES : IDNO);
}
