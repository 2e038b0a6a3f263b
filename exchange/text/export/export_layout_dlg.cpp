/*
 * Lets the user choose between a list of columns and an export string, and exchanges both with the
 * layout. The radio buttons decide which part is enabled and which one has to be filled.
 */
#include "exchange/text/export/export_layout_dlg.h"

#include "exchange/text/layout_characters.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"
#include "ui/framework/windows/window_functions.h"

enum : int { kHeadings = 39430, kExportString = 39440, kByFields, kByExportString, kRemoveDiacritics = 40432 };
static constexpr CLayoutCharacterControls kCharacters{39434, 39433, 39436, 39438};

CExportLayoutDlg::CExportLayoutDlg(CExportLayout &layout, CRegister &reg, const CString &title, CWnd *parent)
    : CConfigItemDlg(layout, 490, title, parent), m_columns(reg) {
    m_columns.m_first.texts = layout.m_fields;
}

BOOL CExportLayoutDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    UpdateControlStates();
    // The focus goes to the radio button in force; FALSE keeps the dialog from setting its own.
    GetDlgItem(m_item.m_useExportString ? kByExportString : kByFields)->SetFocus();
    return FALSE;
}

void CExportLayoutDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    // Comes first, since on saving the new choice decides the checks below: the export string
    // needs at least 1 character when in use, but may be empty otherwise.
    DDX_RadioBool(exchange, kByExportString, m_item.m_useExportString);
    const bool hasColumns = !m_item.m_useExportString;
    DDX_TextLength(exchange, kExportString, m_item.m_exportString, hasColumns ? 0 : 1, kMostTextLength);
    m_columns.DoDataExchange(exchange, hasColumns);
    // The editor works on its own list, which has to be carried back after its exchange.
    m_item.m_fields = m_columns.m_first.texts;
    kCharacters.DoDataExchange(exchange, m_item, hasColumns);
    DDX_Check(exchange, kHeadings, m_item.m_includeHeadings);
    DDX_Check(exchange, kRemoveDiacritics, m_item.m_removeDiacritics);
}

void CExportLayoutDlg::UpdateControlStates() {
    const bool hasColumns = IsDlgButtonChecked(kByFields);
    EnableDlgItemOf(this, kExportString, !hasColumns);
    EnableDlgItemOf(this, kHeadings, hasColumns);
    m_columns.Enable(hasColumns);
    kCharacters.Enable(*this, hasColumns);
}
