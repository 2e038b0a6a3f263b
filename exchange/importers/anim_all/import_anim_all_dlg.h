#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/importers/anim_all/anim_all_reader.h"

// The people or the dogs of ANIM-ALL, which keeps them in two files.
class CImportAnimAllDlg : public TImporterDlg<CImportAnimAllOptions> {
public:
    CImportAnimAllDlg(CRegistersDocument &document, int registerNo, const CStoredOptions &stored,
                      CWnd *parent = nullptr);

    BOOL OnInitDialog() override;

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportAnimAllOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;

    const bool m_importsPeople;
};
