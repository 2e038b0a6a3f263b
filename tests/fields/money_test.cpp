/*
 * Checks amounts of money from the number through adding, comparing and storing to the printed
 * text and back again. CMoney holds an amount in one 32-bit word and stops at 9,999,999.99 in
 * either direction; CCurrency adds whether there is an amount at all, and prints and reads it by
 * patterns. The currency, decimal and group symbols are global variables, so a change to them
 * reaches every later call until they are set back.
 */
#include "fields/plain/money.h"

#include "core/program/preferences.h"
#include "fields/plain/currency_text.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

namespace {

// "-1,234.50", or "none".
std::string Text(const CCurrency &currency) {
    return currency.m_hasValue ? currency.Format("X.Y", "-X.Y").GetString() : "none";
}
std::string Text(CMoney money) { return Text(CCurrency(money)); }

class Money : public testing::Test {
protected:
    // The tests expect these symbols at their start without setting them, so each test has to
    // leave them like this.
    ~Money() override { SetSymbols("\xA3", ".", ",", 3); }
    void SetSymbols(const char *currency, const char *decimal, const char *group, int digits) {
        g_strCurrencySymbol = currency;
        g_strCurrencyFractionalSymbol = decimal;
        g_strCurrencyGroupSymbol = group;
        g_nCurrencyGroupDigitsCount = digits;
    }
};

// Above the limit the hundredths are kept: 12345678.5 becomes 9,999,999.50. 9999999.996 has no
// next whole amount to round up to and stops at .99. What is not a number becomes zero, and
// infinity becomes the largest whole amount.
TEST_F(Money, FromNumbers) {
    const struct {
        double number;
        const char *text;
    } cases[] = {
        {0.005, "0.00"},
        {0.0051, "0.01"},
        {-0.0051, "-0.01"},
        {1.996, "2.00"},
        {0.995, "1.00"},
        {2.675, "2.67"},
        {10.25, "10.25"},
        {1234567.89, "1,234,567.89"},
        {-3.5, "-3.50"},
        {12345678.5, "9,999,999.50"},
        {9999999.996, "9,999,999.99"},
        {-5e9, "-9,999,999.00"},
        {1e300, "9,999,999.00"},
        {0.0 / 0.0, "0.00"},
        {1 / 0.0, "9,999,999.00"},
    };
    // Halves do not all go one way: 0.005 gives 0.00 and 0.995 gives 1.00, while 2.675, which as a
    // double lies slightly lower, gives 2.67.
    for (const auto &[number, text] : cases)
        EXPECT_EQ(Text(CMoney(number)), text) << number;
    // The top byte has the hundredths, 0x19 being 25, and the low end the whole amount, 0x0A being
    // 10.
    EXPECT_EQ(CMoney(10.25).GetWord(), 0x1900000Au);
    EXPECT_EQ(CMoney(-3.5).GetDouble(), -3.5);
}

TEST_F(Money, AddsWholeHundredths) {
    // 3 and 97 hundredths make a whole one, which has to be carried.
    EXPECT_EQ(Text(CMoney(0.03).Add(CMoney(2.97))), "3.00");
    EXPECT_EQ(Text(CMoney(9999999.99).Add(CMoney(0.01))), "9,999,999.99");
    EXPECT_EQ(Text(CMoney(-9999999.99).Add(CMoney(-5.0))), "-9,999,999.99");
    // The sum has to be the plain zero. A word with just the top bit set is another zero, and
    // Order shows that the two do not compare as equal.
    EXPECT_EQ(CMoney(-1.5).Add(CMoney(1.5)).GetWord(), 0u);
    CMoney sum;
    // Added as doubles, a thousand times 0.01 would drift away from 10; whole hundredths do not.
    for (int i = 0; i < 1000; ++i)
        sum.Add(CMoney(0.01));
    EXPECT_EQ(Text(sum), "10.00");
}

TEST_F(Money, Order) {
    const CMoney ascending[] = {CMoney(-2.0), CMoney(-1.99), CMoney(-0.01), CMoney::FromWord(1u << 31),
                                CMoney(0.0),  CMoney(0.01),  CMoney(1.99),  CMoney(2.0)};
    for (int i = 0; i < 8; ++i)
        for (int j = 0; j < 8; ++j)
            EXPECT_EQ(ascending[i].Compare(ascending[j]), i < j ? -1 : i > j) << i << " " << j;
}

TEST_F(Money, StoredForm) {
    const auto store = [](const CCurrency &currency) {
        return Hex(Store([&](CArchive &archive) { CCurrency::Write(archive, currency); }));
    };
    EXPECT_EQ(store({}), "00 00");
    EXPECT_EQ(store(CCurrency(CMoney(10.25))), "00 01 0A 00 00 19");
    CCurrency currency;
    const auto load = [&](CArchive &archive) { CCurrency::Read(archive, currency); };
    EXPECT_EQ(Load({0, 1, 0x0A, 0, 0, 0x19}, load), "");
    EXPECT_EQ(Text(currency), "10.25");
    // The next two forms are refused and must leave the amount of the load before as it is. The
    // form {0, 0} further down is valid and clears it.
    EXPECT_EQ(Load({1, 0}, load), "8074/0");
    EXPECT_EQ(Load({0, 2}, load), "8074/1");
    EXPECT_EQ(Text(currency), "10.25");
    EXPECT_EQ(Load({0, 0}, load), "");
    EXPECT_EQ(Text(currency), "none");
}

TEST_F(Money, IsPrintedByPatterns) {
    // S stands for the currency symbol, X for the whole amount and Y for the hundredths; y leaves
    // out the hundredths and the decimal symbol if they are zero. X alone cuts 12.99 to 12 without
    // rounding. The colour behind # is not printed.
    const struct {
        double amount;
        const char *pattern, *text;
    } cases[] = {
        {1234567.89, "SX.Y",
         "\xA3"
         "1,234,567.89"},
        {-5, "(SX.Y)",
         "(\xA3"
         "5.00)"},
        {12, "SX.y",
         "\xA3"
         "12"},
        {12.5, "SX.y",
         "\xA3"
         "12.50"},
        {100000, "X.Y", "100,000.00"},
        {999, "X.Y", "999.00"},
        {12.99, "X", "12"},
        {0, "X.y", "0"},
        {1234, "S X.Y#blue", "\xA3 1,234.00"},
        {5, "", ""},
    };
    // The pattern is passed for both signs, and a minus has to come from the pattern: -5 with
    // (SX.Y) gets brackets and no minus.
    for (const auto &[amount, pattern, text] : cases)
        EXPECT_EQ(CCurrency(CMoney(amount)).Format(pattern, pattern), text) << amount << " " << pattern;
    // Groups of two digits give 1,23,45; with a count of 1, as below, nothing is grouped.
    SetSymbols("", ".", ",", 2);
    EXPECT_EQ(Text(CMoney(12345.0)), "1,23,45.00");
    SetSymbols("", ".", ",", 1);
    EXPECT_EQ(Text(CMoney(12345.0)), "12345.00");
}

TEST_F(Money, IsReadAsTyped) {
    const struct {
        const char *text, *amount; // "": refused
    } cases[] = {
        {"\xA3"
         "1,234.5",
         "1,234.50"},
        {"1234", "1,234.00"},
        {"(\xA3"
         "12.34)",
         "-12.34"},
        {"12.345", "12.34"},
        {"\xA3 12 . 50", "12.50"},
        {".5", "0.50"},
        {"\xA3", "0.00"},
        {"(0)", "0.00"},
        {"9999999.99", "9,999,999.99"},
        {"10000000", ""},
        {"12345678901.5", ""},
        {"0.12345678901234567890", "0.12"},
        {" ", "none"},
        {"-5", ""},
        {"12.5\xA3", ""},
        {"abc", ""},
        // A grouping symbol has a whole group behind it.
        {"12,", ""},
        {"12,50", ""},
        {"1,2345", ""},
        {"12 50", ""},
        {"1.234,567", ""},
        {"1,234,567", "1,234,567.00"},
        {"1 234 567", "1,234,567.00"},
        {"1\xA0"
         "234\xA0"
         "567.5\xA0",
         "1,234,567.50"}, // as spreadsheets protect them
    };
    for (const auto &[text, amount] : cases) {
        // Starting from an amount shows that refused text leaves the value alone: it must still be
        // 7.00.
        CCurrency currency(CMoney(7.0));
        // Unlike a number that is too large, typed text above the limit is refused and not cut
        // down to it. Further decimals are cut, so 12.345 gives 12.34. Blank text is accepted and
        // means no amount.
        EXPECT_EQ(currency.Parse(text, "SX.Y", ""), *amount != 0) << text;
        EXPECT_EQ(Text(currency), *amount ? amount : "7.00") << text;
    }
    SetSymbols("EUR", ",", ".", 3);
    CCurrency currency;
    EXPECT_TRUE(currency.Parse("1.234,56", "X.Y", ""));
    EXPECT_EQ(currency.m_amount, CMoney(1234.56));
    // The point now groups digits, and a single digit behind it is no group.
    EXPECT_FALSE(currency.Parse("12.5", "X.Y", ""));
    EXPECT_FALSE(currency.Parse("eur12", "SX.Y", ""));
}

TEST_F(Money, EveryPairOfPatternsReadsWhatItPrints) {
    const CCurrencyFormatChoices &choices = GetCurrencyFormatChoices();
    // Checked first, because loops over empty lists would pass without testing anything.
    ASSERT_EQ(choices.positive.GetSize(), 24);
    ASSERT_EQ(choices.negative.GetSize(), 84);
    const struct {
        const char *currency, *decimal, *group;
    } symbols[] = {{"\xA3", ".", ","}, {"kr ", ",", " "}, {"", ".", ""}, {"EUR", ",", "."}};
    for (const auto &[currencySymbol, decimal, group] : symbols) {
        SetSymbols(currencySymbol, decimal, group, 3);
        for (const CString &positive : choices.positive)
            for (const CString &negative : choices.negative)
                for (double amount : {0.0, 1234567.0, 1234.56, 0.07, -5.0, -1234.5, -999999.99}) {
                    const CString &pattern = amount < 0 ? negative : positive;
                    // A pattern without Y or y prints no hundredths, so they are dropped
                    // beforehand: -1234.5 becomes -1234. Otherwise the amount read could not equal
                    // the one written.
                    const CCurrency written(CMoney(pattern.FindOneOf("Yy") < 0 ? double(int(amount)) : amount));
                    const CString text = written.Format(positive.View(), negative.View());
                    CCurrency read;
                    ASSERT_TRUE(read.Parse(text.View(), positive.View(), negative.View())) << text << " " << pattern;
                    ASSERT_EQ(read.m_amount.GetWord(), written.m_amount.GetWord()) << text << " " << pattern;
                }
    }
}

TEST_F(Money, ColoursAndDisplayOfPatterns) {
    EXPECT_EQ(GetCurrencyColour("X.Y#green"), RGB(0, 147, 0));
    // The name of a colour has to fit as a whole and in small letters; these patterns get the
    // automatic colour.
    for (const char *pattern : {"X.Y", "X.Y#Red", "X.Y#redx", ""})
        EXPECT_EQ(GetCurrencyColour(pattern), kAutomaticColour) << pattern;
    EXPECT_EQ(GetCurrencyPatternDisplay("(SX.Y)#red"), "(\xA3X.Y)#red");
}

} // namespace
