#pragma once

#include "platform/data/base/types.h"

// The colours of the desktop's palette by number. 15, 16 and 20 are known to the program by number.
enum : int {
    COLOR_SCROLLBAR = 0,
    COLOR_DESKTOP = 1,
    COLOR_ACTIVECAPTION = 2,
    COLOR_INACTIVECAPTION = 3,
    COLOR_MENU = 4,
    COLOR_WINDOW = 5,
    COLOR_WINDOWFRAME = 6,
    COLOR_MENUTEXT = 7,
    COLOR_WINDOWTEXT = 8,
    COLOR_CAPTIONTEXT = 9,
    COLOR_APPWORKSPACE = 12,
    COLOR_HIGHLIGHT = 13,
    COLOR_HIGHLIGHTTEXT = 14,
    COLOR_BTNFACE = 15,
    COLOR_3DFACE = COLOR_BTNFACE,
    COLOR_BTNSHADOW = 16,
    COLOR_3DSHADOW = COLOR_BTNSHADOW,
    COLOR_GRAYTEXT = 17,
    COLOR_BTNTEXT = 18,
    COLOR_BTNHIGHLIGHT = 20,
    COLOR_3DHILIGHT = COLOR_BTNHIGHLIGHT,
    COLOR_3DDKSHADOW = 21,
    COLOR_3DLIGHT = 22,
    COLOR_INFOTEXT = 23,
    COLOR_INFOBK = 24,
    COLOR_OUTLINE = 25, // the one soft line that the style draws around its controls
    COLOR_HOTLIGHT = 26,
    COLOR_MENUHILIGHT = 29,
    COLOR_MENUBAR = 30,
    kSystemColourCount = 31,
};

// Follows the palette at once; windows are told by WM_SYSCOLORCHANGE.
COLORREF GetSysColor(int index);
