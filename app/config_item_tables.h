#pragma once

// From now on, configuration items open their editors, and their lists an organiser.
void SetConfigItemTables();
