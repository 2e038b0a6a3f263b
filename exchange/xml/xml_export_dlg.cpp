/*
 * Asks for the path, the description and the extra data wanted, then runs the export with them.
 * The choices are read from the stored text in the constructor, pass through DoDataExchange, and
 * return to the store in OnOK.
 */
#include "exchange/xml/xml_export_dlg.h"

#include "exchange/export/export_progress.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"

enum : int { kWithContacts = 41777, kDescription, kPathEdit, kWithUserFields };

CExportOPSXDlg::CExportOPSXDlg(CWnd *parent, CRegisterIndex &animals, int currentRecord, CStoredOptions stored)
    : COutputDlg(902, parent, &animals, currentRecord, CRecordScope::kListedOrAll), m_stored(std::move(stored)) {
    m_settings.FromText(m_stored.text);
}

void CExportOPSXDlg::DoDataExchange(CDataExchange *exchange) {
    COutputDlg::DoDataExchange(exchange);
    DDX_FileEditCreate(exchange, kPathEdit, m_fileButton, "This is the name of the output file to be generated.",
                       kXmlFile, {.open = FALSE, .title = GetTitle(), .flags = OFN_PATHMUSTEXIST});
    DDX_Path(exchange, kPathEdit, m_settings.m_path, kXmlFile, {},
             kMustBeGiven | kAddExtension | kAskBeforeOverwriting | kIsFile);
    DDX_TextLength(exchange, kDescription, m_settings.m_description, 0, kMostTextLength);
    DDX_Check(exchange, kWithContacts, m_settings.m_includeContacts);
    DDX_Check(exchange, kWithUserFields, m_settings.m_includeUserFields);
}

void CExportOPSXDlg::OnOK() {
    // An entry that fails its check leaves the dialog open.
    if (!UpdateData(TRUE))
        return;
    // Saved before writing, so the choices are kept even when the export fails or is cancelled.
    m_stored.save(m_settings.ToText());
    const std::vector<int> records = m_scope.GetRecordNos();
    // Returning from here destroys the progress object before the result is told.
    const auto write = [&] {
        CExportProgress progress(this, true);
        return CXmlExport(*GetDocument(), m_settings, progress).Write(records);
    };
    if (write())
        TellWhereExported(int(records.size()), m_settings.m_path);
    // The dialog closes after a failed or cancelled export too.
    EndDialog(IDOK);
}
