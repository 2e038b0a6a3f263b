#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <vector>

class CAncestorsBoxSettings;

// The cells of a chart are numbered column by column, each from the top: 0 is the father, 1 the mother, 2 the father's
// father. So even cells are males.
constexpr int FirstCellOf(int generation) { return (2 << generation) - 2; } // and the number of cells before it
constexpr bool IsMaleCell(int cell) { return cell % 2 == 0; }
bool IsOnFathersSide(int cell);
CString GetCellRoute(int cell); // "FatherMother"

// Where the cells, titles and lines of a chart lie, in device units from its top left corner.
class CAncestorsBoxLayout {
public:
    // What was found when the chart was measured. A layout of another size scales all but the size.
    struct CMeasures {
        CSize size, line;
        int titleHeight = 0;
        int lastCellHeight = 0; // that a line needs in the last column
    };
    // FALSE, and no geometry, when it doesn't fit.
    BOOL Layout(const CAncestorsBoxSettings &settings, CSize size, const CMeasures &measures);
    void Reset() { *this = {}; }

    bool IsValid() const { return !m_cells.empty(); }
    CPoint GetOffset() const;         // that centres it in the given size
    int FindCell(CPoint point) const; // of the given size; -1: none

    CSize m_givenSize, m_usedSize; // all cells of a column are equally high, so some height is left over
    std::vector<CRect> m_cells, m_titles, m_lines;
};
