/*
 * Checks how the parts of an address are put on lines, when the country is added, and how
 * spellings of a country are unified. FormatPostalAddress does not unify them itself: usa gets the
 * general layout, so NormaliseCountry has to be applied beforehand.
 */
#include "core/texts/postal_address.h"

#include "core/texts/texts.h"

#include <gtest/gtest.h>

TEST(PostalAddress, TheLayoutFollowsTheCountry) {
    // A blank country takes the default, which is written only if includeCountry is set. A given
    // country that differs from the default is written even without it, and usa already differs
    // from USA by its case.
    const struct {
        const char *country, *defaultCountry;
        BOOL includeCountry;
        const char *address, *resultingCountry;
    } cases[] = {
        {"United States", "United States", FALSE, "1 Main St/Springfield, IL/62701", "United States"},
        {"usa", "USA", FALSE, "1 Main St/Springfield/IL, 62701/usa", "usa"},
        {"", "Canada", FALSE, "1 Main St/Springfield/IL, 62701", "Canada"},
        {"", "Canada", TRUE, "1 Main St/Springfield/IL, 62701/Canada", "Canada"},
        {"", "", FALSE, "1 Main St/Springfield/IL, 62701", ""},
    };
    for (const auto &row : cases) {
        const auto [address, country] = FormatPostalAddress(
            {"1 Main St", "", "", "Springfield", "IL", "62701", row.country}, row.includeCountry, row.defaultCountry);
        // Slashes in place of the line ends make it plain that the two blank street lines leave no
        // gap.
        EXPECT_STREQ(ReplaceAll(address, "\r\n", "/"), row.address);
        EXPECT_STREQ(country, row.resultingCountry);
    }
}

TEST(PostalAddress, ACountryAloneIsNoAddress) {
    EXPECT_STREQ(FormatPostalAddress({.country = "France"}, TRUE, "Spain").address, "");
    // Without an address the default country is not filled in either; a postcode alone is enough
    // to count as one.
    EXPECT_STREQ(FormatPostalAddress({}, TRUE, "Spain").country, "");
    EXPECT_STREQ(FormatPostalAddress({.postcode = "AB1"}, FALSE, "Spain").address, "AB1");
}

TEST(PostalAddress, TwoCountriesHaveManySpellings) {
    EXPECT_STREQ(NormaliseCountry("u.k."), "United Kingdom");
    EXPECT_STREQ(NormaliseCountry("United states of America"), "United States");
    EXPECT_STREQ(NormaliseCountry("Northern Ireland"), "Northern Ireland");
    EXPECT_STREQ(NormaliseCountry(""), "");
}
