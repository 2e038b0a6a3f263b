/*
 * Turns the automatic colour into a real one for drawing; a null context counts as paper and so
 * gives black.
 */
#include "ui/controls/looks/default_text_colour.h"

#include "core/program/preferences.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

COLORREF GetDefaultTextColour(const CDC *dc) {
    if (g_crDefaultPrintTextColour != kAutomaticColour)
        return g_crDefaultPrintTextColour;
    return dc && dc->GetDeviceCaps(TECHNOLOGY) == DT_RASDISPLAY ? GetSysColor(COLOR_WINDOWTEXT) : RGB(0, 0, 0);
}
