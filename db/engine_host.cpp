/*
 * Defines the one host object through which the engine reaches its surroundings.
 */
#include "db/engine_host.h"

CEngineHost g_engineHost;
