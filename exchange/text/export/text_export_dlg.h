#pragma once

#include "exchange/text/export/text_export.h"
#include "formview/scope/output_dlg.h"
#include "pictures/choosing/file_edit.h"
#include "ui/controls/config_items/config_item_combo.h"

// Records of a list go into a text file or onto the clipboard. The choices are remembered for each kind.
class CTextExportDlg : public COutputDlg {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CTextExportDlg(CWnd *parent, CRegisterIndex &index, int currentRecord);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;
    void OnOK() override;

private:
    CTextExport::Result Export(const CExportLayout &layout, CString &clipboardText);
    void OnExportLayouts();

    CTextExportSettings m_settings;
    CFileEdit m_fileButton;
    CConfigItemCombo m_layoutChooser;
};
