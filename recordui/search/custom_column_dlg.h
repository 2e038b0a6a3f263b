#pragma once

#include "db/lists/custom_column.h"

// TRUE after OK.
BOOL EditColumn(CCustomColumn &column, CRegister &reg, CWnd *owner);
