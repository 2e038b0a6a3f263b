// What the menus, keys and mouse do with the herd list.

#include "recordui/commands/list_commands.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/document/database_repair.h"
#include "db/record/record_ref.h"
#include "db/view_redraw_lock.h"
#include "formview/record_menu/record_icon_menu.h"
#include "formview/scope/record_scope.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "records/record_window_flags.h"
#include "recordui/list/update_hint.h"
#include "ui/controls/menus/menu_commands.h"

namespace {

// Lets one command class serve several menu items that differ only in how the record window opens.
// An id that is not in the table, such as AddRecord, gets 0 and thus no special flags.
int GetWindowFlags(UINT id) {
    constexpr struct {
        UINT id;
        int flags;
    } kVariants[] = {
        {command::AddRecordQuick, kQuickEntry},       {command::AddRecordAdvanced, kAdvancedEntry},
        {command::DuplicateRecordQuick, kQuickEntry}, {command::DuplicateRecordAdvanced, kAdvancedEntry},
        {command::UpdateRecordQuick, kQuickEntry},    {command::UpdateRecordAdvanced, kAdvancedEntry},
        {command::UpdateNotes, kStartOnNotes},        {command::UpdateUserFields, kStartOnUserFields},
    };
    for (const auto &variant : kVariants)
        if (variant.id == id)
            return variant.flags;
    return 0;
}

// Needs an index but no current record, so the first record can be added to an empty list.
class CAddCommand : public CListIndexCommand {
public:
    using CListIndexCommand::CListIndexCommand;

protected:
    int DoExecute() override {
        GetTarget().AddRecord(kNoRecord, GetWindowFlags(m_id));
        return TRUE;
    }
};

// Takes the same way as adding, except that the current record is handed over as the model. Hence
// the stricter base, which wants a current record.
class CDuplicateCommand : public CListRecordCommand {
public:
    using CListRecordCommand::CListRecordCommand;

protected:
    int DoExecute() override {
        GetTarget().AddRecord(GetTarget().GetCurrentRecordNo(), GetWindowFlags(m_id));
        return TRUE;
    }
};

class CUpdateCommand : public CListRecordCommand {
public:
    using CListRecordCommand::CListRecordCommand;

protected:
    int DoExecute() override {
        GetTarget().UpdateRecord(GetWindowFlags(m_id));
        return TRUE;
    }
};

// Serves two ids and tells them apart by m_id: one deletes the current record, the other goes on
// to DeleteRecords.
class CDeleteCommand : public CListRecordCommand {
public:
    using CListRecordCommand::CListRecordCommand;

protected:
    int DoExecute() override {
        if (m_id == command::DeleteRecord)
            GetTarget().DeleteRecord();
        else
            GetTarget().DeleteRecords();
        return TRUE;
    }
};

// Concerns the whole document, so it builds on the base that asks for neither an index nor a
// current record.
class CRepairCommand : public CRecordListCommand {
public:
    using CRecordListCommand::CRecordListCommand;

protected:
    int DoExecute() override {
        CRegistersDocument &document = GetTarget().GetRegister().GetDocument();
        // Without a repair the document is not marked as modified, and the command reports
        // failure.
        if (!RepairDatabase(document, RepairReason::AskedFor))
            return FALSE;
        document.SetModifiedFlag();
        return TRUE;
    }
};

} // namespace

