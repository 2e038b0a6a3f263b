#pragma once

#include "platform/window/desktop/command_line.h"

// The program's own switches, written with "-" or "/".
class CAppCommandLineInfo : public CCommandLineInfo {
public:
    void ParseParam(const CString &text, BOOL isFlag, BOOL isLast) override;
    bool IsSwitch(const CString &text) const override;

    BOOL m_install = FALSE;       // checks the machine, stores the settings, and ends
    BOOL m_resetPrinters = FALSE; // those of the database that is opened
    BOOL m_disableCheck = FALSE;  // of the indexes, at idle
};
inline CAppCommandLineInfo g_commandLine;
