// BMP files are drawn in platform/window/pictures/packed_bitmap.h. An icon:
//
//   WORD 0, 1, 1 | BYTE width, height, colours, 0 | WORD 0, bits of a pixel | DWORD size of the rest | DWORD 22
//   the bitmap, its height doubled in the header | a mask of one bit a pixel

#include "pictures/bitmaps/image_file_writer.h"

#include "core/files/files.h"
#include "pictures/bitmaps/jpeg.h"

#include <png.h>

namespace {

constexpr int kJpegQuality = 75;
constexpr int kPixelsPerMetre = 2835; // 72 to the inch
// An icon's width and height are one byte each, hence 255. Its bitmap starts at 22, behind headers
// of 6 and 16 bytes.
constexpr int kFileHeaderSize = 14, kHeaderSize = 40, kIconHeaderSize = 22, kLargestIcon = 255;
constexpr const char *kWriteError = "Write Error";

// Writes the low Size bytes of each number, lowest first: Put<2> of 0x0112 gives 12 01. Higher
// bytes are dropped. The results of Write are ignored here, as the Flush in WriteFormat also fails
// after an earlier write error.
template <int Size> void Put(CImageStream &stream, std::initializer_list<std::int64_t> numbers) {
    for (std::int64_t number : numbers) {
        const BYTE bytes[] = {BYTE(number), BYTE(number >> 8), BYTE(number >> 16), BYTE(number >> 24)};
        stream.Write(bytes, Size);
    }
}

std::int64_t GetPixelsSize(const CPixelFormat &format) { return format.GetRowSize() * format.height; }
std::int64_t GetTableSize(const CPixelFormat &format) { return 4 * format.colours.size(); }

// 12 + 4 + 24 bytes make the 40 of kHeaderSize. A positive height tells readers that the rows go
// from bottom to top. The height is a parameter of its own because an icon doubles it.
void WriteHeader(CImageStream &stream, const CPixelFormat &format, int height, int pixelsPerMetre, int coloursUsed) {
    Put<4>(stream, {kHeaderSize, format.width, height});
    Put<2>(stream, {1, format.bitsPerPixel});
    Put<4>(stream, {0, GetPixelsSize(format), pixelsPerMetre, pixelsPerMetre, coloursUsed, 0});
}

// The library leaves by a long jump when it fails, so all that has a destructor lives here.
class CPngEncoder {
public:
    CPngEncoder(const CBitmap &bitmap, const CPixelFormat &format)
        : m_bitmap(bitmap), m_format(format), m_row(format.GetRowSize()) {
        for (COLORREF colour : format.colours)
            m_palette.push_back({BYTE(GetRValue(colour)), BYTE(GetGValue(colour)), BYTE(GetBValue(colour))});
    }
    // libpng accepts null pointers here, so this also serves after a creation that failed halfway.
    ~CPngEncoder() { png_destroy_write_struct(&m_png, &m_info); }

    const char *Encode(CImageStream &stream) { // null, or what has failed
        // The jump leads to the setjmp below, so a failure in WriteImage ends as one fixed message
        // and the library's own text is dropped. Warnings are ignored.
        m_png = png_create_write_struct(
            PNG_LIBPNG_VER_STRING, nullptr, [](png_structp png, png_const_charp) { png_longjmp(png, 1); },
            [](png_structp, png_const_charp) {});
        if (!m_png)
            return "Failed to create PNG structure";
        m_info = png_create_info_struct(m_png);
        if (!m_info)
            return "Failed to initialize PNG info structure";
        // Has to come before png_set_write_fn and WriteImage, whose failures jump here. No local
        // changes after it, so nothing is lost when it returns a second time.
        if (setjmp(png_jmpbuf(m_png)))
            return "Error saving PNG file";
        png_set_write_fn(m_png, &stream, Write, Flush);
        WriteImage();
        return nullptr;
    }

private:
    static CImageStream &GetStream(png_structp png) { return *static_cast<CImageStream *>(png_get_io_ptr(png)); }
    // png_error does not return to the library's writing code; it jumps to Encode.
    static void Write(png_structp png, png_bytep bytes, std::size_t count) {
        if (!GetStream(png).Write(bytes, count))
            png_error(png, kWriteError);
    }
    static void Flush(png_structp png) {
        if (!GetStream(png).Flush())
            png_error(png, "Flush Error");
    }

    void WriteImage() {
        // PNG counts the bits of a channel: 24 bits a pixel are 3 channels of 8, while 1, 4 and 8
        // bits with a palette stay as they are.
        png_set_IHDR(m_png, m_info, m_format.width, m_format.height, std::min(m_format.bitsPerPixel, 8),
                     m_palette.empty() ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_PALETTE, PNG_INTERLACE_NONE,
                     PNG_COMPRESSION_TYPE_BASE, PNG_FILTER_TYPE_BASE);
        if (!m_palette.empty())
            png_set_PLTE(m_png, m_info, m_palette.data(), int(m_palette.size()));
        png_write_info(m_png, m_info);
        // The rows hold blue first. libpng wants such a transformation set after png_write_info
        // and before the first row.
        png_set_bgr(m_png);
        for (int y = 0; y < m_format.height; ++y) {
            GetRow(m_bitmap, y, m_row.data());
            png_write_row(m_png, m_row.data());
        }
        png_write_end(m_png, m_info);
        // Still under the setjmp, so a failure to write buffered bytes is reported as well.
        Flush(m_png);
    }

