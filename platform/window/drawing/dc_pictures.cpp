/*
 * Draws icons and images through one path, DrawImage, which places them on whole device pixels and
 * then puts the painter's transform back.
 */
#include "platform/window/core/convert.h"
#include "platform/window/drawing/dc_target.h"
#include "platform/window/drawing/system_colours.h"

#include <QPainter>

#include <cmath>

BOOL CDC::DrawIcon(int x, int y, HICON icon) {
    const QImage image = GetIconImage(icon);
    if (!m_painter || image.isNull())
        return FALSE;
    DrawImage(CRect(CPoint(x, y), GetIconSize(icon)), image);
    return TRUE;
}

// In whole device pixels, so that nothing blurs that fits.
void CDC::DrawImage(const RECT &to, const QImage &image) {
    if (!m_painter || image.isNull())
        return;
    // At a pixel ratio of 2 and no other scale, a width of 16 becomes 32 pixels. An image 32
    // pixels wide is then copied one to one; smoothing is for other sizes.
    const QRect pixels = m_painter->deviceTransform().mapRect(QRectF(ToQt(to))).toRect();
    const QTransform old = m_painter->worldTransform();
    const double ratio = GetPixelRatio();
    m_painter->setWorldTransform(QTransform::fromScale(1 / ratio, 1 / ratio));
    m_painter->setRenderHint(QPainter::SmoothPixmapTransform, image.size() != pixels.size());
    m_painter->drawImage(QRectF(pixels), image);
    m_painter->setRenderHint(QPainter::SmoothPixmapTransform, false);
    m_painter->setWorldTransform(old);
}
