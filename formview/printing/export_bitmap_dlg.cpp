/*
 * Gathers the choices for saving a form as picture files, then runs the print job on a
 * CImagePrinter in place of the real printer. The exchange fills m_image, and the base's DoModal
 * calls Print after OK, once the window has gone. The device that the base set up for the form
 * serves only as the measure of the paper.
 */
#include "formview/printing/export_bitmap_dlg.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "ui/controls/choices/choice_exchange.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"

static constexpr UINT kTemplate = 461;
static constexpr int kBackground = 39240, kMargin = 39241, kFileName = 39242, kSize = 39243, kPaperEdge = 39244;
// Positions in CImageOptions::kSizeNames: 0 to 4 fit the picture into a number of pixels, 5 to 9
// are resolutions.
static constexpr int kWidestMargin = 600, kLastSize = 9;

CExportBitmapDlg::CExportBitmapDlg(CWnd *parent, const CFormToPrint &form) : CPrintFormDlg(kTemplate, parent, form) {}

void CExportBitmapDlg::DoDataExchange(CDataExchange *exchange) {
    CPrintFormDlg::DoDataExchange(exchange);
    DDX_Text(exchange, kMargin, m_image.margin);
    DDX_SpinRange(exchange, kMargin, 0, kWidestMargin);
    DDV_MinMaxInt(exchange, m_image.margin, 0, kWidestMargin);
    DDX_Check(exchange, kPaperEdge, m_image.paperEdge);

    DDX_FileEditCreate(
        exchange, kFileName, m_fileBrowse,
        "This is the name of the bitmap file(s) to be generated. If the displayed form has more than one page, "
        "multiple files will be created with suffix _1, _2 etc.",
        kBitmapFiles,
        {.open = FALSE, .title = GetWindowText(), .defaultFileName = m_image.fileName, .okText = "Select", .flags = 0});
    DDX_Control(exchange, kFileName, m_fileNameEdit);
    // The question about an existing file is asked here for the name as given; CImagePrinter asks
    // for itself about names that it derives.
    DDX_Path(exchange, kFileName, m_image.fileName, kBitmapFiles, {},
             kAddExtension | kMustBeGiven | kIsFile | kAskBeforeOverwriting);

    DDX_Control(exchange, kSize, m_sizeCombo);
    DDX_ComboFromList(0, kLastSize, exchange, kSize, m_image.sizeChoice, CImageOptions::kSizeNames);
    DDX_ColourButtonCreate(exchange, kBackground, m_backgroundButton, "This is the background 'paper' ~colour~.");
    DDX_Colour(exchange, kBackground, m_image.background);
}

// Unlike the base's Print, this does not add the form to those printed lately. There is no device
// when the form's text is empty or invalid.
BOOL CExportBitmapDlg::Print() {
    if (!m_printerDevice)
        return FALSE;
    CImagePrinter printer;
    const CString error = printer.CreateImagePrinterDC(*m_printerDevice, m_image);
    if (!error.IsEmpty()) {
        WarningBox(nullptr, 0, "Error - %s", error.GetString());
        return FALSE;
    }
    if (!StartPrinting(printer))
        return FALSE;
    if (!HasFailed()) // a name can be typed without a folder
        InfoBox("ExportResult", 0, "The form was saved in %s", GetFolderOfPath(m_image.fileName).GetString());
    return TRUE;
}
