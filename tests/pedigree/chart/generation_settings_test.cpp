/*
 * Writes the settings of a generations chart as text and reads them back, then gives the reader
 * older and damaged texts. Those texts are lists within lists: the table of generations sits in a
 * display text, which sits between marks in an outer list, so a test can spoil one level and leave
 * the others intact. The last test checks the default widths without any text.
 */
#include "pedigree/chart/generation_settings.h"

#include "core/program/preferences.h"
#include "persist/list_text.h"

#include <gtest/gtest.h>

namespace {

// The second of the two colours, #040506, is the one ReadOlderTexts expects from
// GetCellColour(false).
CString InDisplayText(const CStringArray &table) {
    return EncodeStringList({"a", EncodeStringList(table), "f", "Default", "t", "#010203", "#040506", "Default"});
}

TEST(ChartSettings, SurviveTheirTextInAnyUnit) {
    CAncestorsBoxSettings settings, read;
    settings.SetGenerations(6, 7);
    settings.m_gridStyle = kBracketedGrid;
    settings.m_sidewaysColumns = 2;
    settings.m_genderCoded = TRUE;
    settings.m_titleTextColour = settings.m_lineColour = RGB(1, 2, 3);
    settings.m_lineThickness.SetDouble(0.0035);
    // Counting down tries units 3, 2 and 1 and leaves the global at 0, so later tests do not
    // inherit another unit.
    for (g_nMeasurementUnits = 3; g_nMeasurementUnits > 0; --g_nMeasurementUnits) {
        ASSERT_TRUE(read.FromText(settings.ToText()));
        EXPECT_TRUE(read == settings);
    }
    EXPECT_FALSE(read == CAncestorsBoxSettings());
}

TEST(ChartSettings, ReadOlderTexts) {
    const CStringArray tables[] = {
        {"a", "1", "21", "24", "0%"},
        {"b", "1", "21%", "18", "0%"},
        {"c", "1", "21%", "18", "0", "0", "0", "0%"},
    };
    for (const CStringArray &table : tables) {
        CAncestorsBoxSettings read;
        // Starting from 3 proves that the 0 expected below was set by reading.
        read.m_sidewaysColumns = 3;
        ASSERT_TRUE(read.FromText(EncodeStringList({"a", InDisplayText(table), "v"})));
        EXPECT_EQ(read.m_count, 1);
        EXPECT_EQ(read.m_widths[0].GetDouble(), 21);
        EXPECT_EQ(read.m_styles[0].m_words[0], 24u);
        EXPECT_EQ(read.GetCellColour(false), RGB(4, 5, 6));
        EXPECT_EQ(read.m_gridStyle, kVariableTableGrid);
        EXPECT_EQ(read.m_sidewaysColumns, 0);
    }
}

TEST(ChartSettings, RefuseDamagedTexts) {
    const CString display = InDisplayText({"d", "0", "0%"});
    CAncestorsBoxSettings read;
    EXPECT_TRUE(read.FromText(EncodeStringList({"a", display, "b"})));
    // Apart from the empty list, these spoil one thing at a time: the end mark, the first mark,
    // the count and the length of the table.
    const CStringArray damaged[] = {
        {},
        {"a", display, "x"},
        {"b", display, "b"},
        {"a", InDisplayText({"d", "-1", "0%"}), "b"},
        {"a", InDisplayText({"d", "33", "0%"}), "b"},
        {"a", InDisplayText({"c", "1", "21%", "18", "0%"}), "b"},
    };
    for (const CStringArray &items : damaged)
        EXPECT_FALSE(read.FromText(EncodeStringList(items))) << EncodeStringList(items).GetString();
}

TEST(ChartSettings, DefaultWidthsFillTheChart) {
    CAncestorsBoxSettings settings;
    for (int count = 1; count <= kMostStoredGenerations; ++count) {
        settings.SetGenerations(count, 0);
        double sum = 0;
        for (int i = 0; i < count; ++i)
            sum += settings.m_widths[i].GetDouble();
        EXPECT_NEAR(sum, 100, 0.001) << count;
    }
}

} // namespace
