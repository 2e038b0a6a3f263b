#pragma once

#include "forms/frames/frame_style.h"
#include "pictures/cached_picture.h"

// The picture of a line or a corner at a place (EPlace), as it is drawn on that device. Empty for a built-in shape, and
// when there is no file that loads.
CCachedPicture LoadLinePicture(const CFrameLine &line, int place, const CDC *dc);
CCachedPicture LoadCornerPicture(const CFrameCorner &corner, int place, const CDC *dc);

COLORREF GetFrameColour(COLORREF colour, const CDC *dc); // the automatic one is that of texts
