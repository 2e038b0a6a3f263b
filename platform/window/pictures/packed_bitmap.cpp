/*
 * Reads uncompressed bitmaps, from memory or from a file, into a CPackedBitmap. ReadHeader checks
 * the header and gathers format, masks and colours; ReadRows then pulls the rows one after the
 * other from a CRowSource, widening 16 and 32 bits to 24. A source keeps its own place, so rows
 * must be taken in stored order, from the bottom up. Data that ends too early in the header raises
 * CBeyondEnd, which the entry points turn into an empty result, as they do with a refused header.
 */
#include "platform/window/pictures/packed_bitmap.h"

#include "platform/data/files/file.h"

#include <array>

namespace {

constexpr DWORD kLeastHeader = 40, kFileHeader = 14;
enum : DWORD { kUncompressed = 0, kColourMasks = 3 };
using CMasks = std::array<DWORD, 3>; // red, green, blue

struct CHeader {
    CPixelFormat format;
    CMasks masks;
    std::size_t size; // with masks and colour table
};

// Masks make sense for pixels of 16 and 32 bits alone; the other depths must state no compression.
bool IsKnown(int bits, DWORD compression) {
    if (bits == 16 || bits == 32)
        return compression == kUncompressed || compression == kColourMasks;
    return compression == kUncompressed && (bits == 1 || bits == 4 || bits == 8 || bits == 24);
}

// The reader is a copy, so the caller's stays in its place. The header keeps its own colours and
// does not point into the bytes.
std::optional<CHeader> ReadHeader(CByteReader reader) {
    CHeader header;
    CPixelFormat &format = header.format;
    header.size = reader.Dword();
    format.width = reader.Long();
    format.height = reader.Long();
    const int planes = reader.Word();
    const int bits = format.bitsPerPixel = reader.Word();
    const DWORD compression = reader.Dword();
    reader.Skip(12);
    const DWORD colours = GetDibColourCount(reader.Dword(), bits);
    reader.Skip(4);
    // IsKnown stands before the shift and keeps it to 32 at most, for which the 1 needs 64 bits.
    // With 8 bits, more than 256 colours are refused.
    if (header.size < kLeastHeader || planes != 1 || !IsKnown(bits, compression) || !format.IsPossible() ||
        colours > std::uint64_t(1) << bits)
        return std::nullopt;

    header.masks = bits == 16 ? CMasks{0x7C00, 0x03E0, 0x001F} : CMasks{0xFF0000, 0x00FF00, 0x0000FF};
    if (compression == kColourMasks) {
        header.masks = {reader.Dword(), reader.Dword(), reader.Dword()};
        // A header of 40 bytes has the masks behind it, which makes 52; a longer one already
        // contains them.
        header.size = std::max(header.size, kLeastHeader + sizeof header.masks);
    }
    const CBytes table = reader.GetPart(header.size, std::uint64_t(colours) * 4);
    header.size += table.size();
    // Entries are blue, green, red and a filler. Above 8 bits a table is not kept, but its size
    // still counts, since the rows come after it.
    for (std::size_t at = 0; bits <= 8 && at < table.size(); at += 4)
        format.colours.push_back(RGB(table[at + 2], table[at + 1], table[at]));
    return header;
}

// Scales the channel to 0 to 255, rounded; the mask need not be shifted down, as its place cancels
// out. With the mask 0x7C00, a value of 16 out of 31 gives 132. A mask in the top byte would
// overflow 32 bits.
BYTE GetChannel(DWORD pixel, DWORD mask) {
    return mask ? BYTE((std::uint64_t(pixel & mask) * 255 + mask / 2) / mask) : 0;
}

void Widen(const CHeader &header, CBytes stored, BYTE *row) {
    CByteReader reader(stored);
    for (int x = 0; x < header.format.width; ++x) {
        const DWORD pixel = header.format.bitsPerPixel == 16 ? reader.Word() : reader.Dword();
        // The masks start with red, but a row of 24 bits starts with blue.
        for (int channel = 2; channel >= 0; --channel)
            *row++ = GetChannel(pixel, header.masks[channel]);
    }
}

// What take returns may be overwritten by the next call, as with files, so a row has to be used
// before another is taken.
struct CRowSource {
    std::uint64_t size;
    std::function<CBytes(std::size_t count)> take; // fewer at the end
};

CRowSource RowsIn(CBytes bytes) {
    return {bytes.size(), [reader = CByteReader(bytes)](std::size_t count) mutable {
                return reader.Take(std::min(count, reader.GetLeft()));
            }};
}

CPackedBitmap ReadRows(const CHeader &header, const CRowSource &rows) {
    const int bits = header.format.bitsPerPixel;
    const std::size_t rowSize = header.format.GetRowSize();
    CPixelFormat format = header.format;
    format.bitsPerPixel = bits > 8 ? 24 : bits;
    // Comes before the bitmap is created, so that a header claiming far more than is stored
    // reserves no memory. 100 rows of 40 bytes need at least 2000.
    if (2 * rows.size < rowSize * format.height)
        return {};
    CPackedBitmap read{CreateBitmapOfRows(format), bits, int(format.colours.size())};
    if (!read.bitmap.IsCreated())
        return {};

    std::vector<BYTE> filledUp, widened(format.GetRowSize());
    for (int y = format.height - 1; y >= 0; --y) {
        CBytes row = rows.take(rowSize);
        // The row that breaks off and those after it are filled up with zeros in a buffer that
        // outlives this block, since row then points into it.
        if (row.size() < rowSize) {
            filledUp.assign(row.begin(), row.end());
            filledUp.resize(rowSize);
            row = filledUp;
        }
        if (bits != format.bitsPerPixel) {
            Widen(header, row, widened.data());
            row = widened;
        }
        SetRow(read.bitmap, y, row.data());
    }
    return read;
}

CPackedBitmap ReadBmp(CBytes beginning, std::uint64_t fileSize, const std::function<CRowSource(DWORD)> &rowsAt) try {
    CByteReader reader(beginning);
    if (reader.Byte() != 'B' || reader.Byte() != 'M')
        return {};
    reader.Skip(8);
    const DWORD offset = reader.Dword();
    const std::optional<CHeader> header = ReadHeader(reader.From(kFileHeader));
    // The rows may not overlap the headers or start beyond the end. The callers' subspan and size
    // - offset rely on this.
    if (!header || offset < kFileHeader + header->size || offset > fileSize)
        return {};
    return ReadRows(*header, rowsAt(offset));
} catch (const CByteReader::CBeyondEnd &) {
    return {};
}

} // namespace

