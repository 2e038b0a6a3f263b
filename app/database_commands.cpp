#include "app/database_commands.h"

#include "core/commands.h"
#include "recordui/database/database_properties_dlg.h"
#include "recordui/database/inconsistency_checks.h"
#include "recordui/list/record_list_view.h"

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

int CGoToFindBoxCommand::DoExecute() {
    if (CRecordListView *view = CRecordListView::Find(GetTarget()))
        view->FocusFindBox();
    return TRUE;
}

int CSelectRegisterCommand::GetRegisterNo() const {
    return (m_id == command::GoToAnimals ? GetTarget().m_animals : GetTarget().m_contacts).GetId();
}
