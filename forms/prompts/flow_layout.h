#pragma once

#include "platform/data/base/geometry.h"

#include <vector>

// Rectangles from left to right in lines, lines from top to bottom in columns.
class CFlowLayout {
public:
    CFlowLayout(const CRect &margins, CSize gap) : m_margins(margins), m_gap(gap) {}

    // Its top left corner. A separator lies where it would have stood, at the beginning of its line or column.
    CPoint Place(CSize size, bool newLine, bool newColumn, bool separator);
    CSize Extent() const; // with the margins; none while nothing is placed

    const std::vector<int> &GetVerticalSeparators() const { return m_verticalSeparators; }
    const std::vector<int> &GetHorizontalSeparators() const { return m_horizontalSeparators; }

private:
    static constexpr int kSeparatorAllowance = 2;

    const CRect m_margins;
    const CSize m_gap;
    bool m_isEmpty = true;
    CPoint m_next = m_margins.TopLeft(); // in the same line
    int m_columnLeft = m_margins.left, m_lineBottom = 0;
    CPoint m_furthest;
    std::vector<int> m_verticalSeparators, m_horizontalSeparators;
};
