#include "exchange/importers/anim_all/import_anim_all_dlg.h"

#include "ui/framework/dialogs/dialog_exchange.h"

namespace {

class CImportAnimAllOptionsDlg : public CImportOptionsDlg {
public:
    CImportAnimAllOptionsDlg(CImportAnimAllOptions &options, CWnd *importer)
        : CImportOptionsDlg(849, options, importer), m_options(options) {}

    void DoDataExchange(CDataExchange *exchange) override {
        constexpr int kFirstCase = 41457;
        CImportOptionsDlg::DoDataExchange(exchange);
        DDX_RadioOffset(kCaseUnchanged, kCaseToggle, exchange, kFirstCase, m_options.m_caseConversion);
    }

private:
    CImportAnimAllOptions &m_options;
};

} // namespace

CImportAnimAllDlg::CImportAnimAllDlg(CRegistersDocument &document, int registerNo, const CStoredOptions &stored,
                                     CWnd *parent)
    : TImporterDlg(document, 847, registerNo, stored, parent), m_importsPeople(registerNo == kContactRegister) {
    m_fileKinds = {UINT(m_importsPeople ? kAnimAllDbaFile : kAnimAllMasFile)};
}

BOOL CImportAnimAllDlg::OnInitDialog() {
    SetWindowText(ReplaceAll(GetWindowText(), "%s", m_importsPeople ? "Humans" : "~Animals~"));
    return CImportFileDlg::OnInitDialog();
}

std::unique_ptr<CImportOptionsDlg> CImportAnimAllDlg::CreateOptionsDlg(CImportAnimAllOptions &options) {
    return std::make_unique<CImportAnimAllOptionsDlg>(options, this);
}

std::unique_ptr<CImportReader> CImportAnimAllDlg::CreateReader() {
    if (m_importsPeople)
        return std::make_unique<CImportAnimAllHumansReader>(m_register, m_options);
    return std::make_unique<CImportAnimAllAnimalsReader>(m_register, m_options);
}
