#pragma once

#include "platform/data/base/geometry.h"
#include "platform/window/drawing/tools.h"

class CDC;

// A solid straight line that fills a thin rectangle. Rules of one thickness look alike wherever they stand, also on a
// screen that has one and a quarter pixels for each of ours.
void DrawRule(CDC *dc, const CRect &rule, const CRect &clip, COLORREF colour);
