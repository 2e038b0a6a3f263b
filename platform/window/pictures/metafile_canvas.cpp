/*
 * Turns the calls of metafile records into a list of shapes on the device, with a running estimate
 * of what they cost to draw. Play runs one record, which changes m_state or calls a drawing
 * method; a shape ends in Add, where the mapping and the clip of that moment are bound to it.
 * Between BeginPath and TakePath, outlines gather in m_path in device units instead. Once the
 * effort passes its limit, Play does nothing more and Finish gives an empty result. Finish moves
 * the shapes out, so it has to be the last call.
 */
#include "platform/window/pictures/metafile_canvas.h"

#include "platform/window/core/convert.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace {

constexpr std::size_t kMostSavedStates = 100;
constexpr int kMostClips = 100;       // inside each other
constexpr double kFarthest = 100;     // frames from the picture; what reaches beyond is damage, and costs time
constexpr double kPixelsPerInch = 96; // of hatches and patterns
// In the unit of m_effort. The first is charged for each element when a clip is set, the second
// when shapes begin to use a clip that is a rectangle.
constexpr double kEffortToCopy = 0.0001, kEffortWhenRect = 0.05;

// The logical units to an inch in the map modes 2 to 6, which count upwards.
constexpr double kFixedUnits[] = {254, 2540, 100, 1000, 1440};

struct CCombination {
    DWORD code;
    QPainter::CompositionMode mode;
};
// A mode that is missing here, such as the default 13, is drawn as plain painting over; see Draw.
constexpr CCombination kMixModes[] = {{6, QPainter::RasterOp_NotDestination},
                                      {7, QPainter::RasterOp_SourceXorDestination},
                                      {9, QPainter::RasterOp_SourceAndDestination},
                                      {15, QPainter::RasterOp_SourceOrDestination}};
constexpr int kLeaveAlone = 11;
constexpr CCombination kBitmapOperations[] = {{CMetafileCanvas::kCopyBitmap, QPainter::CompositionMode_SourceOver},
                                              {0x8800C6, QPainter::RasterOp_SourceAndDestination},
                                              {0xEE0086, QPainter::RasterOp_SourceOrDestination},
                                              {0x660046, QPainter::RasterOp_SourceXorDestination}};
constexpr CCombination kBrushOperations[] = {{0xF00021, QPainter::CompositionMode_SourceOver},
                                             {0x5A0049, QPainter::RasterOp_SourceXorDestination},
                                             {0x550009, QPainter::RasterOp_NotDestination}};
constexpr DWORD kBlackness = 0x000042, kWhiteness = 0xFF0062;

// Nothing when the code is not listed. The callers differ then: Draw paints over, Bitmap turns to
// Block, and Block draws nothing.
std::optional<QPainter::CompositionMode> FindMode(std::span<const CCombination> table, DWORD code) {
    const auto found = std::ranges::find(table, code, &CCombination::code);
    return found == table.end() ? std::nullopt : std::optional(found->mode);
}

constexpr int kHatchFineness = 4; // readers of documents blur single pixels

// Across, down, the two diagonals, and the two crosses.
QImage MakeHatch(DWORD hatch, QColor ink, QColor paper) {
    constexpr int kSide = 8;
    QImage image(kSide, kSide, QImage::Format_ARGB32);
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            const bool falling = x == y, rising = x + y == kSide - 1;
            // The index is the hatch number of the file, so the order is fixed. A number past the
            // end gives plain ink.
            const bool inked[] = {y == 0, x == 0, falling, rising, x == 0 || y == 0, falling || rising};
            image.setPixelColor(x, y, hatch >= std::size(inked) || inked[hatch] ? ink : paper);
        }
    // 8 pixels become 32. GetBrush divides the pixel size by the same factor, so the hatch keeps
    // its size.
    return image.scaled(image.size() * kHatchFineness);
}

QPainterPath MakeRect(const QRectF &rect) {
    QPainterPath path;
    path.addRect(rect.normalized());
    return path;
}

// A rectangle has five elements, a move and four lines. Paths that short get the flat price
// without being measured.
double GetClipEffort(const QPainterPath &path, const QRectF &frame) {
    return path.elementCount() <= 5 ? kEffortWhenRect : GetPathEffort(path, {}, frame, Qt::NoPen);
}

