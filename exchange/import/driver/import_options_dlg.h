#pragma once

#include "exchange/import/import_options.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/framework/dialogs/my_dialog.h"

// The two switches that all importers have; one with more options derives from it.
class CImportOptionsDlg : public CMyDialog {
public:
    CImportOptionsDlg(UINT templateId, CImportOptions &options, CWnd *importer)
        : CMyDialog(templateId, importer), m_common(options) {}

    void DoDataExchange(CDataExchange *exchange) override;

private:
    CImportOptions &m_common;
};

// A combo box that offers the names of countries. Left empty, it stands for the user's own.
void DDX_DefaultCountry(CDataExchange *exchange, int id, CMyComboBox &combo, CString &country);
