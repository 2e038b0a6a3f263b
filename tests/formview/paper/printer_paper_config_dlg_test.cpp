/*
 * Drives the dialog for printer, paper and margins, and the windows it opens, against a fake print
 * server, and checks the configuration that comes back. Edit runs its steps while the modal dialog
 * is open; a step that opens a further window leaves the work there to the next step. Accepting a
 * printer that has not been calibrated raises a question, so most tests close the dialog through
 * AcceptUncalibrated.
 */
#include "formview/paper/printer_paper_config_dlg.h"

#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/driver.h"
#include "tests/formview/kept_printouts.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

namespace {

enum {
    kBottom = 39992,
    kCalibrate = 39994,
    kDefaultPrinter,
    kSmallestMargins = 39997,
    kLeft = 40002,
    kRight = 40005,
    kSetup,
    kSpecificPrinter,
    kPrinters,
    kTop,
    kLandscape = 40028,
    kMeasuredGaps = 39103,
    kLeftGap,
    kPrintTestPage,
    kPapers = 100,
};

class PrinterPaperSettings : public CKennelTest {
protected:
    // Works on m_config in place, so a second Edit in the same test starts from what the first one
    // stored.
    BOOL Edit(std::initializer_list<CSteps::Step> steps, LPARAM option = 0) {
        const CSteps running(steps);
        return EditPrinterPaperConfig(m_config, nullptr, "Settings", FALSE, &m_document, option);
    }
    // The answer No goes on without calibrating, so the dialog closes with its settings kept. The
    // question has to be announced before the click that raises it.
    void AcceptUncalibrated() {
        m_messages.Expect("You have not calibrated the printer", IDNO);
        Click(Top(), IDOK);
    }
    static CWnd &Top() { return *GetModalOwner(); }

