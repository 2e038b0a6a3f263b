/*
 * Declares the import dialog for exchange files, which overrides only the creation of its options
 * dialog and its reader.
 */
#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/xml/xml_reader.h"

class CImportOPSXDlg : public TImporterDlg<CImportOPSXOptions> {
public:
    CImportOPSXDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent = nullptr);

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportOPSXOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;
};
