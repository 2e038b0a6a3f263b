#pragma once

#include "core/terms/lookup_list.h"

// The lists by which imports translate texts, each read when first asked for. The user is told of a file that cannot be
// read; its list is empty.
const CLookupList &GetImportLookupTable(const CString &path);
void ClearImportLookupTables();
