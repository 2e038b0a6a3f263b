/*
 * Checks decimal numbers that carry their own number of places: rounding, comparing, reading,
 * printing, and shares that have to make 100. Measurements are compared by their value in inches,
 * whatever unit g_nMeasurementUnits selects for reading and showing them. SetText and
 * ParseMeasurement accept loose text, while SetTypedText and ParseTypedMeasurement refuse what
 * they cannot read whole.
 */
#include "persist/decimal.h"

#include "core/program/preferences.h"
#include "platform/data/base/scopes.h"

#include <gtest/gtest.h>

namespace {

TEST(Decimal, Rounds) {
    // Trailing zeros go, and a value that rounds to nothing loses its minus sign: -0.005 gives 0,
    // but -0.006 gives -0.01. The last row is the largest unsigned 32-bit number.
    const struct {
        double value;
        const char *text;
    } rows[] = {{0.996, "1"}, {0.004, "0"},     {-0.005, "0"},    {-0.006, "-0.01"},           {2.5, "2.5"},
                {10, "10"},   {-0.25, "-0.25"}, {100.999, "101"}, {4294967295.0, "4294967295"}};
    for (const auto &row : rows)
        EXPECT_EQ(CDecimal(row.value, 2).FormatText(), row.text);
    EXPECT_EQ(CDecimal(3, 8).FormatText(), "3");
    EXPECT_EQ(CDecimal(30, 0).FormatText(), "30");
}

TEST(Decimal, ComparesAndAdds) {
    CDecimal cut(1.59, 2);
    // Fewer places cut digits off without rounding, 1.59 to 1.5, and equality ignores the number
    // of places.
    cut.SetPlaces(1);
    EXPECT_EQ(cut, CDecimal(1.5, 8));
    EXPECT_LT(CDecimal(-2, 2).Compare(CDecimal(-1, 5)), 0);
    EXPECT_LT(CDecimal(-0.5, 2).Compare(CDecimal(2)), 0);
    EXPECT_EQ(DecimalDifference(CDecimal(1, 0), CDecimal(0.25, 2)).FormatText(), "0.75");
}

TEST(Decimal, ReadsTexts) {
    // Text without a number counts as 0, but a lone sign or point, a double sign and a number past
    // 32 bits are refused and leave the 7.
    const struct {
        const char *text;
        BOOL result;
        const char *shown; // starts as 7
    } rows[] = {{"12.5%", TRUE, "12.5%"}, {"abc", TRUE, "0%"}, {"", TRUE, "0%"},     {" 5", TRUE, "5%"},
                {"-", FALSE, "7%"},       {".", FALSE, "7%"},  {"--5", FALSE, "7%"}, {"4294967296", FALSE, "7%"}};
    for (const auto &row : rows) {
        CDecimal value(7, 2);
        EXPECT_EQ(value.SetText(row.text), row.result) << row.text;
        EXPECT_EQ(value.FormatPercent(), row.shown) << row.text;
    }
}

TEST(Decimal, Measurements) {
    enum { kInches, kMillimetres, kCentimetres, kPoints };
    // A unit in the text goes before the current one: "1 IN" is shown as 25.4 mm. A bare number
    // takes the current unit, and an unknown unit is read as inches, so "1 xyz" is 2.54 cm.
    const struct {
        int unit;
        const char *text;
        double inches;
        const char *shown;
    } rows[] = {{kMillimetres, "10", 0.3937, "10 mm"},
                {kMillimetres, "297", 11.69291, "297 mm"},
                {kMillimetres, "1 IN", 1, "25.4 mm"},
                {kCentimetres, "2", 0.7874, "2 cm"},
                {kCentimetres, " 2 cm", 0.7874, "2 cm"},
                {kCentimetres, "1 xyz", 1, "2.54 cm"},
                {kInches, "8.26772", 8.26772, "8.26772 in"},
                {kPoints, "-36pt", -0.5, "-36 pt"},
                {kInches, "", 0, "0 in"},
                {kMillimetres, "20", 0.7874, "20 mm"}};
    for (const auto &row : rows) {
        g_nMeasurementUnits = row.unit;
        CDecimal length = CDecimal::CDecimalForLength();
        EXPECT_TRUE(length.ParseMeasurement(row.text)) << row.text;
        EXPECT_EQ(length, CDecimal::CDecimalForLength(row.inches)) << row.text;
        EXPECT_EQ(length.FormatMeasurement(), row.shown) << row.text;
    }
    // From 0 to 1999.9 mm, what is shown must read back as the same length, or a value would drift
    // each time its text is read again. The limit of 9 characters just fits "1999.9 mm".
    for (int tenths = 0; tenths < 20000; ++tenths) {
        g_nMeasurementUnits = kMillimetres;
        CDecimal length = CDecimal::CDecimalForLength(), again = length;
        length.ParseMeasurement(CString(std::to_string(tenths / 10) + "." + std::to_string(tenths % 10)));
        again.ParseMeasurement(length.FormatMeasurement());
        ASSERT_EQ(again, length);
        ASSERT_LE(length.FormatMeasurement().GetLength(), 9);
    }
    // The next test has lengths without a unit, such as "-1,5", and expects inches.
    g_nMeasurementUnits = kInches;
}

TEST(Decimal, WhatIsTypedIsReadWholeOrRefused) {
    // Even when the comma groups thousands, a lone comma is read as the decimal mark: "2,54 cm" is
    // 1 inch. "1,000 pt" could mean either and is refused.
    const CValueScope<CString> group(g_strCurrencyGroupSymbol, ",");
    const struct {
        const char *text;
        double inches; // 7 when refused
    } lengths[] = {{"2,54 cm", 1}, {"0,8 in", 0.8}, {"0.8\"", 0.8}, {"2 inches", 2}, {" 36PT ", 0.5},  {"-1,5", -1.5},
                   {"", 0},        {"1,000 pt", 7}, {"1,2,3", 7},   {"1.234,5", 7},  {"1 xyz", 7},     {"abc", 7},
                   {"1 1/2", 7},   {"1-2", 7},      {"cm", 7},      {"-", 7},        {"5000000000", 7}};
    for (const auto &[text, inches] : lengths) {
        CDecimal length = CDecimal::CDecimalForLength(7);
        EXPECT_EQ(length.ParseTypedMeasurement(text), inches != 7) << text;
        EXPECT_EQ(length, CDecimal::CDecimalForLength(inches)) << text;
    }
    const std::pair<const char *, double> percentages[] = {{"82,5%", 82.5}, {"82.5 %", 82.5}, {"82", 82}, {"82 cm", 7}};
    for (const auto &[text, percent] : percentages) {
        CDecimal share(7, 2);
        EXPECT_EQ(share.SetTypedText(text), percent != 7) << text;
        EXPECT_EQ(share, CDecimal(percent, 2)) << text;
    }
}

TEST(Decimal, SharesAddUp) {
    const auto validate = [](std::initializer_list<double> values, const CDecimal *extra = nullptr) {
        std::vector<CDecimal> shares;
        for (double value : values)
            shares.emplace_back(value, 5);
        return ValidatePercentageShares(shares, extra, "width", "widths");
    };
    EXPECT_EQ(validate({33.33333, 33.33333, 33.33334}), "");
    const CDecimal twenty(20, 2);
    EXPECT_EQ(validate({50, 30}, &twenty), "");
    // The sum is 99.99999, and no tolerance makes up for the missing 0.00001.
    EXPECT_EQ(validate({33.33333, 33.33333, 33.33333}),
              "The widths given here must add up to 100.\n"
              "(each width is expressed as a percentage of the total width available)");
    // These make 100, so the refusal comes from the share of 0.
    EXPECT_EQ(validate({50, 50, 0}), "All widths should be positive amounts between 1 and 100");
}

} // namespace
