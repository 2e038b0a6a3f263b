#pragma once

#include "ui/framework/dialogs/my_dialog.h"

// Which records of a source are added, counted from 1; an end of 0 is that of the source.
class CImportRangeDlg : public CMyDialog {
public:
    explicit CImportRangeDlg(CWnd *parent) : CMyDialog(529, parent) {}

    int m_start = 1, m_end = 0;

    void DoDataExchange(CDataExchange *exchange) override;
};

// What is to become of a record that the database has already.
class CImportMergeDlg : public CMyDialog {
public:
    CImportMergeDlg(CWnd *parent, const CString &question, int mode, BOOL sameForAll)
        : CMyDialog(538, parent), m_mode(mode), m_sameForAll(sameForAll), m_question(question) {}

    int m_mode; // an UpdateMode
    BOOL m_sameForAll;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;

private:
    const CString m_question;
};
