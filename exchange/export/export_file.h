#pragma once

#include "core/files/files.h"

// A text file that an export writes, its lines ended by CR LF. Whatever answers FALSE has told the user why.
class CExportFile {
public:
    BOOL Open(const CString &path, std::string_view mark = {}); // its first bytes
    BOOL WriteLine(std::string_view line, int indent = 0);
    BOOL Close();
    void Discard(); // what was written of it

private:
    BOOL Report(FileOperation operation) const;

    CString m_path;
    CFileStream m_file;
};
