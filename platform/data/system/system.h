#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <cstdint>
#include <functional>

// Everything that the program asks of the machine and that a test wants to answer itself: it replaces a member until
// the end of a CValueScope.
struct CSystem {
    // Milliseconds since 1970, and the local time that belongs to a moment. Timers follow this clock.
    std::function<std::int64_t()> now;
    std::function<void(int exitCode)> exitProcess;
    // A system box; returns an ID... value.
    std::function<int(const CString &text, const CString &caption, UINT type)> messageBox;
    std::function<std::uint64_t()> physicalMemory;
    // An answer of the regional settings, by the names "sLanguage", "iCountry", "iDate", "sCurrency", "sDecimal",
    // "sThousand", "iCurrency" and "iNegCurr"; FALSE when there is none.
    std::function<BOOL(const char *key, CString &answer)> regionalSetting;
    std::function<CRect()> workArea;
    std::function<CSize()> screenSize; // in device pixels
    // Its name; empty without one.
    std::function<CString()> defaultPrinter;
    // Is the key down now? With the codes of key messages.
    std::function<bool(int key)> isKeyDown;
    std::function<void()> beep;
    std::function<void(const CString &path)> playSound; // does not wait; silent without a player
    // What is handed to the user's other programs; FALSE when there is none for it.
    std::function<BOOL(const CString &path)> openWithProgram;
    std::function<BOOL(const CString &address)> openLink; // with its scheme
    std::function<CString()> temporaryFolder;
    std::function<CString()> userDataFolder;
    std::function<CString()> documentsFolder; // the home folder without one
    std::function<CString()> programFile;
};
CSystem &System();

struct CLocalTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 4; // 0 = Sunday
};
CLocalTime GetLocalTime();                          // now
CLocalTime GetLocalTime(std::int64_t milliseconds); // since 1970
std::int64_t FromLocalTime(const CLocalTime &time); // milliseconds since 1970
