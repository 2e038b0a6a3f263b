#pragma once

#include "platform/data/base/string.h"

#include <functional>

// The system or a terminal wants the program to end by SIGTERM, SIGINT or SIGHUP: called with that name, from the
// message loop, in place of the sudden end.
void WatchEndSignals(std::function<void(const CString &signal)> onSignal);