// Takes whole groups of three and leaves a remainder out: from index 1, 7 points give two curves,
// but 6 points give one.
void AddBeziers(QPainterPath &path, const QPolygonF &points, qsizetype first) {
    for (qsizetype i = first; i + 2 < points.size(); i += 3)
        path.cubicTo(points[i], points[i + 1], points[i + 2]);
}

} // namespace

// The object table never grows. All slots start as monostate, which means free, and numbers beyond
// the table are ignored later.
CMetafileCanvas::CMetafileCanvas(const QRectF &frame, QSizeF unitsPerInch, int objectCount)
    : m_frame(frame), m_unitsPerInch(unitsPerInch), m_objects(objectCount) {}

void CMetafileCanvas::Play(void (*record)(CMetafileCanvas &, CByteReader &), CByteReader arguments) {
    // Tested before the record, so one record may take the effort past the limit, but none follows
    // it.
    if (IsTooMuch())
        return;
    try {
        record(*this, arguments);
    } catch (const CByteReader::CBeyondEnd &) { // it is read before anything is drawn, so it is skipped whole
    }
}

CMetafile CMetafileCanvas::Finish(std::size_t byteCount) {
    if (IsTooMuch())
        return {};
    // The frame is in device units: 1440 by 720 at 1440 to the inch gives 1 by 0.5 inches.
    const QSizeF inches(m_frame.width() / m_unitsPerInch.width(), m_frame.height() / m_unitsPerInch.height());
    return {std::make_shared<CShapeList>(std::move(m_shapes), m_frame, inches, m_effort), inches.width(),
            inches.height(), byteCount};
}

void CMetafileCanvas::Save() {
    if (m_saved.size() < kMostSavedStates)
        m_saved.push_back(m_state);
}

void CMetafileCanvas::Restore(int level) {
    // With three states saved, -1 gives index 2 and 1 gives index 0. Level 0 gives -1 and is
    // ignored, like a level that is out of range.
    const std::int64_t index = level < 0 ? std::ssize(m_saved) + level : level - 1;
    if (index < 0 || index >= std::ssize(m_saved))
        return;
    m_state = m_saved[index];
    // Drops the restored state and those saved after it. The path being collected is not part of
    // the state and stays as it is.
    m_saved.resize(index);
}

QSizeF CMetafileCanvas::GetScale() const {
    const CState &state = m_state;
    if (state.mapMode > kTextMode && state.mapMode < kIsotropic) {
        // Mode 5 takes index 3, 1000 units: on a device of 1440 to the inch the scale is 1.44
        // across and -1.44 down, since these modes count upwards.
        const double units = kFixedUnits[state.mapMode - kTextMode - 1];
        return {m_unitsPerInch.width() / units, -m_unitsPerInch.height() / units};
    }
    if (state.mapMode != kIsotropic && state.mapMode != kAnisotropic)
        return {1, 1};
    const double x = state.viewportExtent.width() / state.windowExtent.width();
    const double y = state.viewportExtent.height() / state.windowExtent.height();
    // An extent of zero makes a quotient zero, infinite or not a number. None of these is normal,
    // so the scale falls back to 1.
    if (!std::isnormal(x) || !std::isnormal(y))
        return {1, 1};
    // Isotropic mode uses the smaller scale for both axes but keeps their signs: 2 and -3 become 2
    // and -2.
    const double both = std::min(std::abs(x), std::abs(y));
    return state.mapMode == kIsotropic ? QSizeF(std::copysign(both, x), std::copysign(both, y)) : QSizeF(x, y);
}

QTransform CMetafileCanvas::GetMapping() const {
    const double x = GetScale().width(), y = GetScale().height();
    const QPointF from = m_state.windowOrigin, to = m_state.viewportOrigin;
    // The world transform applies first, then window to viewport, so that the window origin lands
    // on the viewport origin. With origins 100 and 10 and scale 2, the shift is 10 - 200 = -190,
    // and 100 goes to 10.
    return m_state.world * QTransform(x, 0, 0, y, to.x() - from.x() * x, to.y() - from.y() * y);
}

