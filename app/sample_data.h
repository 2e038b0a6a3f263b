#pragma once

#include "core/terms/terms.h"

// What the sample records of a new database are made of, under the names that their tables use: "animal7regno",
// "DomesticBreeder1Phone". Contacts follow the user's country.
CTermMap BuildSampleTerms();
