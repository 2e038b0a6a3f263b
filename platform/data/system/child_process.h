#pragma once

#include "platform/data/base/string.h"

#include <optional>
#include <vector>

// Another program, started by this one. No shell reads its arguments, so they may hold anything; paths in them are
// translated as in every file name. It is ended with this object, together with whatever it has started.
class CChildProcess {
public:
    CChildProcess() = default;
    ~CChildProcess() { Kill(); }
    CChildProcess(const CChildProcess &) = delete;
    CChildProcess &operator=(const CChildProcess &) = delete;

    // FALSE leaves the reason in errno. Without a folder it works in the current one.
    BOOL Start(const CString &program, const std::vector<CString> &arguments, const CString &workingFolder = {});
    // Its result code, or 128 plus the signal that ended it; nothing when it still runs after that time on the system
    // clock. No messages are handled meanwhile.
    std::optional<int> Wait(int milliseconds);
    void Kill();

private:
    int m_id = 0;
};
