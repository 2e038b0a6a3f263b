/*
 * Turns the regional settings of the system into defaults for date and currency preferences. The
 * first question asks for all settings and keeps them in g_settings; everything else reads them
 * through Settings(). SetRegionalPreferenceDefaults hands the defaults out before the preferences
 * are loaded, and CheckFormatPreferences afterwards replaces formats that are not on offer. Both
 * go through the same two tables of preferences, so a new one has to be entered there to be
 * covered by both.
 */
#include "fields/plain/regional_defaults.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "fields/plain/currency_text.h"
#include "fields/plain/date_formats.h"
#include "platform/data/system/system.h"

#include <algorithm>
#include <iterator>
#include <optional>

namespace {

struct CRegionalSettings {
    bool americanEnglish;
    int country, dateOrder, currencyFormat, negativeFormat;
    CString currencySymbol, decimalSymbol, groupSymbol;
};
std::optional<CRegionalSettings> g_settings;

// The second text is the answer if the system has none.
CString Ask(const char *key, const char *none) {
    CString answer;
    return System().regionalSetting(key, answer) ? answer : CString(none);
}

int AskNumber(const char *key, int none) {
    int number = none;
    ParseIntText(Ask(key, "").View(), number);
    return number;
}

const CRegionalSettings &Settings() {
    if (g_settings)
        return *g_settings;
    CRegionalSettings settings;
    const CString language = Ask("sLanguage", "ENG");
    // English of Canada and of the United States.
    settings.americanEnglish = language.CompareNoCase("ENC") == 0 || language.CompareNoCase("ENU") == 0;
    // Needs the language first: without an answer, American English suggests the United States and
    // anything else the United Kingdom.
    settings.country = AskNumber("iCountry", settings.americanEnglish ? 1 : 44);
    // -1 means there was no answer, and GetDefaultDateFormat then goes by the country.
    settings.dateOrder = AskNumber("iDate", -1);
    settings.currencyFormat = AskNumber("iCurrency", 0);
    settings.negativeFormat = AskNumber("iNegCurr", 0);
    settings.currencySymbol = Ask("sCurrency", "\xA3");
    settings.decimalSymbol = Ask("sDecimal", ".");
    settings.groupSymbol = Ask("sThousand", ",");
    // The reference points into g_settings and is no longer valid after ForgetRegionalSettings.
    return g_settings.emplace(settings);
}

// 44 is among them, so the United Kingdom counts as European too.
constexpr int kEuropeanCountries[] = {30, 31, 32, 33, 34,  36,  39,  40,  41,  43,  44,  45,  46,
                                      47, 48, 49, 90, 351, 352, 353, 356, 358, 386, 389, 420, 421};

// 44 is not listed, because GetDefaultCountryName falls back to the United Kingdom for it and for
// every code not found here.
constexpr struct {
    int code;
    const char *name;
} kCountryNames[] = {
    {1, "~Country_UnitedStates~"}, {2, "~Country_Canada~"},       {7, "~Country_Russia~"},
    {27, "~Country_SouthAfrica~"}, {30, "~Country_Greece~"},      {31, "~Country_Netherlands~"},
    {32, "~Country_Belgium~"},     {33, "~Country_France~"},      {34, "~Country_Spain~"},
    {36, "~Country_Hungary~"},     {39, "~Country_Italy~"},       {40, "~Country_Romania~"},
    {41, "~Country_Switzerland~"}, {43, "~Country_Austria~"},     {45, "~Country_Denmark~"},
    {46, "~Country_Sweden~"},      {47, "~Country_Norway~"},      {48, "~Country_Poland~"},
    {49, "~Country_Germany~"},     {52, "~Country_Mexico~"},      {61, "~Country_Australia~"},
    {64, "~Country_NewZealand~"},  {81, "~Country_Japan~"},       {90, "~Country_Turkey~"},
    {351, "~Country_Portugal~"},   {352, "~Country_Luxembourg~"}, {353, "~Country_Ireland~"},
    {356, "~Country_Malta~"},      {358, "~Country_Finland~"},    {420, "~Country_CzechRepublic~"},
    {972, "~Country_Israel~"},
};

// By the codes of the regional settings; any other code counts as the first.
constexpr const char *kPositiveFormats[] = {"SX.Y", "X.YS", "S X.Y", "X.Y"};
// The place in the row is the code, so entries must not be moved: code 1 is "-SX.Y" and code 5 is
// "-X.YS".
constexpr const char *kNegativeFormats[] = {"(SX.Y)", "-SX.Y", "S-X.Y",  "SX.Y-",  "(X.YS)", "-X.YS",
                                            "X.Y-S",  "X.YS-", "-X.Y S", "-S X.Y", "S X.Y-"};

template <std::size_t Count> CString Choose(const char *const (&formats)[Count], int code) {
    // Negative codes and those past the end take the first format: with eleven entries, code 10 is
    // the last that fits and 11 gives the first.
    return formats[code > 0 && code < int(Count) ? code : 0];
}

bool Contains(const CStringArray &texts, const CString &text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

const struct {
    // A reference, so that assigning through the table changes the preference itself.
    CString &format;
    BOOL forOutput;
} kDateFormatPreferences[] = {
    {g_strDataEntryDateFormat, FALSE},
    {g_strExportDateFormat, FALSE},
    {g_strImportTextDateFormat, FALSE},
    {g_strOutputDateFormat, TRUE},
};

// Pointers to the preferences themselves, each with a positive and a negative pattern that are set
// and checked separately.
CCurrencyPatterns *const kCurrencyPreferences[] = {&g_dataEntryCurrency, &g_listCurrency, &g_outputCurrency,
                                                   &g_exportCurrency, &g_importTextCurrency};

} // namespace

BOOL IsAmericanEnglish() { return Settings().americanEnglish; }
BOOL IsCountryUK() { return Settings().country == 44; }
BOOL IsCountryNorthAmerica() { return Settings().country == 1 || Settings().country == 2; }
BOOL IsCountryEuropean() {
    return std::find(std::begin(kEuropeanCountries), std::end(kEuropeanCountries), Settings().country) !=
           std::end(kEuropeanCountries);
}

CString GetDefaultCountryName() {
    for (const auto &country : kCountryNames)
        if (country.code == Settings().country)
            return ExpandTerms(country.name);
    return ExpandTerms("~Country_UnitedKingdom~");
}

CString GetDefaultDateFormat(BOOL forOutput) {
    // Without an order from the system, TRUE for a European country becomes 1, day first, and
    // FALSE becomes 0, month first.
    const int order = Settings().dateOrder >= 0 ? Settings().dateOrder : IsCountryEuropean();
    if (order == 1)
        return forOutput ? "(dd(/mm/yyyy" : "dd/mm/yyyy";
    // 0 and any order above 2 put the month first. Each format returned here is also in the
    // matching list of date_formats.cpp, so CheckFormatPreferences accepts it.
    return order == 2 ? "yyyy/mm/dd" : "mm/dd/yyyy";
}

CString GetLocaleCurrencySymbol() { return Settings().currencySymbol; }
CString GetLocaleDecimalSymbol() { return Settings().decimalSymbol; }
CString GetLocaleGroupSymbol() { return Settings().groupSymbol; }
// Fixed, and not asked of the system.
int GetLocaleGroupDigitsCount() { return 3; }
CString GetLocalePositiveCurrencyFormat() { return Choose(kPositiveFormats, Settings().currencyFormat); }
CString GetLocaleNegativeCurrencyFormat() { return Choose(kNegativeFormats, Settings().negativeFormat); }

// The next question asks the system again; preferences that were already set keep their values.
void ForgetRegionalSettings() { g_settings.reset(); }

void SetRegionalPreferenceDefaults() {
    SetPreferenceDefault(g_bAmericanEnglish, IsAmericanEnglish());
    for (const auto &preference : kDateFormatPreferences)
        SetPreferenceDefault(preference.format, GetDefaultDateFormat(preference.forOutput));
    SetPreferenceDefault(g_strCurrencySymbol, GetLocaleCurrencySymbol());
    SetPreferenceDefault(g_strCurrencyFractionalSymbol, GetLocaleDecimalSymbol());
    SetPreferenceDefault(g_strCurrencyGroupSymbol, GetLocaleGroupSymbol());
    SetPreferenceDefault(g_nCurrencyGroupDigitsCount, GetLocaleGroupDigitsCount());
    for (CCurrencyPatterns *patterns : kCurrencyPreferences) {
        SetPreferenceDefault(patterns->positive, GetLocalePositiveCurrencyFormat());
        SetPreferenceDefault(patterns->negative, GetLocaleNegativeCurrencyFormat());
    }
}

void CheckFormatPreferences() {
    // The format is bound to the preference, so the assignment below replaces the user's value.
    // The comparison is exact, and input and output have lists of their own: "(dd(/mm/yyyy" is
    // only valid for output.
    for (const auto &[format, forOutput] : kDateFormatPreferences)
        if (!Contains((forOutput ? GetOutputDateFormats() : GetInputDateFormats()).formats, format))
            format = GetDefaultDateFormat(forOutput);
    const CCurrencyFormatChoices &choices = GetCurrencyFormatChoices();
    for (CCurrencyPatterns *patterns : kCurrencyPreferences) {
        // A bad positive pattern does not cost the user a good negative one, or the other way
        // round.
        if (!Contains(choices.positive, patterns->positive))
            patterns->positive = GetLocalePositiveCurrencyFormat();
        if (!Contains(choices.negative, patterns->negative))
            patterns->negative = GetLocaleNegativeCurrencyFormat();
    }
}
