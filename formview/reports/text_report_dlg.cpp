/*
 * Prints a plain text on a printer that the user picks in the dialog. Opening the dialog, a change
 * of the configurations and a new choice in the list all lead to RefreshPrinter, which fetches the
 * device anew and sets the controls to suit. CanPrint looks at that device, so Print can begin
 * only after a refresh has succeeded. Print reads the controls into the members and starts the
 * job, and PrintCopy gives it the wrapped lines.
 */
#include "formview/reports/text_report_dlg.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/printing/printer_dc.h"
#include "text/styles/style_font.h"
#include "ui/controls/looks/default_text_colour.h"
#include "ui/framework/windows/window_functions.h"

namespace {

enum : int {
    kCopies = 40015,
    kPageNumbersBox,
    kDateAndTimeBox,
    kPaperText = 40193,
    kPaperSourceText,
    kUnusedControl,
    kPrinterText,
    kConfigButton,
    kConfigCombo,
};
// The Print button is not among them, for its id is in m_printButtonId and it is enabled by a
// stricter rule.
constexpr int kPrintControls[] = {kCopies,          kPageNumbersBox, kDateAndTimeBox, kPaperText,
                                  kPaperSourceText, kPrinterText,    kConfigButton,   kConfigCombo};
constexpr int kMostCopies = 99;
constexpr UINT WM_REPORTOPENED = WM_USER + 28; // a printer may take its time, and may have to be complained about

// A control the template does not have is passed over, so one list of ids serves them all.
void DestroyControl(const CWnd &dialog, int id) {
    if (CWnd *control = dialog.GetDlgItem(id))
        control->DestroyWindow();
}

} // namespace

const CMessageMap CTextReportDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Message<&CTextReportDlg::OnOpened>(WM_REPORTOPENED),
        on::Message<&CTextReportDlg::OnOpened>(CConfigItemCombo::WM_ITEMSCHANGED),
        on::Control<&CTextReportDlg::RefreshPrinter>(CBN_SELCHANGE, kConfigCombo),
    }};

// The controls must go before any data exchange: DoDataExchange takes the presence of the
// configuration list as the sign that m_document may be used.
BOOL CTextReportDlg::OnInitDialog() {
    DestroyControl(*this, kUnusedControl);
    if (!m_document) {
        for (int id : kPrintControls)
            DestroyControl(*this, id);
        // The id becomes 0 as the button goes, so UpdatePrintControls does not look for it later.
        if (m_printButtonId)
            DestroyControl(*this, std::exchange(m_printButtonId, 0));
    }
    const BOOL result = CMyDialog::OnInitDialog();
    UpdatePrintControls();
    // Posted, so that this method returns before the printer is looked for. On a first opening
    // m_device is still empty, and the Print button waits disabled.
    PostMessage(WM_REPORTOPENED);
    return result;
}

void CTextReportDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Text(exchange, kCopies, m_copies);
    // A number such as 0 or 100 makes UpdateData fail, and Print then gives up before a job
    // begins.
    DDV_MinMaxInt(exchange, m_copies, 1, kMostCopies);
    DDX_Check(exchange, kPageNumbersBox, m_pageNumbers);
    DDX_Check(exchange, kDateAndTimeBox, m_dateAndTime);
    if (GetDlgItem(kConfigCombo))
        m_document->GetPrinterPaperConfigs().SetUpChooser(exchange, kConfigCombo, kConfigButton, m_configChooser,
                                                          m_configName, m_document, 0, 0);
}

// --- The printer

LRESULT CTextReportDlg::OnOpened(WPARAM, LPARAM) { return RefreshPrinter(), 0; }

