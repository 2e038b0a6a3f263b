/*
 * Checks answers that depend on locale, environment and clock, and the rounding of MulDiv. Answers
 * joins the replies for one locale into a single line, so that they can be compared at once. The
 * other tests work through tables or replace the clock in System().
 */
#include "platform/data/base/scopes.h"
#include "platform/data/system/regional_settings.h"
#include "platform/data/system/system.h"

#include <QLocale>

#include <gtest/gtest.h>

static std::string Answers(const char *localeName) {
    std::string answers;
    for (const char *key :
         {"sLanguage", "iCountry", "iDate", "sCurrency", "sDecimal", "sThousand", "iCurrency", "iNegCurr"}) {
        CString answer;
        // A refused key shows as none, which sets it apart from an empty answer.
        if (!AnswerRegionalSetting(QLocale(localeName), key, answer))
            answer = "none";
        answers += answer.GetString();
        answers += '|';
    }
    return answers;
}

TEST(RegionalSettings, FollowTheLocale) {
    EXPECT_EQ(Answers("en_GB"), "ENG|44|1|\xA3|.|,|0|0|");
    EXPECT_EQ(Answers("en_US"), "ENU|1|0|$|.|,|0|0|");
    EXPECT_EQ(Answers("en_CA"), "ENC|2|2|$|.|,|0|0|");
    EXPECT_EQ(Answers("de_DE"), "ENG|49|1|\x80|,|.|1|8|");
    EXPECT_EQ(Answers("fr_FR"), "ENG|33|1|\x80|,| |1|4|");
    EXPECT_EQ(Answers("nl_NL"), "ENG|31|1|\x80|,|.|2|0|");
    EXPECT_EQ(Answers("pl_PL"), "ENG|48|1|PLN|,| |1|4|");      // its sign is outside the code page
    EXPECT_EQ(Answers("ar_EG"), "ENG|0|1|EGP|none|none|1|8|"); // so are its symbols
    EXPECT_EQ(Answers("C"), "none|none|none|none|none|none|none|none|");
}

TEST(RegionalSettings, PaperAndMoneyHaveTheirOwn) {
    // An empty variable counts as unset, so the first row follows the locale. In the second,
    // LC_PAPER and LC_MONETARY overrule it; in the last, LC_ALL overrules them, and de_DE has no
    // effect.
    const struct {
        const char *all, *special, *locale, *size, *currencyFormat;
    } kRows[] = {
        {"", "", "en_US", "1", "0"},
        {"", "de_DE.UTF-8", "en_US", "9", "1"},
        {"", "en_US.UTF-8", "de_DE", "1", "0"},
        {"en_CA.UTF-8", "de_DE.UTF-8", "en_CA", "1", "0"},
    };
    for (const auto &row : kRows) {
        qputenv("LC_ALL", row.all);
        qputenv("LC_PAPER", row.special);
        qputenv("LC_MONETARY", row.special);
        CString size, format;
        EXPECT_TRUE(AnswerRegionalSetting(QLocale(row.locale), "iPaperSize", size));
        EXPECT_TRUE(AnswerRegionalSetting(QLocale(row.locale), "iCurrency", format));
        EXPECT_EQ(size, row.size) << row.special << " on " << row.locale;
        EXPECT_EQ(format, row.currencyFormat) << row.special << " on " << row.locale;
    }
}

TEST(Clock, GivesLocalTimeBothWays) {
    // Has to stand before the clock is replaced, so that it takes hold of System() as it was.
    const CValueScope scope(System());
    System().now = [] { return std::int64_t(1720000000999); };
    const CLocalTime now = GetLocalTime();
    EXPECT_EQ(now.year, 2024);
    // The 999 milliseconds are lost on the way, as the local time goes down to whole seconds.
    EXPECT_EQ(FromLocalTime(now), 1720000000000);
    EXPECT_EQ(GetLocalTime(-1).second, 59) << "the second before 1970, not the first one in it";
}

TEST(MulDiv, RoundsHalvesAwayFromZero) {
    // 125*6/4 is 187.5 and gives 188. A product beyond 32 bits, such as 6000000000, does no harm
    // if the quotient fits; a quotient of 4000000000 or a division by zero gives -1.
    static constexpr int kCases[][4] = {{125, 6, 4, 188},       {-125, 6, 4, -188}, {7, 1, -2, -4},
                                        {5, 1, 3, 2},           {4, 1, 3, 1},       {2000000000, 3, 4, 1500000000},
                                        {2000000000, 2, 1, -1}, {1, 1, 0, -1},      {0, 5, -3, 0}};
    for (const auto &row : kCases)
        EXPECT_EQ(MulDiv(row[0], row[1], row[2]), row[3]) << row[0] << '*' << row[1] << '/' << row[2];
}
