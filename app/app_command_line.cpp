#include "app/app_command_line.h"

#include <iterator>

namespace {

constexpr struct {
    const char *name;
    BOOL CAppCommandLineInfo::*flag;
} kSwitches[] = {{"install", &CAppCommandLineInfo::m_install},
                 {"resetprinters", &CAppCommandLineInfo::m_resetPrinters},
                 {"disablecheck", &CAppCommandLineInfo::m_disableCheck}};

constexpr const char *kForcedSystem = "winver="; // understood, and without effect here

} // namespace

bool CAppCommandLineInfo::IsSwitch(const CString &text) const {
    for (const auto &known : kSwitches)
        if (text.CompareNoCase(known.name) == 0)
            return true;
    return text.Left(7).CompareNoCase(kForcedSystem) == 0;
}

void CAppCommandLineInfo::ParseParam(const CString &text, BOOL isFlag, BOOL isLast) {
    if (!isFlag || !IsSwitch(text))
        return CCommandLineInfo::ParseParam(text, isFlag, isLast);
    for (const auto &known : kSwitches)
        if (text.CompareNoCase(known.name) == 0)
            this->*known.flag = TRUE;
    if (isLast)
        ParseLast();
}