void CTextReportDlg::RefreshPrinter() {
    if (!m_document)
        return;
    // Without the list, m_configName stays as it was set from outside.
    if (GetDlgItem(kConfigCombo))
        m_configName = m_configChooser.GetSelectedName();
    CPrinterPaperConfig config;
    // A name that is not found gives the defaults, so there is a configuration to work with in
    // either case.
    if (!config.LoadByName(m_document->GetPrinterPaperConfigs().m_texts, m_configName))
        config.SetDefaults();
    ReplaceMissingPrinter(config);
    CString error;
    m_device = AcquirePrinterDevice(config, 0, &error);
    DescribePrinter();
    UpdatePrintControls();
    // Comes last: by now the descriptions are blank and the Print button is disabled.
    if (!m_device)
        ShowPrinterError(m_configName, error);
}

void CTextReportDlg::DescribePrinter() {
    SetDlgItemText(kPrinterText, m_device ? m_device->GetDescription() : CString());
    SetDlgItemText(kPaperText, m_device ? m_device->m_paperDescription : CString());
    SetDlgItemText(kPaperSourceText, m_device ? m_device->m_paperSourceName : CString());
}

// The choice of printer depends on the permission alone, so another one can be picked when the
// present one fails. Only the button needs a device too.
void CTextReportDlg::UpdatePrintControls() {
    for (int id : kPrintControls)
        EnableDlgItemOf(this, id, m_isPrintingAllowed);
    if (m_printButtonId)
        EnableDlgItemOf(this, m_printButtonId, CanPrint());
}

// --- Printing

BOOL CTextReportDlg::Print() {
    // CanPrint comes first because m_device is dereferenced below. A device also proves that there
    // is a document, as RefreshPrinter gets none without it.
    if (!CanPrint() || !UpdateData())
        return FALSE;
    CString title = ExpandTerms("~FullAppName~");
    AppendWithSeparator(title, GetTitleSuffix(), " - ");
    const UINT flags =
        kLabelsAllowed | (m_pageNumbers ? UINT(kPageNumbers) : 0) | (m_dateAndTime ? UINT(kDateAndTime) : 0);
    return Start(m_document->GetTextStyles().m_texts, *m_device,
                 {.parent = this,
                  .copies = m_copies,
                  .documentName = title,
                  .headerLeft = GetHeaderText1(),
                  .headerCentre = GetHeaderText2(),
                  .headerRight = GetHeaderText3(),
                  .footer = GetFooterText(),
                  .flags = flags});
}

BOOL CTextReportDlg::PrintCopy() {
    CTextStyle style;
    if (!style.LoadByName(m_document->GetTextStyles().m_texts, "Text Form"))
        style.SetText("Courier New,10,FixedWidth");
    CDC &dc = CPrintJob::GetDC();
    dc.SetBkMode(TRANSPARENT);
    CFont font;
    TEXTMETRIC metrics;
    CreateFont(style, &dc, font, metrics);
    const COLORREF colour = style.m_emphasis.colour;

    CStringArray lines;
    // The width is counted in average characters: 4800 dots at 60 each give lines of 80. It is at
    // least 1, however narrow the area. In a proportional font a line may come out wider, and
    // ETO_CLIPPED then cuts it at the right edge.
    WrapTextLines(GetPrintText(), lines, std::max(m_contentArea.Width() / metrics.tmAveCharWidth, 1));
    for (const CString &line : lines) {
        EnsureSpace(metrics.tmHeight);
        const CRect place({m_contentArea.left, NextItem()}, CSize(m_contentArea.Width(), metrics.tmHeight));
        if (HasFailed())
            break;
        // The DC belongs to the job, so font and colour are put back after each line. The font is
        // also no longer selected when it is destroyed at the end.
        const CFont *previousFont = dc.SelectObject(&font);
        const COLORREF previousColour =
            dc.SetTextColor(colour == kAutomaticColour ? GetDefaultTextColour(&dc) : colour);
        dc.ExtTextOut(place.left, place.top, ETO_CLIPPED, &place, line);
        dc.SetTextColor(previousColour);
        dc.SelectObject(previousFont);
        // The next line starts from here.
        m_outputPosition = place.bottom;
    }
    return TRUE;
}
