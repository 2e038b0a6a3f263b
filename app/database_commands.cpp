/*
 * Runs the commands for the open database: checks, properties, windows that lead to its records,
 * the find box and the choice of a register. Where one class serves several commands, m_id tells
 * them apart.
 */
#include "app/database_commands.h"

#include "core/program/commands.h"
#include "recordui/database/database_properties_dlg.h"
#include "recordui/database/inconsistency_checks.h"
#include "recordui/list/record_list_view.h"
#include "recordui/list/update_hint.h"
#include "recordui/litter/litter_dialogs.h"

int CDatabaseCommand::DoExecute() {
    CMainDoc &document = GetTarget();
    switch (m_id) {
    case command::DetectInconsistencies:
        CheckInconsistencies(document);
        break;
    case command::ClearHistoryFields:
        document.ClearHistoryFields();
        break;
    case command::DatabaseProperties:
        CDatabasePropertiesDlg(document).DoModal();
        break;
    }
    return TRUE;
}

int CRecordWindowsCommand::DoExecute() {
    CMainDoc &document = GetTarget();
    const CRecordListView *view = CRecordListView::Find(document);
    // Returns what Organise says and skips the update of the views below.
    if (m_id == command::ContactTitles)
        return document.GetContactTitles().Organise(&document);
    // Any number but these two adds a litter, starting from the list's current record, or from
    // kNoRecord when there is no list view. If AddLitter fails, the views are left alone.
    if (m_id == command::BreedersAndOwners)
        CRegisterListDlg(nullptr, document.m_contacts).DoModal();
    else if (!AddLitter(document.m_animals, view ? view->GetCurrentRecordNo() : kNoRecord))
        return FALSE;
    document.UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
    return TRUE;
}

int CGoToFindBoxCommand::DoExecute() {
    if (CRecordListView *view = CRecordListView::Find(GetTarget()))
        view->FocusFindBox();
    return TRUE;
}

// Check mark and activation both ask here, so they mean the same register.
int CSelectRegisterCommand::GetRegisterNo() const {
    return (m_id == command::GoToAnimals ? GetTarget().m_animals : GetTarget().m_contacts).GetId();
}
