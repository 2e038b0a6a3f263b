/*
 * Converts sizes between units and resolutions, limits drawing to a rectangle for a time, and
 * draws a few simple shapes. The fitting functions compare box and item in inches, because a
 * device may have different resolutions across and down. DrawTextInEllipse builds its shape from
 * the back to the front: hatching, outline, halo, text. The drawing functions put back what they
 * selected into the context, since their pens and fonts end with them.
 */
#include "ui/framework/drawing/scaling.h"

#include "ui/framework/drawing/shared_drawing.h"

#include <cmath>

// Edges are scaled, not widths, so rectangles that share an edge still share it afterwards.
// Neither side of from may be zero.
CRect ScaleRect(const RECT &rect, SIZE to, SIZE from) {
    return {MulDiv(rect.left, to.cx, from.cx), MulDiv(rect.top, to.cy, from.cy), MulDiv(rect.right, to.cx, from.cx),
            MulDiv(rect.bottom, to.cy, from.cy)};
}

CPoint ScalePoint(POINT point, SIZE to, SIZE from) {
    return {MulDiv(point.x, to.cx, from.cx), MulDiv(point.y, to.cy, from.cy)};
}

// For a square item and a box of 200 x 200 pixels at 100 x 50 pixels per inch, the box measures 2
// x 4 inches. The width limits the scale, and the result is 200 x 100 pixels. The item's sides are
// divisors, so callers must keep out zero.
static CSize Fit(const CDC *dc, CSize box, double itemWidth, double itemHeight) {
    const double perInchX = dc->GetDeviceCaps(LOGPIXELSX), perInchY = dc->GetDeviceCaps(LOGPIXELSY);
    const double scale = std::min(box.cx / perInchX / itemWidth, box.cy / perInchY / itemHeight);
    return {int(itemWidth * scale * perInchX + 0.5), int(itemHeight * scale * perInchY + 0.5)};
}

CSize FitSizeToDC(const CDC *dc, CSize box, CSize item) {
    return item.cx < 1 || item.cy < 1 ? box : Fit(dc, box, item.cx, item.cy);
}

CSize FitSizeToDCFloat(const CDC *dc, CSize box, double itemWidth, double itemHeight) {
    // Computed sizes may miss zero by a little, so anything this small counts as no size.
    constexpr double kLeast = 0.005;
    return std::abs(itemWidth) < kLeast || std::abs(itemHeight) < kLeast ? box : Fit(dc, box, itemWidth, itemHeight);
}

int PointsToDeviceUnits(int points, const CDC *dc) {
    constexpr int kPointsPerInch = 72;
    // Multiplied first to lose less; the division drops the fraction, so 10 points at 96 pixels
    // per inch are 13.
    return points * (dc ? dc->GetDeviceCaps(LOGPIXELSY) : kPointsPerInch) / kPointsPerInch;
}

BOOL CClipRegionSaver::SetClip(CDC *dc, const RECT &rect) {
    // A second call must first undo the earlier one, or the earlier rectangle would be saved as
    // the region to go back to.
    Restore();
    if (!dc)
        return FALSE;
    m_dc = dc;
    m_saved = dc->GetClipRgn();
    const CRgn region(rect);
    dc->SelectClipRgn(&region);
    return TRUE;
}

void CClipRegionSaver::Restore() {
    // The pointer is cleared at once, so a further call or the destructor does nothing. Until then
    // the context must stay alive.
    if (m_dc)
        std::exchange(m_dc, nullptr)->SelectClipRgn(&m_saved);
}

void FillRectSolid(CDC *dc, const RECT &rect, COLORREF colour) {
    const CBrush brush(colour);
    dc->FillRect(rect, &brush);
}

void DrawRaisedEdge(CDC *dc, const RECT &rect) {
    CRect edge(rect);
    dc->Draw3dRect(edge, GetSysColor(COLOR_3DLIGHT), GetSysColor(COLOR_3DDKSHADOW));
    edge.DeflateRect(1, 1);
    dc->Draw3dRect(edge, GetSysColor(COLOR_3DHILIGHT), GetSysColor(COLOR_3DSHADOW));
}