bool CMetafileCanvas::IsNear(const QRectF &onDevice) const {
    const QPointF middle = m_frame.center();
    const double reach = kFarthest * std::max(m_frame.width(), m_frame.height());
    // A value that is not a number fails this comparison and so counts as far away.
    const auto near = [&](double value, double centre) { return std::abs(value - centre) <= reach; };
    return near(onDevice.left(), middle.x()) && near(onDevice.right(), middle.x()) &&
           near(onDevice.top(), middle.y()) && near(onDevice.bottom(), middle.y());
}

// --- Objects

QPen CMetafileCanvas::MakePen(DWORD style, int width, COLORREF colour) {
    static constexpr Qt::PenStyle kLines[] = {Qt::SolidLine,   Qt::DashLine,       Qt::DotLine,
                                              Qt::DashDotLine, Qt::DashDotDotLine, Qt::NoPen};
    static constexpr Qt::PenCapStyle kCaps[] = {Qt::RoundCap, Qt::SquareCap, Qt::FlatCap, Qt::RoundCap};
    static constexpr Qt::PenJoinStyle kJoins[] = {Qt::RoundJoin, Qt::BevelJoin, Qt::SvgMiterJoin, Qt::RoundJoin};
    // The low four bits are the line, bits 8 and 9 the cap, bits 12 and 13 the join: 0x1202 is
    // dotted, flat and bevelled. Caps and joins have four entries because two bits can reach them
    // all.
    const DWORD line = style & 15;
    return QPen(ToQt(colour), std::abs(double(width)), line < std::size(kLines) ? kLines[line] : Qt::SolidLine,
                kCaps[style >> 8 & 3], kJoins[style >> 12 & 3]);
}

CMetafileBrush CMetafileCanvas::MakePatternBrush(const CBitmap &bitmap) {
    // Hollow leaves the pattern null, which GetBrush turns into no brush.
    if (!bitmap.IsCreated())
        return {.style = CMetafileBrush::kHollow};
    return {.style = CMetafileBrush::kPattern, .pattern = bitmap.GetImage()->convertToFormat(QImage::Format_RGB32)};
}

void CMetafileCanvas::SetObject(DWORD index, CObjectSlot object) {
    if (index >= m_objects.size())
        return;
    // Freeing a slot moves the mark back, which keeps the rule that no free place lies before
    // m_firstFree.
    if (std::holds_alternative<std::monostate>(object))
        m_firstFree = std::min<std::size_t>(m_firstFree, index);
    m_objects[index] = std::move(object);
}

// An object that is unknown or damaged has its place too, or the numbers of all later ones would be wrong.
DWORD CMetafileCanvas::ReserveObject() {
    while (m_firstFree < m_objects.size() && !std::holds_alternative<std::monostate>(m_objects[m_firstFree]))
        ++m_firstFree;
    // The empty path marks the place as taken, and selecting it does nothing. When the table is
    // full, the number returned lies beyond it, so SetObject and SelectObject ignore it as well.
    SetObject(DWORD(m_firstFree), QPainterPath());
    return DWORD(m_firstFree);
}

void CMetafileCanvas::SelectObject(DWORD index) {
    if (index >= m_objects.size())
        return;
    // The state gets a copy, so deleting or replacing the object later does not change what is
    // selected.
    const CObjectSlot &object = m_objects[index];
    if (const auto *pen = std::get_if<QPen>(&object))
        m_state.pen = *pen;
    else if (const auto *brush = std::get_if<CMetafileBrush>(&object))
        m_state.brush = *brush;
    else if (const auto *font = std::get_if<CMetafileFont>(&object))
        m_state.font = *font;
    else
        SelectRegion(index);
}

void CMetafileCanvas::SelectRegion(DWORD index) {
    // Null for a free slot and for other kinds of object. The region is mapped with the mapping in
    // force now, not that of its creation.
    const auto *region = index < m_objects.size() ? std::get_if<QPainterPath>(&m_objects[index]) : nullptr;
    if (region && !region->isEmpty())
        Clip(*region, kReplace);
}

