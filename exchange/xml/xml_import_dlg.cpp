/*
 * Fits the import of exchange files into the general import dialog by supplying the file kind, the
 * reader and a dialog with extra options. The course of the import is left to the base class,
 * which gets its parts through the two Create methods.
 */
#include "exchange/xml/xml_import_dlg.h"

#include "platform/window/dialogs/data_exchange.h"

namespace {

class CImportOPSXOptionsDlg : public CImportOptionsDlg {
public:
    CImportOPSXOptionsDlg(CImportOPSXOptions &options, CWnd *importer)
        : CImportOptionsDlg(904, options, importer), m_options(options) {}

    void DoDataExchange(CDataExchange *exchange) override {
        enum : int { kImportContacts = 41781, kIncludeCountry = 41800, kCountry };
        CImportOptionsDlg::DoDataExchange(exchange);
        DDX_Check(exchange, kImportContacts, m_options.m_importContacts);
        DDX_DefaultCountry(exchange, kCountry, m_country, m_options.m_defaultCountry);
        DDX_Check(exchange, kIncludeCountry, m_options.m_includeCountry);
    }

private:
    // A reference, so the exchange changes the caller's options directly, and they must outlive
    // this dialog.
    CImportOPSXOptions &m_options;
    // A member, because the control object has to last as long as its window.
    CMyComboBox m_country;
};

} // namespace

CImportOPSXDlg::CImportOPSXDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent)
    : TImporterDlg(document, 903, kAnimalRegister, stored, parent) {
    m_fileKinds = {kXmlFile};
    m_manner.showsSummary = FALSE;
    m_manner.showsFinalStatistics = TRUE;
}

std::unique_ptr<CImportOptionsDlg> CImportOPSXDlg::CreateOptionsDlg(CImportOPSXOptions &options) {
    return std::make_unique<CImportOPSXOptionsDlg>(options, this);
}

std::unique_ptr<CImportReader> CImportOPSXDlg::CreateReader() {
    return std::make_unique<CImportOPSXReader>(m_document, m_options);
}