// Ids that share a class are told apart inside it by m_id, mostly through GetWindowFlags. A new
// variant therefore needs an entry here and, if its window opens differently, one in that table.
const CMessageMap CRecordListView::messageMap =
    CCommandMap{&searchMessageMap,
                {
                    on::Control<&CRecordListView::OnViewChosen>(CBN_SELCHANGE, kViewCombo),
                    on::Notify<&CRecordListView::OnCaretChange>(LWN_CARETCHANGE, kList),
                    on::Notify<&CRecordListView::OnRowActivated>(LWN_ACTIVATE, kList),
                    on::Notify<&CRecordListView::OnRowContextMenu>(LWN_CONTEXTMENU, kList),

                    on::Run<CAddCommand>(command::AddRecord),
                    on::Run<CAddCommand>(command::AddRecordQuick),
                    on::Run<CAddCommand>(command::AddRecordAdvanced),

                    on::Run<CDuplicateCommand>(command::DuplicateRecord),
                    on::Run<CDuplicateCommand>(command::DuplicateRecordQuick),
                    on::Run<CDuplicateCommand>(command::DuplicateRecordAdvanced),

                    on::Run<CUpdateCommand>(command::UpdateRecord),
                    on::Run<CUpdateCommand>(command::UpdateRecordQuick),
                    on::Run<CUpdateCommand>(command::UpdateRecordAdvanced),
                    on::Run<CUpdateCommand>(command::UpdateNotes, command::UpdateUserFields),

                    on::Run<CDeleteCommand>(command::DeleteRecord, command::DeleteRecords),
                    on::Run<CRepairCommand>(command::RepairDatabase),
                }};

// Offers a command to several receivers in turn. On the way it uses the update request for
// FindNext as the sign to rebuild the tail of that menu, so that its items fit the record that is
// current now. Only with CN_UPDATE_COMMAND_UI is extra used as a CCmdUI.
BOOL CRecordListView::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    if (!m_register)
        return CBarDialogView::OnCmdMsg(id, code, extra, info);
    // This item stands in one menu only, which is about to open.
    if (const auto *ui = static_cast<CCmdUI *>(extra); code == CN_UPDATE_COMMAND_UI && id == command::FindNext && ui)
        if (auto *menu = DynamicDownCast<CIconMenu>(ui->m_pMenu); menu && !ui->m_pSubMenu)
            RebuildMenuTail(*menu);
    // The first that handles the command ends the search, so the order is one of precedence:
    // commands of the record menu last built, then the current record, then the prototype of its
    // kind, and the view itself last.
    return m_recordMenuCommands.OnCmdMsg(id, code, extra, info) ||
           m_register->RouteCommandToRecord(GetCurrentRecordNo(), id, code, extra, info) ||
           m_register->RouteCommandToPrototype(id, code, extra, info) ||
           CBarDialogView::OnCmdMsg(id, code, extra, info);
}

// --- Adding, changing, deleting

void CRecordListView::AddRecord(int basedOn, int flags) {
    const CRecordRef original(*m_register, basedOn);
    // Lives until the end of the function, and so spans the message and the redrawing in
    // ShowChangedRecord too.
    CRegister::CLock lock;
    // recordNo has no value until AddRecord succeeds, so it may be read only inside this branch.
    if (int recordNo; m_register->AddRecord({.basedOn = original.Get(), .windowFlags = flags}, lock, &recordNo))
        ShowChangedRecord(recordNo,
                          "This %s does not meet the inclusion criteria for the active index('%s').\n\nTo see "
                          "this %s in the list, you will need to switch to a different index.");
}

void CRecordListView::UpdateRecord(int flags) {
    const int recordNo = GetCurrentRecordNo(); // afterwards another may stand in its row
    CRegister::CLock lock;
    if (m_register->ShowRecordDetails(recordNo, flags, nullptr, lock))
        ShowChangedRecord(recordNo, "Following the changes you have made, this %s no longer meets the inclusion "
                                    "criteria for the active index('%s').\n\nTo see this %s in the list, you will "
                                    "need to switch to a different index.");
}

// Makes the changed record the selected one, or explains why it is not in the list. whyMissing
// must hold three %s, filled with the record kind, the index name and the kind again. It needs a
// current index, which CListIndexCommand::IsEnabled asks for.
void CRecordListView::ShowChangedRecord(int recordNo, const char *whyMissing) {
    CRegisterIndex &index = *GetCurrentIndex();
    const char *const kind = m_register->Schema().m_singular;
    // The position is saved before ShowChanges, whose SyncSelection then finds the record to
    // select.
    if (index.FindRecordPosition(recordNo) >= 0)
        index.SavePosition(recordNo);
    else
        InfoBox("AddOrUpdateRecordNotInIndex", 0, whyMissing, kind, ExpandTerms(index.m_displayName).GetString(), kind);
    ShowChanges();
}

