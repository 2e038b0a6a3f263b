#pragma once

#include "platform/data/base/collections.h"

// Money is written and read by patterns: S the currency symbol, X the whole units in groups, "." the decimal symbol, Y
// the hundredths, y the same unless they are 00, then perhaps "#red", "#blue" or "#green". All else stands for itself.

COLORREF GetCurrencyColour(std::string_view pattern); // the automatic colour without a known mark
CString GetCurrencyPatternDisplay(std::string_view pattern);

// The patterns that a user can choose from.
struct CCurrencyFormatChoices {
    CStringArray positive, negative;
};
const CCurrencyFormatChoices &GetCurrencyFormatChoices();
