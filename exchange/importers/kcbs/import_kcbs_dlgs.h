/*
 * Declares a common base for the KCBS import dialogs and the two dialogs built on it. The base
 * takes care of the installation folder in its data exchange. Each derived class adds its own
 * options dialog and reader through private overrides.
 */
#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/importers/kcbs/kcbs_options.h"
#include "ui/controls/files/folder_edit.h"

// Both importers for KCBS 4 ask where it is installed.
class CImportKcbsDlg : public TImporterDlg<CImportKcbsOptions> {
public:
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    // The template is a parameter since each derived dialog has its own: 893 for the database, 901
    // for the merge.
    CImportKcbsDlg(CRegistersDocument &document, UINT templateId, const CStoredOptions &stored, CWnd *parent);

private:
    CFolderEdit m_folderButton;
};

class CImportKcbsDatabaseDlg : public CImportKcbsDlg {
public:
    CImportKcbsDatabaseDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent = nullptr);

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportKcbsOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;
};

class CImportKcbsMergeDlg : public CImportKcbsDlg {
public:
    CImportKcbsMergeDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent = nullptr);

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportKcbsOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;
};
