#include "platform/window/desktop/command_line.h"

void CCommandLineInfo::ParseParam(const CString &text, BOOL isFlag, BOOL isLast) {
    if (!isFlag && m_strFileName.IsEmpty())
        m_strFileName = text;
    if (isLast)
        ParseLast();
}

void CCommandLineInfo::ParseLast() {
    if (m_nShellCommand == fileNew && !m_strFileName.IsEmpty())
        m_nShellCommand = fileOpen;
    m_bShowSplash = TRUE;
}

void ParseCommandLine(const std::vector<CString> &arguments, CCommandLineInfo &info) {
    for (const CString &argument : arguments) {
        const CString rest = argument.Mid(1);
        const bool isFlag = argument.Left(1) == "-" || (argument.Left(1) == "/" && info.IsSwitch(rest));
        info.ParseParam(isFlag ? rest : argument, isFlag, &argument == &arguments.back());
    }
}
