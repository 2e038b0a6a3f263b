/*
 * Prints forms or saves them as pictures through their dialogs and checks what comes out: jobs,
 * text of the PDF, pixels, file names and the history of printed forms. Form describes what is to
 * be printed, the dialog is built from it, and it is then either worked through steps or run with
 * PrintWithoutAsking. Pictures go to the folder of the fixture, where ListFiles shows which of
 * them were written.
 */
#include "formview/printing/export_bitmap_dlg.h"

#include "db/text/global_codes.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/driver.h"
#include "tests/formview/shown_forms.h"

#include <gmock/gmock.h>

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

constexpr int kChooser = 39235, kPaperSize = 39237, kCopies = 40015, kDate = 40448, kFileName = 39242;

class CPrintFormTest : public CShownFormsTest {
protected:
    CFormToPrint Form(const CString &name, const CString &text = {}) {
        return {m_dogs, name, text, m_dogs.FindIndex({}), m_rex};
    }
    // The list of recently printed forms, which the tests use to see whether a run was recorded.
    CStringArray GetHistory() { return m_document.GetSettings().GetDocFormPrintMRU(m_dogs.GetId()).m_entries; }

    // Dam has one page, the next dog three.
    void SaveAsPictures(const char *name, std::vector<int> dogs, const CImageOptions &options = {}) {
        // A hundred lines do not fit on one page, which is how this dog comes to have three.
        CString notes;
        for (int line = 0; line < 100; ++line)
            notes += "A line\r\n";
        EditRecord(m_dogs, m_sire, [&](CRecord &dog) { dog.SetText(field::Notes, notes); });
        CExportBitmapDlg dialog(nullptr, Form("Notes", MakeForm({{"Notes", 10, 10, 50, 10, "<Notes>"}})));
        dialog.m_scope.m_kind = CRecordScope::kArray;
        dialog.m_scope.m_recordArray = std::move(dogs);
        dialog.m_image = options;
        // Set after the options are copied, since the copy would otherwise replace the name.
        dialog.m_image.fileName = (m_folder / name).c_str();
        dialog.PrintWithoutAsking();
    }
    std::set<std::string> ListFiles() const {
        // A set is sorted, so the tests can compare the names in a fixed order whatever order the
        // folder gives.
        std::set<std::string> names;
        for (const auto &entry : fs::directory_iterator(m_folder))
            names.insert(entry.path().filename());
        return names;
    }
};

TEST_F(CPrintFormTest, AllListedDogsGoToTheQueueAsOneJob) {
    CRealPrintServer server;
    // The second round prints the same form again: it must add one job, not one for each dog, and
    // no second entry to the history.
    for (int job = 1; job <= 2; ++job) {
        CPrintFormDlg dialog(CPrintFormDlg::kChoosesRecords, nullptr, Form(kPlainForm));
        const CSteps steps{[&] {
                               SavePicture(dialog, "print_form");
                               dialog.GetDlgItem(COutputDlg::kScopeCombo)->SendMessage(CB_SETCURSEL, 1);
                               dialog.SetDlgItemInt(kCopies, 100);
                               // Answers the message about 100 copies in this step only; when the
                               // step ends, the usual message box is back. The dialog stays open,
                               // so the next step can correct the number.
                               const CValueScope system(System());
                               System().messageBox = [](const CString &, const CString &, UINT) { return IDOK; };
                               Click(dialog, IDOK); // is refused
                           },
                           [&] {
                               dialog.SetDlgItemInt(kCopies, 2);
                               Click(dialog, IDOK);
                           }};
        ASSERT_EQ(dialog.DoModal(), IDOK);
        ASSERT_EQ(server.CountJobs(), job);
    }
    // Each page of the extracted text ends with a form feed, so six of them mean that six pages
    // are in this one document.
    EXPECT_EQ(std::ranges::count(ReadPdfText(server.GetDocument(2)), '\f'), 6);
    EXPECT_THAT(server.ReadAttributes(2), HasSubstr(std::string("Stirpex for Dogs - ") + kPlainForm));
    EXPECT_EQ(GetHistory(), CStringArray{kPlainForm});
}