    CKeptPrintouts m_printer;
    CPrinterPaperConfig m_config;
};

TEST_F(PrinterPaperSettings, ABreederChangesFromA4ToLetter) {
    ASSERT_TRUE(Edit({
        [] {
            // While the default printer is in use there is nothing to choose or set up; both
            // controls wait for the click on the specific printer.
            EXPECT_FALSE(Top().GetDlgItem(kPrinters)->IsWindowEnabled());
            EXPECT_FALSE(Top().GetDlgItem(kSetup)->IsWindowEnabled());
            Click(Top(), kSpecificPrinter);
            Click(Top(), kLandscape);
        },
        [] { SavePicture(Top(), "printer_paper_settings"), Click(Top(), kSetup); },
        [] {
            EXPECT_EQ(Top().GetWindowText(), "Laser");
            Type("L");
            SavePicture(Top(), "paper_size");
            Press(VK_RETURN);
        },
        [this] { AcceptUncalibrated(); },
    }));
    EXPECT_EQ(m_config.m_printer, CPrinterName::OfQueue("Laser"));
    EXPECT_EQ(m_config.m_deviceSettings.GetPaperSize(), kPaperLetter);
    EXPECT_TRUE(m_config.m_landscape);

    const CPrinterPaperConfig before = m_config;
    // Cancelling must drop the changes and return FALSE. Accepting without a change returns TRUE
    // but has to leave a configuration equal to the copy.
    EXPECT_FALSE(Edit({[] { Click(Top(), kDefaultPrinter), Click(Top(), kSmallestMargins), Click(Top(), IDCANCEL); }}));
    EXPECT_TRUE(Edit({[this] { AcceptUncalibrated(); }}));
    EXPECT_TRUE(m_config.IsEqual(before));
}

TEST_F(PrinterPaperSettings, APaperThatThePrinterLacksStaysInItsList) {
    m_config.m_printer = CPrinterName::OfPdfFile();
    // Sizes are in tenths of a millimetre, so this paper is the "210 x 310 mm" looked for below.
    // The list has to include it although the printer does not offer it.
    m_config.m_deviceSettings = {{2100, 3100}, false};
    Edit({
        [] { Click(Top(), kSetup); },
        [] {
            const CListComboAdapter papers(*Top().GetDlgItem(kPapers));
            EXPECT_EQ(papers.GetCount(), 6);
            EXPECT_EQ(papers.GetText(papers.GetCurSel()), "210 x 310 mm");
            Press(VK_RETURN);
        },
        [] { Click(Top(), IDOK); }, // a file needs no calibration
    });
    EXPECT_EQ(m_config.m_deviceSettings.GetPaperSize(), CSize(2100, 3100));
}

TEST_F(PrinterPaperSettings, APrinterThatHasJustComeIsListed) {
    // Makes sure that the two first printers are known before a third one is added, so the dialog
    // has to ask the server again to find it.
    ASSERT_EQ(EnumPrinters().size(), 2u);
    m_printer.m_queues->names.push_back("Inkjet");
    Edit({[] {
        EXPECT_STREQ(CListComboAdapter(*Top().GetDlgItem(kPrinters)).GetText(0), "Inkjet on CUPS");
        Click(Top(), IDCANCEL);
    }});
}

TEST_F(PrinterPaperSettings, APrinterThatIsGoneGivesWayToTheDefault) {
    m_config.m_printer = CPrinterName::OfQueue("Old");
    m_config.m_deviceSettings = {kPaperA4, true};
    m_config.m_landscape = TRUE;
    m_config.m_orientationChangeable = FALSE;
    m_messages.Expect("Printer 'Old' on 'CUPS' doesn't appear to be valid on this computer");
    // The lost printer takes its device settings with it, while the landscape choice belongs to
    // the form and stays, even though its control is disabled here.
    EXPECT_TRUE(Edit({[this] {
        EXPECT_FALSE(Top().GetDlgItem(kLandscape)->IsWindowEnabled());
        AcceptUncalibrated();
    }}));
    EXPECT_TRUE(m_config.m_printer.name.IsEmpty() && m_config.m_deviceSettings.IsEmpty());
    EXPECT_TRUE(m_config.m_landscape);

    // Keeps the real system functions and brings them back at the end of the test.
    const CValueScope system(System());
    System().defaultPrinter = [] { return CString(); };
    m_messages.Expect("There does not appear to be a default printer");
    // No steps are given, because without a default printer the dialog gives up after the message
    // and no window needs an answer.
    EXPECT_FALSE(Edit({}));
}

TEST_F(PrinterPaperSettings, WithoutAPrintServerTheChosenPrinterStays) {
    m_config.m_printer = CPrinterName::OfQueue("Photo");
    m_config.m_deviceSettings = {kPaperLetter, false};
    // The list of queues is marked as incomplete, so the absence of "Photo" proves nothing and the
    // printer must be kept without a message.
    m_printer.m_queues = CPrintServer::CQueues{.areAll = false};
    EXPECT_TRUE(Edit({[] {
        Top().SetDlgItemText(kLeft, "1");
        Click(Top(), IDOK); // it can't be calibrated now
    }}));
    EXPECT_EQ(m_config.m_printer, CPrinterName::OfQueue("Photo"));
    EXPECT_EQ(m_config.m_deviceSettings.GetPaperSize(), kPaperLetter);
}

TEST_F(PrinterPaperSettings, MarginsThatThePrinterCannotReachAreQuestioned) {
    const auto tryMargins = [this] {
        SavePicture(Top(), "print_margins");
        // Just above the upper limit of 10 inches, so the value itself is refused and the focus
        // returns to its field.
        Top().SetDlgItemText(kLeft, "10.01");
        m_messages.Expect("measurement between 0 in and 10 in is expected");
        Click(Top(), IDOK);
        EXPECT_EQ(CWnd::GetFocus(), Top().GetDlgItem(kLeft));

        // Within the limits, but less than the quarter inch that the printer cannot reach. Both
        // questions are answered No; the second No keeps the dialog open, so the margins can be
        // corrected in the same step.
        Top().SetDlgItemText(kLeft, "0.1");
        m_messages.Expect("You have not calibrated the printer", IDNO);
        m_messages.Expect("print beyond the printable area", IDNO);
        Click(Top(), IDOK);
        Click(Top(), kSmallestMargins);
        for (int id : {kTop, kLeft, kBottom, kRight})
            EXPECT_EQ(Top().GetDlgItemText(id), "0.25 in");
        AcceptUncalibrated();
    };
    EXPECT_TRUE(Edit({tryMargins}, CPrinterPaperConfig::kMarginsOnly));
    EXPECT_EQ(m_config.m_margins, CPaperEdges::All(0.25));
}

TEST_F(PrinterPaperSettings, CalibrationPrintsATestPageAndKeepsWhatWasMeasured) {
    EXPECT_TRUE(Edit({
        [] { Click(Top(), kCalibrate); },
        [] {
            EXPECT_GT(
                Top().GetDlgItemText(kMeasuredGaps).Find("left 0.25 in, top 0.25 in, right 0.25 in, bottom 0.25 in."),
                0);
            SavePicture(Top(), "calibrate_printer");
            // The test page is printed before the new gap is typed, so it still uses the quarter
            // inch that the printer reports.
            Click(Top(), kPrintTestPage);
            Top().SetDlgItemText(kLeftGap, "0.3");
            Click(Top(), IDOK);
        },
        [] { Click(Top(), kSmallestMargins), Click(Top(), kCalibrate); },
        [] {
            EXPECT_EQ(Top().GetDlgItemText(kLeftGap), "0.3 in");
            Click(Top(), IDCANCEL);
        },
        [] { Click(Top(), IDOK); },
    }));
    EXPECT_TRUE(m_config.m_calibrated);
    EXPECT_EQ(m_config.m_margins.left.GetDouble(), 0.3);
    // The gap is asked of the device, not read from the configuration, as it depends on which
    // printer is the default at that moment.
    const auto getGap = [this] { return AcquirePrinterDevice(m_config)->m_gaps.left.GetDouble(); };
    EXPECT_EQ(getGap(), 0.3);
    m_printer.m_queues = {{"Laser", "Photo"}, "Photo"}; // another default printer
    RefreshPrinterDevices();
    // "Photo" was never measured, so the reported gap applies. When "Laser" is the default again
    // further down, its measured 0.3 must come back.
    EXPECT_EQ(getGap(), 0.25);
    EXPECT_TRUE(Edit({
        [] { Click(Top(), kCalibrate); },
        [] {
            EXPECT_EQ(Top().GetDlgItemText(kLeftGap), "0.25 in");
            Click(Top(), IDCANCEL);
        },
        [this] { AcceptUncalibrated(); },
    }));
    m_printer.m_queues = {{"Laser"}, "Laser"};
    RefreshPrinterDevices();
    EXPECT_EQ(getGap(), 0.3);
    EXPECT_TRUE(Edit({[] {
        Click(Top(), kSpecificPrinter);
        const CListComboAdapter printers(*Top().GetDlgItem(kPrinters));
        printers.SetCurSel(printers.FindText("PDF file on disk"));
        Click(Top(), IDOK);
    }}));
    // The calibration was made for another printer and must not be carried over to the PDF file.
    EXPECT_FALSE(m_config.m_calibrated);

    EXPECT_THAT(m_printer.ReadText(), testing::HasSubstr("You should see two black rectangles"));
    // At 60 dots per inch the unreachable quarter inch is 15 pixels and A4 about 496 by 702. The
    // first rectangle runs from 15 to 90, so 16 and 88 are black and 91 is white; the second one
    // is its counterpart at the lower right.
    const CBitmap page = m_printer.RenderFirstPage(60);
    for (const CPoint black : {CPoint(16, 16), {88, 88}, {408, 613}, {479, 684}})
        EXPECT_EQ(page.GetPixel(black.x, black.y), RGB(0, 0, 0)) << black.x;
    for (const CPoint white : {CPoint(91, 88), {88, 91}, {404, 613}, {408, 609}})
        EXPECT_EQ(page.GetPixel(white.x, white.y), RGB(255, 255, 255)) << white.x;
}

} // namespace
