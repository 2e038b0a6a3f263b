/*
 * Checks, against worked pixel counts, how sheets are scaled and placed in a window and how finely
 * a ruler is divided. Compute yields no geometry when a sheet has no room. The rulers take their
 * unit from a global, which the test sets before it asks for ticks.
 */
#include "formview/window/page_geometry.h"

#include "core/program/preferences.h"
#include "formview/window/rulers.h"
#include "platform/data/base/scopes.h"

#include <gtest/gtest.h>

namespace {

// The sheet is the printable area plus its margins, 7016 by 4961 dots at 600 to the inch. At 96
// pixels to the inch that is 1123 by 794; the expected cell of 1171 by 842 adds 48 each way.
std::optional<CPageGeometry> ShowA4(CSize client, int zoom, int pages = 1) {
    return CPageGeometry::Compute({{{300, 300, 300, 300}, {6416, 4361}}, {600, 600}, pages},
                                  {client, {18, 18}, {96, 96}}, zoom);
}

TEST(PageGeometryTest, ASheetAtAFactorAndFitted) {
    EXPECT_EQ(ShowA4({1280, 500}, kZoomActualSize)->GetCellSize(), CSize(1171, 842));
    EXPECT_EQ(ShowA4({1280, 500}, kZoomPageWidth)->GetCellSize(), CSize(1262, 907));
    EXPECT_EQ(ShowA4({1280, 500}, kZoomWholePage)->GetCellSize(), CSize(687, 499));
    EXPECT_EQ(ShowA4({1280, 500}, kZoomAllPages)->GetCellSize(), CSize(687, 499));
    // 66 less the scroll bar's 18 is 48, just what surrounds a sheet, so no pixel is left for it.
    EXPECT_FALSE(ShowA4({66, 500}, kZoomActualSize));
    EXPECT_FALSE(ShowA4({1280, 500}, kZoomAllPages, 11));
}

TEST(PageGeometryTest, AFittedSheetNeverNeedsAUselessScrollBar) {
    for (int length = 300; length < 700; ++length) {
        EXPECT_LE(ShowA4({length, 200}, kZoomPageWidth)->GetCanvasSize().cx, length - 18) << length;
        EXPECT_LE(ShowA4({2000, length}, kZoomWholePage)->GetCanvasSize().cy, length) << length;
        EXPECT_LE(ShowA4({2000, length}, kZoomAllPages, 3)->GetCanvasSize().cy, length) << length;
    }
}

TEST(PageGeometryTest, ABoxLiesOnEachPageThatItReaches) {
    const CPageGeometry letter = *CPageGeometry::Compute({{{300, 300, 300, 300}, {6000, 4500}}, {600, 600}, 3},
                                                         {{1280, 500}, {18, 18}, {96, 96}}, kZoomActualSize);
    // The box straddles the page break at 4500 and is not clipped. Its top is at 72 + 640 = 712 on
    // the first page and, 500 dots above the start of the second, at 936 - 80 = 856 there.
    const CRect box(0, 4000, 3000, 5000);
    EXPECT_EQ(letter.PlaceOnPage(box, 0), CRect(72, 712, 552, 872));
    EXPECT_EQ(letter.PlaceOnPage(box, 1), CRect(72, 856, 552, 1016));
    EXPECT_FALSE(letter.PlaceOnPage(box, 2));
}

TEST(RulersTest, TicksAreAsFineAsThePixelsAllow) {
    const struct {
        int unit;
        double pixelsPerInch;
        int length, ticks, numbers;
    } kCases[] = {{0, 96, 97, 17, 2},  // sixteenths of an inch
                  {0, 9.6, 11, 3, 0},  // halves
                  {1, 96, 39, 11, 0},  // whole millimetres
                  {2, 96, 39, 6, 2},   // four between two centimetres
                  {3, 9.6, 2, 12, 0}}; // points, closer than pixels
    // Ticks go to the nearest pixel. With 7.5 points to a pixel, point 11 lies at 1.47 and still
    // fits a length of 2, while point 12 at 1.6 rounds to 2 and is out: 12 ticks, counting zero.
    for (const auto &test : kCases) {
        const CValueScope unit(g_nMeasurementUnits, test.unit);
        const std::vector<CRulerTick> ticks = ListRulerTicks(test.length, test.pixelsPerInch, 12);
        EXPECT_EQ(int(ticks.size()), test.ticks) << test.unit;
        EXPECT_EQ(std::ranges::count(ticks, -1, &CRulerTick::level), test.numbers) << test.unit;
    }
}

} // namespace
