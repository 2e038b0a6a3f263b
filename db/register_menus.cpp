/*
 * Hands commands to a record or to the prototype, and builds the menu in which a record's own
 * items precede the prototype's.
 */
#include "core/program/commands.h"
#include "db/engine_host.h"
#include "db/view_redraw_lock.h"

BOOL CRegister::RouteCommandToRecord(int recordNo, UINT command, int code, void *extra, CCmdHandlerInfo *info) {
    return IsUsed(recordNo) && !m_document.IsBusy() &&
           g_engineHost.onRecordCommand(GetRecord(recordNo), command, code, extra, info);
}

// While a transaction of this register is open, the prototype gets no command and the result is
// FALSE.
BOOL CRegister::RouteCommandToPrototype(UINT command, int code, void *extra, CCmdHandlerInfo *info) {
    return !m_transaction.IsOpen() && m_prototype->OnCmdMsg(command, code, extra, info);
}

void CRegister::BuildRecordMenu(CRecord *record, CRecordMenu &menu) {
    if (record)
        record->BuildMenu(menu);
    m_prototype->OnPrototypeMenu(menu);
    menu.SeparateItems();
    menu.AddCommand(command::AddRecord);
}
