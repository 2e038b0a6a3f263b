#pragma once

#include "db/index/register_index.h"

// Fills indexes of one register from all of its records and sorts them by keys that are read once for all of them. What
// is large waits in temporary files meanwhile.
void BuildRegisterIndexes(CRegister &reg, std::span<CRegisterIndex *const> indexes, CProgress *progress = nullptr,
                          ValueVersion version = CurrentValue, BOOL forceTrim = FALSE);

// Equal records stand by number.
void SortRecordNumbers(CRegister &reg, std::vector<int> &recordNos, const CEntryCompareData &order,
                       ValueVersion version = CurrentValue);
