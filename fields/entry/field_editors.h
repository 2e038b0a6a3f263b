#pragma once

#include "fields/base/field_value.h"

class CWnd;

// Lets the user change a value in a small dialog of its type; TRUE after OK. A link has none.
BOOL EditFieldValue(CFieldValue &value, const CFieldRegister &reg, CWnd *parent);
