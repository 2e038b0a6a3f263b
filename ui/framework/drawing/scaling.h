#pragma once

#include "platform/data/base/geometry.h"
#include "platform/window/drawing/dc.h"

// Each coordinate times to / from, to the nearest.
CRect ScaleRect(const RECT &rect, SIZE to, SIZE from);
CPoint ScalePoint(POINT point, SIZE to, SIZE from);

// The largest size in a box that keeps the item's proportions as they are on paper, where pixels need not be square. An
// item without a size fills the box.
CSize FitSizeToDC(const CDC *dc, CSize box, CSize item);
CSize FitSizeToDCFloat(const CDC *dc, CSize box, double itemWidth, double itemHeight);

int PointsToDeviceUnits(int points, const CDC *dc); // without a context, a unit is a point

// Clips a context to a rectangle until it is restored or this object ends.
class CClipRegionSaver {
public:
    CClipRegionSaver() = default;
    ~CClipRegionSaver() { Restore(); }
    CClipRegionSaver(const CClipRegionSaver &) = delete;
    CClipRegionSaver &operator=(const CClipRegionSaver &) = delete;

    BOOL SetClip(CDC *dc, const RECT &rect); // in device units
    void Restore();

private:
    CDC *m_dc = nullptr;
    CRgn m_saved;
};

// --- Shapes
void FillRectSolid(CDC *dc, const RECT &rect, COLORREF colour); // leaves the background colour alone
void DrawRaisedEdge(CDC *dc, const RECT &rect);
// A hatched and outlined rectangle, or the ellipse in it, with a text that is made smaller until it fits.
void DrawTextInEllipse(CDC *dc, const RECT &rect, const CString &text, int points, bool ellipse, COLORREF line,
                       COLORREF halo, COLORREF textColour);
