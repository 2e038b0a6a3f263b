/*
 * Moves colours towards white, one channel at a time.
 */
#include "pictures/picture_options.h"

#include <cmath>

bool CPictureOptions::IsLightening() const { return std::abs(lightenFactor - 1) > kLightenTolerance; }

int CPictureOptions::Lighten(int channel) const {
    if (!IsLightening())
        return channel;
    // Factor 0.5 takes channel 100 to 100 + int(77.5) = 177; the clamp keeps results within 255.
    return channel + int(std::clamp(lightenFactor, 0.0, 1.0) * (255 - channel));
}

COLORREF CPictureOptions::LightenColour(COLORREF original) const {
    return RGB(Lighten(GetRValue(original)), Lighten(GetGValue(original)), Lighten(GetBValue(original)));
}
