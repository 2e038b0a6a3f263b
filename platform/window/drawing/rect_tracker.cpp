/*
 * Draws the mark around a selected rectangle: a hatched band, eight square handles, or both, as
 * the style bits say. Both are laid out on the rectangle from GetTrueRect, so whoever repaints the
 * mark has to reckon with that one and not with m_rect.
 */
#include "platform/window/drawing/rect_tracker.h"

#include "platform/window/drawing/dc.h"

namespace {

constexpr int kBand = 5; // the width of the border, and the size of a handle

void DrawBorder(CDC &dc, const CRect &outer) {
    constexpr int kTile = 4;
    CBitmap tile;
    tile.CreateBitmap(kTile, kTile);
    for (int y = 0; y < kTile; ++y)
        for (int x = 0; x < kTile; ++x)
            tile.SetPixel(x, y, (x + y) % kTile == 0 ? dc.GetTextColor() : dc.GetBkColor());

    // The brush keeps only a pointer to the tile, so the tile has to live until the last fill.
    const CBrush hatch(&tile);
    dc.FillRect(CRect(outer.left, outer.top, outer.right, outer.top + kBand), &hatch);
    dc.FillRect(CRect(outer.left, outer.bottom - kBand, outer.right, outer.bottom), &hatch);
    dc.FillRect(CRect(outer.left, outer.top, outer.left + kBand, outer.bottom), &hatch);
    dc.FillRect(CRect(outer.right - kBand, outer.top, outer.right, outer.bottom), &hatch);
}

void DrawHandles(CDC &dc, const CRect &outer) {
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // Steps of half the free length: an outer width of 45 puts the handles at 0, 20 and
            // 40, the last one flush with the edge.
            const CPoint at(outer.left + column * (outer.Width() - kBand) / 2,
                            outer.top + row * (outer.Height() - kBand) / 2);
            if (row != 1 || column != 1)
                dc.FillRect(CRect(at, CSize(kBand, kBand)), &kBlackBrush);
        }
}

} // namespace

CRect CRectTracker::GetTrueRect() const {
    CRect rect = m_rect;
    // Both bits together still widen it once, as border and handles share one band.
    if (m_nStyle & (hatchedBorder | resizeOutside))
        rect.InflateRect(kBand, kBand);
    return rect;
}

void CRectTracker::Draw(CDC *dc) const {
    if (m_nStyle & hatchedBorder)
        DrawBorder(*dc, GetTrueRect());
    // After the border, as the handles cover parts of its hatching.
    if (m_nStyle & resizeOutside)
        DrawHandles(*dc, GetTrueRect());
}
