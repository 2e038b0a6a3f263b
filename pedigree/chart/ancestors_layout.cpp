/*
 * Works out where the cells, titles and lines of a chart lie, and reads an ancestor's route from
 * the bits of the cell number. Layout checks its input and hands over to CChartBuilder, which
 * scales the lines, divides the width and then the height, and finally places the cells by walking
 * from each ancestor to the parents. The order matters, because each step uses what the earlier
 * ones left in the columns and the area. When a step fails, Layout discards everything, so a chart
 * is either complete or empty.
 */
#include "pedigree/chart/ancestors_layout.h"

#include "pedigree/chart/generation_settings.h"

#include <bit>
#include <cstdint>

// A cell's number plus 2 is a 1 followed by its route, a bit for each step: 0 to the father, 1 to the mother.
static int CountSteps(int cell) { return int(std::bit_width(unsigned(cell + 2))) - 1; }

// The first step is the bit just below the leading 1. Cell 3 gives 5, binary 101, whose middle bit
// is 0: the father's side.
bool IsOnFathersSide(int cell) { return !((cell + 2) >> (CountSteps(cell) - 1) & 1); }

// Read from the highest step down: cell 9 gives 11, binary 1011, and so "FatherMotherMother".
CString GetCellRoute(int cell) {
    CString route;
    for (int step = CountSteps(cell) - 1; step >= 0; --step)
        route += (cell + 2) >> step & 1 ? "Mother" : "Father";
    return route;
}

namespace {

// Stored lengths may be absurd; this one is small enough for all sums below.
constexpr double kLongest = 1 << 21;
// Rounds to the nearest unit, so 5 scaled from 100 to 50 gives 3. It reckons in double because
// length times to may exceed an int. The caller must see that from isn't 0.
int Scale(int length, int to, int from) { return int(std::clamp(double(length) * to / from + 0.5, 0.0, kLongest)); }

// The tables draw lines between their cells and around them all; the other two styles keep the cells apart.
class CChartBuilder {
public:
    CChartBuilder(CAncestorsBoxLayout &layout, const CAncestorsBoxSettings &settings)
        : m_layout(layout), m_settings(settings), m_count(settings.m_count), m_style(settings.m_gridStyle) {}

    bool Build(const CAncestorsBoxLayout::CMeasures &measures);

private:
    bool IsTable() const { return m_style == kTableGrid || m_style == kVariableTableGrid; }
    void ScaleLines(const CAncestorsBoxLayout::CMeasures &measures);
    bool DivideWidth();
    bool DivideHeight();
    CRect PlaceInColumn(int generation, int top, int bottom) const;
    void CloseGaps(const CAncestorsBoxLayout::CMeasures &measures);
    void AddTitles();
    bool AddParents(int generation, int firstCell, int top);
    bool AddAncestor(int generation, int cell, int top);
    void AddBracket(const CRect &cell, int parentsLeft);
    void AddFrame(const CRect &outside);
    void AddLine(const CRect &line);

