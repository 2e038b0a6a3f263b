/*
 * Paints a list of shapes, each with its transform, clip, pen, brush and mode, into a rectangle of
 * a painter. Paint picks the way: directly, through a copy if the effort is high, or, if some
 * shape combines pixels, through a flattened bitmap made once and kept. All three end in
 * PaintShapes, which maps the frame to the target. The effort comes from outside; GetEffort and
 * GetPathEffort estimate it for single shapes, in units of filling the whole frame once.
 */
#include "platform/window/pictures/shape_list.h"

#include "platform/data/base/scopes.h"
#include "platform/window/drawing/ink.h"

#include <QPaintEngine>

#include <cmath>

namespace {

constexpr double kEffortWorthCopies = 2000, kMostPixelsCopied = 1 << 24;

// Where little of a picture is seen, drawing that costs less than a copy of all.
double GetMostPixelsCopied(const QPaintDevice &device) {
    // On a device of 1000 by 800, a copy may have 1.6 million pixels, twice what can be seen.
    return std::min(kMostPixelsCopied, 2.0 * device.width() * device.height());
}

// The frame must not be empty, as its area divides. What lies outside it counts nothing: a
// rectangle with half its area inside counts with that half.
double GetShare(const QRectF &rect, const QRectF &frame) {
    const QRectF shown = rect & frame;
    return shown.width() * shown.height() / (frame.width() * frame.height());
}

// Walks the chain from the newest clip to the oldest; each narrows the rest, so the order does not
// matter. The paths are in units of the frame, so the painter must already have that transform.
void Clip(QPainter &painter, const CShapeClip *clip) {
    for (; clip; clip = clip->before.get())
        painter.setClipPath(clip->path, Qt::IntersectClip);
}

// A line is never thinner than a pixel.
QPen GetVisiblePen(const QPen &pen, const QPainter &painter) {
    // The root of the determinant is the mean scale: at 4 times in both directions, a pen of 0.5
    // is 2 pixels wide and stays as it is. This needs the shape's transform to be set on the
    // painter.
    if (pen.style() == Qt::NoPen || pen.widthF() * std::sqrt(std::abs(painter.deviceTransform().determinant())) >= 1)
        return pen;
    QPen thin(pen);
    thin.setCosmetic(true);
    thin.setWidth(1);
    return thin;
}

// A page of a document holds each path in figures. Half a dot is as exact as paper can show, and takes half the space.
void DrawPath(QPainter &painter, const QPainterPath &path) {
    if (painter.paintEngine()->type() != QPaintEngine::Pdf || painter.pen().style() != Qt::NoPen ||
        painter.brush().style() != Qt::SolidPattern)
        return painter.drawPath(path);
    // The rounding has to happen in dots, so the path is mapped first and then drawn without a
    // transform, or it would be mapped twice. 10.3 becomes 10.5.
    const QTransform toDots = painter.worldTransform();
    QPainterPath rounded = toDots.map(path);
    for (int i = 0; i < rounded.elementCount(); ++i) {
        const QPointF place = rounded.elementAt(i);
        rounded.setElementPositionAt(i, std::round(place.x() * 2) / 2, std::round(place.y() * 2) / 2);
    }
    painter.setWorldTransform({});
    painter.drawPath(rounded);
    painter.setWorldTransform(toDots);
}

} // namespace

