#pragma once

#include "ui/controls/looks/style_button.h"

class CRegister;

// Options for a style button, with the user's fields called as he has named them.
CStyleOffer MakeDetailsOffer(const CDisplayStyleOptions &options, CRegister &reg, BOOL alignmentChoosable = FALSE);
