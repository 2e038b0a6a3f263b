/*
 * Holds images of one size, cut from strips, and draws them by index. Create comes first: it sets
 * the size by which Add cuts, and drops the images held before. That size is in units independent
 * of the screen, and the ratio of each strip turns it into pixels.
 */
#include "platform/window/core/convert.h"
#include "platform/window/drawing/dc_target.h"

#include <QImage>

#include <cmath>

CImageList::CImageList() = default;
CImageList::~CImageList() = default;

BOOL CImageList::Create(int width, int height) {
    m_images.clear();
    m_size = CSize(width, height);
    return width > 0 && height > 0;
}

// Returns the index of the first new image, or -1 if the strip is narrower than one.
int CImageList::Add(const QImage &strip) {
    const int first = GetImageCount();
    const double ratio = strip.devicePixelRatio();
    const int height = int(std::lround(m_size.cy * ratio));
    const int count = m_size.cx > 0 ? int(strip.width() / ratio + 0.5) / m_size.cx : 0;
    for (int i = 0; i < count; ++i) {
        // Both edges are rounded from the start of the strip, so errors don't add up. At 16 units
        // and a ratio of 1.1 the edges are 0, 18 and 35, and the images 18 and 17 pixels wide.
        const int left = int(std::lround(i * m_size.cx * ratio)), right = int(std::lround((i + 1) * m_size.cx * ratio));
        m_images.push_back(std::make_unique<QImage>(strip.copy(left, 0, right - left, height)));
    }
    return count > 0 ? first : -1;
}

int CImageList::GetImageCount() const { return int(m_images.size()); }

BOOL CImageList::Draw(CDC *dc, int index, POINT at, bool greyed) const {
    if (!dc || index < 0 || index >= GetImageCount())
        return FALSE;
    const QImage &image = *m_images[index];
    dc->DrawImage(CRect(at, m_size), greyed ? GreyedImage(image) : image);
    return TRUE;
}
