#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <cstdint>
#include <functional>

// Everything that the program asks of the machine and that a test wants to answer itself. A test replaces a member and
// puts the old value back (CScopedSystem).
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
    std::function<CString()> temporaryFolder;
    std::function<CString()> userDataFolder;
    std::function<CString()> documentsFolder; // the home folder without one
    std::function<CString()> programFile;
};
CSystem &System();

class CScopedSystem {
public:
    CScopedSystem() : m_saved(System()) {}
    ~CScopedSystem() { System() = m_saved; }
    CScopedSystem(const CScopedSystem &) = delete;
    CScopedSystem &operator=(const CScopedSystem &) = delete;

private:
    CSystem m_saved;
};

struct CLocalTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 4; // 0 = Sunday
};
CLocalTime GetLocalTime();                          // now
CLocalTime GetLocalTime(std::int64_t milliseconds); // since 1970
std::int64_t FromLocalTime(const CLocalTime &time); // milliseconds since 1970
