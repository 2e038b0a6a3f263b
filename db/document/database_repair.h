#pragma once

#include "db/registers_document.h"

// One look at everything that was loaded, without changing it. FALSE when something cannot be used as it is: a record
// that does not decode, a link or an index entry that leads nowhere, an index of all records that lacks one. Derived
// states that disagree with the records are rebuilt.
BOOL CheckLoadedDatabase(CRegistersDocument &document);

// Finds and mends damaged records and links, then rebuilds back-references, indexes and derived states.
enum class RepairReason { AskedFor, AfterLoading, AtIdle };
// FALSE when the user declined: the database is as it was. At idle the program then has to close.
BOOL RepairDatabase(CRegistersDocument &document, RepairReason reason);
