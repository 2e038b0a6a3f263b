#pragma once

#include "platform/data/base/collections.h"

#include <optional>
#include <span>

class CFieldReplace;
class CProgress;
class CRegister;
class CRegisterIndex;

struct CReplaceOutcome {
    int changedCount = 0;
    CStringArray refusals; // lines of a report, for the records that stay as they were
};

// In one transaction. Nothing when the user has cancelled; all is then as it was.
std::optional<CReplaceOutcome> ReplaceInRecords(CRegister &reg, std::span<const int> recordNos,
                                                const CFieldReplace &rule, CProgress &progress);

// Asks for records and a rule, applies it and tells what came of it.
void FindAndReplace(CRegisterIndex &listed, int currentRecord);
