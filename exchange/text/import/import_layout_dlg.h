/*
 * Declares the dialog that edits one import layout, with a chooser for its fields and a check of
 * fixed-width positions.
 */
#pragma once

#include "exchange/import/fields/import_field_chooser.h"
#include "ui/framework/dialogs/config_item_editors.h"

class CImportLayoutDlg : public CConfigItemDlg<CImportLayout> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CImportLayoutDlg(CImportLayout &layout, CRegister &reg, const CString &title, CWnd *parent);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;

private:
    /* The mode as it is on the screen, perhaps not yet in the layout. */
    bool IsDelimitedChosen() const;
    void OnModeChanged();
    void CheckPositions(CDataExchange *exchange);

    CImportFieldChooser m_fields;
};
