/*
 * Runs a print job from the start of the document to its end, with a status window that can cancel
 * it. Start prepares options, fonts and the first cell; RunWithStatusWindow then calls the derived
 * class's PrintCopy for each copy. That code asks for room with NextItem, GetSpaceLeft or
 * EnsureSpace, and NextCell goes to the next label or page when the present one is full. After the
 * first failure m_hasFailed stays set until the next Start, and no further page is begun.
 */
#include "formview/printing/print_job.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/text/text_style.h"
#include "formview/printing/print_status_dlg.h"
#include "platform/data/base/scopes.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/desktop/on_screen.h"
#include "platform/window/printing/printer_dc.h"
#include "text/styles/style_font.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// Indexed by EBand, so the header has to stay first.
constexpr struct {
    const char *style, *fallback;
    int gapsPerInch; // between the band and the content
} kBands[] = {{"Print Header", "Times New Roman,12,Bold", 8}, {"Print Footer", "Times New Roman,8", 12}};

CPrintStatusDlg *g_currentStatusWindow = nullptr;

} // namespace

BOOL PrintAbortProc() {
    // Looks at the window twice, as Cancel may be among the messages just handled. Without a
    // status window the answer is FALSE, which means stop.
    if (g_currentStatusWindow && !g_currentStatusWindow->IsCancelled())
        g_currentStatusWindow->PumpWaitingMessages();
    return g_currentStatusWindow && !g_currentStatusWindow->IsCancelled();
}

// --- The run

BOOL CPrintJob::Start(const CNamedStringMap &textStyles, CPrinterDevice &device, const COptions &options) {
    const CValueScope useDevice(m_device, &device);
    m_options = options;
    // An image printer makes one copy, since a second would write the same files again.
    m_options.copies = device.IsImagePrinter() ? 1 : std::max(options.copies, 1);
    m_dateText = FormatNowText(kNowMonth | kNowDay | kNowYear | kNowTime);
    m_counts = {};
    m_isPageOpen = m_hasFailed = false;
    m_error.Empty();
    // Comes after the counts are cleared, because the answer is kept in m_counts.nextCell.
    if (device.m_cells.size() > 1 && !AskForFirstLabel())
        return FALSE;

    device.SetAbortProc(&PrintAbortProc);
    LoadBandFonts(textStyles);
    // Gives the areas valid values before the first page. It needs the band fonts, whose heights
    // shrink the content.
    SelectCell(0);
    const BOOL hasStarted = RunWithStatusWindow();
    // Without an error text the run has either worked or been stopped by the user, who needs no
    // message for that.
    if (m_error.IsEmpty())
        return hasStarted && !m_hasFailed;
    if (hasStarted)
        WarningBox(nullptr, 0, "Printing failed: %s", m_error.GetString());
    else
        WarningBox(nullptr, 0, "unable to start printing: %s", m_error.GetString());
    return FALSE;
}

bool CPrintJob::AskForFirstLabel() {
    if (!(m_options.flags & kLabelsAllowed)) {
        WarningBox(nullptr, 0,
                   "Printer '%s' is configured for use with label printing.\n\nPlease use a printer that is configured "
                   "for use with plain paper",
                   m_device->GetDescription().GetString());
        return false;
    }
    CLabelStartDlg dialog(m_options.parent, m_device->m_rows, m_device->m_columns);
    if (dialog.DoModal() != IDOK)
        return false;
    // Counted from 0, row by row: row 2 and column 1 on a sheet of three columns give cell 7. Only
    // the first sheet starts there, as NextCell goes back to 0 for the next.
    m_counts.nextCell = dialog.m_row * m_device->m_columns + dialog.m_column;
    return true;
}

void CPrintJob::LoadBandFonts(const CNamedStringMap &textStyles) {
    for (EBand band : {kHeader, kFooter}) {
        CTextStyle style;
        if (!style.LoadByName(textStyles, kBands[band].style))
            style.SetText(kBands[band].fallback);
        TEXTMETRIC metrics;
        CreateFont(style, &GetDC(), m_bandFonts[band], metrics);
    }
}

// FALSE when the document could not be begun.
BOOL CPrintJob::RunWithStatusWindow() {
    CWnd *const behind = m_options.parent && m_options.parent->m_hWnd ? m_options.parent : GetModalOwner();
    if (!m_device->StartDoc(m_options.documentName,
                            m_options.fileName)) { // may ask for a file, so it comes before the window
        Check(FALSE);
        return FALSE;
    }
    bool isEnded = false;
    // Covers every way out from here on, exceptions included. A document that failed to start has
    // already returned and is not aborted.
    const CAtScopeEnd dropUnfinished([&] {
        if (!isEnded)
            m_device->AbortDoc();
    });

    CPrintStatusDlg window;
    window.Create(behind, m_options.documentName, m_device->GetDescription(), m_options.itemsPerCopy > 0,
                  m_device->m_cells.size() > 1);
    const CValueScope useWindow(m_statusWindow, &window), serveWindow(g_currentStatusWindow, &window);
    // PrintAbortProc handles messages during the run, so the windows behind must not take input
    // meanwhile.
    const CDisabledOwner waiting(behind ? behind->GetTopOwner() : nullptr);
    window.ShowWindow(SW_SHOW);
    PutOnScreen(window); // the first page may take long

    PrintCopies();
    // NextCell ends a page only when it needs another, so the last one is still open here.
    if (!m_hasFailed && m_isPageOpen)
        Check(m_device->EndPage());
    m_hasFailed |= window.IsCancelled();
    // Set before EndDoc, so a failure there is reported but not followed by AbortDoc.
    isEnded = !m_hasFailed;
    if (isEnded)
        Check(m_device->EndDoc());
    return TRUE;
}

