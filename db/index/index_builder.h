#pragma once

#include "db/index/index_list.h"

class CRegistersDocument;

// Fills indexes of one register from all of its records and sorts them by keys that are read once for all of them. What
// is large waits in temporary files meanwhile.
void BuildRegisterIndexes(CRegister &reg, std::span<CRegisterIndex *const> indexes, CProgress *progress = nullptr,
                          ValueVersion version = CurrentValue, BOOL forceTrim = FALSE);
// How far that moves the progress (db/progress_loan.h).
int GetBuildSteps(const CRegister &reg, CIndexList::Group group);
// Are so many changes among so many records worth building indexes anew?
bool IsRebuildCheaper(const CRegister &reg, int changes, int count);
// How far a commit moves the progress: of so many records, and of what is pending.
int GetCommitSteps(const CRegister &reg, int changed, int added = 0);
int GetCommitSteps(const CRegistersDocument &document);

// All that pass the filter, in the order of the index.
std::vector<int> FindMatches(const CRegisterIndex &index, const CEntryMatchData &filter,
                             ValueVersion version = CurrentValue);

// Equal records stand by number.
void SortRecordNumbers(CRegister &reg, std::vector<int> &recordNos, const CEntryCompareData &order,
                       ValueVersion version = CurrentValue);
