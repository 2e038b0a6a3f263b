#pragma once

#include "core/texts/compare.h"
#include "db/lists/entry_match_data.h"

// A field of the record itself, or of the one that a link leads to, has this text, whatever its case. An empty text
// stands for a field without a value.
void AddTextCondition(CEntryMatchData &filter, int fieldId, const CString &text, int mode = kMatchWhole);
void AddLinkedTextCondition(CEntryMatchData &filter, int linkField, int fieldId, const CString &text);
