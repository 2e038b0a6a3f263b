#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/text/import/import_text_reader.h"
#include "ui/controls/config_items/config_item_combo.h"

// Dogs or contacts from a text file or the clipboard. The options are remembered for each kind.
class CImportTextDlg : public TImporterDlg<CImportTextOptions> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CImportTextDlg(CRegistersDocument &document, int registerNo, CWnd *parent = nullptr);

    void DoDataExchange(CDataExchange *exchange) override;

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportTextOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;
    void OnImportLayouts();

    CConfigItemCombo m_layoutChooser;
};
