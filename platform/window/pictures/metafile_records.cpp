// The records of metafiles of 16 bits.

#include "platform/window/core/convert.h"
#include "platform/window/pictures/metafile_canvas.h"
#include "platform/window/pictures/packed_bitmap.h"

namespace {

// Both are in bytes; the smaller is the DWORD and the WORD that ForEachMetaFileRecord reads before
// the arguments.
constexpr std::size_t kHeaderSize = 18, kRecordHeaderSize = 6;
using CCanvas = CMetafileCanvas;

// The y is stored before the x. It is read in a statement of its own, because arguments in
// parentheses have no fixed order of evaluation and the two could be swapped.
QPointF Point(CByteReader &in) {
    const int y = in.Short();
    return QPointF(in.Short(), y);
}

QSizeF Size(CByteReader &in) {
    const int height = in.Short();
    return QSizeF(in.Short(), height);
}

// The far corner is stored first. The words 40, 30, 20, 10 give the end (30, 40) and the start
// (10, 20), a rectangle of 20 by 20. Swapped corners are not put in order here, so width and
// height can be negative.
QRectF Corners(CByteReader &in) {
    const QPointF end = Point(in);
    return {Point(in), end};
}

QRectF SizeAndCorner(CByteReader &in) {
    const QSizeF size = Size(in);
    return {Point(in), size};
}

// The words come as divisor and factor for y, then for x; declarators of one declaration are
// evaluated in turn, which keeps that order. With 2, 3 for y, a height of 100 becomes 150. If
// either divisor is 0, both sides stay as they were.
void Scale(QSizeF &extent, CByteReader &in) {
    const double yBelow = in.Short(), y = in.Short(), xBelow = in.Short(), x = in.Short();
    if (xBelow != 0 && yBelow != 0)
        extent = {extent.width() * x / xBelow, extent.height() * y / yBelow};
}

// The width is the x of a stored point, whose y is skipped.
CCanvas::CObjectSlot ReadPen(CByteReader &in) {
    const int style = in.Word(), width = in.Short();
    in.Skip(2);
    return CCanvas::MakePen(style, width, in.Dword());
}

// Braces evaluate from left to right, so the reads of 2, 4 and 2 bytes stay in their stored order.
// Parentheses would not promise that.
CCanvas::CObjectSlot ReadBrush(CByteReader &in) { return CMetafileBrush{in.Word(), in.Dword(), in.Word()}; }

// The bitmap takes what remains of the record after the first 4 bytes. If it is refused,
// MakePatternBrush gets one that was not created.
CCanvas::CObjectSlot ReadPatternBrush(CByteReader &in) {
    in.Skip(4);
    return CCanvas::MakePatternBrush(ReadPackedBitmap(in.TakeRest()).bitmap);
}

// The comma operators fix the order of the reads. The bytes skipped are the orientation, and later
// the character set, precisions, quality and pitch. The face has up to 32 bytes and ends at its
// first NUL; a record may stop short of all 32.
CCanvas::CObjectSlot ReadFont(CByteReader &in) {
    CMetafileFont font;
    font.height = in.Short(), font.width = in.Short(), font.escapement = in.Short();
    in.Skip(2);
    font.weight = in.Short();
    font.italic = in.Byte(), font.underline = in.Byte(), font.strikeOut = in.Byte();
    in.Skip(5);
    font.face = ReadLetters(in.Take(std::min<std::size_t>(in.GetLeft(), 32))).section(QChar(0), 0, 0);
    return font;
}

// Bands from top to bottom, each with its runs from left to right.
CCanvas::CObjectSlot ReadRegion(CByteReader &in) {
    // The number of bands stands between two stretches that are not needed; the second holds the
    // bounds, which follow from the bands anyway.
    in.Skip(10);
    int bands = in.Word();
    in.Skip(10);
    QPainterPath region;
    for (; bands > 0; --bands) {
        const int edges = in.Word(), top = in.Short(), bottom = in.Short();
        // Edges are pairs of left and right, read here as if they were points. With the edges 10,
        // 20, 30, 50, a top of 0 and a bottom of 5, the runs are (10, 20) and (30, 50), which give
        // rectangles 10 and 20 wide and 5 high.
        for (QPointF run : ReadPoints(in, edges / 2, 16))
            region.addRect(run.x(), top, run.y() - run.x(), bottom - top);
        // The count of edges is repeated behind them and must be passed to reach the next band.
        in.Skip(2);
    }
    return region;
}

// Records name objects by index, so an object that is not drawn still has to fill its slot, here
// with an empty path. Otherwise later objects would get the wrong numbers.
CCanvas::CObjectSlot ReadUnused(CByteReader &) { return QPainterPath(); }

// Makes a player out of a reader of objects. The index is reserved before Read runs, so that an
// exception in Read cannot come ahead of the reservation.
template <auto Read> void Create(CCanvas &canvas, CByteReader &in) {
    const DWORD index = canvas.ReserveObject();
    canvas.SetObject(index, Read(in));
}

// The end of the arc is stored before its start, and the rectangle after both. The points are read
// in a declaration of their own, so that the call below holds a single read.
template <CCanvas::EArc Kind> void Arc(CCanvas &canvas, CByteReader &in) {
    const QPointF end = Point(in), start = Point(in);
    canvas.Arc(Kind, Corners(in), start, end);
}

// Letters fill whole words: 5 of them take 6 bytes. The filling byte may be missing at the end of
// a record, hence the limit to what is left.
QString ReadPaddedLetters(CByteReader &in, int count) {
    const CBytes letters = in.Take(count);
    in.Skip(std::min<std::size_t>(count % 2, in.GetLeft()));
    return ReadLetters(letters);
}

void TextOut(CCanvas &canvas, CByteReader &in) {
    CMetafileText text;
    text.letters = ReadPaddedLetters(in, in.Word());
    text.at = Point(in);
    canvas.Text(text);
}

void ExtTextOut(CCanvas &canvas, CByteReader &in) {
    CMetafileText text;
    text.at = Point(in);
    const int count = in.Word();
    text.options = in.Word();
    // The rectangle is stored if one of these options needs it, and with x before y, unlike in
    // Point. Reading it without them would eat the first letters.
    if (text.options & (CMetafileText::kOpaque | CMetafileText::kClipped))
        text.rect = ReadPoints(in, 2, 16).boundingRect();
    text.letters = ReadPaddedLetters(in, count);
    // Advances are taken for all letters or for none, because SetLine looks one up for each letter
    // as soon as there are any. 3 letters need 6 bytes here; with fewer, the font's own widths are
    // used.
    if (in.GetLeft() >= std::size_t(2 * count))
        for (int i = 0; i < count; ++i)
            text.advances.push_back(in.Short());
    canvas.Text(text);
}

// Without a bitmap, a word stands before the rectangle and nothing behind it.
void CopyBlock(CCanvas &canvas, CByteReader &in, DWORD operation, QPointF from, std::optional<QSizeF> size) {
    // Callers have read the operation and the source by now. What remains without a bitmap is a
    // word and a rectangle, 2 + 8 = 10 bytes; the header of a bitmap alone has 40.
    const bool hasBitmap = in.GetLeft() > 10;
    in.Skip(hasBitmap ? 0 : 2);
    const QRectF to = SizeAndCorner(in);
    if (hasBitmap)
        canvas.Bitmap(to, ReadPackedBitmap(in.TakeRest()).bitmap, {from, size.value_or(to.size())}, operation);
    else
        canvas.Block(to, operation);
}

// No size is stored for the source, so CopyBlock gives it that of the target and nothing is
// scaled.
void BitBlt(CCanvas &canvas, CByteReader &in) {
    const DWORD operation = in.Dword();
    CopyBlock(canvas, in, operation, Point(in), {});
}

// The source has a size of its own, stored before its corner, so the bitmap may be scaled to the
// target.
void StretchBlt(CCanvas &canvas, CByteReader &in) {
    const DWORD operation = in.Dword();
    const QRectF from = SizeAndCorner(in);
    CopyBlock(canvas, in, operation, from.topLeft(), from.size());
}

// These two count the rows of their bitmap from the bottom.
void DrawRows(CCanvas &canvas, CByteReader &in, const QRectF &to, QRectF from, DWORD operation) {
    const CBitmap bitmap = ReadPackedBitmap(in.TakeRest()).bitmap;
    // Turns a distance from the bottom into one from the top and keeps the size. In a bitmap 100
    // high, a source from 10 to 30 gets its top at 70.
    from.moveTop(bitmap.GetSize().cy - from.bottom());
    canvas.Bitmap(to, bitmap, from, operation);
}

void StretchRows(CCanvas &canvas, CByteReader &in) {
    const DWORD operation = in.Dword();
    in.Skip(2);
    // The source is stored before the target; the order of these two declarators is the order of
    // the reads.
    const QRectF from = SizeAndCorner(in), to = SizeAndCorner(in);
    DrawRows(canvas, in, to, from, operation);
}

// No operation is stored, so a plain copy is passed on, and the source takes the size of the
// target.
void CopyRows(CCanvas &canvas, CByteReader &in) {
    in.Skip(6);
    const QPointF from = Point(in);
    const QRectF to = SizeAndCorner(in);
    DrawRows(canvas, in, to, {from, to.size()}, CCanvas::kCopyBitmap);
}

void SetPixel(CCanvas &canvas, CByteReader &in) {
    const COLORREF colour = in.Dword();
    canvas.SetPixel(Point(in), colour);
}

void RoundRect(CCanvas &canvas, CByteReader &in) {
    const QSizeF corner = Size(in);
    canvas.Rectangle(Corners(in), corner);
}

void PatBlt(CCanvas &canvas, CByteReader &in) {
    const DWORD operation = in.Dword();
    canvas.Block(SizeAndCorner(in), operation);
}

// The earlier clip goes before the region is selected, so that SelectRegion starts without one.
void SelectClipRegion(CCanvas &canvas, CByteReader &in) {
    const WORD region = in.Word();
    canvas.m_state.clip = nullptr;
    canvas.SelectRegion(region);
}

// Ties the number of a function to its player. Lambdas fit the pointer because they capture
// nothing.
struct CRecordKind {
    WORD function;
    void (*play)(CCanvas &, CByteReader &);
};
// PlayMetaFile searches this by number, so the order of the lines is free as long as no number is
// repeated. A function without a line here is passed over.
constexpr CRecordKind kRecords[] = {
    {0x001E, [](CCanvas &c, CByteReader &) { c.Save(); }},
    {0x0127, [](CCanvas &c, CByteReader &in) { c.Restore(in.Short()); }},

    {0x0103, [](CCanvas &c, CByteReader &in) { c.m_state.mapMode = in.Word(); }},
    {0x020B, [](CCanvas &c, CByteReader &in) { c.m_state.windowOrigin = Point(in); }},
    {0x020C, [](CCanvas &c, CByteReader &in) { c.m_state.windowExtent = Size(in); }},
    {0x020D, [](CCanvas &c, CByteReader &in) { c.m_state.viewportOrigin = Point(in); }},
    {0x020E, [](CCanvas &c, CByteReader &in) { c.m_state.viewportExtent = Size(in); }},
    {0x020F, [](CCanvas &c, CByteReader &in) { c.m_state.windowOrigin += Point(in); }},
    {0x0211, [](CCanvas &c, CByteReader &in) { c.m_state.viewportOrigin += Point(in); }},
    {0x0410, [](CCanvas &c, CByteReader &in) { Scale(c.m_state.windowExtent, in); }},
    {0x0412, [](CCanvas &c, CByteReader &in) { Scale(c.m_state.viewportExtent, in); }},

    {0x0415, [](CCanvas &c, CByteReader &in) { c.ClipRect(Corners(in), CCanvas::kExclude); }},
    {0x0416, [](CCanvas &c, CByteReader &in) { c.ClipRect(Corners(in), CCanvas::kIntersect); }},
    {0x012C, SelectClipRegion},

    {0x0102, [](CCanvas &c, CByteReader &in) { c.m_state.backMode = in.Word(); }},
    {0x0104, [](CCanvas &c, CByteReader &in) { c.m_state.mixMode = in.Word(); }},
    {0x0106, [](CCanvas &c, CByteReader &in) { c.m_state.fillMode = in.Word(); }},
    {0x0108, [](CCanvas &c, CByteReader &in) { c.m_state.letterSpacing = in.Short(); }},
    {0x012E, [](CCanvas &c, CByteReader &in) { c.m_state.textAlign = in.Word(); }},
    {0x0201, [](CCanvas &c, CByteReader &in) { c.m_state.backColour = in.Dword(); }},
    {0x0209, [](CCanvas &c, CByteReader &in) { c.m_state.textColour = in.Dword(); }},

    {0x02FA, Create<ReadPen>},
    {0x02FB, Create<ReadFont>},
    {0x02FC, Create<ReadBrush>},
    {0x0142, Create<ReadPatternBrush>},
    {0x06FF, Create<ReadRegion>},
    {0x00F7, Create<ReadUnused>}, // a palette
    {0x01F9, Create<ReadUnused>}, // a pattern in the pixels of some device
    {0x012D, [](CCanvas &c, CByteReader &in) { c.SelectObject(in.Word()); }},
    {0x01F0, [](CCanvas &c, CByteReader &in) { c.DeleteObject(in.Word()); }},

    {0x041F, SetPixel},
    {0x0214, [](CCanvas &c, CByteReader &in) { c.MoveTo(Point(in)); }},
    {0x0213, [](CCanvas &c, CByteReader &in) { c.LineTo(QPolygonF({Point(in)})); }},
    {0x0325, [](CCanvas &c, CByteReader &in) { c.Polylines(ReadPolygons(in, 1, 16, 16)); }},
    {0x0324, [](CCanvas &c, CByteReader &in) { c.Polygons(ReadPolygons(in, 1, 16, 16)); }},
    {0x0538, [](CCanvas &c, CByteReader &in) { c.Polygons(ReadPolygons(in, in.Word(), 16, 16)); }},
    {0x041B, [](CCanvas &c, CByteReader &in) { c.Rectangle(Corners(in)); }},
    {0x061C, RoundRect},
    {0x0418, [](CCanvas &c, CByteReader &in) { c.Ellipse(Corners(in)); }},
    {0x0817, Arc<CCanvas::kArc>},
    {0x0830, Arc<CCanvas::kChord>},
    {0x081A, Arc<CCanvas::kPie>},
    {0x0521, TextOut},
    {0x0A32, ExtTextOut},

    {0x061D, PatBlt},
    {0x0940, BitBlt},
    {0x0B41, StretchBlt},
    {0x0F43, StretchRows},
    {0x0D33, CopyRows},
};

} // namespace

