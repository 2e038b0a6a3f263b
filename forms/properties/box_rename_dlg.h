#pragma once

#include "ui/controls/edits/input_text_dlg.h"

// Asks for a name that no other box of the form has, whatever its case.
class CBoxRenameDlg : public CInputTextDlg {
public:
    CBoxRenameDlg(CWnd *parent, const CString &name, const CStringArray &namesInUse);
    void DoDataExchange(CDataExchange *exchange) override;

private:
    const CString m_oldName;
    const CStringArray m_namesInUse;
};
