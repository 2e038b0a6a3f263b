#pragma once

#include "platform/data/base/types.h"

// The hint of an update after which a view can keep nothing of what it shows.
inline constexpr LPARAM kEverythingChanged = 1;
