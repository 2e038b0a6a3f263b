#pragma once

#include "platform/data/base/string.h"

// How many colours a page of a PDF file gets as a picture. The numbers are the places in lists of choices.
enum EColourDepth : int { kBlackAndWhite, k16Colours, k256Colours, kFullColour, kDeviceColours, kAutomaticColours };

CString ColourDepthName(int depth); // as stored: "1", "4", "8", "f", "d", "a"
BOOL ParseColourDepth(std::string_view text, int &depth);
CString ColourDepthDisplayName(int depth); // "256 Colours"
int ColourDepthCodeForBits(int bitsPerPixel);

struct CChosenColours {
    int bitsPerPixel;
    BOOL colourFlag; // smooth edges, which take more than 16 colours
};
// The automatic depth falls as the resolution rises, and sooner on a small machine. Screens have full colour, so the
// choice is the same for them and for printers.
CChosenColours ChooseColourDepth(int dotsPerInch, int depth, BOOL colourFlag, int deviceBits);
