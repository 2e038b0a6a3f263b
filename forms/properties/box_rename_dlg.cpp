/*
 * Asks for a new box name and refuses an empty one or one that another box has.
 */
#include "forms/properties/box_rename_dlg.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "platform/window/dialogs/data_exchange.h"

CBoxRenameDlg::CBoxRenameDlg(CWnd *parent, const CString &name, const CStringArray &namesInUse)
    : CInputTextDlg(496, parent), m_oldName(name), m_namesInUse(namesInUse) {
    SetTitle("Rename");
    m_prompt = "Please enter the new name:";
    m_text = name;
    m_emptyAllowed = FALSE;
}

void CBoxRenameDlg::DoDataExchange(CDataExchange *exchange) {
    CInputTextDlg::DoDataExchange(exchange);
    // The base class must have fetched m_text by now. The old name passes in whatever case, so
    // "Logo" can become "LOGO" although the list contains it.
    if (!exchange->m_bSaveAndValidate || m_text.CompareNoCase(m_oldName) == 0 ||
        FindInStringArray(m_namesInUse, m_text.View(), false) < 0)
        return;
    WarningBox(nullptr, 0, "'%s' is already used - please use a different name", m_text.GetString());
    exchange->Fail();
}
