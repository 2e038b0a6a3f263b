#pragma once

// At start-up: tells Design Mode which commands it blocks.
void SetDesignModeCommands();
