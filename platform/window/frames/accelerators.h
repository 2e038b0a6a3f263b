#pragma once

#include "platform/data/resources/resources.h"
#include "platform/window/core/messages.h"

// The command of the key that was pressed, 0 when the table has none for it. A null table is empty.
UINT FindAccelerator(const std::vector<CAccelerator> *table, const MSG &message);
