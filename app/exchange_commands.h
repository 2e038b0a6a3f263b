#pragma once

#include "platform/data/objects/command.h"

// What a document does with imports and exports, their layouts, and the names of user fields.
extern const CMessageMap kExchangeCommands;