// No stated count means a full table, 256 colours for 8 bits, but none from 16 bits on. There a
// stated count is returned as it is.
DWORD GetDibColourCount(DWORD coloursUsed, int bitsPerPixel) {
    return coloursUsed != 0 || bitsPerPixel > 15 ? coloursUsed : 1u << bitsPerPixel;
}

CPackedBitmap ReadPackedBitmap(CBytes bytes, std::optional<CBytes> rows) try {
    const std::optional<CHeader> header = ReadHeader(CByteReader(bytes));
    return header ? ReadRows(*header, RowsIn(rows.value_or(bytes.subspan(header->size)))) : CPackedBitmap();
} catch (const CByteReader::CBeyondEnd &) {
    return {};
}

CPackedBitmap ReadBmpFile(CBytes file) {
    return ReadBmp(file, file.size(), [&](DWORD offset) { return RowsIn(file.subspan(offset)); });
}

CPackedBitmap ReadBmpFile(const CString &path) try {
    constexpr UINT kMostBeforeRows = 1 << 19; // with the longest colour table that means anything
    CFile file(path, CFile::modeRead);
    const std::uint64_t size = file.GetLength();
    std::vector<BYTE> buffer;
    const auto take = [&](std::size_t count) {
        buffer.resize(count);
        return CBytes(buffer).first(file.Read(buffer.data(), UINT(count)));
    };
    // The beginning lies in the buffer that the rows will reuse. That works because ReadBmp has
    // copied all it needs into the header before the first row is taken.
    return ReadBmp(take(std::min<std::uint64_t>(size, kMostBeforeRows)), size, [&](DWORD offset) {
        // Reading the beginning has moved the file on, mostly past the first rows.
        file.Seek(offset, CFile::begin);
        return CRowSource{size - offset, take};
    });
} catch (const CException &) {
    return {};
}
