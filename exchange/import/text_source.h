#pragma once

#include "core/files/files.h"

#include <string>

// For a source that has ended: TRUE when the disk failed before its end, which the user is told.
BOOL ReportReadError(FILE *file, const CString &path);

// A text that is imported, from a file or from memory, with line feeds as its line ends. A file holds bytes of the code
// page, unless all of it is valid UTF-8; then it is converted, block by block.
class CTextSource {
public:
    static constexpr int kEnd = -1;

    BOOL Open(const CString &path); // from its beginning, also a second time
    void SetText(const CString &text);

    int GetChar() { return m_position < m_block.size() || ReadBlock() ? BYTE(m_block[m_position++]) : kEnd; }
    bool ReadLine(std::string &line); // without its end; false after the last one

    BOOL ReportReadError() const { return ::ReportReadError(m_file.get(), m_path); }

private:
    bool ReadBlock();

    CString m_path;
    CFileStream m_file;
    bool m_isUtf8 = false;
    std::string m_block;
    std::size_t m_position = 0;
};
