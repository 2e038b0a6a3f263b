#pragma once

#include "platform/data/system/printers.h"

// What the print dialog would print for that database, without any window of the program's own and without a change to
// it or the settings. A printer with a name takes the place of the form's. TRUE when it has been printed; without a
// display, what was wrong goes to the standard error.
BOOL PrintDatabase(const CString &path, const CPrinterName &printer);
