/*
 * Draws the part of a thin straight rule that lies inside the clip, as a filled rectangle where
 * the pixel ratio is whole and with a pen elsewhere.
 */
#include "forms/frames/rule.h"

#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/scaling.h"

#include <algorithm>
#include <cmath>

void DrawRule(CDC *dc, const CRect &rule, const CRect &clip, COLORREF colour) {
    CRect visible;
    if (!visible.IntersectRect(rule, clip))
        return;
    if (const double ratio = dc->GetPixelRatio(); ratio == std::floor(ratio))
        return FillRectSolid(dc, visible, colour);

    // Each edge of a rectangle is rounded by itself; a pen has one width everywhere.
    const int thickness = std::min(rule.Width(), rule.Height()), middle = (thickness - 1) / 2;
    // Width and middle come from the whole rule, so clipping cannot shift it: a thickness of 4
    // puts the pen (4 - 1) / 2 = 1 from the edge.
    const CPen pen(PS_SOLID, thickness, colour);
    const CPen *before = dc->SelectObject(&pen);
    if (thickness == rule.Height()) {
        dc->MoveTo(visible.left, rule.top + middle);
        dc->LineTo(visible.right, rule.top + middle);
    } else {
        dc->MoveTo(rule.left + middle, visible.top);
        dc->LineTo(rule.left + middle, visible.bottom);
    }
    dc->SelectObject(before);
}