QBrush CMetafileCanvas::GetBrush() const {
    const CMetafileBrush &brush = m_state.brush;
    if (brush.style == CMetafileBrush::kSolid)
        return ToQt(brush.colour);
    // A hatched brush has no pattern yet, as it is made below; the other styles have nothing to
    // paint without one.
    if (brush.style != CMetafileBrush::kHatched && brush.pattern.isNull())
        return Qt::NoBrush;
    const QColor paper = m_state.backMode == OPAQUE ? ToQt(m_state.backColour) : QColor(Qt::transparent);
    QBrush pattern(brush.pattern.isNull() ? MakeHatch(brush.hatch, ToQt(brush.colour), paper) : brush.pattern);
    const QSizeF pixel = m_unitsPerInch / kPixelsPerInch / (brush.pattern.isNull() ? kHatchFineness : 1);
    // Add will apply the mapping to the brush too, so its inverse is put in here and the pattern
    // keeps its size on the device. At 1440 to the inch a pattern pixel is 15 units, a hatch pixel
    // 3.75.
    pattern.setTransform(QTransform::fromScale(pixel.width(), pixel.height()) * GetMapping().inverted());
    return pattern;
}

// --- Clip

// Files like to clip to the largest rectangle there is.
void CMetafileCanvas::ClipRect(const QRectF &rect, DWORD how) {
    const QTransform mapping = GetMapping();
    // Under rotation or shear the result is no upright rectangle and can't be cut to the frame, so
    // the path goes on whole. Otherwise the cut keeps a huge rectangle from being refused by
    // IsNear.
    if (mapping.type() > QTransform::TxScale)
        return Clip(MakeRect(rect), how);
    ClipDevice(MakeRect(mapping.mapRect(rect.normalized()) & m_frame), how);
}

void CMetafileCanvas::ClipDevice(const QPainterPath &path, DWORD how) {
    if (!path.isEmpty() && !IsNear(path.controlPointRect()))
        return;
    // Clips form a chain through before, and what is shown lies inside all of them. Replacing
    // starts a new chain; shapes already added keep the old one.
    CShapeClip clip{path, how == kReplace ? nullptr : m_state.clip};
    if (how == kExclude) {
        // The surrounding rectangle counts once and the path in it twice, so odd-even filling
        // leaves the path as a hole. The rectangle takes in the path's bounds, or parts beyond the
        // frame would be filled.
        clip.path.setFillRule(Qt::OddEvenFill);
        clip.path.addRect(m_frame | path.controlPointRect());
    } else if (how == kUnite && clip.before) {
        // The union takes the place of the last link, so before skips to the one behind it. Depth
        // still rises, which limits repeated unions whose path keeps growing. Winding keeps
        // overlaps inside.
        clip.path.addPath(clip.before->path);
        clip.path.setFillRule(Qt::WindingFill);
        clip.depth = clip.before->depth + 1;
        clip.before = m_state.clip->before;
    } else if (how != kIntersect && how != kReplace) {
        // Also reached by a union when there is no clip: everything shows already, so nothing
        // changes.
        return;
    }
    if (clip.before)
        clip.depth = std::max(clip.depth, clip.before->depth + 1);
    clip.effort = GetClipEffort(clip.path, m_frame) + (clip.before ? clip.before->effort : 0);
    // Charged even when the clip is then refused for its depth, since the path has been copied by
    // now.
    m_effort += clip.path.elementCount() * kEffortToCopy;
    if (clip.depth <= kMostClips)
        m_state.clip = std::make_shared<const CShapeClip>(std::move(clip));
}

// --- Shapes

// Its own transform leads to logical units.
void CMetafileCanvas::Add(CShape shape) {
    // The shape's own transform applies first, then the mapping. Callers that have device units
    // must pass the inverse mapping to cancel this.
    shape.transform *= GetMapping();
    shape.clip = m_state.clip;
    const double rim = shape.pen.style() == Qt::NoPen ? 0 : shape.pen.widthF();
    // A bitmap is drawn in the unit square, which its transform stretches into place.
    const QRectF bounds = shape.bitmap ? QRectF(0, 0, 1, 1) : shape.path.controlPointRect();
    if (!shape.transform.isInvertible() || !IsNear(shape.transform.mapRect(bounds.adjusted(-rim, -rim, rim, rim))))
        return;
    m_effort += GetEffort(shape, m_frame);
    // Neighbouring shapes with the same clip pay for it once; a change of clip is charged again.
    if (shape.clip && (m_shapes.empty() || m_shapes.back().clip != shape.clip))
        m_effort += shape.clip->effort;
    m_shapes.push_back(std::move(shape));
}

