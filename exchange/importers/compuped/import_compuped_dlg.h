/*
 * Declares an import dialog tied to its own options type; its two private overrides supply the
 * options dialog and the reader for the importer base.
 */
#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/importers/compuped/compuped_options.h"

class CImportCompupedDlg : public TImporterDlg<CImportCompupedOptions> {
public:
    CImportCompupedDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent = nullptr);

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportCompupedOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;
};
