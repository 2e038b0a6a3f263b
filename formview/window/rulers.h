#pragma once

#include "platform/data/base/geometry.h"

#include <vector>

class CDC;

struct CRulerTick {
    int position; // from the edge of the paper
    int level;    // -1 has a number; the higher, the shorter
    int number = 0;
};
// In the user's unit, as fine as that many pixels for an inch allow. Numbers stand where a unit is longer than they
// are.
std::vector<CRulerTick> ListRulerTicks(int length, double pixelsPerInch, int numberSize);

// Along all four edges of a sheet, in the gap around it.
void DrawRulers(CDC &dc, const CRect &paper, CSize gap, double pixelsPerInchX, double pixelsPerInchY);