void CMetafileCanvas::Draw(QPainterPath path, bool filled, bool stroked) {
    // Stored in device units, because the mapping may change before the path ends. Pen, brush and
    // mix mode don't matter until the path is drawn.
    if (m_collecting)
        return m_path.addPath(GetMapping().map(path));
    if (m_state.mixMode == kLeaveAlone)
        return;
    path.setFillRule(GetFillRule());
    Add({.path = std::move(path),
         .pen = stroked ? m_state.pen : Qt::NoPen,
         .brush = filled ? GetBrush() : Qt::NoBrush,
         .mode = FindMode(kMixModes, m_state.mixMode).value_or(QPainter::CompositionMode_SourceOver)});
}

// From the current position, which moves to its end.
void CMetafileCanvas::Continue(const QPainterPath &path) {
    m_state.position = path.currentPosition();
    // Connecting carries on the open figure, where adding would start a new one and spoil the
    // filling.
    if (m_collecting && m_path.elementCount() > 0)
        m_path.connectPath(GetMapping().map(path));
    else
        Draw(path, false);
}

// Goes straight to Add, so neither the mix mode nor a path being collected affects it.
void CMetafileCanvas::Fill(const QPainterPath &path, COLORREF colour, const QTransform &toLogical) {
    Add({.path = path, .brush = ToQt(colour), .transform = toLogical});
}

void CMetafileCanvas::SetPixel(QPointF at, COLORREF colour) {
    // One pixel is 1/96 inch on the device whatever the mapping, so it is built there and taken
    // back with the inverse.
    const QRectF pixel(GetMapping().map(at), m_unitsPerInch / kPixelsPerInch);
    Fill(MakeRect(pixel), colour, GetMapping().inverted());
}

void CMetafileCanvas::MoveTo(QPointF to) {
    m_state.position = to;
    if (m_collecting)
        m_path.moveTo(GetMapping().map(to));
}

void CMetafileCanvas::LineTo(const QPolygonF &points) {
    QPainterPath path(m_state.position);
    for (QPointF point : points)
        path.lineTo(point);
    Continue(path);
}

void CMetafileCanvas::BezierTo(const QPolygonF &points) {
    QPainterPath path(m_state.position);
    AddBeziers(path, points, 0);
    Continue(path);
}

void CMetafileCanvas::Bezier(const QPolygonF &points) {
    QPainterPath path(points.value(0));
    AddBeziers(path, points, 1);
    Draw(path, false);
}

void CMetafileCanvas::Polylines(const std::vector<QPolygonF> &lines) {
    QPainterPath path;
    for (const QPolygonF &line : lines)
        path.addPolygon(line);
    Draw(path, false);
}

void CMetafileCanvas::Polygons(const std::vector<QPolygonF> &polygons) {
    QPainterPath path;
    for (const QPolygonF &polygon : polygons) {
        path.addPolygon(polygon);
        path.closeSubpath();
    }
    Draw(path, true);
}

void CMetafileCanvas::Rectangle(const QRectF &rect, QSizeF corner) {
    QPainterPath path;
    // The corner is the full size of an ellipse, and Qt wants radii: 20 by 10 gives 10 and 5.
    path.addRoundedRect(rect.normalized(), std::abs(corner.width()) / 2, std::abs(corner.height()) / 2);
    Draw(path, true);
}

void CMetafileCanvas::Ellipse(const QRectF &rect) {
    QPainterPath path;
    path.addEllipse(rect.normalized());
    Draw(path, true);
}

