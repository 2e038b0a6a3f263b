#pragma once

#include "exchange/import/import_options.h"
#include "exchange/xml/xml_export.h"
#include "formview/scope/output_dlg.h"
#include "pictures/choosing/file_edit.h"

// Dogs of a list, and perhaps those who bred and own them, go into a file of the exchange format.
class CExportOPSXDlg : public COutputDlg {
public:
    CExportOPSXDlg(CWnd *parent, CRegisterIndex &animals, int currentRecord, CStoredOptions stored);

    void DoDataExchange(CDataExchange *exchange) override;
    void OnOK() override;

private:
    const CStoredOptions m_stored;
    CExportOPSXSettings m_settings;
    CFileEdit m_fileButton;
};
