#pragma once

#include "platform/data/base/string.h"

#include <array>
#include <span>

// The colours with names, in the order of the cells in which they are offered. Names may hold terms.
struct CNamedColour {
    COLORREF colour;
    const char *name;
};
std::span<const CNamedColour> GetNamedColours();

CString GetColourName(COLORREF colour); // "Custom Colour" for one without a name
CString GetColourText(COLORREF colour); // its name, else "#rrggbb" or "Default"
// Reads either, in any case; FALSE for anything else.
BOOL ParseColourText(const CString &text, COLORREF &colour);

// The colours that the user has mixed; all white until he does.
//
//   a list of 17 texts: "a", then each as "#rrggbb"
inline std::array<COLORREF, 16> g_customColours = [] {
    std::array<COLORREF, 16> colours;
    colours.fill(RGB(255, 255, 255));
    return colours;
}();
void ResetCustomColours();
CString CustomColoursToText();
BOOL CustomColoursFromText(const CString &text); // FALSE leaves them white

COLORREF LightenColour(COLORREF colour, int percent);
inline COLORREF LightenColourHalf(COLORREF colour) { return LightenColour(colour, 50); }