    struct CColumn {
        int left, width, cellHeight;
        CSize gap;   // the line on its left, and the one between a father and a mother
        int spacing; // above and below each cell
    };
    CAncestorsBoxLayout &m_layout;
    const CAncestorsBoxSettings &m_settings;
    const int m_count;
    const int m_style;
    CRect m_area; // inside the outer lines
    CSize m_line, m_spacing;
    int m_titleHeight = 0, m_titleBand = 0;
    CColumn m_columns[kMostGenerations]{};
};

bool CChartBuilder::Build(const CAncestorsBoxLayout::CMeasures &measures) {
    ScaleLines(measures);
    const CSize border = IsTable() ? m_line : CSize();
    m_area = CRect(CPoint(), m_layout.m_givenSize);
    m_area.DeflateRect(border.cx, border.cy);
    if (!DivideWidth() || !DivideHeight())
        return false;

    CloseGaps(measures);
    if (m_settings.m_displayTitles)
        AddTitles();
    // Column lines start at the top of the area and so separate the titles too. Outside the tables
    // the gaps are 0, and AddLine drops the empty rectangles.
    for (int i = 1; i < m_count; ++i)
        AddLine({m_columns[i].left - m_columns[i].gap.cx, m_area.top, m_columns[i].left, m_area.bottom});
    // Must have its full size first, because AddAncestor stores each cell by its number.
    m_layout.m_cells.resize(FirstCellOf(m_count));
    if (!AddParents(0, 0, m_area.top + m_titleBand))
        return false;

    // Takes the outer lines in again. The bottom was moved by DivideHeight, so the frame encloses
    // the height really used and not the height given.
    m_area.InflateRect(border.cx, border.cy);
    if (IsTable())
        AddFrame(m_area);
    m_layout.m_usedSize = m_area.Size();
    return true;
}

void CChartBuilder::ScaleLines(const CAncestorsBoxLayout::CMeasures &measures) {
    const CSize size = m_layout.m_givenSize;
    // Bracketed charts have lines of double weight. The inner maximum gives even a thickness of 0
    // a line, the outer one keeps it at 1 unit or more when scaled down.
    const int weight = m_style == kBracketedGrid ? 2 : 1;
    m_line = {weight * std::max(1, Scale(std::max(measures.line.cx, 1), size.cx, measures.size.cx)),
              weight * std::max(1, Scale(std::max(measures.line.cy, 1), size.cy, measures.size.cy))};

    if (IsTable()) {
        for (int i = 0; i < m_count; ++i) {
            // In the variable table the lines grow thinner with each generation: with four of them
            // 4, 3, 2 and 1 times the line.
            const int times = m_style == kVariableTableGrid ? m_count - i : 1;
            m_columns[i].gap = {times * m_line.cx, times * m_line.cy};
        }
    } else {
        // More generations leave less space around the cells: up to four get 4 lines' worth, five
        // get 3, six get 2, and more get 1. Brackets need room between the columns, hence the
        // wider horizontal spacing.
        const int times = std::clamp(8 - m_count, 1, 4);
        m_spacing = {times * m_line.cx * (m_style == kBracketedGrid ? 4 : 1), times * m_line.cy};
    }

    if (m_settings.m_displayTitles) {
        m_titleHeight = Scale(measures.titleHeight, size.cy, measures.size.cy);
        // A quarter is added for air, and outside the tables a line's width above and below, which
        // AddTitles takes off again. A height of 20 in a table becomes 25, and with a line of 1
        // the band is 26.
        m_titleHeight += m_titleHeight / 4 + (IsTable() ? 0 : 2 * m_line.cy);
        m_titleBand = m_titleHeight + (IsTable() ? m_line.cy : m_spacing.cy);
    }
}

// The last column takes whatever is left, so rounding, or shares that don't add up to 100, leave
// no strip at the right: three shares of 33.3 in 1000 units give 333, 333 and 334. If the earlier
// columns or a line leave some column no width, the chart fails.
bool CChartBuilder::DivideWidth() {
    int left = m_area.left;
    for (int i = 0; i < m_count; ++i) {
        const double share = m_settings.m_widths[i].GetDouble() * m_area.Width() / 100;
        const int right = i == m_count - 1 ? m_area.right : left + int(std::clamp(share, 0.0, kLongest));
        CColumn &column = m_columns[i];
        // The line on the left is paid for out of the column's own share. The first column has
        // none, as the outer frame stands there.
        column.left = left + (i > 0 ? column.gap.cx : 0);
        column.width = right - column.left;
        if (column.width < 1)
            return false;
        left = right;
    }
    return true;
}

// The last generation's cells share what the lines leave; every other cell is as high as those of its parents.
bool CChartBuilder::DivideHeight() {
    // Column i has 2^i pairs of parents with one gap each, and the last column has 2^m_count
    // cells. In a table of two generations with lines of 1, a room of 106 loses 1 + 2, and 103 / 4
    // gives cells of 25.
    std::int64_t room = m_area.Height() - m_titleBand;
    for (int i = 0; i < m_count; ++i)
        room -= std::int64_t(m_columns[i].gap.cy) << i;
    if (room >> m_count < 1)
        return false;
    int height = int(room >> m_count);
    // From the last column back, a cell is as high as two parents and their gap. Cells of 25 give
    // 51 in the column before, and after the loop height is 103, that of all rows together.
    for (int i = m_count - 1; i >= 0; --i) {
        m_columns[i].cellHeight = height;
        height = 2 * height + m_columns[i].gap.cy;
    }
    m_area.bottom = m_area.top + m_titleBand + height;
    return true;
}

// In the last column, where they would cost the texts their size. Boxes still stand apart.
void CChartBuilder::CloseGaps(const CAncestorsBoxLayout::CMeasures &measures) {
    for (CColumn &column : m_columns)
        column.spacing = m_spacing.cy;
    CColumn &last = m_columns[m_count - 1];
    const int needed = Scale(measures.lastCellHeight, m_layout.m_givenSize.cy, measures.size.cy);
    // Half of the spare height goes above the cell and half below, up to the usual spacing. A cell
    // of 20 that needs 16 keeps 2 on each side; one of 12 keeps none, or a line's width in the
    // boxes style.
    last.spacing = std::clamp((last.cellHeight - needed) / 2, m_style == kBoxesGrid ? m_line.cy : 0, m_spacing.cy);
}

// Spacing is left only towards a neighbouring column, so the first and last columns reach the
// edges of the area.
CRect CChartBuilder::PlaceInColumn(int generation, int top, int bottom) const {
    const CColumn &column = m_columns[generation];
    return {column.left + (generation > 0 ? m_spacing.cx : 0), top,
            column.left + column.width - (generation < m_count - 1 ? m_spacing.cx : 0), bottom};
}

void CChartBuilder::AddTitles() {
    const int bottom = m_area.top + m_titleHeight;
    if (IsTable())
        AddLine({m_area.left, bottom, m_area.right, bottom + m_line.cy});
    for (int i = 0; i < m_count; ++i) {
        CRect title = PlaceInColumn(i, m_area.top, bottom);
        if (m_style == kBoxesGrid)
            AddFrame(title);
        // After the frame has been added, as that needs the full rectangle. Bracketed titles
        // shrink as well, though they have no frame.
        if (!IsTable())
            title.DeflateRect(m_line.cx, m_line.cy);
        m_layout.m_titles.push_back(title);
    }
}

// A father, a mother below him, and all their ancestors.
bool CChartBuilder::AddParents(int generation, int firstCell, int top) {
    const CColumn &column = m_columns[generation];
    const int between = top + column.cellHeight;
    // Runs through all later columns to the right edge, since everything beside the father belongs
    // to his ancestors and everything beside the mother to hers.
    AddLine({column.left, between, m_area.right, between + column.gap.cy});
    return AddAncestor(generation, firstCell, top) && AddAncestor(generation, firstCell + 1, between + column.gap.cy);
}

bool CChartBuilder::AddAncestor(int generation, int cell, int top) {
    const CColumn &column = m_columns[generation];
    CRect rect = PlaceInColumn(generation, top + column.spacing, top + column.cellHeight - column.spacing);
    if (m_style == kBoxesGrid) {
        AddFrame(rect);
        rect.DeflateRect(m_line.cx, m_line.cy);
    }
    // One cell without room fails the whole chart, so no ancestor is silently left out.
    if (rect.IsRectEmpty())
        return false;
    m_layout.m_cells[cell] = rect;
    if (generation == m_count - 1)
        return true;
    if (m_style == kBracketedGrid)
        AddBracket(rect, m_columns[generation + 1].left + m_spacing.cx);
    // The parents of cell 1 are 4 and 5. They get the full row from top, without this cell's
    // spacing, because their two cells and the gap add up to exactly that height.
    return AddParents(generation + 1, 2 * cell + 2, top);
}

// From the middle of the cell to the top of its father's and the bottom of its mother's.
void CChartBuilder::AddBracket(const CRect &cell, int parentsLeft) {
    // Keeps 15% of the space free at each end. Between 100 and 140 that is 6, so the bracket runs
    // from 106 to 134, and an upright of width 2 starts at 119.
    const int clearance = int(std::int64_t(parentsLeft - cell.right) * 15 / 100);
    const int left = cell.right + clearance, right = parentsLeft - clearance;
    const CPoint middle(left + (right - left - m_line.cx) / 2, cell.top + (cell.Height() - m_line.cy) / 2);
    // The arms begin where the upright ends and the stub stops where it begins, so the pieces meet
    // without overlapping.
    const int arms = middle.x + m_line.cx;
    AddLine({left, middle.y, middle.x, middle.y + m_line.cy});
    AddLine({arms, cell.top, right, cell.top + m_line.cy});
    AddLine({arms, cell.bottom - m_line.cy, right, cell.bottom});
    AddLine({middle.x, cell.top, arms, cell.bottom});
}

// The lines lie inside the given rectangle. The upright ones take the corners and the level ones
// fit between them, so no point is covered twice.
void CChartBuilder::AddFrame(const CRect &outside) {
    CRect inside = outside;
    inside.DeflateRect(m_line.cx, m_line.cy);
    AddLine({outside.left, outside.top, inside.left, outside.bottom});
    AddLine({inside.right, outside.top, outside.right, outside.bottom});
    AddLine({inside.left, outside.top, inside.right, inside.top});
    AddLine({inside.left, inside.bottom, inside.right, outside.bottom});
}

// Callers count on empty rectangles being dropped: in charts without table lines their gaps have
// no width.
void CChartBuilder::AddLine(const CRect &line) {
    if (!line.IsRectEmpty())
        m_layout.m_lines.push_back(line);
}

} // namespace

