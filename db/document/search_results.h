#pragma once

class CCustomColumnArray;
class CEntryCompareData;
class CEntryMatchData;
class CRegister;
class CRegisterIndex;

// Puts the records that pass a filter into the index "subset", unless it has them already, and returns it; null for a
// register without one. A source holds all records that can pass.
CRegisterIndex *FillSearchResults(CRegister &reg, const CEntryMatchData &filter, const CEntryCompareData &sortOrder,
                                  const CCustomColumnArray &columns, CRegisterIndex *source = nullptr);
