/*
 * Loads small metafiles built in memory, renders them on green paper and checks single pixels to
 * see which colours, records and proportions come through. A last test covers the change of a file
 * name's extension to mgf.
 */
#include "pictures/metafiles/meta_file_picture.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"

namespace {

// Blue replaces black only if the picture is black and white; the red brush of the last row rules
// that out, and its black line is merely lightened. A factor of 0.5 goes half way to white, from 0
// to 127, while 1 leaves the colour as it is.
TEST(Metafiles, OnlyBlackAndWhiteOnesTakeAColour) {
    const struct {
        COLORREF brush;
        double lighten;
        COLORREF line, inside;
    } cases[] = {{kWhite, 0, kBlue, kWhite},
                 {kWhite, 0.5, RGB(127, 127, 255), kWhite},
                 {kWhite, 1, kBlue, kWhite},
                 {kRed, 0.5, RGB(127, 127, 127), RGB(255, 127, 127)}};
    for (const auto &row : cases) {
        CPicture picture;
        ASSERT_TRUE(picture.LoadFromMemory(
            MakeMetafile({Pen(kBlack, 10), Select(0), Brush(row.brush), Select(1), Square(20, 20, 60)}),
            {.colour = kBlue, .lightenFactor = row.lighten}));
        const CBitmap shown = Render(picture);
        // The edge lies at x = 20 and its pen is 10 wide, so this pixel is on the line.
        EXPECT_EQ(shown.GetPixel(20, 50), row.line) << row.lighten;
        EXPECT_EQ(shown.GetPixel(50, 50), row.inside) << row.lighten;
        EXPECT_EQ(shown.GetPixel(5, 5), kPaper);
        EXPECT_EQ(bool(picture.IsMonochrome()), row.brush == kWhite);
    }
}

TEST(Metafiles, ARecordWithoutASizeEndsThePicture) {
    CPicture picture;
    // A size of 0 gives no way to step to the next record. What came before is kept and the
    // picture still counts as loaded.
    ASSERT_TRUE(
        picture.LoadFromMemory(MakeMetafile({Brush(kRed), Select(0), Square(0, 0, 40), {}, Square(60, 60, 40)})));
    EXPECT_EQ(Render(picture).GetPixel(20, 20), kRed);
    EXPECT_EQ(Render(picture).GetPixel(80, 80), kPaper);
}

TEST(Metafiles, APlaceableOneKeepsItsProportionsAndAnEnhancedOneFills) {
    CPicture picture;
    ASSERT_TRUE(picture.LoadFromMemory(MakeMetafile({Brush(kRed), Select(0), Square(0, 0, 100)})));
    // In 200 x 100 the square keeps to 100 x 100 in the middle, from x = 50 to 150. The disc below
    // is stretched over the full width, so x = 20 is already inside it.
    EXPECT_EQ(Render(picture, {200, 100}).GetPixel(40, 50), kPaper);
    EXPECT_EQ(Render(picture, {200, 100}).GetPixel(60, 50), kRed);
    ASSERT_TRUE(picture.LoadFromMemory(MakeEnhancedMetafile()));
    EXPECT_EQ(picture.GetScaledSize(96, 96), CSize(96, 96));
    EXPECT_EQ(Render(picture, {200, 100}).GetPixel(20, 50), kRed);
    EXPECT_EQ(Render(picture, {200, 100}).GetPixel(5, 5), kPaper);
}

TEST(ProtectedGraphics, TakeThePlaceOfPictureExtensionsOnly) {
    // Case does not matter, a dot in the folder's name is left alone, and a bare bmp without a dot
    // is no extension.
    for (const auto &[given, expected] : {std::pair{"a.bmp/Rex.JPEG", "a.bmp/Rex.mgf"},
                                          {"crest.wmf", "crest.mgf"},
                                          {"crest.txt", "crest.txt"},
                                          {"bmp", "bmp"}}) {
        CString path = given;
        ChangeExtensionToMgf(path);
        EXPECT_EQ(path, expected);
    }
}

} // namespace
