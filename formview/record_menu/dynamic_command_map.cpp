/*
 * Numbers menu items by their place in a list: after a Reset the third Add returns 55002, and
 * OnCmdMsg subtracts 55000 to find that entry again.
 */
#include "formview/record_menu/dynamic_command_map.h"

#include "db/registers_document.h"

void CDynamicCommandMap::Reset(CRegistersDocument *document) {
    m_document = document;
    m_entries.clear();
}

UINT CDynamicCommandMap::Add(UINT command, int registerNo, int recordNo) {
    m_entries.push_back({command, registerNo, recordNo});
    return kFirstId + UINT(m_entries.size()) - 1;
}

BOOL CDynamicCommandMap::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    if (!m_document || id < kFirstId || id - kFirstId >= m_entries.size())
        return FALSE;
    // A copy, so that it outlasts a Reset or Add made while the command runs.
    const CEntry entry = m_entries[id - kFirstId];
    return m_document->GetRegister(entry.registerNo)
        .RouteCommandToRecord(entry.recordNo, entry.command, code, extra, info);
}