BOOL CAncestorsBoxLayout::Layout(const CAncestorsBoxSettings &settings, CSize size, const CMeasures &measures) {
    Reset();
    m_givenSize = size;
    // Checked before the builder exists, because it has a fixed number of columns, needs at least
    // one, and divides by the measured size.
    const bool isPossible = settings.m_count >= 1 && settings.m_count <= kMostGenerations &&
                            std::min({size.cx, size.cy, measures.size.cx, measures.size.cy}) >= 1;
    if (isPossible && CChartBuilder(*this, settings).Build(measures))
        return TRUE;
    Reset();
    return FALSE;
}

// The width is always used up, so in practice this shifts the chart down by half of the height
// left over: 106 given and 103 used make 1.
CPoint CAncestorsBoxLayout::GetOffset() const {
    return {(m_givenSize.cx - m_usedSize.cx) / 2, (m_givenSize.cy - m_usedSize.cy) / 2};
}

// Cells are stored from the chart's own corner, so the offset is taken off the point. Titles,
// lines and gaps belong to no cell.
int CAncestorsBoxLayout::FindCell(CPoint point) const {
    const auto cell =
        std::ranges::find_if(m_cells, [&](const CRect &rect) { return rect.PtInRect(point - GetOffset()); });
    return cell != m_cells.end() ? int(cell - m_cells.begin()) : -1;
}
