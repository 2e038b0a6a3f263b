/*
 * Checks the conversions between texts and numbers, codes and colours, and a few helpers for
 * arrays of numbers and colour depths. The parsers report success as their result and write the
 * value through a reference. The tables start from a marker value, which shows that a failed parse
 * leaves the caller's variable alone.
 */
#include "core/texts/numbers.h"

#include "core/program/colour_depth.h"

#include <gtest/gtest.h>

namespace {

// None of the texts in the tables below yields this value, so finding it afterwards means that
// nothing was written.
constexpr int kUnread = 77;

TEST(Numbers, WholeNumbers) {
    // The width includes the minus sign.
    EXPECT_EQ(FormatIntText(-5, 4), "-005");
    EXPECT_EQ(FormatIntText(7, 3), "007");
    // A width of 40 is refused and gives an empty text.
    EXPECT_EQ(FormatIntText(12, 40), "");
    EXPECT_EQ(FormatUIntText(4294967295U), "4294967295");

    // After the digits a blank ends the number and the rest is ignored, but a letter directly
    // behind them makes it fail. A lone minus or blank reads as 0, while an empty text fails.
    // Values up to 4294967295 are accepted and wrap, so that one becomes -1; below zero the limit
    // is -2147483648.
    const struct {
        const char *text;
        BOOL read;
        int value;
    } kCases[] = {
        {" 42 ", TRUE, 42},
        {"42 x", TRUE, 42},
        {"4 2x", TRUE, 4},
        {"-7", TRUE, -7},
        {"-", TRUE, 0},
        {" ", TRUE, 0},
        {"4294967295", TRUE, -1},
        {"-2147483648", TRUE, -2147483647 - 1},
        {"", FALSE, kUnread},
        {"42x", FALSE, kUnread},
        {"--4", FALSE, kUnread},
        {"- 4", FALSE, kUnread},
        {"+4", FALSE, kUnread},
        {"4294967296", FALSE, kUnread},
        {"-2147483649", FALSE, kUnread},
        {"99999999999999999999999999", FALSE, kUnread},
    };
    for (const auto &row : kCases) {
        int value = kUnread;
        EXPECT_EQ(ParseIntText(row.text, value), row.read) << row.text;
        EXPECT_EQ(value, row.value) << row.text;
    }
    UINT value = kUnread;
    EXPECT_FALSE(ParseUIntText("-4", value));
    EXPECT_TRUE(ParseUIntText("4294967295", value));
    EXPECT_EQ(value, 4294967295U);
}

TEST(Numbers, Decimals) {
    // A positive count is a maximum and drops trailing zeros, a negative one keeps them, and 0
    // writes as many decimals as the value needs: 100 gives 100 with 0 and 100.00 with -2. Exact
    // halves such as 0.125 round away from zero, but 2.675 is stored slightly below its half and
    // gives 2.67. A value that rounds to zero loses its minus sign.
    const struct {
        double value;
        int decimals;
        const char *text;
    } kCases[] = {
        {6.25, -1, "6.3"},
        {0.125, 2, "0.13"},
        {100, 0, "100"},
        {100, -2, "100.00"},
        {-2.5, -1, "-2.5"},
        {-0.125, 2, "-0.13"},
        {2.675, 2, "2.67"},
        {1.1, 0, "1.1"},
        {-0.001, 2, "0"},
        {0, -2, "0.00"},
        {1e22, 1, "10000000000000000000000"},
    };
    for (const auto &row : kCases)
        EXPECT_EQ(FormatFixed(row.value, row.decimals), row.text);

    // Reading stops at the first character that does not fit, so 0x10 gives 0 and not 16. Words
    // for special values are refused, although strtod would accept them.
    const struct {
        const char *text;
        BOOL read;
        double value;
    } kTexts[] = {
        {" -1.5kg", TRUE, -1.5}, {"+.5", TRUE, 0.5},      {"1e3", TRUE, 1000},      {"0x10", TRUE, 0},
        {"", FALSE, kUnread},    {"nan", FALSE, kUnread}, {"-inf", FALSE, kUnread}, {"- 1", FALSE, kUnread},
    };
    for (const auto &row : kTexts) {
        double value = kUnread;
        EXPECT_EQ(ParseDouble(row.text, value), row.read) << row.text;
        EXPECT_EQ(value, row.value) << row.text;
    }
}

TEST(Numbers, Codes) {
    std::uint64_t hex = 0;
    // Sixteen digits fill all 64 bits; the x behind them ends the number.
    EXPECT_TRUE(ParseHex64(" 0xDEADBEEF00000001x", hex));
    EXPECT_EQ(Hex64ToString(hex), "DEADBEEF00000001");
    EXPECT_FALSE(ParseHex64("x", hex));

    int value = kUnread;
    for (const char *text : {"", "x", "tt", "3"})
        EXPECT_FALSE(ParseTriState(text, value)) << text;
    // The index is the state, and each character of the string is a spelling of it.
    const char *kStates[] = {"0FNfn", "1TYty", "2IUiu"};
    for (int state = 0; state < 3; ++state)
        for (const char *letter = kStates[state]; *letter; ++letter) {
            // Pointer and length make a text of one character; without the length the rest of the
            // string would come along, and tt above shows that longer texts fail.
            EXPECT_TRUE(ParseTriState({letter, 1}, value));
            EXPECT_EQ(value, state);
        }

    for (int position = 0; position <= 8; ++position) {
        EXPECT_TRUE(ParseCompassPosition(CompassPositionName(position), value));
        EXPECT_EQ(value, position);
    }
    EXPECT_TRUE(ParseCompassPosition("SW", value));
    EXPECT_FALSE(ParseCompassPosition("", value));
    // A position out of range falls back to the name c, just as NwtName falls back to n.
    EXPECT_EQ(CompassPositionName(9), "c");
    EXPECT_TRUE(ParseNwt("T", value));
    EXPECT_EQ(NwtName(value), "t");
    EXPECT_EQ(NwtName(3), "n");
}

TEST(Numbers, Colours) {
    // Six characters must follow the #; one more makes the text invalid. In #zz10-1 the pairs are
    // zz, 10 and -1, and only the middle one counts.
    const struct {
        const char *text;
        BOOL read;
        COLORREF colour;
    } kCases[] = {
        {"#10a0FF", TRUE, RGB(0x10, 0xA0, 0xFF)},
        {"default", TRUE, kAutomaticColour},
        {"#zz10-1", TRUE, RGB(0, 0x10, 0)}, // a pair that is no number is 0
        {"#1234567", FALSE, kUnread},
        {"1234567", FALSE, kUnread},
        {"", FALSE, kUnread},
    };
    for (const auto &row : kCases) {
        COLORREF colour = kUnread;
        EXPECT_EQ(ParseColour(row.text, colour), row.read) << row.text;
        EXPECT_EQ(colour, row.colour) << row.text;
    }
    EXPECT_EQ(ColourToText(RGB(0x10, 0xA0, 0xFF)), "#10a0ff");
    EXPECT_EQ(ColourToText(kAutomaticColour), "Default");
}

TEST(Numbers, Arrays) {
    CArray<int> values;
    // 0 stands for an empty array and for mixed values too, so a caller cannot tell these from an
    // array of zeros.
    EXPECT_EQ(CommonArrayValue(values), 0);
    values = {3, 3, 3};
    EXPECT_EQ(CommonArrayValue(values), 3);
    // The array keeps its size; start 1 and step 2 fill its three places with 1, 3 and 5, and the
    // count is returned.
    EXPECT_EQ(FillArithmeticSequence(values, 1, 2), 3);
    EXPECT_EQ(values, CArray<int>({1, 3, 5}));
    EXPECT_EQ(CommonArrayValue(values), 0);
}

TEST(ColourDepth, IsTheDeepestThatTheBitsHold) {
    // Bit counts between two steps fall to the lower one: 23 bits still give 256 colours.
    for (const auto &[bits, depth] : {std::pair{1, kBlackAndWhite},
                                      {3, kBlackAndWhite},
                                      {4, k16Colours},
                                      {7, k16Colours},
                                      {8, k256Colours},
                                      {23, k256Colours},
                                      {24, kFullColour},
                                      {32, kFullColour}})
        EXPECT_EQ(ColourDepthCodeForBits(bits), depth) << bits;
}

} // namespace
