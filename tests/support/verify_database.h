#pragma once

#include <string>

class CRegistersDocument;

// The end of every test that changes records: no transaction is open, back-references mirror the links, every index is
// complete and in order, and the parent tables agree with the records.
void ExpectSoundDatabase(CRegistersDocument &document);
void ExpectSoundIndexes(CRegistersDocument &document);

// All that the records themselves say, as one text: equal before and after whatever was cancelled.
std::string DescribeRecords(CRegistersDocument &document);