void CPrintJob::PrintCopies() {
    for (; m_counts.copy < m_options.copies && !m_hasFailed; ++m_counts.copy) {
        m_counts.cellInCopy = 0;
        if (!PrintCopy())
            m_hasFailed = true;
        // Makes the next copy start in a cell of its own.
        FillCell();
    }
}

// Must directly follow the device call that it judges, as it fetches the device's present error.
// That may be empty, for example when the user declined to overwrite a file.
void CPrintJob::Check(BOOL hasWorked) {
    if (hasWorked)
        return;
    m_hasFailed = true;
    m_error = m_device->GetError();
}

void CPrintJob::SetStatusText(const CString &text) {
    CString line = text;
    if (m_options.copies > 1)
        line.Format("%s, Copy %d/%d", text.GetString(), m_counts.copy + 1, m_options.copies);
    // Items are counted over all copies: 5 records in 2 copies make a total of 10. If no number
    // was given or more items come, the total grows with the count and is never exceeded.
    ++m_counts.items;
    m_statusWindow->SetProgress(line, m_counts.items,
                                std::max(m_options.itemsPerCopy * m_options.copies, m_counts.items));
}

// --- Cells

int CPrintJob::NextItem(BOOL *isNewCell) {
    // A new cell is needed at the start and when the output has reached the bottom. After a
    // failure the answer is 0, so callers have to check HasFailed before they draw.
    const bool needsCell = !m_hasFailed && (!m_isPageOpen || m_outputPosition >= m_contentArea.bottom);
    if (needsCell)
        NextCell();
    if (isNewCell)
        *isNewCell = needsCell;
    return m_hasFailed ? 0 : m_outputPosition;
}

int CPrintJob::GetSpaceLeft() {
    const int position = NextItem();
    return m_hasFailed ? 0 : m_contentArea.bottom - position;
}

// Moves on once at most, so something higher than a whole cell still gets only what that cell
// offers.
void CPrintJob::EnsureSpace(int height) {
    if (GetSpaceLeft() < height)
        NextCell();
}

void CPrintJob::NextCell() {
    if (!m_hasFailed && m_isPageOpen && m_counts.nextCell >= int(m_device->m_cells.size())) {
        // Cleared before EndPage, so that a page whose end fails is not taken for an open one.
        m_isPageOpen = false;
        m_counts.nextCell = 0;
        Check(m_device->EndPage());
    }
    if (!m_hasFailed && !m_isPageOpen) {
        Check(m_device->StartPage());
        m_isPageOpen = !m_hasFailed;
        ++m_counts.pages;
    }
    if (m_hasFailed)
        return;
    // Counted before the bands are drawn, because the page number in the footer is this count. It
    // starts again with each copy.
    ++m_counts.cellInCopy;
    m_statusWindow->SetCounts(m_counts.pages, ++m_counts.cells);
    SelectCell(m_counts.nextCell++);
    DrawBandTexts();
}

void CPrintJob::SelectCell(int index) {
    m_sheetRect = m_device->m_cells[index].sheet;
    m_contentArea = m_cellRect = m_device->m_cells[index].cell;
    // Room for a band is kept according to m_options alone. Without a band the content reaches the
    // edge of the cell.
    if (!(m_options.headerLeft + m_options.headerCentre + m_options.headerRight).IsEmpty())
        m_contentArea.top += GetBandHeight(kHeader);
    if (!m_options.footer.IsEmpty() || m_options.flags & (kPageNumbers | kDateAndTime))
        m_contentArea.bottom -= GetBandHeight(kFooter);
    m_outputPosition = m_contentArea.top;
}

// --- Header and footer

int CPrintJob::GetBandHeight(EBand band) const {
    const TEXTMETRIC &metric = m_bandFonts[band].GetMetrics().GetTextMetric();
    // The height of one line plus the gap: at 600 dpi that is 75 dots below the header and 50
    // above the footer.
    return metric.tmHeight + metric.tmExternalLeading + m_device->m_resolution.cy / kBands[band].gapsPerInch;
}

void CPrintJob::DrawBandTexts() {
    DrawBandText(GetHeaderLeftText(), kHeader, kTopLeft);
    DrawBandText(GetHeaderCentreText(), kHeader, kTop);
    DrawBandText(GetHeaderRightText(), kHeader, kTopRight);
    if (m_options.flags & kDateAndTime)
        DrawBandText(m_dateText, kFooter, kBottomLeft);
    DrawBandText(GetFooterText(), kFooter, kBottom);
    if (m_options.flags & kPageNumbers)
        DrawBandText(FormatIntText(m_counts.cellInCopy), kFooter, kBottomRight);
}

void CPrintJob::DrawBandText(const CString &text, EBand band, int place) {
    if (text.IsEmpty())
        return;
    // The band is the strip that SelectCell cut off between the edge of the cell and the content.
    CRect room = m_cellRect;
    if (band == kHeader)
        room.bottom = m_contentArea.top;
    else
        room.top = m_contentArea.bottom;

    CDC &dc = GetDC();
    const CFont *before = dc.SelectObject(&m_bandFonts[band]);
    CRect needed = room;
    // This call only measures; the text is then placed within the strip and drawn by the second
    // call. DT_NOPREFIX keeps an ampersand in a name from turning into an underline.
    dc.DrawText(text, &needed, DT_WORDBREAK | DT_NOPREFIX | DT_CALCRECT);
    CRect placed = AlignRectInRect(needed.Width(), needed.Height(), room, 0, 0, place);
    dc.DrawText(text, &placed, DT_WORDBREAK | DT_NOPREFIX);
    dc.SelectObject(before);
}
