#pragma once

// The window layer without a display, once for a program.
void StartWithoutDisplay();
