// The heading of a column and, for one of the user's own, the template of its cells.

#include "recordui/search/custom_column_dlg.h"
#include "db/lists/custom_column.h"
#include "db/register.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/window_functions.h"

namespace {

// Edits a copy of the column. A field id of 0 means one of the user's own columns, which has a
// template; for a field's column just the heading can be changed.
class CCustomColumnDlg : public CMyDialog {
public:
    CCustomColumnDlg(CRegister &reg, const CCustomColumn &column, CWnd *parent)
        : CMyDialog(595, parent), m_column(column), m_register(reg) {}

    CCustomColumn m_column;

    BOOL OnInitDialog() override {
        const BOOL result = CMyDialog::OnInitDialog();
        const int fieldId = m_column.m_fieldId;
        SetDlgItemText(kSubject, fieldId ? "Field: " + m_register.GetFieldLabel(fieldId) : CString("Custom Column"));
        EnableDlgItemOf(this, kString, !fieldId);
        // The control right before kString in window order is greyed along with it, so the order
        // in the dialog template matters.
        GetDlgItem(kString)->GetPreviousWindow()->EnableWindow(!fieldId);
        return result;
    }

    // A field's own heading is not stored, so that the column follows the field's name.
    void DoDataExchange(CDataExchange *exchange) override {
        constexpr int kLongest = 32767;
        CMyDialog::DoDataExchange(exchange);
        const int fieldId = m_column.m_fieldId;
        // Starts from the heading in effect, even if none is stored. On saving, DDX_TextLength
        // overwrites it with what was typed.
        CString label = m_column.GetHeading(m_register);
        DDX_TextLength(exchange, kLabel, label, 1, kLongest);
        // If the short label is "Name" and "Name" is typed, an empty label is stored; "First name"
        // would be stored as it is.
        m_column.m_label = fieldId && label == m_register.GetFieldShortLabel(fieldId) ? CString() : label;
        // A field's column keeps no template, so any text left in it is cleared.
        if (fieldId)
            m_column.m_string.Empty();
        else
            DDX_TextLength(exchange, kString, m_column.m_string, 1, kLongest);
    }

private:
    enum : int { kSubject = 40037, kLabel = 40038, kString = 40040 };

    CRegister &m_register;
};

} // namespace

BOOL EditColumn(CCustomColumn &column, CRegister &reg, CWnd *owner) {
    CCustomColumnDlg dialog(reg, column, owner);
    if (!dialog.RunModal())
        return FALSE;
    // Reached only after OK, so the caller's column is untouched when the dialog is cancelled.
    column = dialog.m_column;
    return TRUE;
}
