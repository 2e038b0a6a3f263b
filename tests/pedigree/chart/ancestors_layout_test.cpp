/*
 * Checks the geometry of the chart without any form or dog: where cells, titles and lines fall for
 * each style of grid, and which point belongs to which cell. LayOut fills the settings and passes
 * them on with fixed measurements, and the tests then read the rectangles in m_layout. Sizes other
 * than 1000 x 800 show how the lines scale and when a chart no longer fits.
 */
#include "pedigree/chart/ancestors_layout.h"

#include "pedigree/chart/generation_settings.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class ChartLayout : public testing::Test {
protected:
    // Measured on 1000 x 800 with lines of 1.
    BOOL LayOut(EGridStyle style, int generations, int titleHeight = 0, CSize size = {1000, 800},
                int lastCellHeight = 0) {
        m_settings.m_gridStyle = style;
        m_settings.m_displayTitles = titleHeight > 0;
        m_settings.SetGenerations(generations, 0);
        return m_layout.Layout(m_settings, size, {{1000, 800}, {1, 1}, titleHeight, lastCellHeight});
    }
    // Reads one value from the first cell of each generation. Through std::invoke it can be a
    // member such as left or a method such as Width.
    template <class Get> std::vector<int> OfEachColumn(Get get) const {
        std::vector<int> values;
        for (int i = 0; i < m_settings.m_count; ++i)
            values.push_back(std::invoke(get, m_layout.m_cells[FirstCellOf(i)]));
        return values;
    }

    CAncestorsBoxSettings m_settings;
    CAncestorsBoxLayout m_layout;
};

TEST(ChartCells, KnowTheirRoutes) {
    EXPECT_EQ(GetCellRoute(0), "Father");
    // The second generation starts at cell 2, so cell 4 is its third and the first on the mother's
    // side. Cell 9 is the fourth from 6.
    EXPECT_EQ(GetCellRoute(4), "MotherFather");
    EXPECT_EQ(GetCellRoute(9), "FatherMotherMother");
    EXPECT_TRUE(IsOnFathersSide(0) && IsOnFathersSide(3) && IsOnFathersSide(9));
    EXPECT_FALSE(IsOnFathersSide(1) || IsOnFathersSide(4) || IsOnFathersSide(10));
}

TEST_F(ChartLayout, Table) {
    ASSERT_TRUE(LayOut(kTableGrid, 4));
    EXPECT_THAT(OfEachColumn(&CRect::left), ElementsAre(1, 211, 430, 679));
    // The widths add up to 995, and five lines of 1 fill the 1000.
    EXPECT_THAT(OfEachColumn(&CRect::Width), ElementsAre(209, 218, 248, 320));
    EXPECT_THAT(OfEachColumn(&CRect::Height), ElementsAre(391, 195, 97, 48));
    // Cells have whole heights, so 15 of the 800 stay unused: 16 cells of 48 and 17 lines make
    // 785, as do 2 of 391 and 3 lines.
    EXPECT_EQ(m_layout.m_usedSize, CSize(1000, 785));
}

TEST_F(ChartLayout, BoxesWithTitles) {
    ASSERT_TRUE(LayOut(kBoxesGrid, 4, 20));
    EXPECT_EQ(m_layout.m_cells[0], CRect(1, 36, 205, 410));
    EXPECT_EQ(m_layout.m_cells[1], CRect(1, 420, 205, 794));
    EXPECT_EQ(m_layout.m_cells[FirstCellOf(3)], CRect(685, 36, 999, 74));
    EXPECT_EQ(m_layout.m_titles[0], CRect(1, 1, 205, 26));
    EXPECT_EQ(m_layout.m_usedSize.cy, 799);
}

TEST_F(ChartLayout, Brackets) {
    ASSERT_TRUE(LayOut(kBracketedGrid, 4));
    EXPECT_EQ(m_layout.m_cells[0], CRect(0, 8, 178, 392));
    EXPECT_EQ(m_layout.m_cells[2], CRect(242, 8, 398, 192));
    EXPECT_EQ(m_layout.m_lines.size(), 56u);
}

