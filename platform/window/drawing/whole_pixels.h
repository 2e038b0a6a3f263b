#pragma once

// Private to the layer. At a pixel ratio such as 1.25 the edges of a rectangle lie between the pixels of the screen, in
// another way at each place. What must look the same wherever it stands is drawn on whole pixels.

#include <QRect>

class QPainter;
class QRegion;

QRect ToDevicePixels(const QPainter &painter, const QRect &rect); // those that filling it would cover
void SetWholePixelClip(QPainter &painter, const QRegion &region);

// While it lives, the painter has its origin at the first pixel of a rectangle, which is then GetRect.
class CWholePixels {
public:
    enum EKind {
        frame,     // lines of whole pixels, up to each edge
        indicator, // the same, but of one size wherever it stands
        sign,      // enlarged by the ratio
    };
    CWholePixels(QPainter &painter, const QRect &rect, EKind kind = frame);
    ~CWholePixels();
    CWholePixels(const CWholePixels &) = delete;
    CWholePixels &operator=(const CWholePixels &) = delete;

    const QRect &GetRect() const { return m_rect; }

private:
    QPainter &m_painter;
    QRect m_rect;
};