    // Held by reference, so bitmap and format must outlive the encoder.
    const CBitmap &m_bitmap;
    const CPixelFormat &m_format;
    std::vector<BYTE> m_row;
    std::vector<png_color> m_palette;
    png_structp m_png = nullptr;
    png_infop m_info = nullptr;
};

} // namespace

CImageFileWriter::EFormat CImageFileWriter::GetFormatOfKind(int fileKind) {
    return fileKind == kBitmapFile ? kBmp : fileKind == kJpegFile ? kJpeg : fileKind == kPngFile ? kPng : kNoFormat;
}

void CImageFileWriter::CreateFromBitmap(const CBitmap &bitmap) {
    m_bitmap = bitmap;
    m_format = GetPixelFormat(bitmap);
}

BOOL CImageFileWriter::SaveToFile(const CString &path, int format) {
    // Without a bitmap the file is not opened, so an old one at this path keeps its contents.
    CFileStream file(m_bitmap.IsCreated() ? OpenFileStream(path, "wb") : nullptr);
    if (!file)
        return FALSE;
    CImageStream stream(file.get());
    // Buffered bytes can still fail at closing, so that result counts. release() keeps the owner
    // from closing a second time; after a failed WriteFormat the owner closes the file.
    return WriteFormat(stream, format) && (CloseFileStream(file.release()) == 0 || Fail(kWriteError));
}

BOOL CImageFileWriter::WriteFormat(CImageStream &stream, int format) {
    // In the order of EFormat, whose values are the indexes: kBmp is 0 and kIcon 3. A new format
    // has to go into both at the same place.
    static constexpr BOOL (CImageFileWriter::*kEncoders[])(CImageStream &) = {
        &CImageFileWriter::WriteBmp, &CImageFileWriter::WriteJpeg, &CImageFileWriter::WritePng,
        &CImageFileWriter::WriteIcon};
    if (format < 0 || format >= std::ssize(kEncoders))
        return Fail("Unsupported operation for this format");
    // WriteBmp and WriteIcon return TRUE without looking at their writes; the Flush finds those
    // errors.
    return m_bitmap.IsCreated() && (this->*kEncoders[format])(stream) && (stream.Flush() || Fail(kWriteError));
}

void CImageFileWriter::WriteColoursAndRows(CImageStream &stream) const {
    for (COLORREF colour : m_format.colours)
        Put<1>(stream, {GetBValue(colour), GetGValue(colour), GetRValue(colour), 0});
    std::vector<BYTE> row(m_format.GetRowSize());
    // BMP stores the bottom row first.
    for (int y = m_format.height - 1; y >= 0; --y) {
        GetRow(m_bitmap, y, row.data());
        if (!stream.Write(row.data(), row.size()))
            return;
    }
}

BOOL CImageFileWriter::WriteBmp(CImageStream &stream) {
    // With 256 colours the rows start at 14 + 40 + 1024 = 1078, without a table at 54.
    const std::int64_t rowsAt = kFileHeaderSize + kHeaderSize + GetTableSize(m_format);
    stream.Write("BM", 2);
    Put<4>(stream, {rowsAt + GetPixelsSize(m_format), 0, rowsAt});
    WriteHeader(stream, m_format, m_format.height, kPixelsPerMetre, int(m_format.colours.size()));
    WriteColoursAndRows(stream);
    return TRUE;
}

BOOL CImageFileWriter::WriteIcon(CImageStream &stream) {
    if (m_format.bitsPerPixel > 8 || m_format.width > kLargestIcon || m_format.height > kLargestIcon)
        return Fail("Can't save this image as icon");
    // Zeros in the mask let the whole picture show.
    const std::vector<BYTE> opaque(GetPixelsSize({m_format.width, m_format.height, 1}));
    Put<2>(stream, {0, 1, 1});
    // 256 colours become the byte 0, which is how an icon spells 256.
    Put<1>(stream, {m_format.width, m_format.height, std::ssize(m_format.colours), 0});
    Put<2>(stream, {0, m_format.bitsPerPixel});
    // For 32 by 32 pixels in 16 colours: 40 + 64 + 512 + 128 = 744 bytes.
    Put<4>(stream,
           {kHeaderSize + GetTableSize(m_format) + GetPixelsSize(m_format) + std::ssize(opaque), kIconHeaderSize});
    WriteHeader(stream, m_format, 2 * m_format.height, 0, 0);
    WriteColoursAndRows(stream);
    stream.Write(opaque.data(), opaque.size());
    return TRUE;
}

BOOL CImageFileWriter::WriteJpeg(CImageStream &stream) {
    // The encoder takes the bytes of a row as grey levels and does not look at the table, so entry
    // n must be grey n.
    if (!m_format.colours.empty() && m_format.colours != MakeGreyRamp())
        return Fail("JPEG can save only RGB or GreyScale images");
    const CString error = WriteJpegStream(m_bitmap, kJpegQuality, stream);
    return error.IsEmpty() || Fail(error);
}

BOOL CImageFileWriter::WritePng(CImageStream &stream) {
    const char *error = CPngEncoder(m_bitmap, m_format).Encode(stream);
    return !error || Fail(error);
}
