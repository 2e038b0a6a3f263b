#pragma once

#include "platform/data/base/geometry.h"

#include <optional>

// The zooms of a form window, by their place in its list. The first sixteen are factors.
enum EZoom : int { kZoomActualSize = 8, kZoomPageWidth = 16, kZoomPageHeight, kZoomWholePage, kZoomAllPages, kZooms };
inline constexpr char kZoomNames[] = "1000%,500%,400%,300%,250%,200%,150%,125%,100%,90%,75%,65%,50%,35%,25%,10%,"
                                     "Page Width,Page Height,Whole Page,All Pages";

// One sheet, in dots of the printer or in pixels.
struct CSheetMeasures {
    CRect margins;
    CSize printable;

    CSize GetPaper() const {
        return {margins.left + printable.cx + margins.right, margins.top + printable.cy + margins.bottom};
    }
};

// Where the sheets of a form lie on a canvas: one below the other, each in a cell with a gap around it. The form itself
// is one strip, of which each page shows a slice.
class CPageGeometry {
public:
    struct CPrinted {
        CSheetMeasures sheet;
        CSize resolution;
        int pageCount = 1;
    };
    struct CScreen {
        CSize client; // as if it had no scroll bars
        CSize scrollBars;
        CSize resolution;
    };
    // Nothing when the window is too small to show a sheet.
    static std::optional<CPageGeometry> Compute(const CPrinted &printed, const CScreen &screen, int zoom);

    CSize GetGap() const { return m_gap; }
    CSize GetCellSize() const;
    CSize GetCanvasSize() const { return {GetCellSize().cx, GetCellSize().cy * m_printed.pageCount}; }
    double GetPixelsPerInchX() const;
    double GetPixelsPerInchY() const;

    struct CPageRects {
        CRect cell, paper, printable; // on the canvas
        CRect slice;                  // of the strip, in pixels
        CPoint offset;                // taken off a place in the strip, it gives the one on the canvas
    };
    CPageRects GetPageRects(int page) const;
    // Where a rectangle of the layout lies on the canvas, by way of that page; nothing when it does not reach it.
    std::optional<CRect> PlaceOnPage(const RECT &laidOut, int page) const;

private:
    CPageGeometry(const CPrinted &printed, CSize gap) : m_printed(printed), m_gap(gap) {}
    void Scale(double x, double y);
    bool Fit(const CScreen &screen, int zoom);
    bool FitInto(CSize room, int zoom);

    CPrinted m_printed;
    CSize m_gap;
    CSheetMeasures m_sheet;
};
