#pragma once

#include "platform/data/base/geometry.h"

// What every load of a picture takes besides the name:
//
//     picture.LoadFile(name, {.resolution = {300, 300}, .colour = blue, .maskFlag = TRUE});
struct CPictureOptions {
    CSize resolution = {}; // dots per inch of a bitmap, 0 for none; a page of a PDF file then gets 300
    double scale = 1;      // of a metafile's size, and of the resolution at which a page is rendered

    int colourDepth = 0;     // bits of a pixel of a page; 0: by the colour flag
    BOOL colourFlag = FALSE; // a page gets colours and smooth edges
    int page = 0;            // below 0, PDF files are refused

    COLORREF colour = kAutomaticColour; // takes the place of black; -1 is automatic too
    double lightenFactor = 0;           // the part of the way to white; 1 counts as 0
    BOOL maskFlag = FALSE;              // the white of a two-colour bitmap is see-through

    bool HasColour() const { return colour != kAutomaticColour && colour != COLORREF(-1); }
    bool IsLightening() const;
    int Lighten(int channel) const;
    COLORREF LightenColour(COLORREF original) const;
};

inline constexpr double kLightenTolerance = 0.005; // factors that are closer count as the same
