/*
 * Measures the text with DT_CALCRECT, which draws nothing, then aligns a box of that size in the
 * rectangle and draws with the same format.
 */
#include "text/aligned_text.h"

#include "platform/window/drawing/dc.h"

void DrawTextAligned(CDC *dc, const RECT &rect, const CString &text, int alignment, UINT format) {
    CRect measured(rect);
    const int height = dc->DrawText(text, &measured, format | DT_CALCRECT);
    CRect placed = AlignRectInRect(measured.Width(), height, rect, 0, 0, alignment);
    dc->DrawText(text, &placed, format);
}
