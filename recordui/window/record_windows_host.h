#pragma once

#include "db/engine_host.h"

// What the engine asks about records, answered with windows.
CEngineHost MakeRecordWindowsHost();
