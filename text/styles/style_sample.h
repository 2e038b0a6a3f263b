#pragma once

#include "platform/data/geometry.h"
#include "platform/data/string.h"

class CDC;

// What a sample button shows of a text style (SetTextSamplePainter).
void DrawStyleSample(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour);
