/*
 * Declares the dialog for an export layout, which writes either chosen columns or an export
 * string; m_columns edits the columns apart from the layout.
 */
#pragma once

#include "db/layouts/export_layout.h"
#include "exchange/text/export/output_field_list_editor.h"
#include "ui/framework/dialogs/config_item_editors.h"

class CExportLayoutDlg : public CConfigItemDlg<CExportLayout> {
public:
    CExportLayoutDlg(CExportLayout &layout, CRegister &reg, const CString &title, CWnd *parent);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;

private:
    COutputFieldListEditor m_columns;
};
