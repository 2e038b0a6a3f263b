#include "formview/window/page_geometry.h"

#include "ui/framework/drawing/scaling.h"

#include <limits>

static constexpr double kFactors[kZoomPageWidth] = {10, 5,   4,    3,    2.5, 2,    1.5,  1.25,
                                                    1,  0.9, 0.75, 0.65, 0.5, 0.35, 0.25, 0.1};

std::optional<CPageGeometry> CPageGeometry::Compute(const CPrinted &printed, const CScreen &screen, int zoom) {
    CPageGeometry geometry(printed, {screen.resolution.cx / 4, screen.resolution.cy / 4});
    if (screen.client.cx <= screen.scrollBars.cx + 2 * geometry.m_gap.cx ||
        screen.client.cy <= screen.scrollBars.cy + 2 * geometry.m_gap.cy)
        return std::nullopt;

    if (zoom < kZoomPageWidth)
        geometry.Scale(kFactors[zoom] * screen.resolution.cx / printed.resolution.cx,
                       kFactors[zoom] * screen.resolution.cy / printed.resolution.cy);
    else if (!geometry.Fit(screen, zoom))
        return std::nullopt;
    if (geometry.m_sheet.printable.cx < 1 || geometry.m_sheet.printable.cy < 1)
        return std::nullopt;
    return geometry;
}

void CPageGeometry::Scale(double x, double y) {
    const auto scaled = [](int dots, double scale) { return int(dots * scale + 0.5); };
    const auto &[margins, printable] = m_printed.sheet;
    m_sheet = {{scaled(margins.left, x), scaled(margins.top, y), scaled(margins.right, x), scaled(margins.bottom, y)},
               {scaled(printable.cx, x), scaled(printable.cy, y)}};
}

// A scroll bar that turns out to be needed takes room, which may call for the other one.
bool CPageGeometry::Fit(const CScreen &screen, int zoom) {
    for (CSize room = screen.client;;) {
        if (!FitInto(room, zoom))
            return false;
        const CSize before = room, canvas = GetCanvasSize();
        if (canvas.cy > screen.client.cy)
            room.cx = screen.client.cx - screen.scrollBars.cx;
        if (canvas.cx > screen.client.cx)
            room.cy = screen.client.cy - screen.scrollBars.cy;
        if (room == before)
            return true;
    }
}

bool CPageGeometry::FitInto(CSize room, int zoom) {
    constexpr double kAny = std::numeric_limits<double>::infinity();
    const int pages = zoom == kZoomAllPages ? m_printed.pageCount : 1;
    const double width = zoom == kZoomPageHeight ? kAny : room.cx - 2 * m_gap.cx;
    const double height = zoom == kZoomPageWidth ? kAny : double(room.cy) / pages - 2 * m_gap.cy;
    if (width <= 0 || height <= 0)
        return false;
    const CSize paper = m_printed.sheet.GetPaper();
    const double scale = std::min(width / paper.cx, height / paper.cy);
    Scale(scale, scale);

    // Three measures that are each rounded up would bring a scroll bar for the sake of one pixel.
    while (m_sheet.GetPaper().cx > width)
        --m_sheet.printable.cx;
    while (m_sheet.GetPaper().cy > height)
        --m_sheet.printable.cy;
    return true;
}

CSize CPageGeometry::GetCellSize() const {
    const CSize paper = m_sheet.GetPaper();
    return {paper.cx + 2 * m_gap.cx, paper.cy + 2 * m_gap.cy};
}

double CPageGeometry::GetPixelsPerInchX() const {
    return double(m_sheet.GetPaper().cx) * m_printed.resolution.cx / m_printed.sheet.GetPaper().cx;
}

double CPageGeometry::GetPixelsPerInchY() const {
    return double(m_sheet.GetPaper().cy) * m_printed.resolution.cy / m_printed.sheet.GetPaper().cy;
}

CPageGeometry::CPageRects CPageGeometry::GetPageRects(int page) const {
    const CRect cell(CPoint(0, page * GetCellSize().cy), GetCellSize());
    const CRect paper(cell.TopLeft() + CPoint(m_gap.cx, m_gap.cy), m_sheet.GetPaper());
    const CRect printable(paper.TopLeft() + m_sheet.margins.TopLeft(), m_sheet.printable);
    const CRect slice(CPoint(0, page * m_sheet.printable.cy), m_sheet.printable);
    return {cell, paper, printable, slice, slice.TopLeft() - printable.TopLeft()};
}

std::optional<CRect> CPageGeometry::PlaceOnPage(const RECT &laidOut, int page) const {
    const CPageRects rects = GetPageRects(page);
    const CRect inStrip = ScaleRect(laidOut, m_sheet.printable, m_printed.sheet.printable);
    if (!CRect().IntersectRect(inStrip, rects.slice))
        return std::nullopt;
    return inStrip - rects.offset;
}
