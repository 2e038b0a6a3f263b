#pragma once

#include "formview/printing/print_job.h"
#include "ui/framework/dialogs/my_dialog.h"

class CRegistersDocument;

// Prints a test page, on which the user measures what his printer can't reach. Ends with IDABORT when the printer
// can't be set up.
class CCalibratePrinterDlg : public CMyDialog, public CPrintJob {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CCalibratePrinterDlg(CRegistersDocument &document, const CPrinterPaperConfig &config, CWnd *parent);
    const CPaperEdges &GetGaps() const { return m_config.m_gaps; }

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void ShowMeasuredGaps();
    void OnPrintTestPage();
    BOOL PrintCopy() override;

    CRegistersDocument &m_document;
    CPrinterPaperConfig m_config;
    CSharedPrinter m_printer;
};
