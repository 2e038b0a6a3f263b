#pragma once

#include "platform/data/base/string.h"

class CObject;

// The column widths and row heights that the user has chosen, by a key that each list names. In the settings store they
// are the value "Extents" of the section "ListWindows": how many, then ",key=pixels" for each.
int GetColumnExtent(const CString &key); // 0 when absent
void SetColumnExtent(const CString &key, int pixels);
BOOL ExchangeListWindowSettings(CObject *holder, BOOL load); // persist/settings.h
