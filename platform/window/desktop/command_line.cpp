/*
 * Sorts the program's arguments into flags and file names and settles what the start should do.
 * ParseCommandLine hands each argument to the virtual ParseParam, which fills the public fields,
 * and the last call ends in ParseLast. Without arguments nothing is called and the fields keep
 * their defaults.
 */
#include "platform/window/desktop/command_line.h"

#include <algorithm>

static bool IsOneOf(const CString &text, std::initializer_list<const char *> names) {
    return std::ranges::any_of(names, [&](const char *name) { return text.CompareNoCase(name) == 0; });
}

// Other desktops start programs with these; there is nothing to serve or to unregister here.
bool CCommandLineInfo::IsSwitch(const CString &text) const {
    return IsOneOf(text, {"dde", "Embedding", "Automation", "Unregister", "Unregserver"});
}

void CCommandLineInfo::ParseParam(const CString &text, BOOL isFlag, BOOL isLast) {
    if (isFlag && IsOneOf(text, {"Embedding", "Automation"}))
        m_bShowSplash = FALSE;
    if (isFlag && IsOneOf(text, {"Unregister", "Unregserver"}))
        m_nShellCommand = appUnregister;
    // Only the first file name counts; later ones are dropped.
    if (!isFlag && m_strFileName.IsEmpty())
        m_strFileName = text;
    if (isLast)
        ParseLast();
}

// A file name changes the default command alone: appUnregister stays.
void CCommandLineInfo::ParseLast() {
    if (m_nShellCommand == fileNew && !m_strFileName.IsEmpty())
        m_nShellCommand = fileOpen;
}

void ParseCommandLine(const std::vector<CString> &arguments, CCommandLineInfo &info) {
    for (const CString &argument : arguments) {
        const CString rest = argument.Mid(1);
        // "-x" is a flag whatever x is, "/dde" is one because IsSwitch knows it, and "/home/a.txt"
        // stays whole as a path.
        const bool isFlag = argument.Left(1) == "-" || (argument.Left(1) == "/" && info.IsSwitch(rest));
        // Addresses are compared, not texts: an equal argument earlier in the list must not pass
        // for the last.
        info.ParseParam(isFlag ? rest : argument, isFlag, &argument == &arguments.back());
    }
}
