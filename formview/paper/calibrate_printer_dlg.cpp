/*
 * Prints a test page with a black square in two opposite corners of the sheet and takes the gaps
 * that the user measures there. OnInitDialog acquires the printer on which the measured gaps, the
 * test page and its drawing all depend, and ends the dialog if that fails. Everything works on the
 * dialog's own copy of the configuration, from which the caller fetches the gaps with GetGaps.
 */
#include "formview/paper/calibrate_printer_dlg.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "formview/paper/paper_edges_exchange.h"
#include "platform/window/core/message_map.h"
#include "platform/window/printing/printer_dc.h"
#include "text/markup/markup_text.h"

namespace {

constexpr UINT kSource = 422;
constexpr int kMeasuredGaps = 39103, kPrintTestPage = 39105;
constexpr CPaperEdgeIds kGapEdits{.top = 39107, .left = 39104, .bottom = 39102, .right = 39106};

constexpr char kInstructions[] =
    "You should see two black rectangles on this page, one in the top left corner and the other in the bottom right "
    "corner. These have been printed as close to the corners of the paper as possible. The gaps - if any - you see "
    "between these rectangles and the paper edges are the unprintable parts of the page.\r\nUse a ruler to measure "
    "these gaps as accurately as possible and enter the values into ~AppName~.";

} // namespace

const CMessageMap CCalibratePrinterDlg::messageMap{
    &CMyDialog::messageMap, {on::Command<&CCalibratePrinterDlg::OnPrintTestPage>(kPrintTestPage)}};

CCalibratePrinterDlg::CCalibratePrinterDlg(CRegistersDocument &document, const CPrinterPaperConfig &config,
                                           CWnd *parent)
    : CMyDialog(kSource, parent), m_document(document), m_config(config) {
    // Only the copy loses its label paper and margins; the caller's configuration keeps them.
    m_config.m_labelPaperName.Empty();
    m_config.m_margins = CPaperEdges::All(0);
}

BOOL CCalibratePrinterDlg::OnInitDialog() {
    CString error;
    m_printer = AcquirePrinterDevice(m_config, 0, &error);
    if (!m_printer) {
        ShowPrinterError(m_config.GetDescription(), error);
        EndDialog(IDABORT);
        return FALSE;
    }
    // Gaps entered earlier are kept only if they belong to the printer that the configuration
    // leads to now; otherwise the edits start with what the device reports. This has to be settled
    // before the base class shows the values.
    if (FindCalibratedPrinter(m_config) != ResolvePrinter(m_config).name)
        m_config.m_gaps = m_printer->m_measuredGaps;
    m_config.m_calibrated = TRUE;
    ShowMeasuredGaps();
    return CMyDialog::OnInitDialog();
}

void CCalibratePrinterDlg::ShowMeasuredGaps() {
    const CPaperEdges &gaps = m_printer->m_measuredGaps;
    const CString text = "left " + gaps.left.FormatMeasurement() + ", top " + gaps.top.FormatMeasurement() +
                         ", right " + gaps.right.FormatMeasurement() + ", bottom " + gaps.bottom.FormatMeasurement();
    // The control's own text is the pattern. Its "%s" is gone after the first call, so a second
    // one would change nothing.
    SetDlgItemText(kMeasuredGaps, ReplaceAll(GetDlgItemText(kMeasuredGaps), "%s", text));
}

void CCalibratePrinterDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_PaperEdges(exchange, kGapEdits, m_config.m_gaps);
}

void CCalibratePrinterDlg::OnPrintTestPage() {
    Start(m_document.GetTextStyles().m_texts, *m_printer,
          {.parent = this, .documentName = "Printer Calibration Test Page"});
}

// The squares begin at the corners of the sheet: what is missing of them is what the user measures.
BOOL CCalibratePrinterDlg::PrintCopy() {
    NextItem();
    CDC &dc = m_printer->GetDC();
    const CRect &sheet = m_printer->m_physicalPageRect;
    // One and a half times the resolution, taken separately for each direction: 600 by 600 gives
    // 900 by 900 dots, 300 by 600 gives 450 by 900.
    const CSize square(m_printer->m_resolution.cx * 3 / 2, m_printer->m_resolution.cy * 3 / 2);
    CRect between = sheet;
    // On a sheet of 5100 by 6600 dots with squares of 900, the rectangle between them ends at
    // (4200, 5700). The second square begins there and so ends exactly at the corner of the sheet.
    between.DeflateRect(square.cx, square.cy);
    dc.FillRect(CRect(sheet.TopLeft(), square), &kBlackBrush);
    dc.FillRect(CRect(between.BottomRight(), square), &kBlackBrush);

    CMarkupText text;
    text.Layout(m_document.GetTextStyles().m_texts, &dc, ExpandTerms(kInstructions), "Default",
                {.width = between.Width(), .height = between.Height(), .paragraphSpacing = 2});
    // Centres the text vertically between the squares: with a height of 4800 and a text of 1000 it
    // starts 1900 below the top.
    const CRect place({between.left, between.top + (between.Height() - text.GetSize().cy) / 2}, text.GetSize());
    text.Draw(&dc, place, place);
    return TRUE;
}
