#pragma once

#include "forms/form/form.h"
#include "formview/printing/print_form_dlg_base.h"
#include "ui/controls/config_items/config_item_combo.h"

// Prints one form for a choice of records, on the printer that the form names.
class CPrintFormDlg : public CPrintFormDlgBase {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    enum ETemplate : UINT { kChoosesRecords = 459, kChoosesForm = 460, kCopiesAndDate = 637 };
    CPrintFormDlg(UINT templateId, CWnd *parent, const CFormToPrint &form);

    int DoModal() override; // after OK it prints, once its window has gone
    BOOL PrintWithoutAsking() { return SetUpPrinter() && Print(); }

    CPrinterName m_otherPrinter; // when it has a name: in place of the form's, with the form's margins and orientation

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    virtual BOOL Print(); // and remembers the form
    BOOL StartPrinting(CPrinterDevice &device);

private:
    BOOL LoadForm();
    BOOL SetUpPrinter(); // FALSE: the user has been told, and nothing can be printed
    void UpdatePrinterTexts();
    void OnFormChanged();
    void RememberPrintedForm();

    BOOL PrintCopy() override;
    BOOL PrintRecord(int recordNo);

    CForm m_workingForm;
    CConfigItemCombo m_formCombo;
};
