/*
 * Shows texts in a message dialog and checks its buttons, its answer and what arrives at the
 * printer or on the clipboard. The input is prepared as CSteps before DoModal, since that call
 * returns only when the dialog is closed. What was printed is kept in m_printer and read back as
 * text. BreakThePrinter replaces the portrait configuration by one that can't be used, for the
 * tests that must do without a printer.
 */
#include "formview/reports/text_message_dlg.h"

#include "core/texts/numbers.h"
#include "formview/reports/message_report_dlg.h"
#include "platform/data/base/scopes.h"
#include "platform/window/desktop/desktop.h"
#include "tests/driver/driver.h"
#include "tests/formview/kept_printouts.h"
#include "tests/records/kennel.h"
#include "ui/controls/config_items/config_item_windows.h"
#include "ui/framework/messages/message_box_dlg.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

// The numbers run on from the first one, so kPrint is 40191.
enum { kCopy = 40187, kHeading, kText, kNo, kPrint };

class TextReport : public CKennelTest {
protected:
    // Also announces the message that the first use of this configuration brings up, so call it
    // just before the step that needs the printer.
    void BreakThePrinter() {
        CPrinterPaperConfig config;
        config.m_printer = CPrinterName::OfQueue("Laser");
        config.m_deviceSettings = CDeviceSettings::FromText("3:010203"); // of another system
        m_document.GetPrinterPaperConfigs().SetItem("Default-Portrait", config.GetText(), config.m_itemId);
        m_messages.Expect("Error initialising printer 'Default-Portrait' - ");
    }

    CKeptPrintouts m_printer;
};

TEST_F(TextReport, TheFlagsChooseTheButtons) {
    const struct {
        // The source is the dialog template that the flags select, the answer is what Enter gives.
        // Flags 0 and 0x01 share template 642 but differ in the default button. 0x71 contains both
        // 0x01 and 0x10, so it answers yes and hides the copy button.
        UINT flags, source;
        int answer;
    } cases[] = {{0, 642, IDNO}, {0x01, 642, IDYES}, {0x08, 641, IDNO}, {0x42, 654, IDNO}, {0x71, 655, IDYES}};
    for (const auto &row : cases) {
        CTextMessageDlg dialog(&m_document, row.flags);
        dialog.SetText("Rex has no father.\r\nBella has two.");
        dialog.SetHeading(row.flags & 1 ? "Do you want to go on?" : "");
        // Must exist before DoModal and live until it returns; the lambda refers to the dialog and
        // the row of this pass.
        const CSteps steps{[&] {
            SavePicture(dialog, "text_message_" + FormatIntText(row.flags));
            EXPECT_EQ(dialog.GetDlgItemText(IDOK) == "&Close", row.flags == 0x08);
            EXPECT_EQ(dialog.GetDlgItem(kCopy)->IsWindowVisible(), !(row.flags & 0x10));
            Press(VK_RETURN);
        }};
        EXPECT_EQ(dialog.DoModal(), row.answer) << row.flags;
        EXPECT_EQ(dialog.GetTemplateId(), row.source);
    }
}

TEST_F(TextReport, LongLinesWrapAndEachPageHasTitleAndNumber) {
    CString text;
    for (int line = 1; line <= 50; ++line)
        text += "Dog " + FormatIntText(line) +
                " has a father who was born after him, and a mother who is known to be "
                "a male, says the check.\r\n\r\n";
    CTextMessageDlg dialog(&m_document, CTextMessageDlg::kOkButton);
    dialog.SetTitle("Findings");
    dialog.SetText(text);
    // Printing leaves the dialog open, so Escape is needed to close it, which counts as no.
    const CSteps steps{[&] { Click(dialog, kPrint), Press(VK_ESCAPE); }};
    EXPECT_EQ(dialog.DoModal(), IDNO);

    const std::string printed = m_printer.ReadText();
    // A form feed ends each page, so three of them mean three pages.
    EXPECT_EQ(std::ranges::count(printed, '\f'), 3);
    // [^\f]* can't cross a page break. Title, the last paragraph with its wrapped end and the
    // number 3 must therefore all stand on the same page.
    EXPECT_THAT(printed, testing::ContainsRegex("\fFindings[^\f]*Dog 50 has[^\f]*the check\\.[^\f]*\n3\n"));
}

