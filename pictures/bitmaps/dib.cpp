/*
 * Loads a picture of pixels, adapts its colours and answers for its size. LoadFile tries JPEG,
 * then BMP, then a PDF page, and LoadFromMemory the first two. What they get ends in Attach, which
 * replaces the whole object, changes the colour table or the pixels and then makes the artwork.
 * The sizes rest on m_resolution, the dots to an inch that came with the options.
 */
#include "pictures/bitmaps/dib.h"

#include "core/containers/byte_buffer.h"
#include "core/files/files.h"
#include "core/terms/terms.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "pictures/bitmaps/jpeg.h"
#include "pictures/bitmaps/pdf_page_bitmap.h"
#include "platform/window/pictures/artwork.h"
#include "platform/window/pictures/packed_bitmap.h"

#include <array>

namespace {

constexpr int kPageDotsPerInch = 300;
constexpr int kHeaderMemory = 80, kColourMemory = 8;

void RecolourTable(CBitmap &bitmap, std::vector<COLORREF> colours, const CPictureOptions &options) {
    // Black is replaced first, so the new colour is lightened too.
    for (COLORREF &colour : colours)
        colour = options.LightenColour(colour == RGB(0, 0, 0) && options.HasColour() ? options.colour : colour);
    SetColourTable(bitmap, colours);
}

void LightenPixels(CBitmap &bitmap, const CPixelFormat &format, const CPictureOptions &options) {
    std::array<BYTE, 256> lightened;
    // One table serves all channels, so their order in the row does not matter. A 0 that stays 0
    // is taken as no lightening, and the pixels are left alone.
    for (int value = 0; value < 256; ++value)
        lightened[value] = BYTE(options.Lighten(value));
    if (lightened[0] == 0)
        return;
    std::vector<BYTE> row(format.GetRowSize());
    for (int y = 0; y < format.height; ++y) {
        GetRow(bitmap, y, row.data());
        for (BYTE &channel : row)
            channel = lightened[channel];
        SetRow(bitmap, y, row.data());
    }
}

// The utility knows 1, 8 and 24.
int ChoosePageBits(const CPictureOptions &options) {
    if (options.colourDepth == 0)
        return options.colourFlag ? 24 : 1;
    // A depth between two steps goes down: 16 gives 8, and 4 gives 1.
    return options.colourDepth >= 24 ? 24 : options.colourDepth >= 8 ? 8 : 1;
}

} // namespace

BOOL CDib::LoadFile(const CString &path, const CPictureOptions &options) {
    std::int64_t size = 0;
    if (AttachBitmap(LoadJpegFile(path), options) ||
        (GetFileSizeIfRegular(path, size) && Attach(ReadBmpFile(path), options)))
        return TRUE;
    // A negative page keeps the file from being tried as a PDF.
    return options.page >= 0 && LoadPdfPage(path, options);
}

CBitmap CDib::LoadJpegFile(const CString &path) {
    CByteBuffer buffer;
    // The two bytes that start a JPEG file.
    ReadFileWith("\xFF\xD8", 0, path, buffer);
    return LoadJpegFromMemory({buffer.GetData(), buffer.GetSize()});
}

BOOL CDib::LoadFromMemory(CBytes bytes, const CPictureOptions &options) {
    return AttachBitmap(LoadJpegFromMemory(bytes), options) || Attach(ReadBmpFile(bytes), options);
}

BOOL CDib::LoadPdfPage(const CString &path, CPictureOptions options) {
    const bool hasResolution = options.resolution.cx != 0 && options.resolution.cy != 0;
    CSize resolution = hasResolution ? options.resolution : CSize(kPageDotsPerInch, kPageDotsPerInch);
    options.colourDepth = ChoosePageBits(options);
    CPdfPageBitmap page;
    CString error;
    // From 300 the tries go on with 225, 168 and 126, for as long as the page is too large.
    for (;; resolution = {resolution.cx * 3 / 4, resolution.cy * 3 / 4}) { // a poster gets fewer dots to an inch
        options.resolution = {ToDots(resolution.cx * options.scale), ToDots(resolution.cy * options.scale)};
        error = page.RenderPdfPage(path, options);
        if (error != CPdfPageBitmap::kTooLarge)
            break;
    }
    // The recorded resolution leaves out the scale: at scale 2, 8 inches are rendered at 600 dots
    // to an inch as 4800 dots, and with 300 recorded they measure 16 inches. The flag is set last
    // because Attach clears the object.
    m_fromPdf =
        error.IsEmpty() && AttachBitmap(page.TakeBitmap(), {.resolution = resolution, .maskFlag = options.maskFlag});
    return m_fromPdf;
}

