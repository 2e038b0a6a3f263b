#pragma once

#include "core/terms/terms.h"

#include <span>

class CRegister;

// Adds a row of texts as a record, or changes the one that has the same unique fields. Cells may hold terms; names of
// linked records are found or added; "Mr^John^Smith" is a full name. Field 0 skips a column.
void AddRecordsFromTable(CRegister &reg, const CTermMap &terms, std::span<const int> fieldIds,
                         std::span<const char *const> cells);

// kNoRecord for an empty name (an empty surname).
int FindOrAddContactByName(CRegister &contacts, const CString &name);
int FindOrAddAnimalByName(CRegister &animals, const CString &name);
