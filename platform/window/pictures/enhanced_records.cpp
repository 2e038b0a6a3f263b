// The records of enhanced metafiles. Offsets in a record count from its beginning.

#include "platform/window/pictures/metafile_canvas.h"
#include "platform/window/pictures/packed_bitmap.h"

#include <cmath>

namespace {

// The header fields that PlayEnhMetaFile reads end at byte 88, within the least size.
constexpr std::size_t kLeastFile = 100, kRecordHeaderSize = 8, kBoundsSize = 16;
constexpr DWORD kSignature = 0x464D4520, kLastRecord = 14, kStockObject = 0x80000000;
constexpr double kMillimetresPerInch = 25.4;
using CCanvas = CMetafileCanvas;

// The first number is read in a statement of its own, because the order in which arguments in
// parentheses are evaluated is not fixed. SetPixel, RoundRect and Arc read in steps for the same
// reason.
QPointF Point(CByteReader &in) {
    const int x = in.Long();
    return QPointF(x, in.Long());
}

QSizeF Size(CByteReader &in) {
    const int width = in.Long();
    return QSizeF(width, in.Long());
}

// The braces matter: they evaluate from left to right, which parentheses do not promise. Transform
// and ReadBrush rely on this too.
QRectF Corners(CByteReader &in) { return {Point(in), Point(in)}; }
QRectF CornerAndSize(CByteReader &in) { return {Point(in), Size(in)}; }

template <int Bits> QPolygonF Points(CByteReader &in) {
    in.Skip(kBoundsSize);
    return ReadPoints(in, in.Dword(), Bits);
}

// The lengths of the polygons have 32 bits even where their points have 16.
template <int Bits> std::vector<QPolygonF> Polygons(CByteReader &in) {
    in.Skip(kBoundsSize);
    const DWORD count = in.Dword();
    in.Skip(4);
    return ReadPolygons(in, count, 32, Bits);
}

QString WideLetters(CBytes bytes) {
    QString letters;
    // An odd byte at the end is left out.
    for (CByteReader in(bytes); in.GetLeft() >= 2;)
        letters += QChar(in.Word());
    return letters;
}

// Offset and length of its header, then of its rows; nothing where the record has no bitmap.
std::optional<CBitmap> Bitmap(CByteReader &in) {
    // Takes exactly these four numbers from the reader. CopyBlock and CopyRows go on reading right
    // behind them, so fetching the parts must not move the position.
    const DWORD headerAt = in.Dword(), headerSize = in.Dword(), rowsAt = in.Dword(), rowsSize = in.Dword();
    if (headerSize == 0)
        return std::nullopt;
    return ReadPackedBitmap(in.GetPart(headerAt, headerSize), in.GetPart(rowsAt, rowsSize)).bitmap;
}

// --- Coordinates and clip

void Scale(QSizeF &extent, CByteReader &in) {
    // Each factor is a pair of numbers, above and below the line: a width of 1000 with 3 and 2
    // becomes 1500. A zero below in either direction leaves both extents alone.
    const double x = in.Long(), xBelow = in.Long(), y = in.Long(), yBelow = in.Long();
    if (xBelow != 0 && yBelow != 0)
        extent = {extent.width() * x / xBelow, extent.height() * y / yBelow};
}

QTransform Transform(CByteReader &in) {
    return {in.Float(), in.Float(), in.Float(), in.Float(), in.Float(), in.Float()};
}

void SetWorld(CCanvas &canvas, const QTransform &world) {
    // A matrix that is not finite or cannot be inverted is dropped and the former one stays.
    // Adding dx and dy tests both at once, since infinities of opposite sign give NaN.
    if (std::isfinite(world.determinant()) && std::isfinite(world.dx() + world.dy()) && world.isInvertible())
        canvas.m_state.world = world;
}

void ModifyWorld(CCanvas &canvas, CByteReader &in) {
    const QTransform given = Transform(in), &world = canvas.m_state.world;
    // In the order of the record's numbers 1 to 4: back to identity, the given one applied before
    // the present one, after it, or in its place.
    const QTransform results[] = {QTransform(), given * world, world * given, given};
    // A number of 0 wraps to the largest DWORD, so the one comparison rejects it along with those
    // above 4.
    if (const DWORD how = in.Dword() - 1; how < std::size(results))
        SetWorld(canvas, results[how]);
}

void SelectClipRegion(CCanvas &canvas, CByteReader &in) {
    const DWORD size = in.Dword(), how = in.Dword();
    // A record without region data takes the clip away, but just when it asks to replace; with
    // another mode it is read on as a region.
    if (size == 0 && how == CCanvas::kReplace) {
        canvas.m_state.clip = nullptr;
        return;
    }
    in.Skip(8);
    DWORD count = in.Dword();
    in.Skip(4 + kBoundsSize);
    QPainterPath region;
    // The region is the sum of its rectangles, each given by two corners.
    for (; count > 0; --count)
        region.addRect(Corners(in));
    canvas.ClipDevice(region, how);
}

// --- Objects

CCanvas::CObjectSlot ReadPen(CByteReader &in) {
    // The width comes as a point, whose second number is passed over.
    const DWORD style = in.Dword();
    const int width = in.Long();
    in.Skip(4);
    return CCanvas::MakePen(style, width, in.Dword());
}

CCanvas::CObjectSlot ReadExtendedPen(CByteReader &in) {
    constexpr DWORD kGeometric = 0x10000, kOwnDashes = 7, kMostDashes = 16;
    in.Skip(16);
    const DWORD style = in.Dword(), width = in.Dword(), brushStyle = in.Dword(), colour = in.Dword();
    // A hollow brush means that the pen draws nothing, whatever its style and width.
    if (brushStyle == CMetafileBrush::kHollow)
        return QPen(Qt::NoPen);
    // A pen that is not geometric gets a width of 0 in place of the one in the record.
    QPen pen = CCanvas::MakePen(style, style & kGeometric ? int(width) : 0, colour);
    if ((style & 15) != kOwnDashes)
        return pen;
    in.Skip(4);
    // Takes at most 16 lengths, whatever the record claims, which also limits the memory.
    QList<qreal> dashes(std::min(in.Dword(), kMostDashes));
    // Qt measures dashes in pen widths: a length of 12 with a pen of 4 becomes 3. Pens thinner
    // than 1 count as 1, and a length of 0 becomes 0.5.
    for (qreal &dash : dashes)
        dash = std::clamp(in.Dword() / std::max(pen.widthF(), 1.0), 0.5, 1000.0);
    // Qt wants pairs of dash and gap. An odd list is written twice, which is what repeating it
    // would give: 3, 1, 2 becomes 3, 1, 2, 3, 1, 2.
    pen.setDashPattern(dashes.size() % 2 ? dashes + dashes : dashes);
    return pen;
}

CCanvas::CObjectSlot ReadBrush(CByteReader &in) { return CMetafileBrush{in.Dword(), in.Dword(), in.Dword()}; }

CCanvas::CObjectSlot ReadPatternBrush(CByteReader &in) {
    in.Skip(4);
    // A record without a bitmap passes on one that is not created, so MakePatternBrush has to cope
    // with that.
    return CCanvas::MakePatternBrush(Bitmap(in).value_or(CBitmap()));
}

CCanvas::CObjectSlot ReadFont(CByteReader &in) {
    CMetafileFont font;
    // The angle is in tenths of a degree, so full turns fall away: 4500 becomes 900. A negative
    // one keeps its sign.
    font.height = in.Long(), font.width = in.Long(), font.escapement = in.Long() % 3600;
    in.Skip(4);
    font.weight = in.Long();
    font.italic = in.Byte(), font.underline = in.Byte(), font.strikeOut = in.Byte();
    in.Skip(5);
    // The name takes up to 32 letters and ends at the first zero; what follows that in the field
    // is not part of it.
    font.face = WideLetters(in.Take(std::min<std::size_t>(in.GetLeft(), 64))).section(QChar(0), 0, 0);
    return font;
}

// Makes a handler for the table out of a function that reads one object. The number of the object
// stands before its description, so it is taken first.
template <auto Read> void Create(CCanvas &canvas, CByteReader &in) {
    const DWORD index = in.Dword();
    canvas.SetObject(index, Read(in));
}

// Five greys from white to black and no brush; a white, a black and no pen; fonts.
void SelectObject(CCanvas &canvas, CByteReader &in) {
    constexpr int kGreys[] = {255, 192, 128, 64, 0};
    // For an index below kStockObject the subtraction wraps, so stock means something just in the
    // branches after that test. 0x80000007 gives 7, a solid black pen. Numbers without a branch
    // change nothing.
    const DWORD index = in.Dword(), stock = index - kStockObject;
    CCanvas::CState &state = canvas.m_state;
    if (index < kStockObject)
        canvas.SelectObject(index);
    else if (stock < 5)
        state.brush = {.colour = RGB(kGreys[stock], kGreys[stock], kGreys[stock])};
    else if (stock == 5)
        state.brush = {.style = CMetafileBrush::kHollow};
    else if (stock < 9)
        state.pen = CCanvas::MakePen(stock == 8 ? PS_NULL : PS_SOLID, 0, stock == 6 ? RGB(255, 255, 255) : 0);
    else if (stock < 18 && stock != 15)
        state.font = {};
}

// --- Drawing

void SetPixel(CCanvas &canvas, CByteReader &in) {
    const QPointF at = Point(in);
    canvas.SetPixel(at, in.Dword());
}

void RoundRect(CCanvas &canvas, CByteReader &in) {
    const QRectF rect = Corners(in);
    canvas.Rectangle(rect, Size(in));
}

template <CCanvas::EArc Kind> void Arc(CCanvas &canvas, CByteReader &in) {
    // The ends of the arc come as two points after the rectangle around the whole ellipse.
    const QRectF rect = Corners(in);
    const QPointF start = Point(in);
    canvas.Arc(Kind, rect, start, Point(in));
}

template <int LetterSize> void Text(CCanvas &canvas, CByteReader &in) {
    constexpr DWORD kGlyphNumbers = 0x10, kNoRect = 0x100, kAdvancesDownToo = 0x2000;
    in.Skip(kBoundsSize + 12);
    CMetafileText text;
    text.at = Point(in);
    // In 64 bits, so that the length in bytes cannot wrap: 0x80000001 letters of 2 bytes would
    // come out as 2 in 32 bits.
    const std::uint64_t count = in.Dword();
    const CBytes letters = in.GetPart(in.Dword(), count * LetterSize);
    text.letters = LetterSize == 1 ? ReadLetters(letters) : WideLetters(letters);
    text.options = in.Dword();
    // Without the rectangle the next number follows at once, so reading it regardless would take
    // the offset of the advances for a corner.
    if (!(text.options & kNoRect))
        text.rect = Corners(in);
    // An offset of 0 means that the record gives no advances, and the list stays empty.
    if (const DWORD advancesAt = in.Dword()) {
        CByteReader advances = in.From(advancesAt);
        // One advance for each letter. With kAdvancesDownToo they come in pairs, across and down,
        // and the second is passed over.
        while (text.advances.size() < count) {
            text.advances.push_back(advances.Long());
            advances.Skip(text.options & kAdvancesDownToo ? 4 : 0);
        }
    }
    if (!(text.options & kGlyphNumbers)) // which belong to a font on another machine
        canvas.Text(text);
}

template <bool Stretched> void CopyBlock(CCanvas &canvas, CByteReader &in) {
    in.Skip(kBoundsSize);
    const QRectF to = CornerAndSize(in);
    const DWORD operation = in.Dword();
    const QPointF from = Point(in);
    in.Skip(32);
    // Without a bitmap the operation is carried out on the target alone. The size of the source
    // stands behind the numbers of the bitmap, so it is read after them; a copy that is not
    // stretched takes the size of the target.
    if (const std::optional<CBitmap> bitmap = Bitmap(in))
        canvas.Bitmap(to, *bitmap, {from, Stretched ? Size(in) : to.size()}, operation);
    else
        canvas.Block(to, operation);
}

// The rows of the bitmap are counted from the bottom.
template <bool Stretched> void CopyRows(CCanvas &canvas, CByteReader &in) {
    in.Skip(kBoundsSize);
    const QPointF to = Point(in);
    QRectF from = CornerAndSize(in);
    const CBitmap bitmap = Bitmap(in).value_or(CBitmap());
    // Turns the source to rows counted from the top: in a bitmap 100 high, a part from 10 to 40
    // above the bottom starts at 100 - 40 = 60. The height stays.
    from.moveTop(bitmap.GetSize().cy - from.bottom());
    in.Skip(4);
    // The record that does not stretch has no operation, so it is a plain copy. In the other one
    // the operation stands before the target size, hence the reading here.
    const DWORD operation = Stretched ? in.Dword() : CCanvas::kCopyBitmap;
    canvas.Bitmap({to, Stretched ? Size(in) : from.size()}, bitmap, from, operation);
}

// Lambdas without captures turn into plain function pointers, which lets the table be constexpr. A
// handler gets its reader just behind the type and size of the record.
struct CRecordKind {
    DWORD function;
    void (*play)(CCanvas &, CByteReader &);
};
// To support another record, add its number and handler here; the place does not matter, but of
// two equal numbers the first wins. Numbers that are not listed are passed over when playing.
constexpr CRecordKind kRecords[] = {
    {33, [](CCanvas &c, CByteReader &) { c.Save(); }},
    {34, [](CCanvas &c, CByteReader &in) { c.Restore(in.Long()); }},

    {17, [](CCanvas &c, CByteReader &in) { c.m_state.mapMode = in.Long(); }},
    {9, [](CCanvas &c, CByteReader &in) { c.m_state.windowExtent = Size(in); }},
    {10, [](CCanvas &c, CByteReader &in) { c.m_state.windowOrigin = Point(in); }},
    {11, [](CCanvas &c, CByteReader &in) { c.m_state.viewportExtent = Size(in); }},
    {12, [](CCanvas &c, CByteReader &in) { c.m_state.viewportOrigin = Point(in); }},
    {31, [](CCanvas &c, CByteReader &in) { Scale(c.m_state.viewportExtent, in); }},
    {32, [](CCanvas &c, CByteReader &in) { Scale(c.m_state.windowExtent, in); }},
    {35, [](CCanvas &c, CByteReader &in) { SetWorld(c, Transform(in)); }},
    {36, ModifyWorld},

    {29, [](CCanvas &c, CByteReader &in) { c.ClipRect(Corners(in), CCanvas::kExclude); }},
    {30, [](CCanvas &c, CByteReader &in) { c.ClipRect(Corners(in), CCanvas::kIntersect); }},
    {67, [](CCanvas &c, CByteReader &in) { c.ClipDevice(c.TakePath(), in.Dword()); }},
    {75, SelectClipRegion},

    {18, [](CCanvas &c, CByteReader &in) { c.m_state.backMode = in.Long(); }},
    {19, [](CCanvas &c, CByteReader &in) { c.m_state.fillMode = in.Long(); }},
    {20, [](CCanvas &c, CByteReader &in) { c.m_state.mixMode = in.Long(); }},
    {22, [](CCanvas &c, CByteReader &in) { c.m_state.textAlign = in.Long(); }},
    {24, [](CCanvas &c, CByteReader &in) { c.m_state.textColour = in.Dword(); }},
    {25, [](CCanvas &c, CByteReader &in) { c.m_state.backColour = in.Dword(); }},
    {57, [](CCanvas &c, CByteReader &in) { c.m_state.clockwise = in.Dword() == 2; }},

    {38, Create<ReadPen>},
    {95, Create<ReadExtendedPen>},
    {39, Create<ReadBrush>},
    {93, Create<ReadPatternBrush>},
    {94, Create<ReadPatternBrush>},
    {82, Create<ReadFont>},
    {37, SelectObject},
    {40, [](CCanvas &c, CByteReader &in) { c.DeleteObject(in.Dword()); }},

    {15, SetPixel},
    {27, [](CCanvas &c, CByteReader &in) { c.MoveTo(Point(in)); }},
    {54, [](CCanvas &c, CByteReader &in) { c.LineTo(QPolygonF({Point(in)})); }},
    {2, [](CCanvas &c, CByteReader &in) { c.Bezier(Points<32>(in)); }},
    {3, [](CCanvas &c, CByteReader &in) { c.Polygons({Points<32>(in)}); }},
    {4, [](CCanvas &c, CByteReader &in) { c.Polylines({Points<32>(in)}); }},
    {5, [](CCanvas &c, CByteReader &in) { c.BezierTo(Points<32>(in)); }},
    {6, [](CCanvas &c, CByteReader &in) { c.LineTo(Points<32>(in)); }},
    {7, [](CCanvas &c, CByteReader &in) { c.Polylines(Polygons<32>(in)); }},
    {8, [](CCanvas &c, CByteReader &in) { c.Polygons(Polygons<32>(in)); }},
    {85, [](CCanvas &c, CByteReader &in) { c.Bezier(Points<16>(in)); }},
    {86, [](CCanvas &c, CByteReader &in) { c.Polygons({Points<16>(in)}); }},
    {87, [](CCanvas &c, CByteReader &in) { c.Polylines({Points<16>(in)}); }},
    {88, [](CCanvas &c, CByteReader &in) { c.BezierTo(Points<16>(in)); }},
    {89, [](CCanvas &c, CByteReader &in) { c.LineTo(Points<16>(in)); }},
    {90, [](CCanvas &c, CByteReader &in) { c.Polylines(Polygons<16>(in)); }},
    {91, [](CCanvas &c, CByteReader &in) { c.Polygons(Polygons<16>(in)); }},
    {42, [](CCanvas &c, CByteReader &in) { c.Ellipse(Corners(in)); }},
    {43, [](CCanvas &c, CByteReader &in) { c.Rectangle(Corners(in)); }},
    {44, RoundRect},
    {45, Arc<CCanvas::kArc>},
    {46, Arc<CCanvas::kChord>},
    {47, Arc<CCanvas::kPie>},
    {55, Arc<CCanvas::kArcTo>},
    {83, Text<1>},
    {84, Text<2>},

    {59, [](CCanvas &c, CByteReader &) { c.BeginPath(); }},
    {60, [](CCanvas &c, CByteReader &) { c.EndPath(); }},
    {61, [](CCanvas &c, CByteReader &) { c.CloseFigure(); }},
    {62, [](CCanvas &c, CByteReader &) { c.DrawPath(false, true); }},
    {63, [](CCanvas &c, CByteReader &) { c.DrawPath(true, true); }},
    {64, [](CCanvas &c, CByteReader &) { c.DrawPath(true, false); }},
    {68, [](CCanvas &c, CByteReader &) { c.TakePath(); }},

    {76, CopyBlock<false>},
    {77, CopyBlock<true>},
    {80, CopyRows<false>},
    {81, CopyRows<true>},
};

void PlayRecords(CCanvas &canvas, CBytes records) {
    while (records.size() >= kRecordHeaderSize) {
        CByteReader header(records);
        const DWORD function = header.Dword(), size = header.Dword();
        // A size below 8 would not get past its own header, and 0 would repeat the same record for
        // ever. Playing stops there as at the last record, and what was drawn so far stays.
        if (function == kLastRecord || size < kRecordHeaderSize || size > records.size())
            return;
        // The reader covers this one record, header included, because offsets count from the start
        // of it. The skip moves the position and not that start.
        CByteReader record(records.first(size));
        record.Skip(kRecordHeaderSize);
        const CRecordKind *kind = std::ranges::find(kRecords, function, &CRecordKind::function);
        if (kind != std::end(kRecords))
            canvas.Play(kind->play, record);
        // Goes on by the stated size, however much of the record its handler has read.
        records = records.subspan(size);
    }
}

} // namespace

