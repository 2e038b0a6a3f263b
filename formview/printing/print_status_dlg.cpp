/*
 * Shows how far a print job has come, and asks for the first free label on a sheet. The status
 * window remembers in Create whether labels count, and its setters then write straight into the
 * controls, so they need Create to have worked. The label dialog keeps its row and column from 0,
 * while the user sees and types them from 1; DDX_Place converts in both directions.
 */
#include "formview/printing/print_status_dlg.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/dialogs/decimal_exchange.h"

namespace {

constexpr UINT kStatusDialog = 586, kProgressDialog = 587, kLabelDialog = 554;
constexpr int kDocumentName = 40010, kCounts = 40011, kPrinter = 40012, kStatusLine = 40013, kProgress = 40014;
constexpr int kColumn = 39813, kRow = 39814;

// One page gives "1 page"; 0 or 2 give "0 page(s)" and "2 page(s)".
CString CountText(int count, const char *noun) { return FormatIntText(count) + " " + noun + (count == 1 ? "" : "(s)"); }

// The count must be at least 1, since the clamp needs an upper bound that is not below its lower
// one. With 7 rows, a place of 9 is shown as 7 and comes back as 6, so even filling the dialog
// brings the place into range.
void DDX_Place(CDataExchange *exchange, int id, int &place, int count) {
    int shown = std::clamp(place + 1, 1, count);
    DDX_Text(exchange, id, shown);
    DDX_SpinRange(exchange, id, 1, count);
    DDV_MinMaxInt(exchange, shown, 1, count);
    place = shown - 1;
}

} // namespace

BOOL CPrintStatusDlg::Create(CWnd *parent, const CString &documentName, const CString &printer, bool hasProgress,
                             bool countsLabels) {
    m_countsLabels = countsLabels;
    if (!CMyDialog::Create(hasProgress ? kProgressDialog : kStatusDialog, parent))
        return FALSE;
    SetDlgItemText(kDocumentName, documentName);
    SetDlgItemText(kPrinter, printer);
    SetProgress({}, 0, 1);
    return TRUE;
}

void CPrintStatusDlg::SetStatusLine(const CString &text) { SetDlgItemText(kStatusLine, text); }

void CPrintStatusDlg::SetProgress(const CString &text, int position, int upperBound) {
    // The template without a progress bar has no such control, so only the status line changes
    // there.
    if (const CWnd *bar = GetDlgItem(kProgress)) {
        // The range goes first, because a progress bar forces a new position into the range it has
        // at that moment.
        bar->SendMessage(PBM_SETRANGE32, 0, upperBound);
        bar->SendMessage(PBM_SETPOS, position);
    }
    SetStatusLine(text);
}

void CPrintStatusDlg::SetCounts(int pages, int cells) {
    CString text = CountText(pages, "page");
    if (m_countsLabels)
        AppendWithComma(text, CountText(cells, "label"));
    SetDlgItemText(kCounts, text + " output");
}

CLabelStartDlg::CLabelStartDlg(CWnd *parent, int rows, int columns)
    : CMyDialog(kLabelDialog, parent), m_rows(rows), m_columns(columns) {}

BOOL CLabelStartDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    for (const auto &[id, count] : {std::pair(kRow, m_rows), std::pair(kColumn, m_columns)}) {
        // The caption to fill in is found by its place just before the number field, so the order
        // of the controls in the template matters.
        CWnd *label = GetDlgItem(id)->GetPreviousWindow();
        label->SetWindowText(ReplaceAll(label->GetWindowText(), "%d", FormatIntText(count)));
    }
    return TRUE;
}

void CLabelStartDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Place(exchange, kRow, m_row, m_rows);
    DDX_Place(exchange, kColumn, m_column, m_columns);
}
