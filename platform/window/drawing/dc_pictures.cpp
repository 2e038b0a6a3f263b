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

BOOL CDC::DrawState(POINT at, SIZE size, HICON icon, UINT flags) {
    const QImage image = GetIconImage(icon);
    if (!m_painter || image.isNull())
        return FALSE;
    const CSize own = GetIconSize(icon);
    const CRect to(CPoint(at.x + std::max(0, size.cx - own.cx) / 2, at.y + std::max(0, size.cy - own.cy) / 2), own);
    DrawImage(to, flags & DSS_DISABLED ? GreyedImage(image) : image);
    return TRUE;
}

BOOL CDC::DrawState(POINT at, SIZE size, const char *text, UINT flags, BOOL prefix) {
    if (!m_painter)
        return FALSE;
    const CState old = m_state;
    if (flags & DSS_DISABLED)
        SetTextColor(GetSysColor(COLOR_GRAYTEXT));
    SetBkMode(TRANSPARENT);
    CRect rect(at, size);
    UINT format = DT_SINGLELINE | DT_NOCLIP | (prefix ? 0u : UINT(DT_NOPREFIX));
    if (size.cy > 0)
        format |= DT_VCENTER;
    if (size.cx > 0)
        format |= DT_CENTER;
    DrawText(text, &rect, format);
    m_state = old;
    return TRUE;
}

BOOL CDC::BitBlt(int x, int y, int cx, int cy, const CDC *source, int sourceX, int sourceY, DWORD operation) {
    return StretchBlt(x, y, cx, cy, source, sourceX, sourceY, cx, cy, operation);
}

BOOL CDC::StretchBlt(int x, int y, int cx, int cy, const CDC *source, int sourceX, int sourceY, int sourceCx,
                     int sourceCy, DWORD operation) {
    if (operation != SRCCOPY)
        return PatBlt(x, y, cx, cy, operation);
    if (!m_painter || !source || !source->m_target || source->m_target->image.isNull())
        return FALSE;

    const QRect to = m_painter->deviceTransform().mapRect(QRectF(x, y, cx, cy)).toRect();
    QRect from = source->m_painter->deviceTransform().mapRect(QRectF(sourceX, sourceY, sourceCx, sourceCy)).toRect();
    if (cx == sourceCx && cy == sourceCy && GetPixelRatio() == source->GetPixelRatio())
        from.setSize(to.size()); // a copy of the same size is exact, wherever its edges were rounded to

    const QImage &pixels = source->m_target->image;
    if (pixels.constBits() == m_target->image.constBits()) { // may overlap
        const QImage copy = pixels.copy(from);
        DrawPixels(to, copy, copy.rect());
    } else {
        DrawPixels(to, ShareImage(source->m_target->image), from);
    }
    return TRUE;
}

void CDC::DrawImage(const RECT &to, const QImage &image) {
    if (m_painter && !image.isNull())
        DrawPixels(m_painter->deviceTransform().mapRect(QRectF(ToQt(to))).toRect(), image, image.rect());
}

// In whole device pixels, so that nothing blurs that fits.
void CDC::DrawPixels(const QRect &to, const QImage &image, const QRect &from) {
    const QTransform old = m_painter->worldTransform();
    const double ratio = GetPixelRatio();
    m_painter->setWorldTransform(QTransform::fromScale(1 / ratio, 1 / ratio));
    m_painter->setRenderHint(QPainter::SmoothPixmapTransform, from.size() != to.size());
    m_painter->drawImage(QRectF(to), image, QRectF(from));
    m_painter->setRenderHint(QPainter::SmoothPixmapTransform, false);
    m_painter->setWorldTransform(old);
}
