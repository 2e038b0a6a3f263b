#pragma once

#include "platform/data/base/geometry.h"

class CDC;

enum ETileMode : int { kOneTile, kWholeTiles, kCutTiles }; // stored with forms

struct CTiling {
    int place = 0; // EPlace: of the tile from which the others are counted
    int mode = kOneTile;
    bool fit = false; // the tile grows or shrinks to the rectangle, in its own proportions
    CPoint shift = {};
};

// What a window needs of a picture to have it as its background.
class CBackgroundPicture {
public:
    virtual ~CBackgroundPicture() = default;
    virtual CSize GetSize(CSize dotsPerInch) const = 0;
    // Everything is drawn less the offset.
    virtual void DrawTiled(CDC *dc, const RECT &rect, const RECT &clip, POINT offset, SIZE tile,
                           const CTiling &tiling) const = 0;
};
