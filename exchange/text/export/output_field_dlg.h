#pragma once

#include "db/layouts/output_field.h"
#include "ui/framework/dialogs/my_dialog.h"

// The label of an exported column and, for one of the user's own, its template.
class CAdornedOutputFieldDlg : public CMyDialog {
public:
    static BOOL Edit(CAdornedOutputField &field, CRegister &reg, CWnd *parent); // FALSE leaves it alone

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;

private:
    CAdornedOutputFieldDlg(const CAdornedOutputField &field, CRegister &reg, CWnd *parent)
        : CMyDialog(492, parent), m_field(field), m_defaultLabel(field.GetDefaultLabel(reg)) {}

    CAdornedOutputField m_field;
    const CString m_defaultLabel;
};
