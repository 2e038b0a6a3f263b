/*
 * Converts colours, points, sizes and rectangles between the two sets of types. Rectangles go by
 * width and height, since the right edge of a RECT lies just outside while QRect::right() is the
 * last column inside.
 */
#pragma once

// Private to the layer: its plain structures as those of Qt, and back.

#include "platform/data/base/geometry.h"

#include <QColor>
#include <QRect>

inline QColor ToQt(COLORREF colour) { return QColor(GetRValue(colour), GetGValue(colour), GetBValue(colour)); }
inline QPoint ToQt(POINT point) { return {point.x, point.y}; }
inline QSize ToQt(SIZE size) { return {size.cx, size.cy}; }
inline QRect ToQt(const RECT &rect) { return {rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top}; }

inline COLORREF FromQt(const QColor &colour) { return RGB(colour.red(), colour.green(), colour.blue()); }
inline CPoint FromQt(QPoint point) { return {point.x(), point.y()}; }
// For x 10 and width 20 the right edge is 30; QRect::right() would give 29.
inline CRect FromQt(const QRect &rect) {
    return {rect.x(), rect.y(), rect.x() + rect.width(), rect.y() + rect.height()};
}
