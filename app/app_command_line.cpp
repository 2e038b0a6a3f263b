/*
 * Sorts the words of the command line into the members of CAppCommandLineInfo. IsSwitch and
 * ParseParam both go by kSwitches and ForcesOsClass, so a switch added to the table is recognised
 * and stored without further code. What is not kept as part of a printer goes on to
 * CCommandLineInfo as well.
 */
#include "app/app_command_line.h"

#include "core/program/machine.h"
#include "core/texts/numbers.h"
#include "ui/framework/drawing/shared_drawing.h"

namespace {

constexpr struct {
    const char *name;
    BOOL CAppCommandLineInfo::*flag;
} kSwitches[] = {{"install", &CAppCommandLineInfo::m_install},
                 {"p", &CAppCommandLineInfo::m_print},
                 {"pt", &CAppCommandLineInfo::m_printTo},
                 {"resetprinters", &CAppCommandLineInfo::m_resetPrinters},
                 {"disablecheck", &CAppCommandLineInfo::m_disableCheck}};

constexpr int kNewestOsClass = 7;

constexpr char kOsClassSwitch[] = "winver=";
// The array counts its closing zero, so 8 - 1 = 7 characters are compared and later cut off.
constexpr int kOsClassSwitchLength = std::size(kOsClassSwitch) - 1;

bool ForcesOsClass(const CString &text) { return text.Left(kOsClassSwitchLength).CompareNoCase(kOsClassSwitch) == 0; }

} // namespace

bool CAppCommandLineInfo::IsSwitch(const CString &text) const {
    for (const auto &known : kSwitches)
        if (text.CompareNoCase(known.name) == 0)
            return true;
    return ForcesOsClass(text) || CCommandLineInfo::IsSwitch(text);
}

void CAppCommandLineInfo::ParseParam(const CString &text, BOOL isFlag, BOOL isLast) {
    // The first plain word is still the file name and goes to the base. The next three fill name,
    // driver and port in that order.
    if (m_printTo && !isFlag && !m_strFileName.IsEmpty())
        for (CString *part : {&m_printer.name, &m_printer.driver, &m_printer.port})
            if (part->IsEmpty()) {
                *part = text;
                return;
            }
    for (const auto &known : kSwitches)
        if (isFlag && text.CompareNoCase(known.name) == 0)
            this->*known.flag = TRUE;
    // "winver=5" sets 5, while "winver=9" lies outside 1 to 7 and changes nothing.
    if (int forced; isFlag && ForcesOsClass(text) && ParseIntText(text.Mid(kOsClassSwitchLength).View(), forced) &&
                    forced >= 1 && forced <= kNewestOsClass) {
        OsClass = forced;
        RefreshSystemColours();
    }
    CCommandLineInfo::ParseParam(text, isFlag, isLast);
}
