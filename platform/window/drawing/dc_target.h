#pragma once

// Private to the layer.

#include "platform/window/drawing/dc.h"

#include <QImage>
#include <QRegion>

// What a context draws on, from before its painter begins until after it has ended.
struct CDC::CTarget {
    virtual ~CTarget() = default;

    QImage image;               // over the pixels themselves; null for other devices
    std::shared_ptr<void> keep; // owns them
    CPoint origin;              // of the device units, on the image
    QRegion visible;            // the clip that no other clip widens, in device units
    CSize size;                 // of the device
};

// Another image over the same pixels. A painter marks the image it draws on, and copies of a marked image are deep.
inline QImage ShareImage(QImage &image) {
    QImage shared(image.bits(), image.width(), image.height(), image.bytesPerLine(), image.format());
    shared.setDevicePixelRatio(image.devicePixelRatio());
    return shared;
}

QImage GreyedImage(const QImage &image);
QImage GetIconImage(HICON icon);
