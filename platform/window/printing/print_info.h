#pragma once

#include "platform/data/system/printers.h"

class CWnd;

// Where a view is to be printed.
struct CPrintInfo {
    CPrinterName printer = GetDefaultPrinter();
    CDeviceSettings settings = GetPrinterDevMode(printer.name);
};

// Has the user confirm the paper; FALSE when he does not want to print after all.
BOOL DoPreparePrinting(CWnd &view, CPrintInfo &info);
