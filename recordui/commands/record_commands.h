#pragma once

#include "platform/data/objects/command.h"

class CRecord;

// The commands that act on one record, wherever it is shown: go to it, update it, search for its relatives, write to a
// contact. Records know no window, so the engine's host brings their commands here.
extern const CMessageMap kAnimalCommands, kContactCommands;
BOOL RouteRecordCommand(CRecord &record, UINT id, int code, void *extra, CCmdHandlerInfo *info);
