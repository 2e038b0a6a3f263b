/*
 * Offers the fields that BuildGedcomTargetFields allows in a chooser and keeps the choice in the
 * options, which are handed to the reader together with the register.
 */
#include "exchange/importers/gedcom/import_gedcom_dlg.h"

CImportGedcomDlg::CImportGedcomDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent)
    : TImporterDlg(document, 894, kAnimalRegister, stored, parent),
      m_fields(m_register, BuildGedcomTargetFields(m_register), CImportField::ByTag) {
    m_fileKinds = {kGedcomFile};
}

BOOL CImportGedcomDlg::OnInitDialog() {
    CImportFileDlg::OnInitDialog();
    m_fields.FocusAvailable();
    // FALSE tells Windows that the focus is already set; TRUE would move it to the first control.
    return FALSE;
}

void CImportGedcomDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFileDlg::DoDataExchange(exchange);
    m_fields.DoDataExchange(exchange, m_options.m_fields, true);
}

std::unique_ptr<CImportOptionsDlg> CImportGedcomDlg::CreateOptionsDlg(CImportGedcomOptions &options) {
    return std::make_unique<CImportOptionsDlg>(899, options, this);
}

std::unique_ptr<CImportReader> CImportGedcomDlg::CreateReader() {
    return std::make_unique<CImportGedcomReader>(m_register, m_options);
}