TEST_F(ChartLayout, GapsGiveWayToTheTextsOfTheLastColumn) {
    // A cell of 34 is enough for 30. For 40 the gaps shrink just as far as needed, and for 60 they
    // are used up, as 16 cells of 50 fill the 800. Boxes keep some distance and stop at 46.
    for (const auto &[style, needed, height] : {std::tuple(kBracketedGrid, 30, 34),
                                                {kBracketedGrid, 40, 40},
                                                {kBracketedGrid, 60, 50},
                                                {kBoxesGrid, 60, 46}}) {
        ASSERT_TRUE(LayOut(style, 4, 0, {1000, 800}, needed));
        EXPECT_EQ(m_layout.m_cells.back().Height(), height);
    }
}

TEST_F(ChartLayout, VariableLinesGrowOnceWithTheSize) {
    ASSERT_TRUE(LayOut(kVariableTableGrid, 5, 0, {2000, 1600}));
    EXPECT_THAT(OfEachColumn(&CRect::left), ElementsAre(2, 309, 606, 1003, 1500));
    // The line between the parents is five units thick and each later generation has one less. At
    // twice the measured size a unit is 2, so the gaps are 10, 8, 6, 4 and 2.
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(m_layout.m_cells[FirstCellOf(i) + 1].top - m_layout.m_cells[FirstCellOf(i)].bottom, 10 - 2 * i);
}

TEST_F(ChartLayout, NoLineEntersACellOrATitle) {
    for (EGridStyle style : {kBoxesGrid, kTableGrid, kVariableTableGrid, kBracketedGrid})
        for (int generations = 1; generations <= 6; ++generations) {
            ASSERT_TRUE(LayOut(style, generations, 20));
            for (const auto &rects : {m_layout.m_cells, m_layout.m_titles})
                for (const CRect &rect : rects)
                    for (const CRect &line : m_layout.m_lines)
                        ASSERT_FALSE(CRect().IntersectRect(rect, line)) << int(style) << ", " << generations;
        }
}

TEST_F(ChartLayout, RefusesWhatDoesNotFit) {
    EXPECT_FALSE(LayOut(kTableGrid, 0));
    EXPECT_FALSE(LayOut(kTableGrid, 9, 0, {10000, 8000}));
    // The last column alone needs 17 lines for its 16 cells, more than the 30 there are.
    EXPECT_FALSE(LayOut(kTableGrid, 4, 0, {1000, 30}));
    EXPECT_FALSE(LayOut(kBracketedGrid, 4, 0, {1000, 200})); // the spacing turns the cells inside out
    // A layout that succeeds comes first, so the last check shows that a later failure also makes
    // the earlier result invalid.
    ASSERT_TRUE(LayOut(kTableGrid, 4));
    // The measured size of 1 x 1 would enlarge the lines and titles a thousandfold, far beyond
    // what an int can hold.
    EXPECT_FALSE(m_layout.Layout(m_settings, {1000, 800}, {{1, 1}, {INT_MAX, INT_MAX}, INT_MAX}));
    m_settings.m_widths[0].SetDouble(1);
    EXPECT_FALSE(m_layout.Layout(m_settings, {50, 800}, {{50, 800}, {1, 1}, 0}));
    m_settings.m_widths[0].SetDouble(4e9);
    EXPECT_FALSE(m_layout.Layout(m_settings, {1000, 800}, {{1000, 800}, {1, 1}, 0}));
    EXPECT_FALSE(m_layout.IsValid());
}

TEST_F(ChartLayout, FindsTheCellUnderAPointOfTheCentredChart) {
    ASSERT_TRUE(LayOut(kTableGrid, 4));
    // The chart is 785 high in 800, so it begins 7 down. Its top line is at 7 and the first cell
    // at 8.
    EXPECT_EQ(m_layout.FindCell({1, 8}), 0);
    EXPECT_EQ(m_layout.FindCell({1, 7}), -1);
    // The line between the first two columns, which belongs to no cell.
    EXPECT_EQ(m_layout.FindCell({210, 100}), -1);
    EXPECT_EQ(m_layout.FindCell({998, 790}), FirstCellOf(4) - 1);
}

} // namespace
