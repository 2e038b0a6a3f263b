#pragma once

#include "db/printing/printer_paper_config.h"
#include "ui/controls/config_items/organise_dlg.h"
#include "ui/framework/dialogs/config_item_editors.h"

#include <optional>

class CRegistersDocument;

// Printer, paper, orientation and margins of a configuration, or only its margins. Ends with IDABORT when there is no
// default printer.
class CPrinterPaperConfigDlg : public CConfigItemDlg<CPrinterPaperConfig> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPrinterPaperConfigDlg(CPrinterPaperConfig &config, const CString &title, CWnd *parent,
                           CRegistersDocument &document, bool marginsOnly);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    // --- Printers
    struct CPrinter {
        CPrinterName name;
        CDeviceSettings settings = {}; // none until they are needed
    };
    int FindConfiguredPrinter() const; // -1: the default one, or one that is gone
    void ShowPrinters(const CPrinterName &defaultPrinter, int chosen);
    void CheckPrinter(bool isGone) const;
    CPrinter *GetChosenPrinter(); // with its settings, if it has any; null for the default one
    void ReadPrinterControls();
    bool IsSpecific() const;
    bool CanSetUp() const { return IsSpecific() && m_list.GetCurSel() >= 0; }
    void OnPrinterChoice();
    void OnSetup();

    // --- Margins
    void ExchangeSettings(CDataExchange *exchange);
    bool ConfirmCalibration();
    bool ConfirmMargins() const;
    std::optional<CPaperEdges> GetUnprintableGaps() const;
    bool Calibrate();
    void OnSmallestMargins();
    void OnCalibrate();

    CRegistersDocument &m_document;
    const bool m_marginsOnly;
    std::vector<CPrinter> m_printers;
    CMyListBox m_list;
    CString m_calibratedPrinter;                     // whose gaps the configuration has
    std::optional<CPrinterPaperConfig> m_calibrated; // as it was after the last calibration from here
};

// For the program's tables of editors and organisers. The context is the document.
BOOL EditPrinterPaperConfig(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                            LPARAM option);
std::unique_ptr<COrganiseDlg> CreatePrinterPaperOrganiser(const CConfigItemListBase &list, CObject *context);
