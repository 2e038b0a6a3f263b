#pragma once

#include "platform/data/base/types.h"

class CDC;

// What the automatic colour of texts and lines comes to: the user's choice, else that of the desktop on a screen and
// black on paper. The context may be null.
COLORREF GetDefaultTextColour(const CDC *dc);
