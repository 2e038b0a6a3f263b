#pragma once

#include "platform/data/base/string.h"

#include <vector>

// A yardstick for lists: the toolkit's own one, filled and sorted.
void FillToolkitList(const std::vector<CString> &texts);
