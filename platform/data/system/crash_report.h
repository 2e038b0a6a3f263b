#pragma once

#include "platform/data/base/string.h"

// A crash, or an exception that nobody handles, ends the program with a report: an entry in the log, and a fresh copy
// of the program that shows it, since the broken one can't be trusted with windows. Everything is prepared here, for
// the report must need no memory. It runs on a stack of its own, because deep recursion is a likely cause.
struct CCrashReportOptions {
    CString programPath; // started with that switch; the report is its standard input
    CString showSwitch;
    CString logPath; // empty: no log
    CString heading; // of an entry, between its time and the report
};
void InstallCrashReport(const CCrashReportOptions &options);
// An entry of another kind in that log.
void AddToCrashLog(const CString &text);
bool HasCrashLog();
// In the fresh copy.
CString ReadCrashReport();
