#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

class CDC;

// What a sample button shows of a text style (CTextSampleHost).
void DrawStyleSample(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour);
// The same, in smaller type where that keeps the caption whole.
void DrawFittedCaption(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour);
