#include "app/exchange_commands.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "exchange/fieldnames/field_names_dlg.h"
#include "exchange/importers/anim_all/import_anim_all_dlg.h"
#include "exchange/importers/compuped/import_compuped_dlg.h"
#include "exchange/importers/database/import_database_dlg.h"
#include "exchange/importers/gedcom/import_gedcom_dlg.h"
#include "exchange/importers/kcbs/import_kcbs_dlgs.h"
#include "exchange/text/export/text_export_dlg.h"
#include "exchange/text/import/import_text_dlg.h"
#include "exchange/text/layout_windows.h"
#include "exchange/xml/xml_export_dlg.h"
#include "exchange/xml/xml_import_dlg.h"
#include "recordui/list/record_list_view.h"

#include <algorithm>

namespace {

CStoredOptions GetOptions(CMainDoc &document, CRecentLists::Options which) {
    return CStoredOptions::In(document.GetRecentLists().m_options[which]);
}

// --- Imports

template <class Importer, CRecentLists::Options which> void Import(CMainDoc &document) {
    Importer(document, GetOptions(document, which)).DoModal();
}

template <int registerNo> void ImportText(CMainDoc &document) { CImportTextDlg(document, registerNo).DoModal(); }

void ImportDatabase(CMainDoc &document) {
    CImportDatabaseDlg(document, GetOptions(document, CRecentLists::ImportDatabase), [] {
        return std::make_unique<CMainDoc>();
    }).DoModal();
}

template <int registerNo> void ImportAnimAll(CMainDoc &document) {
    if (registerNo == kAnimalRegister &&
        !AskYesNo(nullptr, 0,
                  "If you are importing from an old version of ANIM-ALL (i.e., prior to ANIM-ALL 2000), you should "
                  "import the 'human' records first, and then the ~animals~. If you have not yet imported the 'human' "
                  "records, click No and then go and do that.\n\nIf you are importing from ANIM-ALL 2000, or you have "
                  "already imported the 'human' records, click Yes to proceed.\n\nDo you wish to continue?"))
        return;
    CRecentLists &lists = document.GetRecentLists();
    const CStoredOptions stored{lists.GetImporterText(registerNo),
                                [&](const CString &text) { lists.SetImporterText(registerNo, text); }};
    CImportAnimAllDlg(document, registerNo, stored).DoModal();
}

// --- For the list that is shown

void ExportText(CMainDoc &document) {
    const CRecordListView &list = *CRecordListView::Find(document);
    CTextExportDlg(nullptr, *list.GetCurrentIndex(), list.GetCurrentRecordNo()).DoModal();
}

void ExportXml(CMainDoc &document) {
    document.ActivateRegisterView(kAnimalRegister);
    const CRecordListView &list = *CRecordListView::Find(document);
    CExportOPSXDlg(nullptr, *list.GetCurrentIndex(), list.GetCurrentRecordNo(),
                   GetOptions(document, CRecentLists::ExportXml))
        .DoModal();
}

template <void (*configure)(CRegister &)> void Configure(CMainDoc &document) {
    configure(CRecordListView::Find(document)->GetRegister());
}

enum Needs { Nothing, List, CurrentRecord };

constexpr struct CExchangeRow {
    UINT id;
    void (*run)(CMainDoc &document);
    Needs needs = Nothing;
} kCommands[] = {
    {command::ImportDatabase, ImportDatabase},
    {command::ImportAnimalsText, ImportText<kAnimalRegister>},
    {command::ImportContactsText, ImportText<kContactRegister>},
    {command::ImportXml, Import<CImportOPSXDlg, CRecentLists::ImportXml>},
    {command::ImportGedcom, Import<CImportGedcomDlg, CRecentLists::ImportGedcom>},
    {command::ImportAnimAllHumans, ImportAnimAll<kContactRegister>},
    {command::ImportAnimAllAnimals, ImportAnimAll<kAnimalRegister>},
    {command::ImportCompuped, Import<CImportCompupedDlg, CRecentLists::ImportCompuped>},
    {command::ImportKcbsDatabase, Import<CImportKcbsDatabaseDlg, CRecentLists::ImportKcbs>},
    {command::ImportKcbsMerge, Import<CImportKcbsMergeDlg, CRecentLists::ImportKcbsMerge>},
    {command::ExportText, ExportText, CurrentRecord},
    {command::ExportXml, ExportXml, CurrentRecord},
    {command::ExportLayouts, Configure<OrganiseExportLayouts>, List},
    {command::ImportLayouts, Configure<OrganiseImportLayouts>, List},
    {command::FieldNames, Configure<EditFieldNames>, List},
};

// The message map of the document names no other ids.
const CExchangeRow *FindCommand(UINT id) { return std::ranges::find(kCommands, id, &CExchangeRow::id); }

} // namespace

BOOL CExchangeCommand::IsEnabled() {
    if (!CCommandObject::IsEnabled() || GetTarget().IsTransactionOpen())
        return FALSE;
    const Needs needs = FindCommand(m_id)->needs;
    const CRecordListView *list = CRecordListView::Find(GetTarget());
    return needs == Nothing ||
           (list && (needs == List || (list->GetCurrentIndex() && list->GetCurrentRecordNo() != kNoRecord)));
}

int CExchangeCommand::DoExecute() {
    FindCommand(m_id)->run(GetTarget());
    return TRUE;
}
