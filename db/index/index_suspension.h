#pragma once

class CProgress;
class CRegister;

// While records are deleted, the touched ones have left the deferred indexes. When they are many, all records have, and
// these indexes are built anew at the end.

void SuspendTouched(CRegister &reg); // what has been touched since the last time
void EndSuspension(CRegister &reg, CProgress *progress);
int GetSuspensionSteps(CRegister &reg); // of that progress (index_builder.h)