// The edges of one path are sorted in every row of pixels: few cross a row of a usual drawing, however many it has. The
// figures are measured.
double GetPathEffort(const QPainterPath &path, const QTransform &transform, const QRectF &frame, const QPen &pen) {
    constexpr double kPoint = 0.005, kCurvedLine = 0.7;
    // The length in frames stands for the edges that cross a row. The cost grows with their square
    // up to 48 and evenly from there: 12 make 48, and 96 make 1536.
    const auto sorted = [](double edges) { return edges * std::min(edges / 3, 16.0); };
    const auto place = [&](int index) {
        const QPointF point = transform.map(QPointF(path.elementAt(index)));
        // Points outside are moved to the border of the frame, so that lines far out add no
        // length.
        return QPointF(std::clamp((point.x() - frame.left()) / frame.width(), 0.0, 1.0),
                       std::clamp((point.y() - frame.top()) / frame.height(), 0.0, 1.0));
    };
    double length = 0;
    int curves = 0;
    for (int i = 1; i < path.elementCount(); ++i)
        if (!path.elementAt(i).isMoveTo()) {
            // Curves are measured along their control points. The test for a curve holds for the
            // first of its three elements, so it is counted once.
            length += (place(i) - place(i - 1)).manhattanLength();
            curves += path.elementAt(i).isCurveTo();
        }
    const double filled =
        GetShare(transform.mapRect(path.controlPointRect()), frame) + kPoint * path.elementCount() + sorted(length);
    if (pen.style() == Qt::NoPen)
        return filled;
    // A line is filled as an outline, with an edge on both sides.
    const int sides = pen.style() == Qt::SolidLine ? 2 : 10; // a dash has ends, too
    return filled + kCurvedLine * curves + sorted(sides * length);
}

double GetEffort(const CShape &shape, const QRectF &frame) {
    constexpr double kPixels = 50; // where those of a bitmap or pattern are scaled
    const bool isPattern = shape.brush.style() == Qt::TexturePattern;
    // A bitmap fills the unit square of its transform, as PaintShapes draws it. Shapes with
    // neither bitmap nor pattern get an empty rectangle and thus no share. A pattern over half the
    // frame adds 25.
    const QRectF bounds = shape.bitmap ? QRectF(0, 0, 1, 1) : isPattern ? shape.path.controlPointRect() : QRectF();
    return kPixels * GetShare(shape.transform.mapRect(bounds), frame) +
           GetPathEffort(shape.path, shape.transform, frame, shape.pen);
}

// The test for modes reads m_shapes, as the parameter has been moved from by then.
CShapeList::CShapeList(std::vector<CShape> shapes, const QRectF &frame, QSizeF inches, double effort)
    : m_shapes(std::move(shapes)), m_frame(frame), m_inches(inches), m_effort(effort),
      m_isCopied(effort > kEffortWorthCopies), m_combinesPixels(std::ranges::any_of(m_shapes, [](const CShape &shape) {
          return shape.mode != QPainter::CompositionMode_SourceOver;
      })) {}

