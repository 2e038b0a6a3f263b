/*
 * Restores the width of the first column from the profile and writes it back when a redrawn bar
 * shows that it has changed.
 */
#include "ui/framework/views/my_splitter_wnd.h"

#include "persist/profile.h"

int CMySplitterWnd::SetPositionKey(const CString &section, const CString &entry, int defaultWidth) {
    m_section = section;
    m_entry = entry;
    m_width = GetProfileInt(section, entry, -1);
    // Nothing stored reads as -1: a default of 150 then gives 150, and a default of 0 gives 20.
    if (m_width < 1)
        m_width = defaultWidth < 1 ? 20 : defaultWidth;
    if (m_hWnd) {
        SetColumnInfo(0, m_width, std::max(0, defaultWidth));
        RecalcLayout();
    }
    return m_width;
}

CWnd *CMySplitterWnd::GetActivePane(int *row, int *column) const {
    CWnd *focus = GetFocus();
    return focus && focus->GetParent() == this && IsChildPane(focus, row, column) ? focus : nullptr;
}

void CMySplitterWnd::SetActivePane(int row, int column, CWnd *window) {
    if (CWnd *pane = window ? window : GetPane(row, column))
        pane->SetFocus();
}

// The bar is drawn anew once it has been dragged.
void CMySplitterWnd::OnDrawSplitter(CDC *dc, const RECT &bar) {
    CSplitterWnd::OnDrawSplitter(dc, bar);
    int width = 0, minimum = 0;
    GetColumnInfo(0, width, minimum);
    // Ordinary repaints end here; only a new width is written, and only if both keys are set.
    if (m_section.IsEmpty() || m_entry.IsEmpty() || width == m_width)
        return;
    m_width = width;
    WriteProfileInt(m_section, m_entry, width);
}
