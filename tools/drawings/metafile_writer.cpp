/*
 * Encodes a CDrawing as a placeable Windows metafile and packs such bytes into a compressed form
 * with a checksum. ToMetafile picks a scale, collects the drawing commands in CRecords and only
 * then writes the headers, because these state the total size, the number of objects and the
 * largest record. On the way ListPolygons thins out each outline and gives all of them the same
 * direction.
 */
#include "tools/drawings/metafile_writer.h"

#include <algorithm>
#include <zlib.h>

namespace {

enum Function {
    kEnd = 0,
    kSetMapMode = 0x0103,
    kSetFillMode = 0x0106,
    kSelectObject = 0x012D,
    kSetWindowOrigin = 0x020B,
    kSetWindowExtent = 0x020C,
    kCreatePen = 0x02FA,
    kCreateBrush = 0x02FC,
    kPolygons = 0x0538,
};
constexpr int kAnisotropic = 8, kWinding = 2, kNoPen = 5, kHeaderWords = 9;

// Low byte first, and only the lower 16 bits: 0x0103 becomes 03 01, and -1 becomes FF FF.
void PutWords(CBytes &out, const std::vector<int> &words) {
    for (int word : words)
        out.insert(out.end(), {std::uint8_t(word), std::uint8_t(word >> 8)});
}

void PutLong(CBytes &out, std::size_t value) { PutWords(out, {int(value & 0xFFFF), int(value >> 16)}); }

struct CRecords {
    CBytes bytes;
    std::size_t largest = 0; // in words

    // A record's size is in words and includes its own three: two for the size, one for the
    // function. Selecting an object, with one parameter, gives 4.
    void Add(Function function, const std::vector<int> &words = {}) {
        PutLong(bytes, 3 + words.size());
        PutWords(bytes, {function});
        PutWords(bytes, words);
        largest = std::max(largest, 3 + words.size());
    }
};

// The shoelace sum, which is positive for clockwise lines because y grows downwards: (0, 0), (1,
// 0), (1, 1) gives 1. A line without area counts as clockwise.
bool IsClockwise(const CLine &line) {
    double area = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const CSpot from = line[i], to = line[(i + 1) % line.size()];
        area += from.x * to.y - to.x * from.y;
    }
    return area >= 0;
}

double GetDistance(CSpot spot, CSpot from, CSpot to) {
    const CSpot line = to - from, way = spot - from;
    const double square = line.x * line.x + line.y * line.y;
    // The clamp measures to the stretch between the two spots, not to the endless line through
    // them. If both coincide, the distance is to that spot.
    const double along = square == 0 ? 0 : std::clamp((way.x * line.x + way.y * line.y) / square, 0.0, 1.0);
    return std::hypot(way.x - line.x * along, way.y - line.y * along);
}

// Curves come with many more spots than paper can show, and each page of a PDF file holds them all.
void AddBends(const CLine &line, std::size_t first, std::size_t last, CLine &bends) {
    constexpr double kVisible = 0.0004; // inches
    double furthest = 0;
    std::size_t bend = first;
    for (std::size_t i = first + 1; i < last; ++i)
        if (const double distance = GetDistance(line[i], line[first], line[last]); distance > furthest)
            furthest = distance, bend = i;
    // Splits at the furthest spot, which lies strictly between first and last, so the recursion
    // ends.
    if (furthest > kVisible) {
        AddBends(line, first, bend, bends);
        AddBends(line, bend, last, bends);
    } else {
        // Only the last spot is added, so a split point appears once. The caller must have put the
        // first one in.
        bends.push_back(line[last]);
    }
}

int ToUnits(double inches, int perInch) { return int(std::lround(inches * perInch)); }

// All run the same way round, so that where they overlap they leave no hole.
std::vector<int> ListPolygons(const CShape &shape, int perInch) {
    // The record wants the number of polygons, then the size of each, then all coordinates. Two
    // triangles give 2, 3, 3 and twelve numbers, hence the separate list of places. No part may be
    // empty.
    std::vector<int> words{int(shape.parts.size())}, places;
    for (const CLine &line : shape.parts) {
        CLine bends{line.front()};
        AddBends(line, 0, line.size() - 1, bends);
        if (!IsClockwise(bends))
            std::ranges::reverse(bends);
        words.push_back(int(bends.size()));
        for (const CSpot &spot : bends)
            places.insert(places.end(), {ToUnits(spot.x, perInch), ToUnits(spot.y, perInch)});
    }
    words.insert(words.end(), places.begin(), places.end());
    return words;
}

} // namespace

CBytes ToMetafile(const CDrawing &drawing) {
    // Coordinates are signed 16-bit numbers, up to 32767. Holding the longer side to 30000 leaves
    // some room for spots outside the frame: 19.7 inches give 1522 units to the inch, 3 inches or
    // less give 10000.
    const int perInch = std::min(10000, int(30000 / std::max(drawing.width, drawing.height)));
    const int width = ToUnits(drawing.width, perInch), height = ToUnits(drawing.height, perInch);
    CRecords records;
    records.Add(kSetMapMode, {kAnisotropic});
    records.Add(kSetWindowOrigin, {0, 0});
    // Metafile records list their parameters in reverse, so height comes before width.
    records.Add(kSetWindowExtent, {height, width});
    records.Add(kSetFillMode, {kWinding});
    // Without a visible pen the shapes get no outline. As the first object created it takes number
    // 0.
    records.Add(kCreatePen, {kNoPen, 0, 0, 0, 0});
    records.Add(kSelectObject, {0});
    std::vector<std::uint32_t> brushes; // objects 1 and up
    for (const CShape &shape : drawing.shapes) {
        // For a new colour the search gives the list's size, which is the very index it is about
        // to get. Nothing is deleted, so object numbers stay in step with the list.
        const auto brush = std::size_t(std::ranges::find(brushes, shape.rgb) - brushes.begin());
        if (brush == brushes.size()) {
            brushes.push_back(shape.rgb);
            // Windows keeps red in the lowest byte: 0xB3261E becomes the words 0x26B3 and 0x001E.
            records.Add(kCreateBrush, {0, int(shape.rgb >> 16 | (shape.rgb & 0xFF00)), int(shape.rgb & 0xFF), 0});
        }
        records.Add(kSelectObject, {1 + int(brush)});
        records.Add(kPolygons, ListPolygons(shape, perInch));
    }
    records.Add(kEnd);

    CBytes out;
    // The last word is the exclusive or of the ten before it; the zeros can be left out.
    PutWords(out, {0xCDD7, 0x9AC6, 0, 0, 0, width, height, perInch, 0, 0, 0xCDD7 ^ 0x9AC6 ^ width ^ height ^ perInch});
    PutWords(out, {1, kHeaderWords, 0x300});
    // Counts words from the standard header on, without the placeable one in front.
    PutLong(out, kHeaderWords + records.bytes.size() / 2);
    PutWords(out, {1 + int(brushes.size())});
    PutLong(out, records.largest);
    PutWords(out, {0});
    out.insert(out.end(), records.bytes.begin(), records.bytes.end());
    return out;
}

CBytes Protect(const CBytes &plain) {
    CBytes out{'S', 'D', 'P', 'G'};
    PutLong(out, plain.size());
    PutLong(out, crc32(0, plain.data(), uInt(plain.size())));
    const std::size_t head = out.size();
    // compress needs room for the worst case. It puts the real length into size, and the second
    // resize cuts off the rest.
    uLongf size = compressBound(plain.size());
    out.resize(head + size);
    compress(out.data() + head, &size, plain.data(), plain.size());
    out.resize(head + size);
    return out;
}