// Checks the header and returns a view of the records behind it, which lasts as long as the bytes
// given. Bytes beyond the stated size are left out.
std::optional<CBytes> GetMetaFileRecords(CBytes bytes) {
    if (bytes.size() < kHeaderSize)
        return std::nullopt;
    CByteReader header(bytes);
    // Sizes are stored in words of 16 bits: a header of 9 words has the 18 bytes expected.
    const std::size_t type = header.Word(), headerSize = 2 * header.Word();
    header.Skip(2);
    // Widened before it is doubled: in 32 bits, 0x80000009 would wrap around to 18 and pass the
    // checks below.
    const std::uint64_t size = 2 * std::uint64_t(header.Dword());
    if ((type != 1 && type != 2) || headerSize != kHeaderSize || size < kHeaderSize || size > bytes.size())
        return std::nullopt;
    return bytes.subspan(kHeaderSize, size - kHeaderSize);
}

void ForEachMetaFileRecord(CBytes records, const std::function<bool(WORD function, CBytes arguments)> &each) {
    for (CByteReader in(records); in.GetLeft() >= kRecordHeaderSize;) {
        const std::uint64_t size = 2 * std::uint64_t(in.Dword());
        const WORD function = in.Word();
        // The size counts the record's own header: 5 words are 10 bytes, of which 4 are arguments.
        // A smaller size than the header must be refused before the subtraction, which is unsigned
        // and would wrap. Function 0 marks the end, and a false from the callback also stops the
        // walk.
        if (function == 0 || size < kRecordHeaderSize || size - kRecordHeaderSize > in.GetLeft() ||
            !each(function, in.Take(size - kRecordHeaderSize)))
            return;
    }
}

