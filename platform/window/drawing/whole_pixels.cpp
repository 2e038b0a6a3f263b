/*
 * Places rectangles, clips and drawing on whole device pixels when the painter's pixel ratio is a
 * fraction; at a whole ratio painting goes on in logical units. SetWholePixelClip and CWholePixels
 * both round through ToDevicePixels, so they agree on the pixel where a rectangle begins.
 */
#include "platform/window/drawing/whole_pixels.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

static double GetRatio(const QPainter &painter) { return painter.device()->devicePixelRatioF(); }
static bool HasWholeRatio(const QPainter &painter) { return GetRatio(painter) == std::floor(GetRatio(painter)); }

QRect ToDevicePixels(const QPainter &painter, const QRect &rect) {
    const QRectF exact = painter.deviceTransform().mapRect(QRectF(rect));
    // The corners are rounded, not the size: at 1.25 a width of 10 covers pixels 1 to 13 from x =
    // 1, but 3 to 14 from x = 2. QRect includes its last pixel, hence the 1 taken off.
    return {exact.topLeft().toPoint(), exact.bottomRight().toPoint() - QPoint(1, 1)};
}

void SetWholePixelClip(QPainter &painter, const QRegion &region) {
    if (HasWholeRatio(painter))
        return painter.setClipRegion(region);
    QRegion pixels;
    for (const QRect &rect : region)
        pixels += ToDevicePixels(painter, rect);
    const QTransform before = painter.worldTransform();
    // One unit is one device pixel while the clip is set; the clip stays in place when the
    // transform goes back.
    painter.setWorldTransform(QTransform::fromScale(1 / GetRatio(painter), 1 / GetRatio(painter)));
    painter.setClipRegion(pixels);
    painter.setWorldTransform(before);
}

CWholePixels::CWholePixels(QPainter &painter, const QRect &rect, EKind kind)
    : m_painter(painter), m_rect(QPoint(), rect.size()) {
    painter.save();
    if (HasWholeRatio(painter)) {
        painter.translate(rect.topLeft());
        return;
    }
    const double ratio = GetRatio(painter), unit = kind == sign ? ratio : std::max(1.0, std::floor(ratio));
    const QRect pixels = ToDevicePixels(painter, rect);
    // Only a frame takes the rounded size, which varies with the place; at 1.25 an indicator 10
    // wide gets 12 units everywhere.
    const QSizeF size = kind == frame ? QSizeF(pixels.size()) : QSizeF(rect.size()) * ratio;
    if (kind != sign)
        m_rect.setSize({int(size.width() / unit), int(size.height() / unit)});

    // The style keeps pictures of buttons at the ratio of the screen, and would squeeze them. It draws afresh on what
    // is slanted, however little.
    const double slant = kind == frame ? 1e-9 : 0;
    // Replaces the transform instead of adding to it, as pixels already contains the former one.
    painter.setWorldTransform({unit / ratio, 0, slant, unit / ratio, pixels.x() / ratio, pixels.y() / ratio});
}

CWholePixels::~CWholePixels() { m_painter.restore(); }
