#pragma once

#include "fields/entry/date_entry.h"
#include "formview/printing/print_job.h"
#include "formview/scope/output_dlg.h"

// A form, and the place in a list from which the user chooses records for it.
struct CFormToPrint {
    CRegister &reg;
    CString name;
    CString text = {}; // empty: that of the name
    CRegisterIndex *index = nullptr;
    int recordNo = kNoRecord;
};

// What dialogs that print a form share: its name, copies and the printing date, each where the source has the control.
// That date is what "<$PrintDate>" prints for as long as the object lives.
class CPrintFormDlgBase : public COutputDlg, public CPrintJob {
public:
    CPrintFormDlgBase(UINT templateId, CWnd *parent, const CFormToPrint &form);
    ~CPrintFormDlgBase() override;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    CRegister &m_register;
    CString m_formName, m_formText;
    int m_copies = 1;
    CDate m_printingDate;
    CPrinterPaperConfig m_printerPaper;
    CSharedPrinter m_printerDevice;

private:
    CDateButton m_dateButton;
};
