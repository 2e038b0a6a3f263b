#pragma once

#include "core/files/files.h"

#include <string>

// For a source that has ended: TRUE when the disk failed before its end, which the user is told.
BOOL ReportReadError(FILE *file, const CString &path);

// A text that is imported, from a file or from memory, with line feeds as its line ends. A file holds bytes of the code
// page, unless all of it is valid UTF-8; then it is converted, block by block, and brings foreign letters along.
class CTextSource {
public:
    static constexpr int kEnd = -1;

    BOOL Open(const CString &path);            // from its beginning, also a second time
    bool IsUtf16() const { return m_isUtf16; } // which can't be read
    void SetText(const CString &text, const CString &foreignWord = {});
    const CString &GetForeignWord() const { return m_foreignWord; } // the first one in all of the text

    int GetChar() { return m_position < m_block.size() || ReadBlock() ? BYTE(m_block[m_position++]) : kEnd; }
    bool ReadLine(std::string &line); // without its end; false after the last one

    BOOL ReportReadError() const { return ::ReportReadError(m_file.get(), m_path); }

private:
    bool ReadBlock();

    bool FindLetters(); // are there any beyond ASCII, in UTF-8?

    CString m_path, m_foreignWord;
    CFileStream m_file;
    bool m_isUtf8 = false, m_isUtf16 = false;
    std::string m_block;
    std::size_t m_position = 0;
};