void CShapeList::Paint(QPainter &painter, const QRectF &to) const {
    const auto draw = [this](const QSize &size) {
        QImage image(size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter copy(&image);
        PaintShapes(copy, QRectF(QPointF(), size));
        return image;
    };
    if (!m_combinesPixels) {
        // If PaintCopy returns false, the shapes are painted directly.
        if (!m_isCopied || !PaintCopy(painter, to, GetMostPixelsCopied(*painter.device()), draw))
            PaintShapes(painter, to);
        return;
    }
    if (!m_flattened)
        m_flattened = std::make_unique<CBitmapArtwork>(Flatten());
    m_flattened->Paint(painter, to);
}

void CShapeList::PaintShapes(QPainter &painter, const QRectF &to) const {
    // From left to right: frame to zero, scale, target, then the painter's own transform. With a
    // frame from 0 to 100 and a target from 10 to 60, 40 becomes 30.
    const QTransform toPainter = QTransform::fromTranslate(-m_frame.left(), -m_frame.top()) *
                                 QTransform::fromScale(to.width() / m_frame.width(), to.height() / m_frame.height()) *
                                 QTransform::fromTranslate(to.left(), to.top()) * painter.worldTransform();
    // The toolkit works a shape out even when the clip leaves nothing of it.
    const QRectF visible = painter.worldTransform().mapRect(painter.clipBoundingRect()).adjusted(-1, -1, 1, 1);
    // Judged by the caller's clip, before those of the shapes are set. Shapes with a pen are not
    // skipped, since a line reaches beyond the bounds of its path.
    const auto isHidden = [&, isClipped = painter.hasClipping()](const CShape &shape) {
        return isClipped && shape.pen.style() == Qt::NoPen &&
               !painter.worldTransform().mapRect(shape.path.controlPointRect()).intersects(visible);
    };
    // Neighbours with the same clip share one save and restore, so that the clip is set once for
    // them. The inner loop moves on by at least one shape, as the first has the clip it compares
    // with.
    for (auto shape = m_shapes.begin(); shape != m_shapes.end();) {
        const CShapeClip *clip = shape->clip.get();
        painter.save();
        painter.setWorldTransform(toPainter);
        painter.setRenderHint(QPainter::LosslessImageRendering); // of patterns
        Clip(painter, clip);
        for (const QTransform *placed = nullptr; shape != m_shapes.end() && shape->clip.get() == clip; ++shape) {
            // Set again only when it changes. The first shape of a group needs it in any case,
            // because the clip was set with the transform of the frame.
            if (!placed || *placed != shape->transform)
                painter.setWorldTransform(*(placed = &shape->transform) * toPainter);
            if (m_combinesPixels)
                painter.setCompositionMode(shape->mode);
            // Smoothed edges would be combined with the paper in part, so other modes get hard
            // ones.
            painter.setRenderHint(QPainter::Antialiasing, shape->mode == QPainter::CompositionMode_SourceOver);
            if (shape->bitmap) {
                shape->bitmap->Paint(painter, QRectF(0, 0, 1, 1));
                if (m_isCopied || m_combinesPixels)
                    shape->bitmap->DropCopies(); // the whole picture has one
                continue;
            }
            if (isHidden(*shape))
                continue;
            painter.setPen(GetInk(GetVisiblePen(shape->pen, painter)));
            painter.setBrush(GetInk(shape->brush));
            DrawPath(painter, shape->path);
        }
        painter.restore();
    }
}

QImage CShapeList::PaintOn(QColor paper) const {
    constexpr double kDotsPerInch = 300, kLeastSide = 256, kMostSide = 3000;
    constexpr double kMostPixelsFilled = 5e9; // or a picture that takes much effort would take seconds
    // A picture of 4 by 2 inches gets 1200 by 600 pixels; from 10 inches on, the longer side stays
    // at 3000.
    const double side = std::clamp(std::max(m_inches.width(), m_inches.height()) * kDotsPerInch, kLeastSide, kMostSide);
    QSizeF size = m_inches.scaled(side, side, Qt::KeepAspectRatio);
    // The root spreads the cut over both sides. 1200 by 600 pixels with an effort of 20000 would
    // fill 1.44e10, so both sides shrink by 0.59. The least size below keeps a very flat picture
    // from having no pixels.
    size *= std::min(std::sqrt(kMostPixelsFilled / (m_effort * size.width() * size.height())), 1.0);
    QImage image(size.toSize().expandedTo({1, 1}), QImage::Format_RGB32);
    image.fill(paper);
    const CValueScope inColour(g_drawsInGrey, false); // it is kept
    QPainter painter(&image);
    PaintShapes(painter, image.rect());
    return image;
}

// Pixels are mostly combined to cut a bitmap out. Where the picture differs on white and on black, the paper shows.
QImage CShapeList::Flatten() const {
    const QImage onBlack = PaintOn(Qt::black);
    QImage image = PaintOn(Qt::white);
    for (int y = 0; y < image.height(); ++y) {
        const auto *dark = reinterpret_cast<const QRgb *>(onBlack.constScanLine(y));
        auto *pixel = reinterpret_cast<QRgb *>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x, ++dark, ++pixel) {
            const int red = qRed(*pixel), green = qGreen(*pixel), blue = qBlue(*pixel);
            // A pixel left empty is 255 on white and 0 on black, so the paper is 255 and the alpha
            // 0. An opaque one is the same on both and gets 255. One that inverts the paper gives
            // a negative difference, taken as 0, and becomes opaque. The least difference keeps
            // the colours from falling below 0.
            const int paper = std::max(0, std::min({red - qRed(*dark), green - qGreen(*dark), blue - qBlue(*dark)}));
            *pixel = qRgba(red - paper, green - paper, blue - paper, 255 - paper);
        }
    }
    // The colours are already multiplied by the alpha, so the format is renamed; a conversion
    // would treat the old format as opaque.
    image.reinterpretAsFormat(QImage::Format_ARGB32_Premultiplied);
    return image;
}
