/*
 * Keeps the images behind icon handles and draws the standard icons. CreateIcon appends an image
 * to a list and returns its index, which the other functions use to look it up. Nothing is taken
 * out of the list, so a handle stays valid, and LoadStandardIcon draws each picture once and
 * remembers its handle. GreyedImage is independent of the list and changes a copy of the image it
 * is given.
 */
#include "platform/window/core/convert.h"
#include "platform/window/drawing/dc_target.h"

#include <QApplication>
#include <QPainter>

#include <cmath>
#include <deque>

namespace {

// By handle, from 1.
std::deque<QImage> &Icons() {
    // The null image at 0 belongs to the empty handle.
    static std::deque<QImage> icons(1);
    return icons;
}

} // namespace

HICON CreateIcon(const QImage &image) {
    Icons().push_back(image);
    return HICON(Icons().size() - 1);
}

QImage GetIconImage(HICON icon) { return icon.value < Icons().size() ? Icons()[icon.value] : QImage(); }

// In units independent of the screen: 64 pixels at a ratio of 2 are 32. An unknown handle gives 0
// by 0.
CSize GetIconSize(HICON icon) {
    const QImage image = GetIconImage(icon);
    const double ratio = image.devicePixelRatio();
    return {int(std::lround(image.width() / ratio)), int(std::lround(image.height() / ratio))};
}

// Drawn here, so that they look the same on every desktop and at every pixel ratio.
HICON LoadStandardIcon(EStandardIcon icon) {
    struct Picture {
        QRgb colour;
        bool triangle;
        char sign;
    };
    // In the order of EStandardIcon, whose values index both this table and the handles.
    static constexpr Picture kPictures[] = {
        {0xFFC43C35, false, 'x'}, {0xFF3A76B8, false, '?'}, {0xFFF2C14E, true, '!'}, {0xFF3A76B8, false, 'i'}};
    static HICON loaded[std::size(kPictures)];
    HICON &handle = loaded[int(icon)];
    if (handle)
        return handle;

    // Rounded up, so that at 1.5 the icon has 64 pixels and is scaled down, not up. As the image
    // knows its ratio before the painter begins, the drawing below is in units of 32 by 32.
    const double ratio = std::ceil(qApp->devicePixelRatio());
    const Picture &picture = kPictures[int(icon)];
    const QColor colour = QColor::fromRgb(picture.colour);
    QImage image(QSize(32, 32) * ratio, QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(ratio);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(colour.darker(130), 1, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.setBrush(colour);
    if (picture.triangle)
        painter.drawPolygon(QPolygonF{{16, 2.5}, {30.5, 28.5}, {1.5, 28.5}});
    else
        painter.drawEllipse(QRectF(2.5, 2.5, 27, 27));

    painter.setPen(QPen(picture.triangle ? Qt::black : Qt::white, 3.5, Qt::SolidLine, Qt::RoundCap));
    if (picture.sign == 'x') {
        painter.drawLine(11, 11, 21, 21);
        painter.drawLine(21, 11, 11, 21);
    } else {
        QFont font(QStringLiteral("Liberation Sans"));
        font.setPixelSize(22);
        font.setBold(true);
        painter.setFont(font);
        painter.drawText(QRectF(0, picture.triangle ? 3 : 0, 32, 32), Qt::AlignCenter, QChar(picture.sign));
    }
    // Ended before the image is copied into the list, since copies are deep while a painter is at
    // work.
    painter.end();
    return handle = CreateIcon(image);
}

// Paler and without its colours, as the toolkit shows what is disabled.
QImage GreyedImage(const QImage &image) {
    QImage grey = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < grey.height(); ++y) {
        auto *line = reinterpret_cast<QRgb *>(grey.scanLine(y));
        for (QRgb *pixel = line; pixel != line + grey.width(); ++pixel) {
            // Black becomes 128 and white 128 + 85 = 213, while an opaque pixel keeps an alpha of
            // 191. The format isn't premultiplied, so the grey needs no scaling by alpha.
            const int value = 128 + qGray(*pixel) / 3;
            *pixel = qRgba(value, value, value, qAlpha(*pixel) * 3 / 4);
        }
    }
    return grey;
}
