#pragma once

#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/driver/print_server.h"

#include <filesystem>
#include <vector>

// The machine as the monkey finds it: a folder with the program's files and some to import, printers that print
// nothing, links that open nothing, and a clock that moves only when told to.
class CPlaypen {
public:
    CPlaypen();

    // From now on the kernel lets this process and its children change, and list, nothing outside the folder, whatever
    // path is typed. False where it can't.
    bool Confine() const;

    void WriteFiles() const; // again, for the monkey overwrites them
    std::vector<std::filesystem::path> ListFiles() const;
    const std::filesystem::path &GetDocuments() const { return m_documents; }
    void Pass(int milliseconds) { m_now += milliseconds; }

private:
    void CopyProgramFiles() const;

    const std::filesystem::path m_folder, m_documents, m_program;
    std::int64_t m_now;
    CValueScope<CSystem> m_system{System()};
    CFakePrintServer m_printers;
};
