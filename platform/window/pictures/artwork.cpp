/*
 * Draws pictures with QPainter at any size and keeps what was costly to make. Draw sets the clip
 * and hands over to the virtual Paint; DrawTiles either calls Draw for each tile or renders one
 * tile into an image and fills the area with it as a brush. PaintCopy lets a Paint keep a few
 * scaled images, found by their size in pixels. These stores change inside const methods, so one
 * object must not be drawn by two threads at once.
 */
#include "platform/window/pictures/artwork.h"

#include "platform/data/base/scopes.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/ink.h"

#include <QPaintEngine>
#include <QPainter>

#include <cmath>

namespace {

constexpr std::int64_t kMostPixelsMade = 1 << 22; // of a tile, or of a bitmap that is enlarged ahead
constexpr std::size_t kSizesKept = 3;
// Up to so many tiles are drawn one by one. On a page, that keeps the lines of a metafile sharp.
constexpr std::int64_t kMostSingleTiles = 16, kMostSingleTilesOnPage = 2000;

bool HasPixels(const QPainter &painter) { return painter.paintEngine()->type() == QPaintEngine::Raster; }
// Widened before the product, as two int sides can exceed an int together.
std::int64_t CountPixels(QSize size) { return std::int64_t(size.width()) * size.height(); }

// Only those are packed with loss in a document: it would smear the colours of a logo.
bool IsPhotograph(const QImage &image) {
    // That is 262,144 pixels, such as 512 by 512.
    constexpr std::int64_t kLeastPixels = 1 << 18;
    return image.depth() > 8 && !image.hasAlphaChannel() && CountPixels(image.size()) >= kLeastPixels;
}

// The painter's own units to a pixel: on a page, to one of its dots.
QSizeF ToDeviceSize(const QPainter &painter, QSizeF size) {
    return painter.deviceTransform().mapRect(QRectF(QPointF(), size)).size();
}

// Restoring brings back the render hints and transforms that a Paint sets, not just the clip.
class CClippedPainter {
public:
    CClippedPainter(QPainter &painter, const CRect &clip) : m_painter(painter) {
        painter.save();
        painter.setClipRect(ToQt(clip), Qt::IntersectClip);
    }
    ~CClippedPainter() { m_painter.restore(); }

private:
    QPainter &m_painter;
};

} // namespace

void CArtwork::Draw(CDC &dc, const CRect &to, const CRect &clip) const {
    CRect shown;
    if (!dc.GetPainter() || !shown.IntersectRect(to, clip) || !dc.RectVisible(shown))
        return;
    const CClippedPainter clipped(*dc.GetPainter(), shown);
    // Paint gets the whole target and the clip does the cutting, so a partly hidden picture keeps
    // its scale.
    Paint(*dc.GetPainter(), ToQt(to));
}

void CArtwork::DrawTiles(CDC &dc, const CRect &area, CSize tile, const CRect &place, const CRect &clip) const {
    CRect shown, visible = dc.GetClipBox();
    visible.InflateRect(1, 1);
    if (!dc.GetPainter() || !shown.IntersectRect(area, clip) || !shown.IntersectRect(shown, visible))
        return;
    QPainter &painter = *dc.GetPainter();
    // The corner of the tile that holds the shown corner, in step with the area. With the area at
    // 10, tiles of 30 and shown from 75, it is 75 - 65 % 30 = 70. Both sides of a tile must be
    // above 0.
    const CPoint first(shown.left - (shown.left - area.left) % tile.cx, shown.top - (shown.top - area.top) % tile.cy);
    // Going on with that example, shown up to 200 gives (200 - 70 - 1) / 30 + 1 = 5 columns, at
    // 70, 100, 130, 160 and 190.
    const std::int64_t count =
        std::int64_t((shown.right - first.x - 1) / tile.cx + 1) * ((shown.bottom - first.y - 1) / tile.cy + 1);

    if (count > (HasPixels(painter) ? kMostSingleTiles : kMostSingleTilesOnPage) &&
        CountPixels(ToDeviceSize(painter, ToQt(tile)).toSize()) <= kMostPixelsMade) {
        const CClippedPainter clipped(painter, shown);
        // The filled area starts at a tile's corner, where the brush begins its pattern; the clip
        // takes off what sticks out on the left and top.
        FillWithTiles(painter, {first.x, first.y, shown.right, shown.bottom}, tile, place);
        return;
    }
    for (int y = first.y; y < shown.bottom; y += tile.cy)
        for (int x = first.x; x < shown.right; x += tile.cx)
            Draw(dc, place + CPoint(x, y), shown);
}

void CArtwork::FillWithTiles(QPainter &painter, const CRect &area, CSize tile, const CRect &place) const {
    // A tile below half a pixel would round to nothing, so each side has at least one. At 1.25
    // pixels a unit, a tile of 10 units becomes 13 pixels, and toPixels then scales by 1.3 to fill
    // them exactly.
    const QSize pixels = ToDeviceSize(painter, ToQt(tile)).toSize().expandedTo({1, 1});
    const QTransform toPixels =
        QTransform::fromScale(double(pixels.width()) / tile.cx, double(pixels.height()) / tile.cy);
    if (!m_tile || m_tile->size() != pixels || m_tilePlace != place) {
        QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        const CValueScope inColour(g_drawsInGrey, false); // it is kept
        QPainter tilePainter(&image);
        Paint(tilePainter, toPixels.mapRect(QRectF(ToQt(place))));
        // The painter has to let go of the image before it is moved away.
        tilePainter.end();
        m_tile = std::make_shared<QImage>(std::move(image));
        m_tilePlace = place;
    }
    QBrush brush(GetInk(*m_tile));
    // The brush pattern is in pixels: first back to the painter's units, then to the corner of the
    // area.
    brush.setTransform(toPixels.inverted() * QTransform::fromTranslate(area.left, area.top));
    // Smoothing is for tiles whose size was rounded; on the others it could blur pixels that fit.
    painter.setRenderHint(QPainter::SmoothPixmapTransform, QSizeF(pixels) != ToDeviceSize(painter, ToQt(tile)));
    painter.setRenderHint(QPainter::LosslessImageRendering);
    painter.fillRect(ToQt(area), brush);
}

