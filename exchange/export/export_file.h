#pragma once

#include "core/files/files.h"
#include "platform/data/files/file.h"

#include <optional>

// A text file that an export writes, its lines ended by CR LF. An older one stays until it is complete. Whatever
// answers FALSE has told the user why.
class CExportFile {
public:
    BOOL Open(const CString &path, std::string_view mark = ""); // its first bytes
    BOOL WriteLine(std::string_view line, int indent = 0);
    BOOL Close(); // or what was written goes with the object

private:
    BOOL Report(FileOperation operation) const;

    CString m_path;
    std::optional<CNewFile> m_newFile;
    CFileStream m_file; // into it
};
