/*
 * Runs print jobs against a device that writes a PDF file and notes the calls it gets, then
 * compares the trace, the status window's text and the text of the file. Print hands the kennel's
 * texts, the device and the options to the job, which calls back into PrintCopy for the drawing.
 * The job keeps the areas and the last status line, so a test can read them after Start has
 * returned. The tests of failures bring devices of their own.
 */
#include "formview/printing/print_job.h"

#include "formview/printing/print_status_dlg.h"
#include "platform/window/printing/printer_dc.h"
#include "tests/driver/driver.h"
#include "tests/driver/print_server.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

namespace {

constexpr int kCounts = 40011, kStatusLine = 40013, kColumn = 39813, kRow = 39814;

// Prints into a file, and notes what it is asked to do.
class CWatchedDevice : public CPrinterDevice {
public:
    explicit CWatchedDevice(const std::string &path) {
        CPrinterPaperConfig config;
        config.m_printer = {"PDF file", "PDF", path.c_str()};
        config.m_deviceSettings = {kPaperA4, false};
        Setup(config);
    }
    // Numbers the cells row by row: with 3 rows and 2 columns, i = 5 gives column 1 and row 2, so
    // its corner is (1000, 2000). It reads m_sheetRect, so the device must have been set up
    // before.
    void CutIntoLabels(int rows, int columns) {
        m_rows = rows, m_columns = columns;
        m_cells.clear();
        for (int i = 0; i < rows * columns; ++i)
            m_cells.push_back({CRect(CPoint(i % columns * 1000, i / columns * 1000), CSize(1000, 1000)), m_sheetRect});
    }

    // The device acts first, since the base call is an argument of Note. The sign therefore stands
    // for a call that has already returned.
    BOOL StartDoc(const CString &name, const CString &) override { return Note("[", CPrinterDevice::StartDoc(name)); }
    BOOL StartPage() override { return Note("(", CPrinterDevice::StartPage()); }
    BOOL EndPage() override { return Note(")", CPrinterDevice::EndPage()); }
    BOOL EndDoc() override { return Note("]", CPrinterDevice::EndDoc()); }
    void AbortDoc() override { CPrinterDevice::AbortDoc(), Note("x", TRUE); }

    std::string m_calls; // "!" follows one that failed

private:
    // Passes the result through unchanged, so the job sees the same success or failure as without
    // the trace.
    BOOL Note(const char *call, BOOL result) { return m_calls += call + std::string(result ? "" : "!"), result; }
};

// Each item fills a cell.
class CItemJob : public CPrintJob {
public:
    int m_items = 2;
    std::function<void(CPrintStatusDlg &)> m_whileDrawing;
    std::vector<CRect> m_areas;
    CString m_lastStatus;

private:
    BOOL PrintCopy() override {
        // Cancelling makes PrintAbortProc return FALSE, which ends the loop before the next item.
        // PrintCopy still returns TRUE then, so the job must learn of the cancellation by itself.
        for (int item = 0; item < m_items && PrintAbortProc(); ++item) {
            SetStatusText("Printing Rex");
            NextItem();
            m_areas.push_back(m_contentArea);
            FillCell();
            // Read while the job is running and its window is up. The next item overwrites it, so
            // the last one drawn remains.
            m_lastStatus =
                GetStatusWindow().GetDlgItemText(kStatusLine) + "; " + GetStatusWindow().GetDlgItemText(kCounts);
            if (m_whileDrawing)
                m_whileDrawing(GetStatusWindow());
        }
        return TRUE;
    }
};

class CPrintJobTest : public CKennelTest {
protected:
    // A job that was cancelled leaves no file; remove then just returns false.
    ~CPrintJobTest() override { std::filesystem::remove(m_path); }
    BOOL Print(const CPrintJob::COptions &options) {
        return m_job.Start(m_document.GetTextStyles().m_texts, m_device, options);
    }

