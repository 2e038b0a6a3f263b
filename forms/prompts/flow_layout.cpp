/*
 * Keeps a running position for rectangles that are placed one after another. Place returns a
 * corner and advances the position, while the furthest edges reached so far give the extent and
 * the start of the next column.
 */
#include "forms/prompts/flow_layout.h"

#include <algorithm>
#include <utility>

CPoint CFlowLayout::Place(CSize size, bool newLine, bool newColumn, bool separator) {
    const auto begin = [separator](int at, int gap, std::vector<int> &separators) {
        if (!separator)
            return at;
        separators.push_back(at);
        return at + kSeparatorAllowance + gap;
    };
    // The first rectangle ignores all three flags, so no separator or gap comes before it.
    if (!std::exchange(m_isEmpty, false) && (newLine || newColumn)) {
        if (newColumn)
            m_columnLeft = begin(m_furthest.x + m_gap.cx, m_gap.cx, m_verticalSeparators);
        // A column starts again at the top margin. For a line with gap 8 after a bottom of 30, the
        // separator lies at 38 and the rectangle at 38 + 2 + 8 = 48; without a separator it stands
        // at 38.
        m_lineBottom = newColumn ? m_margins.top : begin(m_lineBottom + m_gap.cy, m_gap.cy, m_horizontalSeparators);
        m_next = {m_columnLeft, m_lineBottom};
    }
    const CRect rect(m_next, size);
    m_next.x = rect.right + m_gap.cx;
    m_lineBottom = std::max(m_lineBottom, rect.bottom);
    m_furthest = {std::max(m_furthest.x, rect.right), std::max(m_furthest.y, rect.bottom)};
    return rect.TopLeft();
}

CSize CFlowLayout::Extent() const {
    return m_isEmpty ? CSize() : CSize(m_furthest.x + m_margins.right, m_furthest.y + m_margins.bottom);
}
