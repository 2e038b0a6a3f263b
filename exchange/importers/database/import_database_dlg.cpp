/*
 * Ties together the file kind, the check boxes for the two registers and the reader, which gets a
 * document made for it to load the chosen file into.
 */
#include "exchange/importers/database/import_database_dlg.h"

#include "core/files/file_kinds.h"
#include "db/registers_document.h"
#include "ui/framework/dialogs/dialog_exchange.h"

enum : int { kAnimalsCheck = 39733, kContactsCheck = 39735 };

CImportDatabaseDlg::CImportDatabaseDlg(CRegistersDocument &document, const CStoredOptions &stored,
                                       DocumentMaker makeSource, CWnd *parent)
    : TImporterDlg(document, 530, kAnimalRegister, stored, parent), m_makeSource(std::move(makeSource)) {
    m_fileKinds = {kDatabaseFile};
    m_manner.isAutomatic = m_manner.advisesOnLargeImports = FALSE;
}

void CImportDatabaseDlg::DoDataExchange(CDataExchange *exchange) {
    CImportFileDlg::DoDataExchange(exchange);
    // The option is an int, so it goes through a DWORD that both boxes share, each with its own
    // bit: both ticked gives 1 + 2 = 3.
    DWORD kinds = m_options.m_kinds;
    DDX_CheckFlag(exchange, kAnimalsCheck, kinds, CImportDatabaseOptions::Animals);
    DDX_CheckFlag(exchange, kContactsCheck, kinds, CImportDatabaseOptions::Contacts);
    m_options.m_kinds = int(kinds);
}

std::unique_ptr<CImportOptionsDlg> CImportDatabaseDlg::CreateOptionsDlg(CImportDatabaseOptions &options) {
    return std::make_unique<CImportOptionsDlg>(671, options, this);
}

std::unique_ptr<CImportReader> CImportDatabaseDlg::CreateReader() {
    return std::make_unique<CImportDatabaseReader>(m_document, m_makeSource(), m_options);
}