TEST_F(CPrintFormTest, TheChosenFormBringsItsPaper) {
    CPrintFormDlg dialog(CPrintFormDlg::kChoosesForm, nullptr, Form(kPlainForm));
    const CSteps steps{[&] {
        EXPECT_EQ(dialog.GetDlgItemText(kPaperSize), "A4, landscape");
        const CWnd &chooser = *dialog.GetDlgItem(kChooser);
        // Selecting by message does not notify the dialog, so the change is reported by hand in
        // the next line. The -1 starts the search at the top of the list.
        chooser.SendMessage(CB_SELECTSTRING, WPARAM(-1), LPARAM(kPortraitForm));
        dialog.SendMessage(WM_COMMAND, MAKELONG(kChooser, CBN_SELCHANGE), LPARAM(chooser.m_hWnd));
        EXPECT_EQ(dialog.GetDlgItemText(kPaperSize), "A4, portrait");
        Settle();
        SavePicture(dialog, "print_chosen_form");
        Click(dialog, IDOK);
    }};
    ASSERT_EQ(dialog.DoModal(), IDOK);
    ASSERT_EQ(m_server.m_jobs.size(), 1u);
    EXPECT_FALSE(m_server.m_jobs[0].settings.IsLandscape());
    // The history must name the form that was chosen in the dialog, not the one it was opened
    // with.
    EXPECT_EQ(GetHistory(), CStringArray{kPortraitForm});
}

TEST_F(CPrintFormTest, ThePrintingDateHoldsForOneDialog) {
    // Declared outside the block because the dialog is given a pointer to its text and the file is
    // read after the dialog is gone.
    const fs::path file = m_folder / "dated.pdf";
    {
        CPrintFormDlg dialog(CPrintFormDlg::kCopiesAndDate, nullptr,
                             Form("Dated", MakeForm({{"Date", 0, 0, 50, 20, "<Name> <$PrintDate>"}})));
        dialog.m_otherPrinter = {"PDF file", "PDF", file.c_str()};
        const CSteps steps{[&] {
            SavePicture(dialog, "print_copies_and_date");
            dialog.SetDlgItemText(kDate, "24/12/2003");
            Click(dialog, IDOK);
        }};
        ASSERT_EQ(dialog.DoModal(), IDOK);
    }
    EXPECT_THAT(ReadPdfText(file), HasSubstr("Rex 24/12/2003"));
    // Checked after the block, when the dialog has been destroyed: the date it set must not reach
    // later printouts.
    EXPECT_TRUE(CurrentPrintingDate.IsEmpty());
    EXPECT_TRUE(GetHistory().IsEmpty()); // it is no form of the list
}

TEST_F(CPrintFormTest, AFormThatCannotBePrintedSaysSo) {
    // The text of a real form is cut after 500 characters, so it starts well but cannot be read to
    // its end.
    m_messages.Expect("Invalid form data for 'Cut'");
    EXPECT_FALSE(CPrintFormDlg(459, nullptr, Form("Cut", m_dogs.m_forms.GetFullText(kPlainForm).Left(500)))
                     .PrintWithoutAsking());
    m_document.GetPrinterPaperConfigs().RemoveAll();
    m_messages.Expect("uses invalid printer 'Default-Landscape'");
    // With no paper configurations left, DoModal returns IDABORT by itself; no steps are needed
    // because no dialog waits for input.
    EXPECT_EQ(CPrintFormDlg(459, nullptr, Form(kPlainForm)).DoModal(), IDABORT);
    EXPECT_TRUE(m_server.m_jobs.empty());
}

