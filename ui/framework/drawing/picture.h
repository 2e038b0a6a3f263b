#pragma once

#include "platform/data/geometry.h"

class CDC;

// A picture as windows show it. Until pictures can be read it has no size and draws nothing.
class CPicture {
public:
    virtual ~CPicture() = default;
    virtual CSize GetScaledSize(CSize /*pixelsPerInch*/) const { return {}; }

    struct CTiling {
        int place = 0; // EPlace
        int mode = 0;
        bool fit = false;
    };
    virtual void DrawTiled(CDC * /*dc*/, const RECT & /*box*/, const RECT & /*clip*/, SIZE /*tile*/,
                           const CTiling & /*tiling*/) const {}
};
