/*
 * Declares an import dialog that is given, besides the document to fill, a function that makes the
 * document for the source.
 */
#pragma once

#include "exchange/import/driver/import_file_dlg.h"
#include "exchange/importers/database/database_reader.h"

class CImportDatabaseDlg : public TImporterDlg<CImportDatabaseOptions> {
public:
    using DocumentMaker = std::function<std::unique_ptr<CRegistersDocument>()>; // an empty one, of the program's class

    CImportDatabaseDlg(CRegistersDocument &document, const CStoredOptions &stored, DocumentMaker makeSource,
                       CWnd *parent = nullptr);

    void DoDataExchange(CDataExchange *exchange) override;

private:
    std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(CImportDatabaseOptions &options) override;
    std::unique_ptr<CImportReader> CreateReader() override;

    // Kept as a function, not as a document, so that CreateReader can make a new source on each
    // call.
    const DocumentMaker m_makeSource;
};
