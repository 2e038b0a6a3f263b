#pragma once

#include "platform/data/base/string.h"

// What the user's regional settings suggest, asked once. Only defaults: what he has chosen stands in the preferences.
BOOL IsAmericanEnglish();
BOOL IsCountryUK();
BOOL IsCountryNorthAmerica();
BOOL IsCountryEuropean();
CString GetDefaultCountryName();

CString GetDefaultDateFormat(BOOL forOutput);
CString GetLocaleCurrencySymbol();
CString GetLocaleDecimalSymbol();
CString GetLocaleGroupSymbol();
int GetLocaleGroupDigitsCount();
CString GetLocalePositiveCurrencyFormat();
CString GetLocaleNegativeCurrencyFormat();

void ForgetRegionalSettings(); // asks again; for tests

// Before the preferences are loaded: the defaults above.
void SetRegionalPreferenceDefaults();
// After: a format that is none of those offered becomes the default.
void CheckFormatPreferences();
