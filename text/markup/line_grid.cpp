/*
 * Moves lines clear of page breaks. The first page ends at start, and later ones, pitch high,
 * follow after a gap; a pitch of -1 means there are no pages.
 */
#include "text/markup/line_grid.h"

#include <algorithm>

namespace {

struct CPage {
    int top, bottom;
};

// The first one that ends below that place.
CPage FindPage(const CLineGrid &grid, int y) {
    const int pitch = std::max(grid.pitch, 1), period = pitch + std::max(grid.gap, 0);
    int bottom = grid.start;
    // With start 100, pitch 90 and gap 10, y = 105 gives the page from 110 to 200.
    if (y >= bottom)
        bottom += ((y - bottom) / period + 1) * period;
    return {bottom - pitch, bottom};
}

} // namespace

int CLineGrid::PlaceLine(int top, int height) const {
    if (pitch == -1 || height == 0)
        return top;
    const CPage page = FindPage(*this, top);
    top = std::max(top, page.top);
    const bool stays = top + height <= page.bottom || top == page.top; // what fits no page fits no better on the next
    return stays ? top : page.bottom + std::max(gap, 0);
}

CLineGrid CLineGrid::Below(int height) const {
    if (pitch == -1)
        return *this;
    const CPage page = FindPage(*this, height);
    // Within a gap the new start is the end of the page before, so it is zero or negative: height
    // 105 in that grid gives -5.
    const bool isBetweenPages = height >= start && height < page.top;
    return {(isBetweenPages ? page.top - std::max(gap, 0) : page.bottom) - height, pitch, gap};
}
