#pragma once

#include "platform/data/objects/command.h"

#include <vector>

class CRegistersDocument;

// A menu may hold the same command for several records. Each such item gets a number of its own, which leads back to
// the record and its command. The owner resets the map for each menu, and offers it every command first.
class CDynamicCommandMap {
public:
    static constexpr UINT kFirstId = 55000;

    void Reset(CRegistersDocument *document = nullptr);
    UINT Add(UINT command, int registerNo, int recordNo); // the number of the item
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info);

private:
    struct CEntry {
        UINT command;
        int registerNo, recordNo;
    };

    CRegistersDocument *m_document = nullptr;
    std::vector<CEntry> m_entries;
};
