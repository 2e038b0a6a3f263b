#pragma once

#include "db/printing/printer_paper_config_list.h"
#include "formview/printing/print_job.h"
#include "ui/controls/config_items/config_item_combo.h"
#include "ui/framework/dialogs/my_dialog.h"

class CRegistersDocument;

// A dialog that can print a plain text. Its source may have controls for copies, page numbers, date and printer.
// Without a document there is no printer, and they go, with the Print button.
class CTextReportDlg : public CMyDialog, public CPrintJob {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CTextReportDlg(CRegistersDocument *document, UINT templateId, CWnd *parent = nullptr)
        : CMyDialog(templateId, parent), m_document(document) {}

    int m_copies = 1;
    BOOL m_pageNumbers = TRUE, m_dateAndTime = TRUE;
    CString m_configName = CPrinterPaperConfigList::kDefaultPortrait;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    virtual CString GetPrintText() = 0;
    virtual CString GetTitleSuffix() { return {}; } // of the printer's document, behind the program's name
    virtual CString GetHeaderText1() { return {}; } // left, centre and right
    virtual CString GetHeaderText2() { return {}; }
    virtual CString GetHeaderText3() { return {}; }
    CString GetFooterText() const override { return {}; }

    bool CanPrint() const { return m_device && m_isPrintingAllowed; }
    BOOL Print();
    void UpdatePrintControls();

    int m_printButtonId = IDOK; // 0: there is none
    bool m_isPrintingAllowed = true;

private:
    BOOL PrintCopy() override;
    void RefreshPrinter();
    void DescribePrinter();
    LRESULT OnOpened(WPARAM wParam, LPARAM lParam);

    CRegistersDocument *const m_document;
    CSharedPrinter m_device;
    CConfigItemCombo m_configChooser;
};
