/*
 * Checks bitmaps on their way from file bytes to pixels and back: loading, recolouring, turning
 * photographs, saving in several formats and refusing what can't be read or written. Many inputs
 * are built byte by byte in memory, so an expected pixel can be traced to its byte. BMP rows run
 * from the bottom up, so the first row of the data is the lowest in the picture. Where JPEG may
 * have changed the colours, they are compared with a tolerance.
 */
#include "core/files/file_kinds.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "pictures/bitmaps/jpeg.h"
#include "pictures/bitmaps/remapped_bitmap.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"

namespace {

TEST(Bitmaps, BlackTakesTheColourAndWhiteCanBeSeenThrough) {
    const struct {
        double lighten;
        // Halfway from 0 to 255 is 127.5, cut to 127, for green and blue. A factor of 1 is an
        // exception: the ink is black, not white.
        COLORREF ink;
    } cases[] = {{0, kRed}, {0.5, RGB(255, 127, 127)}, {1, kBlack}};
    for (const auto &row : cases) {
        CPicture picture;
        ASSERT_TRUE(picture.LoadFromMemory(MakeBlackAndWhiteBmp(),
                                           {.colour = kRed, .lightenFactor = row.lighten, .maskFlag = TRUE}));
        EXPECT_TRUE(picture.IsMonochrome());
        const CBitmap shown = Render(picture, {8, 1});
        EXPECT_EQ(shown.GetPixel(1, 0), row.ink) << row.lighten;
        EXPECT_EQ(shown.GetPixel(6, 0), kPaper);
    }
}

TEST(Bitmaps, AFileNeedsHalfOfItsPixels) {
    CPicture picture;
    EXPECT_FALSE(picture.LoadFromMemory(MakeBmp(10000, 10000, 24, {}, CFileBytes(1000))));
    // A row of one pixel takes 3 bytes, padded to 4, so 12 of the 16 bytes are there. The top row
    // comes last in the file; it is the missing one and shows as black.
    ASSERT_TRUE(picture.LoadFromMemory(MakeBmp(1, 4, 24, {}, CFileBytes(12, 0xFF))));
    const CBitmap shown = Render(picture, {1, 4});
    EXPECT_EQ(shown.GetPixel(0, 0), kBlack);
    EXPECT_EQ(shown.GetPixel(0, 1), kWhite);
}

TEST(Bitmaps, AreWrittenAndReadBack) {
    CDib red;
    ASSERT_TRUE(red.LoadFromMemory(MakeBmp(1, 1, 24, {}, {0, 0, 0xFF, 0})));
    const CString path = WriteTestFile("-it's 100% \"red\".bmp", {});
    ASSERT_TRUE(red.SaveAs(path, kBitmapFile));
    CFileBytes expected{'B', 'M'};
    // The file has 14 + 40 + 4 = 58 bytes, with the pixels at 54. 0x180001 joins two 16-bit
    // fields, one plane and 24 bits. The last number is the pixel: blue, green, red and a padding
    // byte.
    PutLongs(expected, {58, 0, 54, 40, 1, 1, 0x180001, 0, 4, 0xB13, 0xB13, 0, 0, 0xFF0000});
    EXPECT_EQ(ReadTestFile(path), expected);

    CPicture read;
    // The name still ends in .bmp, so reading has to go by the content.
    ASSERT_TRUE(red.SaveAs(path, kJpegFile));
    ASSERT_TRUE(read.LoadFile(path));
    EXPECT_TRUE(IsNear(Render(read).GetPixel(50, 50), kRed, 4));
    ASSERT_TRUE(red.SaveAs(path, kPngFile));
    EXPECT_EQ(ReadTestFile(path).at(1), 'P');
    EXPECT_FALSE(read.LoadFile(path));
    EXPECT_FALSE(read.IsLoaded());
}

TEST(Bitmaps, APhotographStandsAsItWasTaken) {
    CFileBytes rows; // red at the top left, else white; the lowest comes first
    for (int i = 0; i < 32 * 16; ++i) {
        const BYTE other = i % 32 < 16 && i / 32 >= 8 ? 0 : 255;
        rows.insert(rows.end(), {other, other, 255});
    }
    CDib drawn;
    ASSERT_TRUE(drawn.LoadFromMemory(MakeBmp(32, 16, 24, {}, rows)));
    const CString path = WriteTestFile("photo.jpg", {});
    ASSERT_TRUE(drawn.SaveAs(path, kJpegFile));
    const CFileBytes plain = ReadTestFile(path);
    const auto load = [&](CFileBytes directory) {
        // The length counts its own two bytes and the six of the Exif mark: a directory of 22
        // bytes gives 30. The block goes in right after the two bytes that start a JPEG.
        CFileBytes block{0xFF, 0xE1, 0, BYTE(directory.size() + 8), 'E', 'x', 'i', 'f', 0, 0};
        block.insert(block.end(), directory.begin(), directory.end());
        CFileBytes file = plain;
        file.insert(file.begin() + 2, block.begin(), block.end());
        CDib photo;
        EXPECT_TRUE(photo.LoadFromMemory(file));
        return photo;
    };
    const struct {
        BYTE orientation;
        // Orientations 5 to 8 swap the sides, so 32 x 16 becomes 16 x 32, and 7 has its red corner
        // at (13, 29). The undefined 9 is treated like 1.
        CPoint red;
    } cases[] = {{1, {2, 2}},  {2, {29, 2}},  {3, {29, 13}}, {4, {2, 13}}, {5, {2, 2}},
                 {6, {13, 2}}, {7, {13, 29}}, {8, {2, 29}},  {9, {2, 2}}};
    for (const auto &[orientation, red] : cases) {
        const CFileBytes intel{'I', 'I', 42, 0, 8, 0, 0, 0, 1, 0, 0x12, 1, 3, 0, 1, 0, 0, 0, orientation, 0, 0, 0};
        const CFileBytes motorola{'M', 'M', 0, 42, 0, 0, 0, 8, 0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0};
        for (const CFileBytes &directory : {intel, motorola}) {
            const CDib photo = load(directory);
            const CSize size = photo.GetBitmap().GetSize();
            const CPoint white(size.cx - 1 - red.x, size.cy - 1 - red.y);
            EXPECT_TRUE(IsNear(photo.GetBitmap().GetPixel(red.x, red.y), kRed, 8)) << int(orientation);
            EXPECT_TRUE(IsNear(photo.GetBitmap().GetPixel(white.x, white.y), kWhite, 8)) << int(orientation);
        }
    }
    // The directory's offset points far beyond the block; the photograph still loads, unturned.
    EXPECT_EQ(load({'I', 'I', 42, 0, 255, 255, 255, 255}).GetBitmap().GetSize(), CSize(32, 16)) << "cut short";
}

TEST(Bitmaps, AFullDiskIsAFailureInEveryFormat) {
    CBitmap grey = CreateBitmapOfRows({8, 1, 8, MakeGreyRamp()}); // which every format takes
    SetRow(grey, 0, CFileBytes(8, 128).data());
    CImageFileWriter writer;
    writer.CreateFromBitmap(grey);
    const CString path = WriteTestFile("written", {});
    for (int format :
         {CImageFileWriter::kBmp, CImageFileWriter::kJpeg, CImageFileWriter::kPng, CImageFileWriter::kIcon}) {
        EXPECT_TRUE(writer.SaveToFile(path, format)) << format;
        EXPECT_FALSE(writer.SaveToFile("/dev/full", format)) << format;
    }
    // The icon was the last format written to this path. It has 22 bytes of headers, 40 of bitmap
    // header, 1024 for 256 colours, 8 pixels and a mask row padded to 4.
    const CFileBytes icon = ReadTestFile(path);
    ASSERT_EQ(icon.size(), 22u + 40 + 1024 + 8 + 4);
    EXPECT_EQ(CFileBytes(icon.begin(), icon.begin() + 10), (CFileBytes{0, 0, 1, 0, 1, 0, 8, 1, 0, 0}));
}

TEST(Bitmaps, AFormatSaysWhatItCannotHold) {
    const struct {
        CPixelFormat pixels;
        int format;
        const char *error;
    } cases[] = {
        {{8, 8, 8, {kRed}}, CImageFileWriter::kJpeg, "JPEG can save only RGB or GreyScale images"},
        {{8, 8, 24}, CImageFileWriter::kIcon, "Can't save this image as icon"},
        {{256, 255, 1}, CImageFileWriter::kIcon, "Can't save this image as icon"},
        {{8, 8, 24}, 4, "Unsupported operation for this format"},
    };
    for (const auto &[pixels, format, error] : cases) {
        // A fresh writer for each case keeps an earlier error from passing for this one.
        CImageFileWriter writer;
        writer.CreateFromBitmap(CreateBitmapOfRows(pixels));
        EXPECT_FALSE(writer.SaveToFile(WriteTestFile("refused", {}), format));
        EXPECT_EQ(writer.GetLastError(), error);
    }
}

TEST(Bitmaps, KeepTheirDepthAndTableWhenSaved) {
    for (int bits : {1, 4, 8}) {
        const CFileBytes rows{0x01, 0, 0, 0, 0x00, 0, 0, 0};
        CDib first, second;
        // A width of 8 / bits makes each row one byte and padding. Its last pixel has index 1 in
        // the lower row, blue, and 0 in the upper, red.
        ASSERT_TRUE(first.LoadFromMemory(MakeBmp(8 / bits, 2, bits, {0xFF0000, 0x0000FF}, rows)));
        const CString path = WriteTestFile("depth.bmp", {});
        ASSERT_TRUE(first.SaveAs(path, kBitmapFile) && second.LoadFile(path));
        EXPECT_EQ(std::ssize(second.GetColourTable()), 1 << bits);
        EXPECT_EQ(second.GetBitmap().GetPixel(8 / bits - 1, 0), kRed) << bits;
        EXPECT_EQ(second.GetBitmap().GetPixel(8 / bits - 1, 1), kBlue) << bits;
    }
}

TEST(Bitmaps, AJpegWithTooManyScansIsRefused) {
    CFileBytes file{0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0};
    file.resize(file.size() + 64, 1);
    file.insert(file.end(), {0xFF, 0xC2, 0, 11, 8, 0, 8, 0, 8, 1, 1, 0x11, 0}); // progressive, grey, 8 x 8
    file.insert(file.end(), {0xFF, 0xC4, 0, 20, 0, 1});                         // one code of one bit
    file.resize(file.size() + 16);
    // A scan adds only 11 bytes but makes the decoder go over the picture again, so a small file
    // could cost much time. The fiftieth is the last one accepted.
    for (int scans = 1; scans <= 52; ++scans) {
        file.insert(file.end(), {0xFF, 0xDA, 0, 8, 1, 1, 0, 0, 0, 0, 0x7F});
        EXPECT_EQ(CDib().LoadFromMemory(file), scans <= 50) << scans;
    }
}

TEST(Bitmaps, GreysBecomeTheColoursOfTheDesktop) {
    // The byte 0x01 is two pixels of 4 bits, grey from entry 0 and red from entry 1; only the grey
    // is exchanged.
    const CBitmap bitmap =
        LoadRemappedBitmap(MakeBmp(2, 1, 4, {0xC0C0C0, 0xFF0000}, {0x01, 0, 0, 0}), kButtonColourMap);
    EXPECT_EQ(bitmap.GetPixel(0, 0), GetSysColor(COLOR_BTNFACE));
    EXPECT_EQ(bitmap.GetPixel(1, 0), kRed);
    EXPECT_FALSE(LoadRemappedBitmapById(1, kButtonColourMap).IsCreated());
}

} // namespace
