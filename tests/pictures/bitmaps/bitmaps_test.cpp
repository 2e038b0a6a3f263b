#include "core/file_kinds.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "pictures/bitmaps/remapped_bitmap.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"

namespace {

TEST(Bitmaps, BlackTakesTheColourAndWhiteCanBeSeenThrough) {
    const struct {
        double lighten;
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
    PutLongs(expected, {58, 0, 54, 40, 1, 1, 0x180001, 0, 4, 0xB13, 0xB13, 0, 0, 0xFF0000});
    EXPECT_EQ(ReadTestFile(path), expected);

    CPicture read;
    ASSERT_TRUE(red.SaveAs(path, kJpegFile));
    ASSERT_TRUE(read.LoadFile(path));
    EXPECT_TRUE(IsNear(Render(read).GetPixel(50, 50), kRed, 4));
    ASSERT_TRUE(red.SaveAs(path, kPngFile));
    EXPECT_EQ(ReadTestFile(path).at(1), 'P');
    EXPECT_FALSE(read.LoadFile(path));
    EXPECT_FALSE(read.IsLoaded());
}

TEST(Bitmaps, AFullDiskIsAFailureInEveryFormat) {
    CDib dib;
    ASSERT_TRUE(dib.LoadFromMemory(MakeBmp(8, 1, 24, {}, CFileBytes(24))));
    CImageFileWriter writer;
    writer.CreateFromBitmap(dib.GetBitmap());
    const CString path = WriteTestFile("written", {});
    for (int format :
         {CImageFileWriter::kBmp, CImageFileWriter::kJpeg, CImageFileWriter::kPng, CImageFileWriter::kIcon}) {
        EXPECT_TRUE(writer.SaveToFile(path, format)) << format;
        EXPECT_FALSE(writer.SaveToFile("/dev/full", format)) << format;
    }
    const CFileBytes icon = ReadTestFile(path);
    EXPECT_EQ(CFileBytes(icon.begin(), icon.begin() + 8), (CFileBytes{0, 0, 1, 0, 1, 0, 8, 1}));
}

TEST(Bitmaps, GreysBecomeTheColoursOfTheDesktop) {
    const CBitmap bitmap =
        LoadRemappedBitmap(MakeBmp(2, 1, 4, {0xC0C0C0, 0xFF0000}, {0x01, 0, 0, 0}), kButtonColourMap);
    EXPECT_EQ(bitmap.GetPixel(0, 0), GetSysColor(COLOR_BTNFACE));
    EXPECT_EQ(bitmap.GetPixel(1, 0), kRed);
    EXPECT_FALSE(LoadRemappedBitmapById(1, kButtonColourMap).IsCreated());
}

} // namespace
