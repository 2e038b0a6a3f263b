/*
 * Checks how a page of a PDF file becomes a picture: a separate utility renders it, and the
 * resulting bitmap is kept beside the PDF for the next time. The fixture prints a two-page PDF
 * into a folder of its own, and several tests list or count what lies there. To bring about
 * failures, tests replace g_strPdfUtilityPath with a shell script, a wrong path or nothing; a load
 * that succeeds without the utility must have used the kept page. The last test covers texts of
 * page ranges alone.
 */
#include "pictures/bitmaps/pdf_page_bitmap.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "core/texts/page_ranges.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"

#include <gmock/gmock.h>

namespace {

// A file of two pages of an inch, red and blue.
class PdfPageTest : public testing::Test {
protected:
    PdfPageTest() {
        g_bPdfCaching = TRUE;
        g_strPdfUtilityPath = CombinePath(GetProgramFolder(), "tolvex");
        CPrinterDC dc({600, 600});
        dc.BeginPdf(m_path);
        dc.FillSolidRect(CRect(0, 0, 600, 600), kRed);
        dc.NewPdfPage();
        dc.FillSolidRect(CRect(0, 0, 600, 600), kBlue);
        dc.EndPdf();
    }

    // Kept pages have to go too: a leftover would upset the counts of files and could spare a
    // later test the utility.
    ~PdfPageTest() override { std::filesystem::remove_all(testing::TempDir() + "pdf"); }

    std::vector<std::string> ListFolder() const {
        std::vector<std::string> names;
        for (const auto &file : std::filesystem::directory_iterator(testing::TempDir() + "pdf"))
            names.push_back(file.path().filename());
        return names;
    }
    static void UseScript(const std::string &lines) {
        const std::string script = "#!/bin/sh\n" + lines;
        g_strPdfUtilityPath = WriteTestFile("utility", {script.begin(), script.end()});
        std::filesystem::permissions(PathToDisk(g_strPdfUtilityPath), std::filesystem::perms::owner_all);
    }

