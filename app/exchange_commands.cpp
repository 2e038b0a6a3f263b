/*
 * Runs the imports and exports, and the windows for their layouts and for field names, as commands
 * of the document. Each action is a plain function that takes a CMainDoc. TExchangeCommand turns
 * such a function into a command class, and its Needs argument says what must be on show before
 * the command is enabled. The map at the end ties the command ids to these classes, and the
 * document's own map passes on to it. Options that the dialogs remember live in the document's
 * recent lists.
 */
#include "app/exchange_commands.h"

#include "app/main_doc.h"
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
#include "ui/framework/commands/command_object.h"

namespace {

// Ties a dialog to one slot of the document's recent lists. The dialogs here use a slot each, so
// the choices made in one import don't turn up in another.
CStoredOptions GetOptions(CMainDoc &document, CRecentLists::Options which) {
    return CStoredOptions::In(document.GetRecentLists().m_options[which]);
}

// --- Imports

template <class Importer, CRecentLists::Options which> void Import(CMainDoc &document) {
    Importer(document, GetOptions(document, which)).DoModal();
}

template <int registerNo> void ImportText(CMainDoc &document) { CImportTextDlg(document, registerNo).DoModal(); }

// The dialog is given a function that makes an empty CMainDoc, not a finished document. The caller
// of that function owns what it gets, through the unique_ptr.
void ImportDatabase(CMainDoc &document) {
    CImportDatabaseDlg(document, GetOptions(document, CRecentLists::ImportDatabase), [] {
        return std::make_unique<CMainDoc>();
    }).DoModal();
}

template <int registerNo> void ImportAnimAll(CMainDoc &document) {
    // Asked for animals alone, before the dialog exists: answering No leaves without opening it,
    // so that the user can import the humans first. The import of humans goes straight on.
    if (registerNo == kAnimalRegister &&
        !AskYesNo(nullptr, 0,
                  "If you are importing from an old version of ANIM-ALL (i.e., prior to ANIM-ALL 2000), you should "
                  "import the 'human' records first, and then the ~animals~. If you have not yet imported the 'human' "
                  "records, click No and then go and do that.\n\nIf you are importing from ANIM-ALL 2000, or you have "
                  "already imported the 'human' records, click Yes to proceed.\n\nDo you wish to continue?"))
        return;
    CRecentLists &lists = document.GetRecentLists();
    // The text is kept per register, so humans and animals have separate settings. The function
    // that stores it refers to the document's lists, which outlive the dialog.
    const CStoredOptions stored{lists.GetImporterText(registerNo),
                                [&](const CString &text) { lists.SetImporterText(registerNo, text); }};
    CImportAnimAllDlg(document, registerNo, stored).DoModal();
}

// --- For the list that is shown

void ExportText(CMainDoc &document) {
    // The list and its index are used without a test, so this must be bound with CurrentRecord,
    // whose check in IsEnabled covers both.
    const CRecordListView &list = *CRecordListView::Find(document);
    CTextExportDlg(nullptr, *list.GetCurrentIndex(), list.GetCurrentRecordNo()).DoModal();
}

void ExportXml(CMainDoc &document) {
    // The register is switched before the list is looked up. The other way round, the export could
    // get the index and record of the list that was shown before.
    document.ActivateRegisterView(kAnimalRegister);
    const CRecordListView &list = *CRecordListView::Find(document);
    CExportOPSXDlg(nullptr, *list.GetCurrentIndex(), list.GetCurrentRecordNo(),
                   GetOptions(document, CRecentLists::ExportXml))
        .DoModal();
}

// Turns a function on a register into one on a document, which is the form that TExchangeCommand
// accepts. It uses the shown list without a test and so must be bound with List.
template <void (*configure)(CRegister &)> void Configure(CMainDoc &document) {
    configure(CRecordListView::Find(document)->GetRegister());
}

// Each value asks for more than the one before: List for a list on show, CurrentRecord also for an
// index and a record in it.
enum Needs { Nothing, List, CurrentRecord };

template <void (*run)(CMainDoc &), Needs needs = Nothing> class TExchangeCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

    // A busy document disables these commands, even those that need nothing. With a list on show
    // but no current record, the layouts and field names can be opened while both exports stay
    // grey.
    BOOL IsEnabled() override {
        if (!CCommandObject::IsEnabled() || GetTarget().IsBusy())
            return FALSE;
        const CRecordListView *list = CRecordListView::Find(GetTarget());
        return needs == Nothing ||
               (list && (needs == List || (list->GetCurrentIndex() && list->GetCurrentRecordNo() != kNoRecord)));
    }

protected:
    // The functions return nothing, so the comma supplies TRUE as the result, also when the user
    // cancels the dialog.
    int DoExecute() override { return run(GetTarget()), TRUE; }
};

} // namespace

// Commands that are not found here go on to the map of CKennelDocument. An action that uses the
// shown list has to name its need here, as the default is Nothing.
const CMessageMap kExchangeCommands = CCommandMap{
    &CKennelDocument::messageMap,
    {
        on::Run<TExchangeCommand<ImportDatabase>>(command::ImportDatabase),
        on::Run<TExchangeCommand<ImportText<kAnimalRegister>>>(command::ImportAnimalsText),
        on::Run<TExchangeCommand<ImportText<kContactRegister>>>(command::ImportContactsText),
        on::Run<TExchangeCommand<Import<CImportOPSXDlg, CRecentLists::ImportXml>>>(command::ImportXml),
        on::Run<TExchangeCommand<Import<CImportGedcomDlg, CRecentLists::ImportGedcom>>>(command::ImportGedcom),
        on::Run<TExchangeCommand<ImportAnimAll<kContactRegister>>>(command::ImportAnimAllHumans),
        on::Run<TExchangeCommand<ImportAnimAll<kAnimalRegister>>>(command::ImportAnimAllAnimals),
        on::Run<TExchangeCommand<Import<CImportCompupedDlg, CRecentLists::ImportCompuped>>>(command::ImportCompuped),
        on::Run<TExchangeCommand<Import<CImportKcbsDatabaseDlg, CRecentLists::ImportKcbs>>>(
            command::ImportKcbsDatabase),
        on::Run<TExchangeCommand<Import<CImportKcbsMergeDlg, CRecentLists::ImportKcbsMerge>>>(command::ImportKcbsMerge),
        on::Run<TExchangeCommand<ExportText, CurrentRecord>>(command::ExportText),
        on::Run<TExchangeCommand<ExportXml, CurrentRecord>>(command::ExportXml),
        on::Run<TExchangeCommand<Configure<OrganiseExportLayouts>, List>>(command::ExportLayouts),
        on::Run<TExchangeCommand<Configure<OrganiseImportLayouts>, List>>(command::ImportLayouts),
        on::Run<TExchangeCommand<Configure<EditFieldNames>, List>>(command::FieldNames),
    }};
