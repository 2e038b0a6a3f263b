#include "db/engine_host.h"

#include <utility>

static CEngineHost g_noWindows;
static CEngineHost *g_host = &g_noWindows;

CEngineHost &EngineHost() { return *g_host; }
CEngineHost *SetEngineHost(CEngineHost *host) { return std::exchange(g_host, host ? host : &g_noWindows); }