    CValueScope<CSystem> m_system{System()};
    const CString m_path = WriteTestFile("pdf/-My 'Dog' 5%.pdf", {});
    // The scale multiplies the resolution: 150 x 2 gives the 300 in the names of the kept files.
    CPictureOptions m_options{.resolution = {150, 150}, .scale = 2, .colourDepth = 24, .colourFlag = TRUE};
};

TEST_F(PdfPageTest, APageIsRenderedOnce) {
    CPicture picture;
    ASSERT_TRUE(picture.LoadFile(m_path, m_options));
    EXPECT_EQ(Render(picture).GetPixel(50, 50), kRed);
    EXPECT_THAT(ListFolder(), testing::Contains("_page_cache_-My 'Dog' 5%_300_300_25_1.bmp"));
    // Pages count from 0, so page 1 is the blue one and page 2 doesn't exist. At one bit, blue
    // becomes black.
    for (int depth : {8, 1}) {
        ASSERT_TRUE(picture.LoadFile(m_path, {.colourDepth = depth, .colourFlag = TRUE, .page = 1}));
        EXPECT_EQ(Render(picture).GetPixel(50, 50), depth == 8 ? kBlue : kBlack);
    }
    EXPECT_FALSE(picture.LoadFile(m_path, {.page = 2}));

    // Without a utility this load can succeed only from the kept page; with caching off, the same
    // request needs the utility again.
    g_strPdfUtilityPath = "/nowhere/tolvex";
    EXPECT_TRUE(picture.LoadFile(m_path, m_options));
    g_bPdfCaching = FALSE;
    EXPECT_THAT(CPdfPageBitmap().RenderPdfPage(m_path, m_options).GetString(), testing::StartsWith("Cannot locate"));
}

TEST_F(PdfPageTest, AUtilityThatFailsOrNeverEndsLeavesNothingBehind) {
    // Finds the argument that starts with -o and writes the bare start of a bitmap to the file it
    // names, so there is an unfinished result to clear away.
    const std::string writeHalf = "for a; do case $a in -o*) echo BM >\"${a#-o}\";; esac; done\n";
    UseScript(writeHalf + "exit 1");
    EXPECT_THAT(CPdfPageBitmap().RenderPdfPage(m_path, m_options).GetString(),
                testing::StartsWith("PDF page conversion failed"));
    // The first page has just failed and may be left alone from now on, so the other one is used.
    m_options.page = 1;
    UseScript(writeHalf + "sleep 100");
    // Each look at the clock finds another minute gone, so the time limit comes without real
    // waiting.
    System().now = [now = std::int64_t(0)]() mutable { return now += 60'000; };
    EXPECT_EQ(CPdfPageBitmap().RenderPdfPage(m_path, m_options), "Timed out whilst waiting for PDF page conversion");
    EXPECT_EQ(ListFolder().size(), 1u);
}

TEST_F(PdfPageTest, APageThatFailedIsLeftAloneUntilItsFileOrTheResolutionChanges) {
    const CString log = WriteTestFile("runs", {});
    UseScript("echo run >>" + std::string(log) + "\nexit 1");
    CPicture picture;
    // A run adds four bytes, "run" and a line end, so 4 after two loads means one run; 8 and 12
    // below are one more each.
    EXPECT_FALSE(picture.LoadFile(m_path, m_options) || picture.LoadFile(m_path, m_options));
    EXPECT_EQ(ReadTestFile(log).size(), 4u);
    std::filesystem::last_write_time(PathToDisk(m_path), {});
    EXPECT_FALSE(picture.LoadFile(m_path, m_options));
    EXPECT_EQ(ReadTestFile(log).size(), 8u);
    m_options.resolution = {100, 100};
    EXPECT_FALSE(picture.LoadFile(m_path, m_options));
    EXPECT_EQ(ReadTestFile(log).size(), 12u);
}

TEST_F(PdfPageTest, APosterGetsFewerDotsAndKeepsItsSize) {
    // At 300 dots an inch this page would take 12000 x 9000 pixels, or 324 million bytes at 24
    // bits.
    CPrinterDC dc({4000, 3000}, {100, 100}); // 40 x 30 inches
    dc.BeginPdf(m_path);
    dc.FillSolidRect(CRect(0, 0, 4000, 3000), kRed);
    dc.EndPdf();
    CPicture picture;
    ASSERT_TRUE(picture.LoadFile(m_path, {.colourFlag = TRUE}));
    EXPECT_EQ(picture.GetScaledSize(100, 100), CSize(4000, 3000));
    EXPECT_LT(picture.GetMemorySize(), 200 << 20);
}

TEST_F(PdfPageTest, AnyNameReachesTheUtilityAndItsCache) {
    // The literal is split because the "a" is a hexadecimal digit and would be read as part of
    // \x81. The byte \xFF is not valid UTF-8, yet the file must still be found.
    const CString path = WriteTestFile(PathFromDisk("names/\xC5\x81"
                                                    "ajka \"\\\xFF\".PDF"),
                                       ReadTestFile(m_path));
    EXPECT_TRUE(CPicture().LoadFile(path, m_options));
    g_strPdfUtilityPath.Empty();
    EXPECT_TRUE(CPicture().LoadFile(path, m_options));

    std::filesystem::last_write_time(PathToDisk(path),
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    EXPECT_FALSE(CPicture().LoadFile(path, m_options)); // the kept page is of another file now
}

TEST_F(PdfPageTest, WhoCannotReadTheFileCannotReadItsPage) {
    std::filesystem::permissions(PathToDisk(m_path), std::filesystem::perms(0600));
    ASSERT_TRUE(CPicture().LoadFile(m_path, m_options));
    for (const auto &file : std::filesystem::directory_iterator(testing::TempDir() + "pdf"))
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file.path();
    EXPECT_EQ(ListFolder().size(), 3u);
}

TEST_F(PdfPageTest, APageThatCannotBeKeptIsStillShown) {
    // A folder takes the name of the .sig file, and the file in it keeps it from being removed
    // like an empty one. The page is shown, but afterwards only the PDF and this folder are left.
    WriteTestFile("pdf/_page_cache_-My 'Dog' 5%_300_300_25_1.sig/in the way", {});
    EXPECT_TRUE(CPicture().LoadFile(m_path, m_options));
    EXPECT_EQ(ListFolder().size(), 2u);
}

TEST_F(PdfPageTest, ALockedFileIsRefused) {
    const auto load = [&](const std::string &lock) {
        const std::string text = "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n"
                                 "2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n"
                                 "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 72 72]>>endobj\n"
                                 "trailer<</Root 1 0 R/ID[(a)(a)]" +
                                 lock + ">>\n%%EOF";
        return CPicture().LoadFile(WriteTestFile("pdf/locked.pdf", {text.begin(), text.end()}));
    };
    // These made-up entries don't fit the empty password, so the file stays locked. The last load,
    // without them, shows that the rest of the handwritten PDF can be read.
    const std::string key = "(" + std::string(32, 'k') + ")";
    EXPECT_FALSE(load("/Encrypt<</Filter/Standard/V 1/R 2/P -4/O" + key + "/U" + key + ">>"));
    EXPECT_EQ(ListFolder().size(), 2u);
    EXPECT_TRUE(load(""));
}

TEST(PageRanges, NameThePagesInTurn) {
    // The texts count pages from 1 and the results from 0, so index 2 is page 7 of the text and
    // gives 6. The open range "7-" goes on from there.
    for (const auto &[index, page] : {std::pair{0, 1}, {1, 2}, {2, 6}, {3, 7}})
        EXPECT_EQ(PageFromPageRanges(index, "2-3,7-"), page);
    EXPECT_EQ(PageFromPageRanges(0, "4,x"), 3);
    EXPECT_EQ(PageFromPageRanges(1, "4,x"), -1);
}

} // namespace
