#include "platform/window/core/convert.h"
#include "platform/window/drawing/dc.h"

#include <QImage>

#include <cmath>

namespace {

// The device pixel at the upper left of a pixel of the program.
QPoint GetPlace(const QImage &image, int x, int y) {
    const double ratio = image.devicePixelRatio();
    return {int(std::lround(x * ratio)), int(std::lround(y * ratio))};
}

std::shared_ptr<QImage> MakeImage(int width, int height, double ratio) {
    auto image =
        std::make_shared<QImage>(int(std::ceil(width * ratio)), int(std::ceil(height * ratio)), QImage::Format_RGB32);
    image->setDevicePixelRatio(ratio);
    image->fill(Qt::black);
    return image;
}

} // namespace

BOOL CBitmap::CreateBitmap(int width, int height) {
    DeleteObject();
    if (width <= 0 || height <= 0)
        return FALSE;
    m_image = MakeImage(width, height, 1);
    return !m_image->isNull();
}

BOOL CBitmap::CreateCompatibleBitmap(const CDC *dc, int width, int height) {
    DeleteObject();
    if (width <= 0 || height <= 0)
        return FALSE;
    m_image = MakeImage(width, height, dc ? dc->GetPixelRatio() : 1);
    return !m_image->isNull();
}

BOOL CBitmap::DeleteObject() { return std::exchange(m_image, nullptr) != nullptr; }

CSize CBitmap::GetSize() const {
    if (!m_image)
        return {};
    const double ratio = m_image->devicePixelRatio();
    return {int(m_image->width() / ratio), int(m_image->height() / ratio)};
}

COLORREF CBitmap::GetPixel(int x, int y) const {
    if (!m_image || !m_image->valid(GetPlace(*m_image, x, y)))
        return kAutomaticColour;
    return FromQt(QColor(m_image->pixel(GetPlace(*m_image, x, y))));
}

void CBitmap::SetPixel(int x, int y, COLORREF colour) {
    if (m_image && m_image->valid(GetPlace(*m_image, x, y)))
        m_image->setPixelColor(GetPlace(*m_image, x, y), ToQt(colour));
}

void CBitmap::ReplaceColour(COLORREF from, COLORREF to) {
    if (!m_image)
        return;
    const QRgb old = ToQt(from).rgb(), replacement = ToQt(to).rgb();
    for (int y = 0; y < m_image->height(); ++y) {
        auto *line = reinterpret_cast<QRgb *>(m_image->scanLine(y));
        std::replace(line, line + m_image->width(), old, replacement);
    }
}

void CBitmap::SetImage(const QImage &image) {
    m_image = std::make_shared<QImage>(image.copy().convertToFormat(QImage::Format_RGB32));
}
