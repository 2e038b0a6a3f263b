/*
 * Keeps one copy of each pen, brush, font and picture strip that the program's drawing shares.
 * They are static objects made when first asked for, so the pointers and references handed out
 * stay valid while colours change. Pens and brushes take the current desktop colour at each
 * request, the pictures only through RefreshSystemColours, and the fonts keep what they were made
 * with.
 */
#include "ui/framework/drawing/shared_drawing.h"

#include "core/program/preferences.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"

#include <array>

// Assigns to the stored tool instead of replacing it, so a pointer from an earlier request shows
// the new colour too. A pointer that is merely kept goes on with the old colour until someone asks
// for that index again.
template <class Tool> static const Tool *Follow(Tool &tool, const Tool &current) {
    tool = current;
    return &tool;
}

const CPen *GetSharedPen(int colour) {
    static std::array<CPen, kSystemColourCount> pens;
    return Follow(pens.at(colour), CPen(PS_SOLID, 1, GetSysColor(colour)));
}

const CBrush *GetSharedBrush(int colour) {
    static std::array<CBrush, kSystemColourCount> brushes;
    return Follow(brushes.at(colour), CBrush(GetSysColor(colour)));
}

CImageList &SharedImageList() {
    static CImageList images;
    // Filled on first use; later calls find images and return at once.
    if (images.GetImageCount() == 0)
        DrawPictures(images);
    return images;
}

void RefreshSystemColours() { DrawPictures(SharedImageList()); }

static CFont MakeGuiFont(int tenths, int weight) {
    LOGFONT font = GetDefaultGuiFont().GetLogFont();
    // Scaling keeps the sign of the height: with 12 tenths, -11 becomes -13.
    font.lfHeight = MulDiv(font.lfHeight, tenths, 10);
    font.lfWeight = weight;
    return CFont(font);
}

CFont &BoldGuiFont() {
    static CFont font = MakeGuiFont(10, FW_BOLD);
    return font;
}
CFont &SmallInterfaceFont() {
    static CFont font = MakeGuiFont(9, FW_NORMAL);
    return font;
}
CFont &LargeBoldFont() {
    static CFont font = MakeGuiFont(12, FW_BOLD);
    return font;
}

CFont &FixedPitchFont() {
    static CFont font = [] {
        LOGFONT description = GetDefaultGuiFont().GetLogFont();
        description.lfFaceName = "Courier New";
        description.lfPitchAndFamily = FIXED_PITCH;
        return CFont(description);
    }();
    return font;
}

static CFont MakeDialogFont(int weight) {
    LOGFONT font = GetDefaultGuiFont().GetLogFont();
    // A negative height is that of the characters, without the internal leading that a positive
    // one includes.
    font.lfHeight = -g_nListFontHeight;
    font.lfWeight = weight;
    return CFont(font);
}

CFont &GetDialogFont() {
    static CFont font = MakeDialogFont(FW_NORMAL);
    return font;
}
CFont &GetDialogFontBold() {
    static CFont font = MakeDialogFont(FW_BOLD);
    return font;
}
const TEXTMETRIC &GetDialogFontMetrics() { return GetDialogFont().GetMetrics().GetTextMetric(); }
const TEXTMETRIC &GetDialogFontBoldMetrics() { return GetDialogFontBold().GetMetrics().GetTextMetric(); }

CSize ScreenPixelsPerInch() {
    const CDC screen;
    return {screen.GetDeviceCaps(LOGPIXELSX), screen.GetDeviceCaps(LOGPIXELSY)};
}

int ScreenColourDepth() {
    const CDC screen;
    // A screen of 32 bits counts as 24.
    return std::min(24, screen.GetDeviceCaps(BITSPIXEL) * screen.GetDeviceCaps(PLANES));
}