//   DWORD 1, size | bounds | frame, in hundredths of a millimetre | " EMF" | DWORD | DWORD size of all | DWORD |
//   WORD objects | ... | at 72: the size of its device in pixels, and in millimetres
CMetafile PlayEnhMetaFile(CBytes bytes) {
    if (bytes.size() < kLeastFile)
        return {};
    // The frame begins at byte 24, and the skips below lead from one needed field to the next, up
    // to the device sizes at 72.
    CByteReader header = CByteReader(bytes).From(24);
    const QRectF frame = Corners(header);
    const DWORD signature = header.Dword();
    header.Skip(4);
    const DWORD size = header.Dword();
    header.Skip(4);
    const int objectCount = header.Word();
    header.Skip(14);
    const QSizeF pixels = Size(header), millimetres = Size(header);
    // Bytes after the stated size are allowed and not played. Empty sizes must be refused before
    // the divisions below.
    if (signature != kSignature || size > bytes.size() || frame.isEmpty() || pixels.isEmpty() || millimetres.isEmpty())
        return {};

    // A device of 1920 pixels over 480 millimetres has 4 to a millimetre. A frame 2540 wide, which
    // is 25.4 millimetres, then becomes 2540 * 0.04 = 101.6 pixels, and the resolution handed to
    // the canvas is 4 * 25.4 = 101.6 to the inch.
    const QSizeF perMillimetre(pixels.width() / millimetres.width(), pixels.height() / millimetres.height());
    const QTransform toPixels = QTransform::fromScale(perMillimetre.width() / 100, perMillimetre.height() / 100);
    CCanvas canvas(toPixels.mapRect(frame), perMillimetre * kMillimetresPerInch, objectCount);
    // Starts with the header, which is itself a record, of type 1. That number is not in the
    // table, so it is passed over by its size.
    PlayRecords(canvas, bytes.first(size));
    return canvas.Finish(size);
}
