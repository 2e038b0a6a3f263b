#include "app/form_view_setup.h"

#include "app/config_data/config_data.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "core/program/commands.h"
#include "formview/window/design_mode.h"
#include "formview/window/form_view_host.h"
#include "platform/window/frames/win_app.h"

namespace {

CMainFrame *FindMainFrame() { return DynamicDownCast<CMainFrame>(AfxGetMainWnd()); }

void QueueMessage(const CString &promptKey, const CString &text) {
    if (CMainFrame *frame = FindMainFrame())
        frame->QueueFrameMessage(promptKey, text);
}

int TrackDropDownMenu(CIconPopupMenu &menu) { return FindMainFrame() ? FindMainFrame()->TrackDropDownMenu(menu) : -1; }

void SaveAsDatabase(const CFormViewHost::CExportedForm &form, const CString &path) {
    constexpr DWORD kHoldsOneForm = 2;
    CMainDoc document;
    document.SetSmallMemoryLimits(TRUE);
    document.m_flags |= kHoldsOneForm | kMergeSource;
    document.GetRegister(form.registerNo).m_forms.SetItem(form.name, form.text, form.picture);
    document.OnSaveDocument(path);
}

// Whatever would change or leave the database, the record or the list of forms.
void BlockCommandsInDesignMode() {
    using namespace command;
    CCommandHandlerMap &guard = DesignModeCommandGuard();
    for (const auto &[first, last] : {std::pair<UINT, UINT>(ID_FILE_MRU_FIRST, ID_FILE_MRU_LAST),
                                      {ImportAllConfiguration, ResetTextStyles},
                                      {FirstFavourite, LastFavourite}})
        for (UINT id = first; id <= last; ++id)
            guard.AddCommands({id});

    // The database
    guard.AddCommands({ID_APP_EXIT, ID_FILE_NEW, ID_FILE_OPEN, ID_FILE_SAVE, ID_FILE_SAVE_AS, Backup, Restore,
                       TestBackup, DetectInconsistencies, RepairDatabase, ClearHistoryFields, RecentEmails,
                       RecentWebSites});
    guard.AddCommands({ImportDatabase, ImportXml, ImportAnimalsText, ImportContactsText, ImportGedcom, ImportCompuped,
                       ImportAnimAllHumans, ImportAnimAllAnimals, ImportKcbsDatabase, ImportKcbsMerge, ExportText,
                       ExportXml});
    // Records
    guard.AddCommands({AddRecord, AddRecordQuick, AddRecordAdvanced, UpdateRecord, UpdateRecordQuick,
                       UpdateRecordAdvanced, DuplicateRecord, DuplicateRecordQuick, DuplicateRecordAdvanced,
                       DeleteRecord, DeleteRecords});
    guard.AddCommands({UpdateNotes, UpdateUserFields, UpdateIndicatedRecord, FindAndReplace, AddOwnedAnimal,
                       AddBredAnimal, AddLitter, BreedersAndOwners, VisitWebSite, SendMail});
    // The list, and the place in it
    guard.AddCommands({GoBack, GoForward, GoToAnimals, GoToContacts, GoToRecord, Find, FindNext, PowerFind, Search,
                       AddFavourite, OrganiseFavourites});
    guard.AddCommands({SearchDescendants, SearchFullSiblings, SearchFatherSideSiblings, SearchMotherSideSiblings,
                       SearchLittermates, SearchOwnedAnimals, SearchBredAnimals});
    // Forms and configuration
    guard.AddCommands({FormProperties, NewForm, OrganiseForms, FormTemplates, ExportDisplayedForm, Preferences,
                       MessagePrompts, ConfigureToolbar, ContactTitles, PrinterPaperConfigs, TextStyles, FieldNames,
                       Terminology, ExportLayouts, ImportLayouts});
    guard.AddCommands({33282, 33119, 33192, 33190, 33191, 33189, 33214, 33228, 33237, 33241, 33242,
                       33231, 33245, 33243, 33246, 33232, 33233, 33236, 33235, 33234, 33244, 33239,
                       33238, 33161, 33160, 33122, 33124, 33123, 33127, 33133, 90,    33003}); // of other editions
}

} // namespace

void SetUpFormView() {
    g_formViewHost = {&QueueMessage, &TrackDropDownMenu, &SaveAsDatabase};
    BlockCommandsInDesignMode();
}
