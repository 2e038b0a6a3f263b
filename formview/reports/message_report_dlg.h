#pragma once

#include "formview/reports/text_report_dlg.h"
#include "ui/controls/choices/my_list_box.h"

enum EReportFlags : UINT {
    kEnterAnswersYes = 0x01,
    kYesIsDefault = 0x02,
    kReportNeverAsks = 0x04,
    kReportAlwaysAsks = 0x08, // otherwise it asks when there are only warnings
    kTallReport = 0x10,
};

// The problems that a long work has collected. A line that begins with "E" is an error, any other a warning; the
// explanation holds the question, if there is one. TRUE for Yes; without problems nothing is shown.
BOOL ShowErrorWarningReport(CRegistersDocument *document, const CString &caption, const CStringArray &lines, UINT flags,
                            const CString &explanation = {}, CWnd *parent = nullptr);

class CMessageReportDlg : public CTextReportDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // The lines begin with "Error:\t" or "Warning:\t", and outlive the dialog.
    CMessageReportDlg(CRegistersDocument *document, int errorCount, int warningCount, const CStringArray &lines,
                      UINT flags, const CString &explanation, CWnd *parent);

    CString GetReportText() const;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void OnOK() override;

private:
    CString GetHeaderText1() override { return GetWindowText(); }
    CString GetPrintText() override { return GetReportText(); }
    CString GetSummary() const;
    void OnPrint() { Print(); }
    void OnCopy();
    void OnYes() { EndDialog(IDYES); }
    void OnNo() { EndDialog(IDNO); }

    const int m_errorCount, m_warningCount;
    const CStringArray &m_lines;
    const UINT m_flags;
    const CString m_explanation;
    CMyListBox m_list;
};