CMetafile PlayMetaFile(CBytes bytes, const CRect &box, int unitsPerInch) {
    const std::optional<CBytes> records = GetMetaFileRecords(bytes);
    if (!records)
        return {};
    const QSizeF size = ToQt(box.Size());
    // The frame starts at zero, whatever the place of the box. The word at byte 10 of the header
    // is the number of objects the records need.
    CCanvas canvas({QPointF(), size}, QSizeF(unitsPerInch, unitsPerInch), CByteReader(bytes).From(10).Word());
    // Set before the first record plays, for metafiles that state no mapping. The box's corner
    // becomes the origin, and equal extents make one unit of the window one of the viewport.
    // Records may change all of this.
    canvas.m_state.mapMode = CCanvas::kAnisotropic;
    canvas.m_state.windowOrigin = ToQt(box.TopLeft());
    canvas.m_state.windowExtent = canvas.m_state.viewportExtent = size;
    ForEachMetaFileRecord(*records, [&](WORD function, CBytes arguments) {
        const CRecordKind *kind = std::ranges::find(kRecords, function, &CRecordKind::function);
        if (kind != std::end(kRecords))
            canvas.Play(kind->play, CByteReader(arguments));
        // Unknown functions do not end the picture; only the records themselves do.
        return true;
    });
    // Counts the bytes that belong to the metafile, without what may follow it.
    return canvas.Finish(kHeaderSize + records->size());
}
