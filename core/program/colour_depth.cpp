/*
 * Translates a colour depth between its number, its stored letter and its shown name, and settles
 * the bits per pixel for a page. The number is a place in the lists here, so their order must stay
 * that of the enum.
 */
#include "core/program/colour_depth.h"

#include "core/program/machine.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"

#include <algorithm>

namespace {

constexpr std::string_view kStoredNames = "1,4,8,f,d,a";
// Device and automatic depth have no entry and are resolved before this is indexed.
constexpr int kBits[] = {1, 4, 8, 24};

int ChooseAutomatically(int dotsPerInch, BOOL colourFlag) {
    const int machineClass = GetMachineClass();
    // Up to 64 MB, or up to 512 MB without the flag, everything is black and white.
    if (machineClass < 2 || (machineClass < 4 && !colourFlag))
        return 1;
    // Classes 2, 3 and 4 give 150, 300 and 600 dots per inch.
    const int mostInFullColour = 150 << (machineClass - 2);
    return dotsPerInch > 2 * mostInFullColour ? 1 : dotsPerInch > mostInFullColour ? 8 : 24;
}

} // namespace

CString ColourDepthName(int depth) {
    return GetCommaListItem(kStoredNames, depth >= 0 && depth <= kAutomaticColours ? depth : kBlackAndWhite);
}

BOOL ParseColourDepth(std::string_view text, int &depth) {
    const int found = FindCommaListItem(kStoredNames, text);
    // An unknown text leaves the caller's depth as it was.
    if (found >= 0)
        depth = found;
    return found >= 0;
}

CString ColourDepthDisplayName(int depth) {
    if (depth < 0)
        return {};
    return GetCommaListItem(g_bAmericanEnglish ? "Black + White,16 Colors,256 Colors,Full Color,Device,Auto"
                                               : "Black + White,16 Colours,256 Colours,Full Colour,Device,Auto",
                            depth);
}

int ColourDepthCodeForBits(int bitsPerPixel) {
    // 16 bits reach the steps 4 and 8, which gives 2, k256Colours.
    return int(std::count_if(kBits + 1, std::end(kBits), [&](int bits) { return bitsPerPixel >= bits; }));
}

CChosenColours ChooseColourDepth(int dotsPerInch, int depth, BOOL colourFlag, int deviceBits) {
    int bits = 1;
    if (depth == kAutomaticColours)
        bits = ChooseAutomatically(dotsPerInch, colourFlag);
    else if (depth == kDeviceColours)
        bits = deviceBits == 16 ? 8 : std::min(deviceBits, 24);
    else if (depth >= 0 && depth <= kFullColour)
        bits = kBits[depth];
    if (deviceBits < 16)
        bits = std::min(bits, deviceBits);
    return {bits, bits >= 8 ? colourFlag : FALSE};
}
