#pragma once

#include "platform/data/system/printers.h"
#include "platform/window/desktop/command_line.h"

// The program's own switches, written with "-" or "/".
class CAppCommandLineInfo : public CCommandLineInfo {
public:
    void ParseParam(const CString &text, BOOL isFlag, BOOL isLast) override;
    bool IsSwitch(const CString &text) const override;
    bool IsPrintRun() const { return m_print || m_printTo; }

    BOOL m_print = FALSE;   // the file
    BOOL m_printTo = FALSE; // the same; printer, driver and port follow it
    CPrinterName m_printer;
    BOOL m_install = FALSE;       // checks the machine, stores the settings, and ends
    BOOL m_resetPrinters = FALSE; // those of the database that is opened
    BOOL m_disableCheck = FALSE;  // of the indexes, at idle
};
inline CAppCommandLineInfo g_commandLine;
