/*
 * Builds the text of a postal address and supplies country names. FormatPostalAddress settles the
 * country first, because that decides both where the county goes and whether the country gets a
 * line, and then joins the filled lines with CR LF. GetCountryNames takes its names from expanded
 * terms.
 */
#include "core/texts/postal_address.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"

CString NormaliseCountry(const CString &country) {
    // The key has no blanks, dots or small letters, so "U.S.A." is looked up as "USA" and the
    // lists need only compact spellings.
    const CString key = NormaliseLetters(country);
    if (FindCommaListItem("US,USA,UNITEDSTATES,UNITEDSTATESOFAMERICA", key) >= 0)
        return "United States";
    if (FindCommaListItem("UK,GB,ENGLAND,SCOTLAND,WALES,UNITEDKINGDOM,GREATBRITAIN,BRITAIN", key) >= 0)
        return "United Kingdom";
    // An unlisted country comes back as it was given, not as its key.
    return country;
}

static bool IsUnitedStates(const CString &country) {
    return FindCommaListItem("United States,United States of America,US,USA,U.S,U.S.A", country) >= 0;
}

CPostalAddress FormatPostalAddress(const CAddressParts &parts, BOOL includeCountry, const CString &defaultCountry) {
    const CString country = parts.country.IsEmpty() ? defaultCountry : parts.country;
    const bool namesCountry = includeCountry || country != defaultCountry;

    CString townLine = parts.town, lastLine;
    // Within the United States the county joins the town, giving "Austin, TX" and then "78701".
    // Otherwise it shares the last line with the postcode, as in "Kent, CT1 2AB".
    AppendWithComma(!namesCountry && IsUnitedStates(country) ? townLine : lastLine, parts.county);
    AppendWithComma(lastLine, parts.postcode);

    CString address;
    // An empty field adds neither a line nor a separator, so the address has no gaps.
    for (const CString &line : {parts.line1, parts.line2, parts.line3, townLine, lastLine})
        AppendWithSeparator(address, line, "\r\n");
    // Without address lines the default country is not filled in, so an empty record stays empty.
    if (address.IsEmpty())
        return {{}, parts.country};
    if (namesCountry)
        AppendWithSeparator(address, country, "\r\n");
    return {address, country};
}

CStringArray GetCountryNames() {
    constexpr const char *kOwnList = "CountryList";
    constexpr const char *kCountries[] = {"Mexico",     "NewZealand",    "Canada",      "Australia",   "Austria",
                                          "Belgium",    "CzechRepublic", "Denmark",     "Finland",     "France",
                                          "Germany",    "Greece",        "Hungary",     "Ireland",     "Italy",
                                          "Luxembourg", "Malta",         "Netherlands", "Norway",      "Poland",
                                          "Portugal",   "Romania",       "Spain",       "Sweden",      "Switzerland",
                                          "Turkey",     "UnitedKingdom", "Russia",      "SouthAfrica", "UnitedStates"};
    CStringArray names;
    if (FindTerm(kOwnList))
        SplitText(ExpandTerms(CString("~") + kOwnList + "~"), names, ",", kTrimItems);
    // A "CountryList" that holds nothing but commas and blanks leaves no names, and the built-in
    // list takes over.
    if (!names.IsEmpty())
        return names;
    for (const char *country : kCountries)
        names.Add(ExpandTerms(CString("~Country_") + country + "~"));
    return names;
}
