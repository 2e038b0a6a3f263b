#include "fields/plain/regional_defaults.h"

#include "core/program/preferences.h"
#include "fields/plain/date_formats.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"

#include <gtest/gtest.h>

#include <map>

namespace {

class RegionalDefaults : public testing::Test {
protected:
    ~RegionalDefaults() override {
        Answer({});
        SetRegionalPreferenceDefaults();
        ForgetRegionalSettings();
    }
    void Answer(std::map<std::string, CString> answers) {
        System().regionalSetting = [answers](const char *key, CString &answer) -> BOOL {
            const auto found = answers.find(key);
            if (found == answers.end())
                return FALSE;
            answer = found->second;
            return TRUE;
        };
        ForgetRegionalSettings();
    }
    CValueScope<CSystem> m_system{System()};
};

TEST_F(RegionalDefaults, AreBritishWithoutSettings) {
    Answer({});
    EXPECT_FALSE(IsAmericanEnglish());
    EXPECT_TRUE(IsCountryUK() && IsCountryEuropean() && !IsCountryNorthAmerica());
    EXPECT_EQ(GetDefaultDateFormat(FALSE), "dd/mm/yyyy");
    EXPECT_EQ(GetDefaultDateFormat(TRUE), "(dd(/mm/yyyy");
    EXPECT_EQ(GetLocaleCurrencySymbol() + GetLocaleDecimalSymbol() + GetLocaleGroupSymbol(), "\xA3.,");
    EXPECT_EQ(GetLocalePositiveCurrencyFormat() + GetLocaleNegativeCurrencyFormat(), "SX.Y(SX.Y)");
}

TEST_F(RegionalDefaults, FollowTheSettings) {
    Answer({{"sLanguage", "enu"}});
    EXPECT_TRUE(IsAmericanEnglish() && IsCountryNorthAmerica());
    EXPECT_EQ(GetDefaultDateFormat(FALSE), "mm/dd/yyyy");
    EXPECT_EQ(GetDefaultDateFormat(TRUE), "mm/dd/yyyy");

    Answer({{"iCountry", "999"}, {"iDate", "2"}, {"iCurrency", "3"}, {"iNegCurr", "12"}});
    EXPECT_FALSE(IsCountryUK() || IsCountryEuropean());
    EXPECT_EQ(GetDefaultDateFormat(TRUE), "yyyy/mm/dd");
    EXPECT_EQ(GetLocalePositiveCurrencyFormat() + GetLocaleNegativeCurrencyFormat(), "X.Y(SX.Y)");
}

TEST_F(RegionalDefaults, AreThoseOfThePreferences) {
    Answer({{"iDate", "1"}, {"iNegCurr", "10"}, {"sThousand", " "}});
    SetRegionalPreferenceDefaults();
    EXPECT_EQ(g_strCurrencyGroupSymbol, " ");
    EXPECT_EQ(g_exportCurrency.negative, "S X.Y-");

    g_strOutputDateFormat = "dd/mm/yyyy"; // for typing only
    g_strDataEntryDateFormat = "DD/MM/YYYY";
    g_strExportDateFormat = "yymmdd";
    g_listCurrency = {"X.YS", "X"};
    CheckFormatPreferences();
    EXPECT_EQ(g_strOutputDateFormat, "(dd(/mm/yyyy");
    EXPECT_EQ(g_strDataEntryDateFormat, "dd/mm/yyyy");
    EXPECT_EQ(g_strExportDateFormat, "yymmdd");
    EXPECT_EQ(g_listCurrency.positive + g_listCurrency.negative, "X.YSS X.Y-");
}

TEST(DateFormats, AreDescribedWithAnExample) {
    const CDate date(2003, 6, 5);
    EXPECT_EQ(DescribeDateFormat("(dd(/mm/yyyy", GetOutputDateFormats(), date), "dd/mm/yyyy, e.g. 05/06/2003");
    EXPECT_EQ(DescribeDateFormat("years", GetOutputDateFormats(), date), "age in years, e.g. ?");
    EXPECT_EQ(DescribeDateFormat("mmm yy", GetInputDateFormats(), date), "mmm yy");
}

} // namespace
