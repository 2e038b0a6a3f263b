#pragma once

#include "ui/framework/drawing/item_face.h"

// A text at one of the nine places (EPlace) of a rectangle. The format is that of CDC::DrawText.
void DrawTextAligned(CDC *dc, const RECT &rect, const CString &text, int alignment, UINT format);
inline void DrawTextAligned(CDC *dc, const RECT &rect, const CString &text, UINT format) {
    DrawTextAligned(dc, rect, text, kCentre, format);
}
