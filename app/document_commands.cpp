// What the menus do with the open database.

#include "app/backup/backup_commands.h"
#include "app/config_data/config_data_commands.h"
#include "app/contact_links.h"
#include "app/database_commands.h"
#include "app/exchange_commands.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "app/preferences/preference_commands.h"
#include "core/program/commands.h"
#include "db/engine_host.h"
#include "platform/window/frames/win_app.h"
#include "recordui/list/update_hint.h"
#include "ui/framework/commands/command_object.h"

namespace {

// The places in a history menu take ids upward from here. The choice comes back as an index from
// 0, so the ids serve to tell the items apart and are not looked at afterwards.
constexpr UINT kFirstPlaceCommand = 56000;

// Bound to two ids, so m_id decides between them: ID_FILE_SAVE goes to DoFileSave, and Save As to
// DoSave with an empty argument.
class CSaveCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override { return m_id == ID_FILE_SAVE ? GetTarget().DoFileSave() : GetTarget().DoSave({}); }
};

class CAutoSaveCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override { return GetTarget().AutoSave(); }
};

class CShowAnimalListCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    // Does nothing and returns FALSE when the main window is not a CMainFrame or has no pane for
    // the record list.
    int DoExecute() override {
        auto *frame = DynamicDownCast<CMainFrame>(AfxGetMainWnd());
        CMainPane *pane = frame ? frame->GetRecordListPane() : nullptr;
        if (!pane)
            return FALSE;
        pane->ActivatePane(0);
        // The flag has to be set before the views are updated, as the update should find the
        // animal indexes marked as changed.
        GetTarget().m_animals.m_indexes.m_hasChanged = TRUE;
        GetTarget().UpdateAllViewsAndHistory();
        return TRUE;
    }
};

// Go Back and Go Forward, and the places that their arrows offer.
class CHistoryCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

    // An arrow and its menu share a direction, so both are grey when the history has no place on
    // that side. The base class is asked first and can refuse by itself.
    BOOL IsEnabled() override {
        const CRecordHistory &history = GetTarget().m_history;
        return CCommandObject::IsEnabled() && (IsBack() ? history.CanGoBack() : history.CanGoForward());
    }

protected:
    // Forward takes one step in the history itself. The other three ids work out a position first:
    // Go Back takes the one before the present, so 4 leads to 3, and the menus ask the user. A
    // negative position, from Go Back at 0 or a menu closed without a choice, returns FALSE before
    // the history is touched.
    int DoExecute() override {
        CRecordHistory &history = GetTarget().m_history;
        if (m_id == command::GoForward)
            return Show(history.GoForward());
        const int position = m_id == command::GoBack ? history.GetPosition() - 1 : ChooseHistoryEntry();
        // The place on show is handed over together with the new position, so it has to be fetched
        // before showPlace replaces it on the screen.
        return position >= 0 && Show(history.GoToHistoryPosition(position, g_engineHost.getShownPlace(GetTarget())));
    }

private:
    bool IsBack() const { return m_id == command::GoBack || m_id == command::GoBackMenu; }
    BOOL Show(const CRecordHistoryElement &place) { return g_engineHost.showPlace(GetTarget(), place); }

    // Offers the places on one side of the present one, nearest first, and returns the chosen
    // position or -1. At position 5, Back starts from 4 and lists 4, 3, 2, 1, 0; choosing the
    // third item (index 2) gives 4 + 2 * -1 = 2. Forward starts from 6, where index 0 gives 6.
    int ChooseHistoryEntry() {
        auto *frame = DynamicDownCast<CMainFrame>(AfxGetMainWnd());
        if (!frame)
            return -1;
        const CRecordHistory &history = GetTarget().m_history;
        const int step = IsBack() ? -1 : 1, first = history.GetPosition() + step;
        CIconPopupMenu menu;
        menu.m_expandsTerms = FALSE; // its items are names
        UINT command = kFirstPlaceCommand;
        // One loop serves both directions: going back it ends at the test for 0, going forward at
        // the test for the size. The step in the loop must stay the one used to turn the choice
        // into a position.
        for (int position = first; position >= 0 && position < history.GetSize(); position += step)
            menu.AppendItem(0, command++, history.GetMenuText(position),
                            int(GetTarget().GetRegister(history[position].registerNo).Schema().m_command));
        // A negative result means that nothing was chosen. It is tested before the sum, which
        // would otherwise turn it into a position on the wrong side.
        const int chosen = frame->TrackDropDownMenu(menu);
        return chosen < 0 ? -1 : first + chosen * step;
    }
};

