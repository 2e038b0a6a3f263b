#pragma once

#include "platform/window/drawing/tools.h"

class CTextStyle;

// The font of a style at the resolution of a device, and its measures there. Capitals and colour are not the font's.
void CreateFont(const CTextStyle &style, CDC *dc, CFont &font, TEXTMETRIC &metrics, double scale = 1);