TEST_F(CPrintFormTest, SaveFormAsFitsThePageIntoAFramedPicture) {
    for (const char *name : {"first", "ped"}) {
        m_messages.Expect(("The form was saved in " + m_folder.string()).c_str());
        CExportBitmapDlg dialog(nullptr, Form(kPlainForm));
        const CSteps steps{[&] {
            SavePicture(dialog, "save_form_as");
            dialog.SetDlgItemText(kFileName, (m_folder / name).concat(".png").c_str());
            Click(dialog, IDOK);
        }};
        ASSERT_EQ(dialog.DoModal(), IDOK);
    }
    const CBitmap picture = ReadPicture(m_folder / "ped.png");
    EXPECT_EQ(picture.GetSize(), CSize(800, 568));
    // Top left is the black frame with white paper just inside it. At the right edge a grey shadow
    // begins one row further down, so the corner pixel itself is still white.
    EXPECT_THAT((std::vector{picture.GetPixel(0, 0), picture.GetPixel(1, 1), picture.GetPixel(799, 0),
                             picture.GetPixel(799, 1)}),
                ElementsAre(0x000000, 0xFFFFFF, 0xFFFFFF, 0x7F7F7F));
    EXPECT_TRUE(GetHistory().IsEmpty());
}

TEST_F(CPrintFormTest, EachSizeOfAPicture) {
    CPrinterPaperConfig config;
    config.m_printer = CPrinterName::OfPdfFile();
    config.m_deviceSettings = {kPaperLetter, false};
    const CSharedPrinter letter = AcquirePrinterDevice(config);
    for (const auto &[choice, size, resolution] :
         {std::tuple(1, CSize(463, 600), 55), {4, CSize(927, 1200), 109}, {7, CSize(2550, 3300), 300}}) {
        CImagePrinter printer;
        ASSERT_EQ(printer.CreateImagePrinterDC(*letter, {"ped.old.jpg", choice, 0, FALSE}), "");
        EXPECT_EQ(printer.m_sheetRect.Size(), size);
        EXPECT_EQ(printer.m_resolution.cx, resolution);
        // The page number goes before the last extension only; the earlier dot belongs to the
        // name.
        EXPECT_EQ(printer.GetImagePageFileName(2), "ped.old_2.jpg");
    }
    // CreateImagePrinterDC returns a text that tells what is wrong, and an empty one when it has
    // succeeded.
    EXPECT_EQ(CImagePrinter().CreateImagePrinterDC(*letter, {"ped.png", 0, 400}), "margins too large");
    EXPECT_EQ(CImagePrinter().CreateImagePrinterDC(*letter, {"ped.gif"}), "unsupported bitmap file extension");
}

TEST_F(CPrintFormTest, DogsAndPagesAreNumberedInTheNamesOfPictures) {
    m_messages.Expect("The form was saved in");
    SaveAsPictures("ped.png", {m_dam, m_sire});
    // The first number counts the dogs, the second the pages. A dog with a single page gets no
    // page number.
    EXPECT_THAT(ListFiles(), ElementsAre("ped_1.png", "ped_2_1.png", "ped_2_2.png", "ped_2_3.png"));
}

TEST_F(CPrintFormTest, PicturesThatAreInTheWayCostOneQuestion) {
    // Only the second picture is in the way, so the first is already written when the question
    // comes. No ends the run without the closing message and leaves the old file with its 3 bytes.
    std::ofstream(m_folder / "ped_2.bmp") << "old";
    m_messages.Expect("ped_2.bmp' already exists", IDNO);
    SaveAsPictures("ped.bmp", {m_dam, m_rex});
    EXPECT_THAT(ListFiles(), ElementsAre("ped_1.bmp", "ped_2.bmp"));
    EXPECT_EQ(fs::file_size(m_folder / "ped_2.bmp"), 3u);

    // Now both files exist, yet only the first is asked about: one Yes holds for the rest of the
    // run.
    m_messages.Expect("ped_1.bmp' already exists", IDYES);
    m_messages.Expect("The form was saved in");
    SaveAsPictures("ped.bmp", {m_dam, m_rex});
    EXPECT_GT(fs::file_size(m_folder / "ped_2.bmp"), 3u);
}

TEST_F(CPrintFormTest, APictureThatCannotBeWrittenEndsTheRun) {
    // The folder "gone" does not exist. Just one message is expected for two dogs, so the run must
    // stop at the first picture that fails.
    m_messages.Expect("gone/ped_1.jpg");
    SaveAsPictures("gone/ped.jpg", {m_dam, m_rex});
    EXPECT_TRUE(ListFiles().empty());
}

} // namespace
