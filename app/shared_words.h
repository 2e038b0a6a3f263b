#pragma once

#include "platform/data/collections.h"

// Names of days and months, and the words of choices such as Male and Female, as the user's terms have them. Before the
// record kinds are defined.
void SetSharedWords();

// Offered for addresses: the countries of the term "CountryList", else thirty that have terms of their own.
CStringArray GetCountryNames();