    // Must stay above m_device, which is built from it: members are initialised in the order of
    // their declaration.
    const std::string m_path = testing::TempDir() + "job.pdf";
    CWatchedDevice m_device{m_path};
    CItemJob m_job;
};

TEST_F(CPrintJobTest, EachCopyNumbersItsOwnPages) {
    m_job.m_whileDrawing = [](CPrintStatusDlg &window) { Settle(), SavePicture(window, "print_status"); };
    // Two copies of two items make four pages, and the numbers start again with the second copy:
    // 1, 2, 1, 2.
    ASSERT_TRUE(Print({.copies = 2, .documentName = "Pedigree", .flags = CPrintJob::kPageNumbers, .itemsPerCopy = 2}));
    EXPECT_EQ(m_device.m_calls, "[()()()()]");
    EXPECT_EQ(m_job.m_lastStatus, "Printing Rex, Copy 2/2; 4 page(s) output");
    EXPECT_EQ(ReadPdfText(m_path), "1\n\n\f2\n\n\f1\n\n\f2\n\n\f");
    EXPECT_EQ(m_job.m_areas[0].top, 300);
    // 6716 is the height of A4, 7016, less a margin of 300. The line with the page number takes
    // more than 50 from the content above it.
    EXPECT_LT(m_job.m_areas[0].bottom, 6716 - 50);
    EXPECT_FALSE(PrintAbortProc());
}

TEST_F(CPrintJobTest, HeaderAndFooterStandOnEveryPage) {
    ASSERT_TRUE(Print({.headerLeft = "Left", .headerRight = "Right", .footer = "Foot"}));
    // The default of two items fills two pages, hence the repetition.
    EXPECT_THAT(ReadPdfText(m_path), testing::MatchesRegex("(Left\\s+Right\\s+Foot\\s+){2}"));
    EXPECT_GT(m_job.m_areas[0].top, 300 + 75 + 100);
}

TEST_F(CPrintJobTest, CancelLeavesNoFileAndSaysNothing) {
    m_job.m_items = 3;
    m_job.m_whileDrawing = [](CPrintStatusDlg &window) { Click(window, IDCANCEL); };
    EXPECT_FALSE(Print({}));
    // The first page is begun, its end reports failure because of the cancellation, and the
    // document is aborted instead of ended. Items two and three never start a page.
    EXPECT_EQ(m_device.m_calls, "[()!x");
    EXPECT_FALSE(std::filesystem::exists(m_path));
}

TEST_F(CPrintJobTest, FailuresAreNamed) {
    CWatchedDevice nowhere("/no/such/folder/job.pdf");
    m_messages.Expect("Unable to start printing: /no/such/folder/job.pdf can't be written");
    EXPECT_FALSE(m_job.Start(m_document.GetTextStyles().m_texts, nowhere, {}));

    // Turns the job down when it is submitted; the text returned is the reason that the message
    // quotes.
    struct CRefusing : CFakePrintServer {
        CString Submit(const CJob &) override { return "out of paper"; }
    } server;
    CPrinterDevice laser;
    laser.Setup({});
    m_messages.Expect("Printing failed: out of paper");
    EXPECT_FALSE(m_job.Start(m_document.GetTextStyles().m_texts, laser, {}));
}

TEST_F(CPrintJobTest, LabelsBeginWhereTheUserSays) {
    m_device.CutIntoLabels(3, 2);
    // A device cut into cells is refused unless the options contain kLabelsAllowed.
    m_messages.Expect("is configured for use with label printing");
    EXPECT_FALSE(Print({}));

    for (int run = 0; run < 2; ++run) {
        // The areas pile up over several calls of Start, and the list below expects those of one
        // run.
        m_job.m_areas.clear();
        const CSteps steps{[] {
            CWnd &dialog = *CWnd::GetActiveWindow();
            EXPECT_EQ(dialog.GetDlgItem(kRow)->GetPreviousWindow()->GetWindowText(), "Starting &row (1..3):");
            SavePicture(dialog, "label_start");
            // Rows and columns count from 1 here, so row 3 and column 2 name the last cell of the
            // sheet.
            dialog.SetDlgItemInt(kRow, 3);
            dialog.SetDlgItemInt(kColumn, 2);
            Click(dialog, IDOK);
        }};
        ASSERT_TRUE(Print({.flags = CPrintJob::kLabelsAllowed}));
        // The first label takes the last cell, and the second moves on to the first cell of a new
        // sheet. That is why two labels need two pages.
        EXPECT_THAT(m_job.m_areas, testing::ElementsAre(CRect(1000, 2000, 2000, 3000), CRect(0, 0, 1000, 1000)));
        EXPECT_EQ(m_job.m_lastStatus, "Printing Rex; 2 page(s), 2 label(s) output");
    }
}

} // namespace
