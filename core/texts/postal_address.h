#pragma once

#include "platform/data/base/collections.h"

// The spellings of the United States and of the United Kingdom become one name each; other countries stay.
CString NormaliseCountry(const CString &country);

// An address as other programs keep it.
struct CAddressParts {
    CString line1 = {}, line2 = {}, line3 = {}, town = {}, county = {}, postcode = {}, country = {};
};

struct CPostalAddress {
    CString address, country;
};

// An address that names no country lies in the default one. That gets no line of its own, unless asked for.
CPostalAddress FormatPostalAddress(const CAddressParts &parts, BOOL includeCountry, const CString &defaultCountry);

// Offered for addresses: the countries of the term "CountryList", else thirty that have terms of their own.
CStringArray GetCountryNames();