// The organiser of a list that forms depend on.
class COrganiseCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override {
        CMainDoc &document = GetTarget();
        // A reference, so that Organise works on the document's own list and not on a copy. The
        // views are refreshed only when it reports a change.
        CConfigItemKind &list =
            m_id == command::TextStyles ? document.GetTextStyles() : document.GetPrinterPaperConfigs();
        if (list.Organise(&document))
            document.UpdateAllViewsAndHistory();
        return TRUE;
    }
};

class CChampionHighlightingCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    // Edit works on the document's own style, so a copy is taken beforehand to compare with.
    // Cancelling, or confirming without a change, returns FALSE and leaves the document unmodified
    // and the views as they are.
    int DoExecute() override {
        CMainDoc &document = GetTarget();
        const CChampionStyle before = document.m_championStyle;
        if (!document.m_championStyle.Edit(nullptr, "Champion Highlighting", FALSE, &document, 0) ||
            document.m_championStyle.IsEqual(before))
            return FALSE;
        document.SetModifiedFlag();
        document.UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
        return TRUE;
    }
};

class CAssertValidCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override { return TRUE; }
};

} // namespace

// Commands not listed here pass on to kExchangeCommands, and from there to the map of
// CKennelDocument. SetUpFormView also gives this map to the Design Mode guard, so a new entry is
// subject to it unless marked kAlsoInDesignMode. Where an entry has two ids, the command class
// tells them apart by m_id, as CSaveCommand and CHistoryCommand do.
const CMessageMap CMainDoc::messageMap =
    CCommandMap{&kExchangeCommands,
                {
                    on::Run<CSaveCommand>(ID_FILE_SAVE, ID_FILE_SAVE_AS),
                    on::Run<CAutoSaveCommand>(command::AutoSave, kAlsoInDesignMode),
                    on::Run<CBackupCommand>(command::Backup),
                    on::Run<CBackupCommand>(command::Restore, command::TestBackup),
                    on::Run<CPreferencesCommand>(command::Preferences),
                    on::Run<CTerminologyCommand>(command::Terminology),
                    on::Run<CShowAnimalListCommand>(command::ShowAnimalList, kAlsoInDesignMode),
                    on::Run<CHistoryCommand>(command::GoBack, command::GoBackMenu),
                    on::Run<CHistoryCommand>(command::GoForward, command::GoForwardMenu),
                    on::Run<COrganiseCommand>(command::TextStyles),
                    on::Run<COrganiseCommand>(command::PrinterPaperConfigs),
                    on::Run<CChampionHighlightingCommand>(command::ChampionHighlighting, kAlsoInDesignMode),
                    on::Run<CImportConfigDataCommand>(command::ImportAllConfiguration, command::ImportTextStyles),
                    on::Run<CResetConfigDataCommand>(command::ResetAllConfiguration, command::ResetTextStyles),
                    on::Run<CDatabaseCommand>(command::DetectInconsistencies),
                    on::Run<CDatabaseCommand>(command::ClearHistoryFields),
                    on::Run<CDatabaseCommand>(command::DatabaseProperties, kAlsoInDesignMode),
                    on::Run<CContactLinkCommand>(command::RecentEmails, command::RecentWebSitesMenu),
                    on::Run<CRecordWindowsCommand>(command::BreedersAndOwners, command::AddLitter),
                    on::Run<CRecordWindowsCommand>(command::ContactTitles),
                    on::Run<CGoToFindBoxCommand>(command::GoToFindBox, kAlsoInDesignMode),
                    on::Run<CSelectRegisterCommand>(command::GoToAnimals),
                    on::Run<CSelectRegisterCommand>(command::GoToContacts),
                    on::Run<CAssertValidCommand>(command::AssertDocumentValid, kAlsoInDesignMode),
                }};