namespace {

struct CEllipse {
    // Dividing by 2.0 keeps half pixels: edges at 0 and 5 have their centre at 2.5.
    explicit CEllipse(const CRect &rect)
        : x((rect.left + rect.right) / 2.0), y((rect.top + rect.bottom) / 2.0), a(rect.Width() / 2.0),
          b(rect.Height() / 2.0) {}
    double x, y, a, b; // centre and radii
};

// Backward-diagonal lines over a rectangle, or over the ellipse in it.
void DrawHatch(CDC *dc, const CRect &rect, bool ellipse, COLORREF colour) {
    constexpr int kDistance = 8;
    const CPen pen(PS_SOLID, 1, colour);
    const CPen *old = dc->SelectObject(&pen);
    const CEllipse shape(rect);
    const CRect visible = dc->GetClipBox(); // a box may go on for thousands of pages
    const int first = rect.left + rect.top + kDistance / 2;
    // Skips lines before the visible part, in whole distances so that the pattern does not shift:
    // from a first sum of 4 and a visible corner with the sum 103, 96 is skipped and drawing
    // starts at 100.
    const int hidden = std::max(visible.left + visible.top - first, 0) / kDistance * kDistance;
    const int end = std::min(rect.right + rect.bottom, visible.right + visible.bottom);
    for (int sum = first + hidden; sum < end; sum += kDistance) {
        // The line holds the points with x + y == sum.
        double from = std::max(rect.left, sum - rect.bottom), to = std::min(rect.right, sum - rect.top);
        if (ellipse) {
            // Puts the line's equation into that of the ellipse; the two solutions lie half to
            // each side of middle. For a circle of radius 10 and a line through its centre, half
            // is about 7.07. If rest is not positive, the line misses the ellipse or only touches
            // it.
            const double offset = sum - shape.x - shape.y, squares = shape.a * shape.a + shape.b * shape.b;
            const double rest = squares - offset * offset;
            if (rest <= 0)
                continue;
            const double middle = shape.x + offset * shape.a * shape.a / squares;
            const double half = shape.a * shape.b * std::sqrt(rest) / squares;
            from = middle - half, to = middle + half;
        }
        // The y comes from the rounded x, which keeps both ends exactly on the line and its slope
        // at 45 degrees.
        dc->MoveTo(int(std::lround(to)), sum - int(std::lround(to)));
        dc->LineTo(int(std::lround(from)), sum - int(std::lround(from)));
    }
    dc->SelectObject(old);
}

bool Fits(CSize text, const CRect &rect, bool ellipse) {
    // The text is centred, so in the ellipse its corners decide. In 100 x 50, a text of 60 x 35
    // gives 0.36 + 0.49 and fits; one of 80 x 35 gives 0.64 + 0.49 and does not.
    const double x = double(text.cx) / rect.Width(), y = double(text.cy) / rect.Height();
    return ellipse ? x * x + y * y <= 1 : x <= 1 && y <= 1;
}

} // namespace

void DrawTextInEllipse(CDC *dc, const RECT &bounds, const CString &text, int points, bool ellipse, COLORREF line,
                       COLORREF halo, COLORREF textColour) {
    const CRect rect(bounds);
    // Fits divides by both sides of the rectangle.
    if (rect.IsRectEmpty())
        return;
    DrawHatch(dc, rect, ellipse, line);
    const CPen pen(PS_SOLID, 1, line);
    const CPen *oldPen = dc->SelectObject(&pen);
    const CBrush *oldBrush = dc->SelectObject(&kHollowBrush);
    ellipse ? dc->Ellipse(rect) : dc->Rectangle(rect);
    dc->SelectObject(oldBrush);
    dc->SelectObject(oldPen);
    if (text.IsEmpty())
        return;

    LOGFONT description;
    description.lfFaceName = "Arial";
    description.lfWeight = FW_BOLD;
    description.lfHeight = -MulDiv(points, dc->GetDeviceCaps(LOGPIXELSY), 72);
    CFont font(description);
    const CFont *oldFont = dc->SelectObject(&font);
    // Heights are negative and lose their fraction, as in -20, -16, -12, -9, so the loop reaches
    // -1 and ends there even if the text still does not fit.
    while (!Fits(dc->GetTextExtent(text), rect, ellipse) && description.lfHeight < -1) {
        description.lfHeight = description.lfHeight * 8 / 10;
        font.CreateFontIndirect(description);
        dc->SelectObject(&font);
    }
    const CSize size = dc->GetTextExtent(text);
    const CPoint at(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    const COLORREF oldColour = dc->SetTextColor(halo);
    // Eight copies, each one pixel off, make the halo; the text itself has to come after them.
    for (const CPoint by : {CPoint(-1, -1), CPoint(0, -1), CPoint(1, -1), CPoint(-1, 0), CPoint(1, 0), CPoint(-1, 1),
                            CPoint(0, 1), CPoint(1, 1)})
        dc->TextOut(at.x + by.x, at.y + by.y, text);
    dc->SetTextColor(textColour);
    dc->TextOut(at.x, at.y, text);
    dc->SetTextColor(oldColour);
    dc->SetBkMode(oldMode);
    dc->SelectObject(oldFont);
}
