/*
 * Declares a file import dialog with a field chooser, whose choice is exchanged with the options.
 */
#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/import/fields/import_field_chooser.h"
#include "exchange/importers/gedcom/gedcom_reader.h"

// A family tree, and which of its tags fill which fields.
class CImportGedcomDlg : public TImporterDlg<CImportGedcomOptions> {
public:
    CImportGedcomDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent = nullptr);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportGedcomOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;

    // Made from the register that the base class holds; bases are constructed first, so it is
    // ready by then.
    CImportFieldChooser m_fields;
};
