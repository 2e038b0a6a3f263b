/*
 * Moves rows of pixels between the packed form of files and the QImage inside a CBitmap.
 * CreateBitmapOfRows picks the image format and the colour table, after which SetRow fills one row
 * at a time; GetPixelFormat and GetRow go the other way. No field records 4 bits a pixel: a colour
 * table of exactly 16 entries tells it, so that length must stay as it was set.
 */
#include "platform/window/pictures/bitmap_rows.h"

#include "platform/window/core/convert.h"

#include <QImage>
#include <QTransform>

#include <cstring>

namespace {

constexpr int kLongestSide = 65535;
constexpr std::int64_t kMostPixels = 1 << 28;

// Pixels of 4 bits are kept as bytes.
int GetBitsPerPixel(const QImage &image) {
    if (image.format() == QImage::Format_Indexed8)
        return image.colorCount() == 16 ? 4 : 8;
    return image.depth() == 1 ? 1 : 24;
}

} // namespace

bool CPixelFormat::IsPossible() const {
    return width >= 1 && width <= kLongestSide && height >= 1 && height <= kLongestSide &&
           std::int64_t(width) * height <= kMostPixels;
}

CBitmap CreateBitmapOfRows(const CPixelFormat &format) {
    if (!format.IsPossible())
        return {};
    const int bits = format.bitsPerPixel;
    QImage image(format.width, format.height,
                 bits == 1   ? QImage::Format_Mono
                 : bits <= 8 ? QImage::Format_Indexed8
                             : QImage::Format_BGR888);
    CBitmap bitmap;
    // The small bitmap merely gives the object an image, which is then swapped for the real one.
    if (image.isNull() || !bitmap.CreateBitmap(1, 1))
        return {};
    // 4 bits make 16 entries, by which GetBitsPerPixel knows them later. This has to come before
    // SetColourTable, which fills entries but adds none.
    if (bits <= 8)
        image.setColorCount(1 << bits);
    bitmap.GetImage()->swap(image); // SetImage would widen its pixels
    SetColourTable(bitmap, format.colours);
    return bitmap;
}

CPixelFormat GetPixelFormat(const CBitmap &bitmap) {
    if (!bitmap.IsCreated())
        return {};
    const QImage &image = *bitmap.GetImage();
    CPixelFormat format{image.width(), image.height(), GetBitsPerPixel(image)};
    for (QRgb colour : image.colorTable())
        format.colours.push_back(FromQt(QColor(colour)));
    return format;
}

void SetColourTable(CBitmap &bitmap, const std::vector<COLORREF> &colours) {
    QImage &image = *bitmap.GetImage();
    // Colours beyond the table are ignored.
    for (int index = 0; index < image.colorCount(); ++index)
        image.setColor(index, ToQt(index < std::ssize(colours) ? colours[index] : RGB(0, 0, 0)).rgb());
}

// The row must exist, and pixels must hold the whole packed row: a width of 5 at 4 bits takes 3
// bytes, at 24 bits 15.
void SetRow(CBitmap &bitmap, int y, const BYTE *pixels) {
    QImage &image = *bitmap.GetImage();
    const int width = image.width(), bits = GetBitsPerPixel(image);
    uchar *line = image.scanLine(y);
    if (image.depth() == 32) {
        for (int x = 0; x < width; ++x, pixels += 3)
            reinterpret_cast<QRgb *>(line)[x] = qRgb(pixels[2], pixels[1], pixels[0]);
    } else if (bits == 4) {
        // The left pixel is in the high half: byte 0x5C gives 5, then 12.
        for (int x = 0; x < width; ++x)
            line[x] = x % 2 ? pixels[x / 2] & 15 : pixels[x / 2] >> 4;
    } else {
        // Rounded up to whole bytes: 10 pixels of 1 bit take 2. Padding at the end of a row is not
        // touched.
        std::memcpy(line, pixels, (width * bits + 7) / 8);
    }
}

void GetRow(const CBitmap &bitmap, int y, BYTE *pixels) {
    const QImage &image = *bitmap.GetImage();
    const int width = image.width(), bits = GetBitsPerPixel(image);
    const uchar *line = image.constScanLine(y);
    if (image.depth() == 32) {
        for (int x = 0; x < width; ++x, pixels += 3) {
            const QRgb pixel = reinterpret_cast<const QRgb *>(line)[x];
            pixels[0] = BYTE(pixel), pixels[1] = BYTE(pixel >> 8), pixels[2] = BYTE(pixel >> 16);
        }
    } else if (bits == 4) {
        // With an odd width the last low half is 0: 5, 12, 7 become 0x5C, 0x70.
        for (int x = 0; x < width; x += 2)
            pixels[x / 2] = BYTE(line[x] << 4 | (x + 1 < width ? line[x + 1] : 0));
    } else {
        std::memcpy(pixels, line, (width * bits + 7) / 8);
    }
}

void TurnUpright(CBitmap &bitmap, int orientation) {
    constexpr struct {
        bool isMirrored;
        int degrees;
    } kTurns[] = {{false, 0}, {true, 0}, {false, 180}, {true, 180}, {true, 270}, {false, 90}, {true, 90}, {false, 270}};
    // The orientation must be from 1 to 8. The mirroring, left to right, comes before the
    // clockwise turn, so 6 is a plain turn by 90 degrees. Turns by 90 and 270 swap width and
    // height, which makes an earlier CPixelFormat stale.
    const auto &[isMirrored, degrees] = kTurns[orientation - 1];
    QImage &image = *bitmap.GetImage();
    image = image.mirrored(isMirrored, false).transformed(QTransform().rotate(degrees));
}
