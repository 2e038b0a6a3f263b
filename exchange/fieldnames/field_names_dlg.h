#pragma once

#include "core/containers/string_maps.h"
#include "ui/controls/grids/editable_grid.h"
#include "ui/framework/dialogs/my_dialog.h"

class CRegister;

// The user's own names for the user fields of a kind, in one database. Lists and forms show them after OK.
void EditFieldNames(CRegister &reg);

class CFieldNamesDlg : public CMyDialog {
public:
    explicit CFieldNamesDlg(const CRegister &reg, CWnd *parent = nullptr);

    CNamedStringMap m_labelMap; // after OK, for the register

    BOOL OnInitDialog() override;
    void OnOK() override;

private:
    struct CFieldNameRow : CGridRow {
        int fieldId = 0;
    };

    class CFieldNamesGrid : public CEditableGrid {
    public:
        void GetCellText(CString &text, int row, int column) override { text = m_rows[row].m_cells[column]; }
        void SetCellText(int row, int column, const CString &text) override { m_rows[row].m_cells[column] = text; }

        std::vector<CFieldNameRow> m_rows;
    };

    CFieldNamesGrid m_grid;
};
