#pragma once

#include "platform/window/drawing/system_colours.h"

// Is the text of windows lighter than their face?
inline bool IsDarkDesktop() {
    const auto getBrightness = [](int index) {
        const COLORREF colour = GetSysColor(index);
        return GetRValue(colour) + GetGValue(colour) + GetBValue(colour);
    };
    return getBrightness(COLOR_BTNFACE) < getBrightness(COLOR_BTNTEXT);
}
