#pragma once

// Private to the layer.

#include "platform/data/base/types.h"

// Few desktops let a beep be heard, so it is also seen: whoever refuses lights up for a moment.
void BeepAndBlink();
void BlinkWindow(HWND window);
