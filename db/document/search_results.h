#pragma once

class CCustomColumnArray;
class CEntryCompareData;
class CEntryMatchData;
class CRegister;
class CRegisterIndex;
class CRegistersDocument;

// Puts the records that pass a filter into the index "subset", unless it has them already, and returns it; null for a
// register without one. A source holds all records that can pass.
CRegisterIndex *FillSearchResults(CRegister &reg, const CEntryMatchData &filter, const CEntryCompareData &sortOrder,
                                  const CCustomColumnArray &columns, CRegisterIndex *source = nullptr);

// A search that is shown but was never saved leaves the settings: the file may have an older one in its place.
void ForgetUnsavedSearches(CRegistersDocument &document);
