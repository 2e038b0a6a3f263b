#pragma once

class CEntryCompareData;
class CRegister;

// The indexes that every register of the kind has. Those that are missing are made; the names of some follow the user's
// words each time.
void CreateAnimalIndexes(CRegister &animals);
void CreateContactIndexes(CRegister &contacts);

// Surname, forenames, title: of the contacts themselves, or of those that a link leads to.
void AddSortByContactName(CEntryCompareData &order);
void AddSortByLinkedContactName(CEntryCompareData &order, int linkField);
