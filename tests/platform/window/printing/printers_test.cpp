/*
 * Checks how printers are listed and described, and how documents reach a PDF file or a print
 * server. PrintPages opens a document and draws its pages, and leaves the caller to finish it with
 * EndDoc or drop it with AbortDoc. What the server said about its printers is remembered until
 * RefreshPrinters asks again. The PDF tests start with an older file in the place of the output,
 * which tells a completed document from an abandoned one.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "platform/window/printing/printer_dc.h"
#include "tests/driver/full_disk.h"
#include "tests/driver/print_server.h"

#include <gmock/gmock.h>

#include <chrono>
#include <fstream>
#include <sys/stat.h>

using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

std::vector<CString> ListPrinterNames() {
    std::vector<CString> names;
    for (const CPrinterName &printer : EnumPrinters())
        names.push_back(printer.name);
    return names;
}

// Stops at the first step that fails; with 0 pages the result is that of StartDoc alone. The font
// is a local, so it is deselected before it is destroyed, after a failure too.
BOOL PrintPages(CPrinterDC &dc, int pages) {
    const CFont font({.lfHeight = -100, .lfFaceName = "Arial"});
    dc.SelectObject(&font);
    BOOL hasWorked = dc.StartDoc("Rex's pedigree");
    for (int page = 0; page < pages && hasWorked; ++page)
        hasWorked = dc.StartPage() && dc.TextOut(600, 600, "Windermoor Rex") && dc.EndPage();
    dc.SelectObject(static_cast<CFont *>(nullptr));
    return hasWorked;
}

TEST(PrintersTest, WithoutAServerThereIsStillOne) {
    CCupsServer absent("/no/such/socket");
    const CScopedPrintServer server(&absent);
    EXPECT_THAT(ListPrinterNames(), ElementsAre("PDF file"));
    EXPECT_EQ(FormatPrinterDescription("", ""), "PDF file on disk (default)");

    const CValueScope system(System());
    // Every setting reads "1" here, whatever the region of the machine, and the PDF printer's
    // paper is then Letter.
    System().regionalSetting = [](const char *, CString &answer) { return answer = "1", TRUE; };
    EXPECT_EQ(GetPrinterDevMode("PDF file").GetPaperSize(), kPaperLetter);
    EXPECT_TRUE(GetPrinterDevMode("Laser").IsEmpty());
    System().defaultPrinter = [] { return CString(); };
    EXPECT_EQ(FormatPrinterDescription("Laser", ""), "'printer not set'");
}

TEST(PrintersTest, TheServerIsAskedAgainOnlyWhenTold) {
    CFakePrintServer server;
    server.m_queues = {{"Photo", "Laser"}};
    EXPECT_THAT(ListPrinterNames(), ElementsAre("Laser", "Photo", "PDF file"));
    EXPECT_EQ(GetDefaultPrinter().name, "Laser");
    GetPrinterDevMode("Laser");
    GetPrinterDevMode("Laser");
    // Four calls, counting the list and the default printer, cost two questions; the rest is
    // answered from memory.
    EXPECT_EQ(server.m_questions, 2);

    EXPECT_FALSE(RefreshPrinters());
    server.m_queues->defaultName = "Photo";
    // TRUE means that something changed, be it the default or a paper. A server that gives no
    // answer counts as no change and the last known list stays, so Photo is still the default
    // below.
    EXPECT_TRUE(RefreshPrinters());
    server.m_papers = {{kPaperA5}};
    EXPECT_TRUE(RefreshPrinters());
    server.m_queues.reset();
    EXPECT_FALSE(RefreshPrinters());
    EXPECT_EQ(GetDefaultPrinter().name, "Photo");
}

TEST(PrintersTest, PaperHasAName) {
    EXPECT_EQ(GetPaperSizeName(kPaperA4), "A4");
    EXPECT_EQ(GetPaperSizeName(kPaperLetter), "Letter");
    // Sizes are in tenths of a millimetre, so 1230 reads as 123. A size without a known name is
    // described by its measures.
    EXPECT_EQ(GetPaperSizeName({1230, 4560}), "123 x 456 mm");
}

class CPdfPrinterTest : public testing::Test {
protected:
    CPdfPrinterTest() {
        fs::create_directory(m_folder);
        std::ofstream(m_file) << "old";
    }
    ~CPdfPrinterTest() override { fs::remove_all(m_folder); }

    void ExpectOnlyTheOldFile() const {
        // A single entry in the folder shows that no partial file was left behind, and 3 bytes is
        // the length of "old".
        EXPECT_EQ(std::distance(fs::directory_iterator(m_folder), {}), 1);
        EXPECT_EQ(fs::file_size(m_file), 3u);
    }

    // The order of the members matters: m_file is built from m_folder, and m_dc from m_file.
    const fs::path m_folder = testing::TempDir() + "printed", m_file = m_folder / "rex.pdf";
    CPrinterDC m_dc{{"PDF file", "PDF", m_file.c_str()}, {kPaperA4, true}};
};

TEST_F(CPdfPrinterTest, ACompleteDocumentTakesThePlaceOfTheOldFile) {
    ASSERT_TRUE(PrintPages(m_dc, 2));
    // Both pages are done and the old file is still whole; the new one takes its place in EndDoc,
    // not before.
    EXPECT_EQ(fs::file_size(m_file), 3u);
    ASSERT_TRUE(m_dc.EndDoc());
    EXPECT_EQ(ReadPdfText(m_file), "Windermoor Rex\n\n\fWindermoor Rex\n\n\f");
    EXPECT_THAT(ReadCommandOutput("pdfinfo " + m_file.string()), HasSubstr("842 x 595 pts"));
    EXPECT_THAT(ReadCommandOutput("pdffonts " + m_file.string()), testing::ContainsRegex("LiberationSans.* yes"));
}

TEST_F(CPdfPrinterTest, ACancelledOrEmptyDocumentLeavesNothing) {
    int questions = 0;
    // Agrees to three questions and refuses the fourth, which stops the document. Cancelling is no
    // error, so the error text stays empty.
    m_dc.SetAbortProc([&] { return ++questions < 4; });
    EXPECT_FALSE(PrintPages(m_dc, 2));
    EXPECT_EQ(m_dc.GetError(), "");
    m_dc.AbortDoc();
    ExpectOnlyTheOldFile();

    EXPECT_TRUE(PrintPages(m_dc, 0) && m_dc.EndDoc());
    ExpectOnlyTheOldFile();
}

TEST_F(CPdfPrinterTest, WhatIsNoFileIsNotReplaced) {
    const fs::path pipe = m_folder / "pipe.pdf";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    EXPECT_FALSE(m_dc.BeginPdf(pipe.c_str()));
    EXPECT_TRUE(fs::is_fifo(pipe));
}

TEST_F(CPdfPrinterTest, AFullDiskIsNoticed) {
    // A small page waits in a buffer; of a large one, the disk takes a part and reports no error.
    for (const int marks : {0, 20'000}) {
        // Lasts for one pass, while m_dc is used in both, so a document that failed must not spoil
        // the next one.
        const CFullDisk full(2000);
        ASSERT_TRUE(PrintPages(m_dc, 1));
        for (int i = 0; i < marks; ++i)
            m_dc.FillSolidRect(CRect(CPoint(i * 7919 % 4001, i * 4729 % 6007), CSize(9, 9)), RGB(i % 256, 0, 0));
        EXPECT_FALSE(m_dc.EndDoc()) << marks;
        EXPECT_THAT(m_dc.GetError().GetString(), HasSubstr("rex.pdf can't be written. The disk may be full"));
        ExpectOnlyTheOldFile();
    }
}

TEST(CupsTest, AQueueTellsItsPaperAndGetsTheDocument) {
    CRealPrintServer server;
    EXPECT_THAT(ListPrinterNames(), ElementsAre("Closed", "Laser", "PDF file"));
    EXPECT_EQ(GetDefaultPrinter(), CPrinterName::OfQueue("Laser"));
    ASSERT_EQ(EnumPapers("Laser").size(), 2u);
    EXPECT_EQ(EnumPapers("Laser")[1].size, kPaperLetter);
    EXPECT_EQ(GetPrinterDevMode("Closed").GetPaperSize(), kPaperLetter);

    CDeviceSettings settings = GetPrinterDevMode("Laser");
    settings.SetLandscape(true);
    CPrinterDC dc(GetDefaultPrinter(), settings);
    EXPECT_EQ(dc.GetDeviceCaps(PHYSICALWIDTH), 7016);
    EXPECT_EQ(dc.GetDeviceCaps(PHYSICALOFFSETX), 100);
    // In landscape A4 is 210 mm high, 4961 units at 600 dpi; less 100 at both edges, that is 4761.
    // A point is 600 / 72 = 8.3 units, so rounding to whole points can shift the result by about
    // 4.
    EXPECT_NEAR(dc.GetDeviceCaps(VERTRES), 4761, 4); // the queue measures in whole points

    ASSERT_TRUE(PrintPages(dc, 1));
    dc.AbortDoc();
    EXPECT_EQ(server.CountJobs(), 0);
    ASSERT_TRUE(PrintPages(dc, 1) && dc.EndDoc()) << dc.GetError();
    ASSERT_EQ(server.CountJobs(), 1);
    EXPECT_THAT(ReadPdfText(server.GetDocument(1)), HasSubstr("Windermoor Rex"));
    // The expected bytes contain a zero, so std::string needs their number: 10 for the name, 2 for
    // the length of the value and 5 for "color" make 17.
    EXPECT_THAT(server.ReadAttributes(1), testing::AllOf(HasSubstr("Rex's pedigree"), HasSubstr("iso_a4_210x297mm"),
                                                         HasSubstr(std::string("color-mode\0\5color", 17)),
                                                         HasSubstr(std::string("ColorModel\0\4CMYK", 16))));

    dc.m_isMonochrome = true;
    ASSERT_TRUE(PrintPages(dc, 1) && dc.EndDoc()) << dc.GetError();
    EXPECT_THAT(server.ReadAttributes(2), testing::Not(HasSubstr("CMYK")));
}

TEST(CupsTest, ARefusalAndSilenceAreReported) {
    CRealPrintServer server;
    CPrinterDC closed(CPrinterName::OfQueue("Closed"), GetPrinterDevMode("Closed"));
    EXPECT_FALSE(PrintPages(closed, 1) && closed.EndDoc());
    EXPECT_THAT(closed.GetError().GetString(), HasSubstr("'Closed' did not take the document"));

    CPrinterDC laser(GetDefaultPrinter(), GetPrinterDevMode("Laser"));
    // Comes after the settings of Laser were fetched, which needs an answer. The time limit below
    // covers the refresh and the printing together, so neither may wait for long.
    server.FallSilent();
    const auto start = std::chrono::steady_clock::now();
    EXPECT_FALSE(RefreshPrinters());
    EXPECT_FALSE(PrintPages(laser, 1) && laser.EndDoc());
    EXPECT_EQ(laser.GetError(), "the print server does not answer");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

} // namespace
