/*
 * Holds whole-number points, sizes and rectangles, with the arithmetic to move, grow, overlap and
 * join them. POINT, SIZE and RECT are plain data; CPoint, CSize and CRect add methods but no
 * fields, and convert from them implicitly, so the plain form can be passed where the other is
 * wanted. A rectangle may have crossed edges, with left beyond right: it then counts as empty
 * until NormalizeRect puts them in order.
 */
#pragma once

#include "platform/data/base/types.h"

#include <algorithm>

struct POINT {
    int x = 0, y = 0;
    friend constexpr bool operator==(POINT, POINT) = default;
};

struct SIZE {
    int cx = 0, cy = 0;
    friend constexpr bool operator==(SIZE, SIZE) = default;
};

// Right and bottom edges lie outside.
struct RECT {
    int left = 0, top = 0, right = 0, bottom = 0;
    friend constexpr bool operator==(const RECT &, const RECT &) = default;
};

struct CSize : SIZE {
    constexpr CSize() = default;
    constexpr CSize(int width, int height) : SIZE{width, height} {}
    constexpr CSize(SIZE size) : SIZE(size) {}
};

struct CPoint : POINT {
    constexpr CPoint() = default;
    constexpr CPoint(int px, int py) : POINT{px, py} {}
    constexpr CPoint(POINT point) : POINT(point) {}
    friend constexpr CPoint operator+(CPoint a, CPoint b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr CPoint operator-(CPoint a, CPoint b) { return {a.x - b.x, a.y - b.y}; }
};

struct CRect : RECT {
    constexpr CRect() = default;
    constexpr CRect(int l, int t, int r, int b) : RECT{l, t, r, b} {}
    constexpr CRect(const RECT &rect) : RECT(rect) {}
    // From (10, 20) and a size of 30 by 40 come the edges 10, 20, 40 and 60.
    constexpr CRect(POINT topLeft, SIZE size) : RECT{topLeft.x, topLeft.y, topLeft.x + size.cx, topLeft.y + size.cy} {}

    // No 1 is added, as the right edge lies outside: 2 to 5 covers the columns 2, 3 and 4. Crossed
    // edges give a negative width.
    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr CSize Size() const { return {Width(), Height()}; }
    constexpr CPoint TopLeft() const { return {left, top}; }
    constexpr CPoint BottomRight() const { return {right, bottom}; }
    // Division drops the half towards zero: 0 and 5 give 2, -5 and 0 give -2.
    constexpr CPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }
    // One pair of closed or crossed edges is enough, however far apart the other pair is.
    constexpr bool IsRectEmpty() const { return left >= right || top >= bottom; }
    // Of two rectangles that touch, only one takes a point on the shared edge.
    constexpr bool PtInRect(POINT p) const { return p.x >= left && p.x < right && p.y >= top && p.y < bottom; }

    constexpr void SetRectEmpty() { *this = CRect(); }
    constexpr void OffsetRect(int dx, int dy) { left += dx, right += dx, top += dy, bottom += dy; }
    constexpr void OffsetRect(POINT by) { OffsetRect(by.x, by.y); }
    // Each edge moves outwards, so the width grows by twice dx: 10 to 20 by 3 becomes 7 to 23.
    // Negative amounts shrink, which DeflateRect relies on; shrinking by more than half the width
    // crosses the edges.
    constexpr void InflateRect(int dx, int dy) { left -= dx, right += dx, top -= dy, bottom += dy; }
    constexpr void InflateRect(int l, int t, int r, int b) { left -= l, top -= t, right += r, bottom += b; }
    constexpr void DeflateRect(int dx, int dy) { InflateRect(-dx, -dy); }
    constexpr void DeflateRect(int l, int t, int r, int b) { InflateRect(-l, -t, -r, -b); }
    constexpr void NormalizeRect() {
        if (left > right)
            std::swap(left, right);
        if (top > bottom)
            std::swap(top, bottom);
    }

    // Both give FALSE and the empty rectangle when nothing is left. An empty rectangle adds nothing to a union.
    constexpr BOOL IntersectRect(const RECT &a, const RECT &b) {
        *this = CRect(std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                      std::min(a.bottom, b.bottom));
        // The later start and the earlier end bound the overlap: 0 to 10 and 5 to 15 leave 5 to
        // 10, but 0 to 5 and 8 to 10 give 8 to 5, which is crossed and so empty.
        if (!IsRectEmpty())
            return TRUE;
        SetRectEmpty();
        return FALSE;
    }
    // The new rectangle is complete before it is assigned, so this rectangle may itself be a or b.
    constexpr BOOL UnionRect(const CRect &a, const CRect &b) {
        if (a.IsRectEmpty())
            *this = b;
        else if (b.IsRectEmpty())
            *this = a;
        else
            *this = CRect(std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
                          std::max(a.bottom, b.bottom));
        // This fails only when both were empty, since a single empty one has given way to the
        // other.
        if (!IsRectEmpty())
            return TRUE;
        SetRectEmpty();
        return FALSE;
    }
    friend constexpr CRect operator+(CRect rect, POINT by) { return rect.OffsetRect(by), rect; }
    friend constexpr CRect operator-(CRect rect, POINT by) { return rect.OffsetRect(-by.x, -by.y), rect; }
};