TEST_F(TextReport, WithoutAPrinterTheTextCanStillBeCopied) {
    BreakThePrinter();
    // With a document, the broken configuration disables the print button; without one, there is
    // no such button. The texts differ, so what the first pass copied can't satisfy the second.
    for (CRegistersDocument *document : std::initializer_list<CRegistersDocument *>{&m_document, nullptr}) {
        CTextMessageDlg dialog(document, 0);
        const CString text = document ? "Rex" : "Bella";
        dialog.SetText(text);
        const CSteps steps{[&] {
            EXPECT_TRUE(document ? !dialog.GetDlgItem(kPrint)->IsWindowEnabled() : !dialog.GetDlgItem(kPrint));
            Click(dialog, kCopy);
            Click(dialog, kNo);
        }};
        dialog.DoModal();
        CString copied;
        GetClipboardText(copied);
        EXPECT_EQ(copied, text);
    }
}

TEST_F(TextReport, ASourceMayOfferCopiesAndPrinters) {
    enum { kCopies = 40015, kPageNumbers, kPrinter = 40196, kConfigs = 40198 };
    const CValueScope windows(g_configItemHost, MakeConfigItemHost({}));
    // A copy, so the controls added below don't get into the registered dialog.
    CDialogSource source = *FindDialogSource(641);
    const CDialogSource &standard = *FindDialogSource(458);
    for (const auto &[model, id] :
         {std::pair(39179, kCopies), {39175, kPageNumbers}, {39180, kPrinter}, {39178, kConfigs}}) {
        // Borrows a control from the standard dialog and gives it the number under which the
        // message dialog looks for it. Dialogs that lack these controls work without them.
        source.controls.push_back(*std::ranges::find(standard.controls, UINT(model), &CControlSource::id));
        source.controls.back().id = id;
    }
    CTextMessageDlg dialog(&m_document, CTextMessageDlg::kOkButton);
    // The dialog refers to this source, which is declared earlier and so outlives it.
    dialog.InitModalIndirect(&source);
    dialog.SetText("Rex");
    // The date would change from run to run and spoil the exact comparison below.
    dialog.m_dateAndTime = FALSE;
    const CSteps steps{[&] {
        EXPECT_EQ(dialog.GetDlgItemText(kPrinter), "Laser on CUPS");
        dialog.SetDlgItemText(kCopies, "2");
        dialog.CheckDlgButton(kPageNumbers, FALSE);
        // Home picks the first configuration, which is a landscape one, as the last check shows.
        dialog.GetDlgItem(kConfigs)->SetFocus();
        Press(VK_HOME);
        Click(dialog, kPrint);
        Click(dialog, IDOK);
    }};
    dialog.DoModal();
    // Two copies of one page each, and no number below the text because the box was unchecked.
    EXPECT_EQ(m_printer.ReadText(), "Rex\n\n\fRex\n\n\f");
    EXPECT_TRUE(m_printer.m_jobs.back().settings.IsLandscape());
}

TEST_F(TextReport, TheReportOfProblemsPrints) {
    // The first click prints and leaves the report open, the second closes it.
    const CSteps steps{[] { Click(*GetModalOwner(), 39427), Click(*GetModalOwner(), IDOK); }};
    ShowErrorWarningReport(&m_document, "Repair", {"Eno name", "Wodd"}, 0);
    EXPECT_THAT(m_printer.ReadText(), testing::ContainsRegex("Repair.*Error:.*no name"));
}

TEST_F(TextReport, AMessagePrintsAndStaysUp) {
    // The message box knows no document, but PrintInfo needs one, so the hook takes the first that
    // is open.
    const CValueScope printing(g_messageHost.print, [](const CString &title, const CString &text, CWnd *parent) {
        PrintInfo(CRegistersDocument::GetOpenDocuments().front(), title, text, parent);
    });
    CMyMessageBoxDlg box(nullptr, {.text = "First\nSecond", .caption = "Hint", .extendedFlags = MBX_PRINTINFO}, false);
    const CSteps steps{[&] {
        Click(box, IDPRINTINFO);
        EXPECT_THAT(m_printer.ReadText(), HasSubstr("Hint"));
        EXPECT_THAT(m_printer.ReadText(), HasSubstr("First\nSecond"));
        BreakThePrinter();
        Click(box, IDPRINTINFO);
        // The second click brought up the announced message and added no job. The box is still
        // there to take the click on OK.
        EXPECT_EQ(m_printer.m_jobs.size(), 1u);
        Click(box, IDOK);
    }};
    EXPECT_EQ(box.DoModal(), IDOK);
}

} // namespace