BOOL CDib::AttachBitmap(CBitmap bitmap, const CPictureOptions &options) {
    // This comes before the test for a created bitmap, so GetPixelFormat must accept an empty one,
    // as after a failed JPEG.
    const CPixelFormat format = GetPixelFormat(bitmap);
    return Attach({bitmap, format.bitsPerPixel, int(format.colours.size())}, options);
}

BOOL CDib::Attach(const CPackedBitmap &read, const CPictureOptions &options) {
    // Cleared first, so a failure leaves an empty picture instead of the former one.
    Clear();
    if (!read.bitmap.IsCreated())
        return FALSE;
    m_bitmap = read.bitmap;
    m_storedBits = read.storedBits;
    m_colourCount = read.colourCount;
    const CPixelFormat format = GetPixelFormat(m_bitmap);
    if (format.colours.empty())
        LightenPixels(m_bitmap, format, options);
    else if (options.IsLightening())
        RecolourTable(m_bitmap, format.colours, options);

    m_artwork = std::make_shared<CBitmapArtwork>(m_bitmap, options.maskFlag && IsMonochrome());
    m_resolution = options.resolution;
    // For 100 by 100 pixels of 24 bits: 300 * 100 + 8 * 0 + 80 = 30080.
    m_memorySize = std::int64_t(format.GetRowSize() * format.height + kColourMemory * m_colourCount) + kHeaderMemory;
    return TRUE;
}

BOOL CDib::SaveAs(const CString &path, int fileKind) const {
    const int format = CImageFileWriter::GetFormatOfKind(fileKind);
    CImageFileWriter writer;
    writer.CreateFromBitmap(m_bitmap);
    // kNoFormat ends here, before a file is opened.
    return format != CImageFileWriter::kNoFormat && writer.SaveToFile(path, format);
}

std::vector<COLORREF> CDib::GetColourTable() const {
    std::vector<COLORREF> colours = GetPixelFormat(m_bitmap).colours;
    // The table can differ in length from the recorded count: surplus colours are cut off, lacking
    // ones become 0, black.
    colours.resize(m_colourCount);
    return colours;
}

CString CDib::GetDescription() const {
    if (m_fromPdf)
        return "PDF File";
    CString colours;
    // The depth in the file counts here, not the one in memory; 4 bits give 16 colours.
    if (m_storedBits >= 16)
        colours = m_storedBits == 16 ? "64k ~colour~" : "full ~colour~";
    else if (IsMonochrome())
        colours = "monochrome";
    else
        colours.Format("%d ~colour~", 1 << m_storedBits);
    return ExpandTerms(colours + " bitmap");
}

// The size in inches: 600 pixels at 300 to an inch give 2.
double CDib::GetScaleX() const { return m_resolution.cx ? double(m_bitmap.GetSize().cx) / m_resolution.cx : 1; }
double CDib::GetScaleY() const { return m_resolution.cy ? double(m_bitmap.GetSize().cy) / m_resolution.cy : 1; }

CSize CDib::GetScaledSize(double dotsPerInchX, double dotsPerInchY) const {
    const CSize size = m_bitmap.GetSize();
    // One missing resolution is enough to keep the size in pixels. Otherwise 600 pixels at 300 to
    // an inch, wanted at 96, give 192.
    if (m_resolution.cx < 1 || m_resolution.cy < 1)
        return size;
    return {ToDots(size.cx * dotsPerInchX / m_resolution.cx), ToDots(size.cy * dotsPerInchY / m_resolution.cy)};
}