void CRecordListView::DeleteRecord() {
    if (CRegister::CLock lock; m_register->DeleteRecord(nullptr, lock, GetCurrentRecordNo()))
        ShowChanges();
}

void CRecordListView::DeleteRecords() {
    if (CRegister::CLock lock;
        m_register->DeleteRecords(nullptr, lock, *GetCurrentIndex(), GetCurrentRecordNo(), CRecordScope::kCurrent))
        ShowChanges();
}

// In place of a record that has gone, the one that has moved up into its row is selected.
void CRecordListView::ShowChanges() {
    // UpdateAllViews passes over the view it is given as the sender, so this one brings its own
    // selection up to date first.
    SyncSelection();
    GetRegisters().UpdateAllViews(this, kEverythingChanged);
}

// --- Menus

void CRecordListView::OnRowActivated(NMHDR *, LRESULT *) { PostMessage(WM_COMMAND, command::UpdateRecord); }

void CRecordListView::OnRowContextMenu(NMHDR *notice, LRESULT *) {
    const auto &row = *static_cast<NMRECORDITEM *>(notice);
    CPoint at = row.point;
    if (at.x < 0 || at.y < 0) { // asked for by a key
        const CRect rect = m_list.GetItemRect(row.index);
        // A key gives no point, so the menu opens at the middle of the row, or of the list if the
        // row has no visible rectangle. Both are client coordinates, as the conversion below
        // expects.
        at = (rect.IsRectEmpty() ? m_list.GetClientRect() : rect).CenterPoint();
    }
    m_list.ClientToScreen(&at);

    CIconPopupMenu menu;
    // Empties the store of commands before the new menu fills it. OnCmdMsg asks this store first
    // when the chosen command comes back through the frame.
    m_recordMenuCommands.Reset(&GetRegisters());
    {
        CRecordIconMenu items(menu, m_recordMenuCommands);
        // Built for the row the notice names, not for GetCurrentRecordNo().
        m_register->BuildRecordMenu(CRecordRef(*m_register, row.recordNo).Get(), items);
    }
    CWnd *const frame = AfxGetMainWnd();
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(frame, at.x, at.y);
    // Track gives 0 when the menu is dismissed. The command must be sent, not posted: a posted one
    // would arrive after the Reset below, when the store no longer knows it.
    if (const int chosen = menu.Track(TPM_RIGHTBUTTON))
        frame->SendMessage(WM_COMMAND, chosen);
    m_recordMenuCommands.Reset();
}

// Behind its fourth separator, the menu of the record kind offers what can be done with the current record. What all
// records have in common stands above already.
void CRecordListView::RebuildMenuTail(CIconMenu &menu) {
    constexpr int kOwnSeparators = 4;
    int kept = 0;
    // Counts up to and including the fourth separator. With separators at 1, 3, 5 and 7, kept ends
    // as 8 and the items from 8 on are replaced. A menu with fewer separators is kept whole, and
    // the new items go behind it. Adding a separator to the fixed part means raising
    // kOwnSeparators.
    for (int separators = 0; kept < menu.GetMenuItemCount() && separators < kOwnSeparators; ++kept)
        separators += (menu.GetMenuState(kept, MF_BYPOSITION) & MF_SEPARATOR) != 0;
    // The position stays the same because the items behind a deleted one move up.
    while (menu.GetMenuItemCount() > kept)
        menu.DeleteItem(kept, MF_BYPOSITION);

    const CRecordRef current(*m_register, GetCurrentRecordNo());
    // Drops the commands of the previous opening. Unlike in OnRowContextMenu they are not reset at
    // the end, since the choice is made only after this method has returned.
    m_recordMenuCommands.Reset(&GetRegisters());
    CRecordIconMenu items(menu, m_recordMenuCommands);
    // Without a current record the prototype supplies the items of its kind.
    CRecord &record = current ? *current : m_register->GetPrototype();
    record.AddKindMenuItems(items);
    record.AddRelatedRecordMenus(items);
}
