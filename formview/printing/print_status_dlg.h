#pragma once

#include "ui/framework/dialogs/my_dialog.h"

// Stands while something is printed, and lets the user cancel.
class CPrintStatusDlg : public CMyDialog {
public:
    BOOL Create(CWnd *parent, const CString &documentName, const CString &printer, bool hasProgress, bool countsLabels);

    void SetStatusLine(const CString &text);
    void SetProgress(const CString &text, int position, int upperBound);
    void SetCounts(int pages, int cells);

private:
    bool m_countsLabels = false;
};

// Where to begin on a sheet of labels that is partly used.
class CLabelStartDlg : public CMyDialog {
public:
    CLabelStartDlg(CWnd *parent, int rows, int columns);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    int m_row = 0, m_column = 0; // from 0

private:
    const int m_rows, m_columns;
};
