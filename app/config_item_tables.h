#pragma once

#include "persist/config_item_list.h"

// Which windows edit and organise the program's configuration items.
CConfigItemHost MakeConfigItemHost();
