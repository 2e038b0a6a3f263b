#pragma once

#include "db/index/register_index.h"

// Fills indexes of one register from all of its records in one pass, and sorts them by keys that are read once for all
// of them. Large registers wait in temporary files meanwhile.
void BuildRegisterIndexes(CRegister &reg, std::span<CRegisterIndex *const> indexes, CProgress *progress = nullptr,
                          ValueVersion version = CurrentValue, BOOL forceTrim = FALSE);
