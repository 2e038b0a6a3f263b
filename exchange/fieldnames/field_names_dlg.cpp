/*
 * Lets the user edit the names of a register's user fields in a grid. The constructor makes a row
 * for each field, from the register's own text or else from the schema's declaration. OnOK checks
 * the rows and writes them into the dialog's m_labelMap, and EditFieldNames copies that map to the
 * register, which stays as it was until then.
 */
#include "exchange/fieldnames/field_names_dlg.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"

namespace {

constexpr UINT kGrid = 39160;
// The values are line numbers in the text, indexes of the cells and columns of the grid at once,
// so OnInitDialog must add its columns in this order.
enum Column { kFullLabel, kName, kColumnLabel, kCode, kColumns }; // the first lines of a field's declaration

const char *FindProblem(const CStringArray &cells) {
    if (cells[kName].IsEmpty())
        return "Field names may not be empty";
    if (cells[kColumnLabel].IsEmpty())
        return "Field column labels may not be empty";
    if (cells[kCode].IsEmpty())
        return "Output field names may not be empty";
    // Only the lengths are compared: a code passes if NormaliseLetters drops nothing from it.
    if (NormaliseLetters(cells[kCode]).GetLength() != cells[kCode].GetLength())
        return "Output field names may only contain letters and digits";
    return nullptr;
}

} // namespace

void EditFieldNames(CRegister &reg) {
    CFieldNamesDlg dialog(reg);
    if (dialog.DoModal() != IDOK || StringMapsEqual(dialog.m_labelMap, reg.m_labelMap))
        return;
    reg.m_labelMap = dialog.m_labelMap;
    reg.GetDocument().SetModifiedFlag();
    reg.GetDocument().UpdateAllViewsAndHistory(nullptr, 1);
}

CFieldNamesDlg::CFieldNamesDlg(const CRegister &reg, CWnd *parent) : CMyDialog(451, parent) {
    for (int fieldId : reg.Schema().m_userFields) {
        const char *key = GetFieldInternalName(fieldId);
        CString text;
        if (!reg.m_labelMap.Lookup(key, text))
            reg.Schema().m_declarationTexts.Lookup(key, text);
        CFieldNameRow &row = m_grid.m_rows.emplace_back();
        row.fieldId = fieldId;
        SplitLines(text, row.m_cells);
        // Cuts off the lines after the fourth and fills up a short text with empty cells, so that
        // FindProblem and the grid can use every column.
        row.m_cells.SetSize(kColumns);
    }
    m_grid.Bind(kGrid);
}

BOOL CFieldNamesDlg::OnInitDialog() {
    constexpr int kWidth = 15;
    const BOOL result = CMyDialog::OnInitDialog();
    m_grid.Reset();
    m_grid.SetName("dlg_cfn");
    m_grid.AddColumn("Data Field", FALSE, kWidth, "datafield");
    m_grid.AddColumn("Name", TRUE, kWidth, "name");
    m_grid.AddColumn("Column Label", TRUE, kWidth, "columnlabel");
    m_grid.AddColumn("Field Code", FALSE, kWidth, "fieldcode");
    m_grid.m_rowCount = int(m_grid.m_rows.size());
    m_grid.ApplyRowCount();
    return result;
}

// A width of 0 lets the column follow its new heading.
void CFieldNamesDlg::OnOK() {
    for (const CFieldNameRow &row : m_grid.m_rows) {
        if (const char *problem = FindProblem(row.m_cells)) {
            WarningBox(nullptr, 0, "%s", problem);
            return;
        }
        // The cells "Coat", "Coat", "Ct" and "COAT" become "Coat\nCoat\nCt\nCOAT\n0". If a later
        // row is refused, the rows before it are in the map already; the next OK writes them again
        // under the same keys.
        m_labelMap.SetAt(GetFieldInternalName(row.fieldId), JoinStringArray(row.m_cells, "\n") + "\n0");
    }
    EndDialog(IDOK);
}