// From and to where the rays through two points meet the ellipse. The direction is that on the device.
void CMetafileCanvas::Arc(EArc kind, const QRectF &anyRect, QPointF start, QPointF end) {
    const QRectF rect = anyRect.normalized();
    // The sides are divisors below.
    if (rect.isEmpty())
        return;
    const auto angleOf = [&](QPointF point) {
        const QPointF ray = point - rect.center();
        // Qt measures angles as if the ellipse were stretched to a circle, against the clock, with
        // y downwards. In a rectangle of 200 by 100, a ray of (100, 50) gives -45 degrees.
        return std::atan2(-ray.y() / rect.height(), ray.x() / rect.width()) * 180 / std::numbers::pi;
    };
    const double from = angleOf(start);
    double sweep = angleOf(end) - from;
    // A mapping that mirrors one axis reverses the direction, so the sweep is reversed to match.
    // From 90 to 0 degrees against the clock, -90 becomes 270. Equal angles give the whole
    // ellipse.
    if (m_state.clockwise != (GetScale().width() * GetScale().height() < 0))
        sweep -= sweep >= 0 ? 360 : 0;
    else
        sweep += sweep <= 0 ? 360 : 0;

    // arcTo draws a line from here to the start of the arc: a side of the pie, or the link from
    // the current position. Arc and chord move to the start first and have no such line.
    QPainterPath path(kind == kPie ? rect.center() : m_state.position);
    if (kind == kArc || kind == kChord)
        path.arcMoveTo(rect, from);
    path.arcTo(rect, from, sweep);
    if (kind == kArcTo)
        return Continue(path);
    // Joins the ends of a chord, or leads a pie back to its centre.
    if (kind != kArc)
        path.closeSubpath();
    Draw(path, kind != kArc);
}

void CMetafileCanvas::Bitmap(const QRectF &to, const CBitmap &bitmap, const QRectF &from, DWORD operation) {
    const std::optional<QPainter::CompositionMode> mode = FindMode(kBitmapOperations, operation);
    if (!mode)
        return Block(to, operation);
    // What the source asks for beyond the bitmap is left out. A source without area ends here too,
    // so the inverse below exists.
    const QRectF part = from.normalized() & QRectF(QPointF(), ToQt(bitmap.GetSize()));
    if (part.isEmpty())
        return;
    const auto onto = [](const QRectF &rect) {
        return QTransform(rect.width(), 0, 0, rect.height(), rect.x(), rect.y());
    };
    Add({.bitmap = std::make_shared<const CBitmapArtwork>(bitmap, FromQt(part.toRect())),
         .transform = onto(part) * onto(from).inverted() * onto(to),
         .mode = *mode});
}

void CMetafileCanvas::Block(const QRectF &to, DWORD operation) {
    // These two ignore the brush; the other operations paint with the current one.
    if (operation == kBlackness || operation == kWhiteness)
        Fill(MakeRect(to), operation == kBlackness ? RGB(0, 0, 0) : RGB(255, 255, 255));
    else if (const std::optional<QPainter::CompositionMode> mode = FindMode(kBrushOperations, operation))
        Add({.path = MakeRect(to), .brush = GetBrush(), .mode = *mode});
}

// --- Paths

void CMetafileCanvas::BeginPath() {
    m_path.clear();
    m_collecting = true;
}

QPainterPath CMetafileCanvas::TakePath() {
    m_collecting = false;
    // The fill mode that counts is the one at the end of the path.
    m_path.setFillRule(GetFillRule());
    return std::exchange(m_path, {});
}

void CMetafileCanvas::DrawPath(bool stroked, bool filled) {
    if (filled)
        CloseFigure();
    // Back to logical units, as Add maps once more and the pen's width is logical. TakePath has
    // stopped the collecting by the time Draw runs, or the path would be collected again.
    Draw(GetMapping().inverted().map(TakePath()), filled, stroked);
}

// --- Reading

QPolygonF ReadPoints(CByteReader &reader, DWORD count, int bits) {
    // Two numbers of bits / 8 bytes for each point: 3 points of 16 bits take 12 bytes. The product
    // is in 64 bits so that a large count can't wrap, and the bytes are taken before the polygon
    // is allocated.
    CByteReader pairs(reader.Take(std::uint64_t(count) * bits / 4));
    QPolygonF points(count);
    for (QPointF &point : points) {
        point.rx() = bits == 16 ? pairs.Short() : pairs.Long();
        point.ry() = bits == 16 ? pairs.Short() : pairs.Long();
    }
    return points;
}

std::vector<QPolygonF> ReadPolygons(CByteReader &reader, DWORD count, int countBits, int pointBits) {
    // Taking all counts first leaves the reader at the first point; each polygon then takes its
    // own points in turn.
    CByteReader counts(reader.Take(std::uint64_t(count) * countBits / 8));
    std::vector<QPolygonF> polygons;
    while (counts.GetLeft() > 0)
        polygons.push_back(ReadPoints(reader, countBits == 16 ? counts.Word() : counts.Dword(), pointBits));
    return polygons;
}
