// The look of lists with columns: the title of each, and lines between the cells.

#include "platform/data/base/code_page.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/controls/lists/column_list_wnd.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

static void FillFace(CDC *dc, const CRect &rect) { FillRectSolid(dc, rect, GetSysColor(COLOR_BTNFACE)); }

// With a pen: that is equally thick everywhere, at any pixel ratio.
static void DrawLine(CDC *dc, CPoint from, CPoint to) {
    const CPen *before = dc->SelectObject(GetSharedPen(COLOR_OUTLINE));
    dc->MoveTo(from.x, from.y);
    dc->LineTo(to.x, to.y);
    dc->SelectObject(before);
}

// Paints what lies outside the rows, each part only if the update touches it. The dialog font is
// selected last because DrawHeader leaves the bold one in the DC, and the cells are drawn and
// measured with what is selected here.
void CColumnListWnd::OnBeginPaint(CDC *dc) {
    const CRect client = GetClientRect(), rows = GetRowsRect();
    const CRect header(0, 0, client.right, rows.top), footer(0, rows.bottom, client.right, client.bottom);
    if (dc->RectVisible(header))
        DrawHeader(dc, header);
    if (dc->RectVisible(footer)) {
        FillFace(dc, footer);
        DrawLine(dc, footer.TopLeft(), {footer.right, footer.top});
    }
    dc->SelectObject(&GetDialogFont());
}

void CColumnListWnd::DrawHeader(CDC *dc, const CRect &header) {
    FillFace(dc, header);
    DrawLine(dc, {0, header.bottom - 1}, {header.right, header.bottom - 1});

    const COLORREF colour = GetItemColours(false, -1).text;
    dc->SelectObject(&GetDialogFontBold());
    dc->SetBkMode(TRANSPARENT);
    for (int i = 0; i < int(m_columns.size()); ++i) {
        CRect title = GetColumnRect(i, header);
        // With the header height from ClearColumns one pixel stays free above the title: a font 16
        // high gives a header of 22, and the title goes from 1 to 17.
        title.bottom -= 5;
        title.top = title.bottom - GetDialogFontBoldMetrics().tmHeight;
        const int x = title.left + kTextMargin;
        dc->SetTextColor(colour);
        dc->ExtTextOut(x, title.top, ETO_CLIPPED, &title, m_columns[i].title);
    }
}

// Without cell focus the whole caret row is filled as highlighted. With it the row is filled
// plain, and only the focused cell gets the highlighted colours, which its drawing has to fill in
// itself.
void CColumnListWnd::DrawItem(CDC *dc, const CRect &rect, int index, bool isCaret) {
    const CListColours plain = GetItemColours(false, index), highlighted = GetItemColours(isCaret, index);
    FillRectSolid(dc, rect, (m_cellFocus ? plain : highlighted).background);
    for (int i = 0; i < int(m_columns.size()); ++i) {
        const bool highlight = isCaret && (!m_cellFocus || i == m_focusedColumn);
        const CRect cell = GetColumnRect(i, rect);
        if (!cell.IsRectEmpty() && dc->RectVisible(cell))
            DrawCell(dc, {cell, highlight, highlight ? highlighted : plain, index, i, m_columns[i].data});
    }
}

// By default the parent draws, through a notice that lives on the stack and must not be kept after
// the call. A subclass that overrides this draws the cell itself.
void CColumnListWnd::DrawCell(CDC *dc, const CListCell &cell) {
    NMLISTCELL notice;
    notice.dc = dc;
    notice.cell = cell;
    Notify(notice, LWN_DRAWCELL);
}

void CColumnListWnd::DrawBackground(CDC *dc, const CRect &rect) { FillFace(dc, rect); }

void CColumnListWnd::DrawFocus(CDC *dc, const CRect &rect) {
    for (int i = 0; i < int(m_columns.size()); ++i)
        if (!m_cellFocus || i == m_focusedColumn)
            dc->DrawFocusRect(GetColumnRect(i, rect));
}

void CColumnListWnd::OnEndPaint(CDC *dc) {
    // The lines come after the rows, whose filling would cover them. The drag line comes last, as
    // it inverts the finished pixels.
    DrawGrooves(dc);
    if (m_drag)
        dc->InvertRect(GetDragLine());
}

// From the header to the footer.
void CColumnListWnd::DrawGrooves(CDC *dc) {
    const CRect rows = GetRowsRect();
    for (int i = 0; i < int(m_columns.size()); ++i) {
        // This is the first pixel of the cell, as in GetCellStart. With a first column 50 wide the
        // lines stand at 0 and 52, and the second text begins at 54.
        const int x = m_columns[i].left - GetHorizontalOffset() - (i > 0 ? 2 : 1);
        DrawLine(dc, {x, rows.top}, {x, rows.bottom});
    }
    DrawLine(dc, {rows.right - 1, rows.top}, {rows.right - 1, rows.bottom});
}

// What of a text has room, with "..." for the rest. Where there is no room for that either, the text is just cut.
static CString FitText(const CFontMetrics &font, const CString &text, int room) {
    constexpr char kEllipsis[] = "...";
    // Say letters are 10 wide, the dots 9 and the room 50: the limit is 41, so four letters fit
    // before the dots. Five letters fill the room exactly and stay whole; a sixth ends the loop,
    // and the result is four letters and "...".
    const double limit = room - font.GetWidth(kEllipsis);
    double width = 0;
    int read = 0, fitting = 0;
    while (read < text.GetLength() && width <= room) {
        // A letter may take several bytes; stepping by whole letters keeps the cut from splitting
        // one.
        const std::string_view letter = GetFirstLetter(text.View().substr(read));
        width += font.GetWidth(letter);
        read += int(letter.size());
        if (width < limit)
            fitting = read;
    }
    return width <= room || limit < 1 ? text.Left(read) : text.Left(fitting) + kEllipsis;
}

// Empty cells are left out, and the first filled one goes without its title. "Smith", "" and
// "Paris" under Name, Age and City give "Smith", a tab and "City Paris".
CString CColumnListWnd::GetRowText(int row) const {
    CString text;
    for (int i = 0; i < std::ssize(m_columns); ++i)
        if (const CString cell = GetCellText(row, i); !cell.IsEmpty())
            text += text.IsEmpty() ? cell : "\t" + m_columns[i].title + " " + cell;
    return text;
}

// The opaque output also fills the cell with its own background, which a highlighted cell in a
// plain row depends on. Text is measured in the font that the DC holds, so that must be selected
// before. A cell no wider than the margin keeps the row's filling.
void CColumnListWnd::DrawCellText(CDC *dc, const CListCell &cell, const CString &text) {
    const CRect &rect = cell.rect;
    if (rect.Width() <= kTextMargin)
        return;
    dc->SetTextColor(cell.colours.text);
    dc->SetBkColor(cell.colours.background);
    dc->ExtTextOut(rect.left + kTextMargin, rect.top, ETO_OPAQUE | ETO_CLIPPED, &rect,
                   FitText(dc->GetCurrentFont()->GetMetrics(), text, rect.Width() - kTextMargin));
}