bool CArtwork::PaintCopy(QPainter &painter, const QRectF &to, double mostPixels,
                         const std::function<QImage(const QSize &)> &make) const {
    const QTransform device = painter.deviceTransform();
    const QRectF exact = device.mapRect(to);
    // A copy is an upright image in device pixels, so turned, sheared or mirrored drawing goes the
    // other way in Paint.
    const bool upright = device.type() <= QTransform::TxScale && device.m11() > 0 && device.m22() > 0;
    // A thin side counts as one pixel. Otherwise 0.01 by 100,000,000 would pass as 1,000,000
    // pixels, though its copy would need a hundred times that.
    if (!HasPixels(painter) || !upright || std::max(exact.width(), 1.0) * std::max(exact.height(), 1.0) > mostPixels)
        return false;
    // In whole pixels, so that nothing blurs that fits and neighbours meet.
    const QPoint corner = exact.topLeft().toPoint(), end = exact.bottomRight().toPoint();
    // Corners are rounded, not the size: neighbours from 0 to 10.4 and from 10.4 to 20.8 become 10
    // and 11 pixels wide and meet at 10.
    const QSize size(std::max(end.x() - corner.x(), 1), std::max(end.y() - corner.y(), 1));
    auto copy = std::ranges::find(m_copies, size, [](const auto &image) { return image->size(); });
    if (copy == m_copies.end()) {
        // The copy made first goes, however often it was used since.
        if (m_copies.size() == kSizesKept)
            m_copies.erase(m_copies.begin());
        const CValueScope inColour(g_drawsInGrey, false); // it is kept
        copy = m_copies.insert(m_copies.end(), std::make_shared<const QImage>(make(size)));
    }
    const QTransform old = painter.worldTransform();
    // Cancels the whole transform, with the view's part in it, so that one unit is one device
    // pixel and the corner can be used as it is.
    painter.setWorldTransform(device.inverted() * old);
    painter.drawImage(corner, GetInk(**copy));
    painter.setWorldTransform(old);
    return true;
}

CBitmapArtwork::CBitmapArtwork(const QImage &image) : m_image(std::make_unique<QImage>(image)) {
    // With another ratio, Qt would take the image for smaller than its pixels.
    m_image->setDevicePixelRatio(1);
}

CBitmapArtwork::CBitmapArtwork(const CBitmap &bitmap, bool mask) : CBitmapArtwork(*bitmap.GetImage()) {
    // Images without a colour table have a count of 0 and stay as they are.
    for (int index = 0; mask && index < m_image->colorCount(); ++index)
        if (m_image->color(index) == qRgb(255, 255, 255))
            m_image->setColor(index, qRgba(255, 255, 255, 0));
}

CBitmapArtwork::CBitmapArtwork(const CBitmap &bitmap, const CRect &part) : CBitmapArtwork(bitmap) {
    const double ratio = bitmap.GetImage()->devicePixelRatio();
    // The part is in the bitmap's units: at a ratio of 2, 10 to 20 means pixels 20 to 40. What
    // lies outside the image is cut off, and an empty rest becomes a null image, which Paint
    // skips.
    const QRect pixels = QTransform::fromScale(ratio, ratio).mapRect(ToQt(part)) & m_image->rect();
    if (pixels != m_image->rect())
        *m_image = pixels.isEmpty() ? QImage() : m_image->copy(pixels);
}

CBitmapArtwork::~CBitmapArtwork() = default;

void CBitmapArtwork::Paint(QPainter &painter, const QRectF &to) const {
    if (m_image->isNull())
        return;
    // Converted first, because smooth scaling mixes colours that a colour table may not hold.
    // Premultiplied alpha keeps the hidden colour of see-through pixels out of the edges.
    const auto scale = [this](const QSize &size) {
        const QImage::Format format =
            m_image->hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
        return m_image->convertToFormat(format).scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    };
    // The limit grows with the image, so a very large one can still be copied at its own size.
    if (PaintCopy(painter, to, std::max(kMostPixelsMade, CountPixels(m_image->size())), scale))
        return;
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.setRenderHint(QPainter::LosslessImageRendering, !IsPhotograph(*m_image));
    painter.drawImage(to, GetInk(*m_image));
}

BOOL DrawBitmap(CDC *dc, const CBitmap &bitmap, const RECT *to, const RECT *from) {
    if (!bitmap.IsCreated())
        return FALSE;
    const CRect part = from ? CRect(*from) : CRect({}, bitmap.GetSize());
    const CRect place = to ? CRect(*to) : part;
    // This object and its scaled copy last for one call; keeping a CBitmapArtwork saves the
    // scaling when a bitmap is drawn again and again.
    CBitmapArtwork(bitmap, part).Draw(*dc, place, place);
    return TRUE;
}
