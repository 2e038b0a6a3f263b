/*
 * Keeps a picture in memory as a shared 32-bit image, black when new. Reading outside it, or
 * before it is created, gives kAutomaticColour, and writing there does nothing.
 */
#include "platform/window/core/convert.h"
#include "platform/window/drawing/tools.h"

#include <QImage>

BOOL CBitmap::CreateBitmap(int width, int height) {
    DeleteObject();
    if (width <= 0 || height <= 0)
        return FALSE;
    m_image = std::make_shared<QImage>(width, height, QImage::Format_RGB32);
    m_image->fill(Qt::black);
    return !m_image->isNull();
}

// TRUE only if there was an image; other holders of the shared pointer keep theirs.
BOOL CBitmap::DeleteObject() { return std::exchange(m_image, nullptr) != nullptr; }

CSize CBitmap::GetSize() const { return m_image ? CSize(m_image->width(), m_image->height()) : CSize(); }

COLORREF CBitmap::GetPixel(int x, int y) const {
    return m_image && m_image->valid(x, y) ? FromQt(QColor(m_image->pixel(x, y))) : kAutomaticColour;
}

void CBitmap::SetPixel(int x, int y, COLORREF colour) {
    if (m_image && m_image->valid(x, y))
        m_image->setPixelColor(x, y, ToQt(colour));
}
