/*
 * Checks what the kinds of picture have in common: tiling, loading from files and memory, output
 * to PDF, the cache and damaged input. Most tests load a small file made in memory, draw it on
 * green paper and compare pixels. The cache test depends on its order of calls, as it releases
 * pictures, deletes a file and empties the cache to see where a picture comes from.
 */
#include "core/files/file_kinds.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "pictures/cached_picture.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"
#include "ui/framework/drawing/item_face.h"

namespace {

CFileBytes MakeJpeg() {
    CDib dib;
    // Two grey rows of two pixels: 6 bytes, filled up to 8, make 16 in all.
    dib.LoadFromMemory(MakeBmp(2, 2, 24, {}, CFileBytes(16, 0x80)));
    // The empty file only supplies the path; SaveAs then writes the JPEG there.
    const CString path = WriteTestFile("made.jpg", {});
    dib.SaveAs(path, kJpegFile);
    return ReadTestFile(path);
}

CFileBytes MakeSquare() { return MakeMetafile({Brush(kRed), Select(0), Square(10, 10, 80)}); }

TEST(Pictures, TilesAreCountedFromTheirPlace) {
    // A tile of 100 centred in 250 starts at 75. The 75 left on either side hold no whole tile,
    // but two cut ones at -25 and 175. From the right, 250 - 100 + 30 gives 180 and then 80; the
    // next, at -20, would be cut and is left out.
    const struct {
        CTiling tiling;
        std::vector<int> lefts;
    } cases[] = {{{kCentre, kWholeTiles}, {75}},
                 {{kCentre, kCutTiles}, {-25, 75, 175}},
                 {{kRight, kWholeTiles, false, {30, 0}}, {80, 180}}};
    CPicture picture;
    ASSERT_TRUE(picture.LoadFromMemory(MakeMetafile({Brush(kRed), Select(0), Square(40, 40, 20)})));
    for (const auto &row : cases) {
        const CBitmap shown = DrawOnPaper({250, 100}, [&](CDC &dc, const CRect &all) {
            picture.DrawTiled(&dc, all, all, {}, {100, 100}, row.tiling);
        });
        std::vector<int> lefts;
        // The red square fills 40 to 60 of a tile, within an outline. Only at its middle are the
        // pixels 5 to either side red as well: for a tile at 75 that is x = 125, and 125 - 50
        // gives the tile's left edge back.
        for (int x = 5; x < 250; x += 5)
            if (shown.GetPixel(x - 5, 50) == kRed && shown.GetPixel(x, 50) == kRed &&
                shown.GetPixel(std::min(x + 5, 249), 50) == kRed)
                lefts.push_back(x - 50);
        EXPECT_EQ(lefts, row.lefts);
    }
}

TEST(Pictures, AllThatTheBuildDrawsCanBeRead) {
    int count = 0;
    CPicture picture;
    for (const char *folder : {"BorderStyles", "CornerStyles", "DecorativeText", "SamplePictures"})
        for (const auto &file :
             std::filesystem::recursive_directory_iterator(PathToDisk(CombinePath(GetProgramFolder(), folder))))
            if (file.is_regular_file()) {
                EXPECT_TRUE(picture.LoadFile(PathFromDisk(file.path().native()))) << file.path();
                ++count;
            }
    // Shows that the folders were really searched. The number has to follow when a picture is
    // added or removed.
    EXPECT_EQ(count, 50);
    EXPECT_TRUE(picture.LoadDefaultPicture());

    const CFileBytes logo = ReadTestFile(CombinePath(GetProgramFolder(), "DemoLogo.mgf"));
    // Neither the dots in the folder and the name nor the capitals of the extension may hide the
    // kind of file.
    ASSERT_TRUE(picture.LoadFile(WriteTestFile("a.b/Rex.2019.MGF", logo)));
    EXPECT_EQ(picture.GetScaledSize(100, 100), CSize(300, 200));
}

TEST(Pictures, EachKindLooksOnAPageAsInAnImage) {
    g_strPdfUtilityPath = CombinePath(GetProgramFolder(), "tolvex");
    g_bPdfCaching = FALSE;
    for (const CFileBytes &file : {MakeBlackAndWhiteBmp(), MakeJpeg(), MakeSquare(), MakeEnhancedMetafile()}) {
        CPicture picture, page;
        // One set of options for every kind, though a mask does not mean the same to a bitmap and
        // to a metafile.
        ASSERT_TRUE(picture.LoadFromMemory(file, {.maskFlag = TRUE}));
        const CString path = WriteTestFile("page.pdf", {});
        const CRect all(0, 0, 600, 600);
        CPrinterDC dc(all.Size());
        ASSERT_TRUE(dc.BeginPdf(path));
        dc.FillSolidRect(all, kPaper);
        picture.Draw(&dc, all, all);
        ASSERT_TRUE(dc.EndPdf());
        ASSERT_TRUE(page.LoadFile(path, {.resolution = {100, 100}, .colourDepth = 24, .colourFlag = TRUE}));
        const CBitmap image = Render(picture), printed = Render(page);
        // A corner and the two sides of the middle; 25 and 75 fall into the black and the white
        // half of the bitmap.
        for (const CPoint at : {CPoint(5, 5), CPoint(25, 50), CPoint(75, 50)})
            EXPECT_TRUE(IsNear(image.GetPixel(at.x, at.y), printed.GetPixel(at.x, at.y), 3))
                << file.size() << " at " << at.x;
    }
}

TEST(Pictures, TheCacheReadsAFileOnceForEachWayItDiffers) {
    // Puts the real system functions back at the end, as the next line replaces one of them.
    const CValueScope system(System());
    System().physicalMemory = [] { return std::uint64_t(16) << 30; };
    // A quarter of the memory: 16 GB allow 4 GB.
    EXPECT_EQ(SetPictureCacheLimit(), std::int64_t(4) << 30);
    const CString square = WriteTestFile("square.wmf", MakeSquare()), photo = WriteTestFile("photo.jpg", MakeJpeg());
    CCachedPicture one, other;
    for (const CString &path : {square, photo}) {
        ASSERT_TRUE(one.Load(path, {.resolution = {96, 96}}) && other.Load(path, {.resolution = {300, 300}}));
        // A metafile scales freely, so both resolutions share one picture. The photo is kept once
        // for each resolution.
        EXPECT_EQ(one.GetPicture() == other.GetPicture(), path == square);
    }
    one.Release();
    other.Release();
    // With both users released and the file gone, only the cache can still supply the photo. Once
    // it is emptied, the same call has to fail.
    std::filesystem::remove(PathToDisk(photo));
    EXPECT_TRUE(one.Load(photo, {.resolution = {96, 96}}));
    one.Release();
    ClearPictureCache();
    EXPECT_FALSE(one.Load(photo, {.resolution = {96, 96}}));
}

TEST(Pictures, ADamagedFileIsRefusedOrDrawn) {
    // Covers records that change the state as well as those that draw: saving and restoring, a
    // window size, and a text whose three letters take up two words.
    const CFileBytes lines = MakeMetafile({Pen(kBlack, 3),
                                           Select(0),
                                           Brush(kRed),
                                           Select(1),
                                           {0x001E},
                                           {0x020C, 100, 100},
                                           Square(10, 10, 80),
                                           {0x0521, 3, 'R' | 'e' << 8, 'x', 50, 20},
                                           {0x0127, -1}});
    for (const CFileBytes &file : {MakeBlackAndWhiteBmp(), MakeJpeg(), lines, MakeEnhancedMetafile()}) {
        int drawn = 0;
        const auto tryOut = [&](CBytes bytes) {
            CPicture picture;
            if (picture.LoadFromMemory(bytes))
                drawn += Render(picture, {20, 20}).IsCreated();
            else
                EXPECT_FALSE(picture.IsLoaded());
        };
        for (std::size_t at = 0; at < file.size(); ++at) {
            // Cuts the file off before this byte, beginning with no bytes at all.
            tryOut(CFileBytes(file.begin(), file.begin() + at));
            // The last value differs from the original in one bit, so at least one of the four is
            // a real change.
            for (BYTE changed : {BYTE(0), BYTE(0x7F), BYTE(0xFF), BYTE(file[at] ^ 1)}) {
                CFileBytes damaged = file;
                damaged[at] = changed;
                tryOut(damaged);
            }
        }
        // If every damaged file were refused, the drawing code would not have been tried at all.
        EXPECT_GT(drawn, 0);
    }
}

} // namespace
