/*
 * Turns colours, brushes, pens and images into shades of grey for GetInk, which calls this while
 * g_drawsInGrey is set. The originals stay as they are, and transparency is kept.
 */
#include "platform/window/drawing/ink.h"

QColor ToGrey(const QColor &colour) {
    const int value = qGray(colour.rgb());
    return {value, value, value, colour.alpha()};
}

QBrush ToGrey(QBrush brush) {
    // A texture takes its colours from its image, so the brush colour would change nothing there.
    if (brush.style() == Qt::TexturePattern)
        brush.setTextureImage(ToGrey(brush.textureImage()));
    else
        brush.setColor(ToGrey(brush.color()));
    return brush;
}

QPen ToGrey(QPen pen) {
    pen.setColor(ToGrey(pen.color()));
    return pen;
}

QImage ToGrey(const QImage &image) {
    // Without transparency a single grey channel is enough; otherwise the alpha has to be carried
    // along.
    if (!image.hasAlphaChannel())
        return image.convertToFormat(QImage::Format_Grayscale8);
    QImage grey = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < grey.height(); ++y) {
        auto *line = reinterpret_cast<QRgb *>(grey.scanLine(y));
        for (QRgb *pixel = line; pixel != line + grey.width(); ++pixel)
            *pixel = qRgba(qGray(*pixel), qGray(*pixel), qGray(*pixel), qAlpha(*pixel));
    }
    return grey;
}
