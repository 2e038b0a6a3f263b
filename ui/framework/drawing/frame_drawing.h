#pragma once

#include "platform/window/drawing/tools.h"

// A brush that is null fills nothing.

void FillIntersection(CDC *dc, const RECT &rect, const CBrush *brush, const RECT &clip);
void FillRectClipped(CDC *dc, const RECT &rect, const RECT &clip, POINT origin, const CBrush *brush); // less the origin

// Opposite sides of equal width make a frame that is lit from the top left. A wider right or bottom side makes a frame
// in the first brush with a shadow in the second, which leaves two gaps.
struct CFrameBrushes {
    const CBrush *first, *second, *gap = nullptr;
};
struct CFrameWidths {
    int left, top, right, bottom;
};
// Around the rectangle.
void DrawFrame(CDC *dc, const RECT &rect, const CFrameBrushes &brushes, CFrameWidths widths,
               const RECT *clip = nullptr);
void DrawFrameInside(CDC *dc, const RECT &rect, const CFrameBrushes &brushes, CFrameWidths widths);
// The first width is that of the left and the right side.
void DrawFrameInsideOneBrush(CDC *dc, const RECT &rect, const CBrush *brush, int horizontalWidth, int verticalWidth);
