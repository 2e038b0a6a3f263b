/*
 * Fills rectangles and draws frames as filled strips, without pens. The two inside variants shrink
 * the rectangle and hand it to DrawFrame, which cuts the frame into pieces that do not overlap.
 * Each piece ends in FillRectClipped, where a null brush or an empty intersection draws nothing.
 */
#include "ui/framework/drawing/frame_drawing.h"

#include "platform/window/drawing/dc.h"

void FillIntersection(CDC *dc, const RECT &rect, const CBrush *brush, const RECT &clip) {
    FillRectClipped(dc, rect, clip, {}, brush);
}

void FillRectClipped(CDC *dc, const RECT &rect, const RECT &clip, POINT origin, const CBrush *brush) {
    CRect shown;
    if (brush && shown.IntersectRect(rect, clip))
        dc->FillRect(shown - origin, brush);
}

void DrawFrame(CDC *dc, const RECT &rect, const CFrameBrushes &brushes, CFrameWidths widths, const RECT *clip) {
    const auto fill = [&](const CRect &piece, const CBrush *brush) {
        FillIntersection(dc, piece, brush, clip ? *clip : piece);
    };
    // Only the excess of the right and bottom sides is shadow: around (10, 10, 20, 20), widths of
    // 1, 1, 3 and 3 give a shadow of 2 beside an outer frame of (9, 9, 21, 21).
    const int shadowX = std::max(widths.right - widths.left, 0), shadowY = std::max(widths.bottom - widths.top, 0);
    CRect outer(rect);
    outer.InflateRect(widths.left, widths.top, widths.right - shadowX, widths.bottom - shadowY);

    fill({outer.left, outer.top, outer.right, rect.top}, brushes.first);
    fill({outer.left, rect.top, rect.left, outer.bottom}, brushes.first);
    fill({rect.left, rect.bottom, outer.right, outer.bottom}, shadowY ? brushes.first : brushes.second);
    fill({rect.right, rect.top, outer.right, rect.bottom}, shadowX ? brushes.first : brushes.second);

    // Without excess width the next two pieces are empty, and without excess height the last two.
    fill({outer.right, outer.top, outer.right + shadowX, rect.top}, brushes.gap);
    fill({outer.right, rect.top, outer.right + shadowX, outer.bottom}, brushes.second);
    fill({outer.left, outer.bottom, rect.left, outer.bottom + shadowY}, brushes.gap);
    fill({rect.left, outer.bottom, outer.right + shadowX, outer.bottom + shadowY}, brushes.second);
}

void DrawFrameInside(CDC *dc, const RECT &rect, const CFrameBrushes &brushes, CFrameWidths widths) {
    CRect inner(rect);
    // Shadow included, the frame then ends exactly at the edges of the rectangle.
    inner.DeflateRect(widths.left, widths.top, widths.right, widths.bottom);
    DrawFrame(dc, inner, brushes, widths);
}

void DrawFrameInsideOneBrush(CDC *dc, const RECT &rect, const CBrush *brush, int horizontalWidth, int verticalWidth) {
    DrawFrameInside(dc, rect, {brush, brush}, {horizontalWidth, verticalWidth, horizontalWidth, verticalWidth});
}
