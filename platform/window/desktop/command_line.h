#pragma once

#include "platform/data/base/string.h"

#include <vector>

// What the program is asked to do when it starts.
class CCommandLineInfo {
public:
    enum EShellCommand { fileNew, fileOpen, appUnregister, fileNothing };

    virtual ~CCommandLineInfo() = default;
    // Once for each argument, a flag without its "-" or "/".
    virtual void ParseParam(const CString &text, BOOL isFlag, BOOL isLast);
    // "/x" is a path unless this knows x.
    virtual bool IsSwitch(const CString &text) const;

    EShellCommand m_nShellCommand = fileNew;
    CString m_strFileName;
    BOOL m_bShowSplash = TRUE;

protected:
    void ParseLast();
};

void ParseCommandLine(const std::vector<CString> &arguments, CCommandLineInfo &info);
