/*
 * Lets tests compare the exact bytes that an archive writes and see how reading reacts to given
 * bytes. Store collects the bytes, Hex makes them legible, and Load feeds them back and turns a
 * CException into a short text.
 */
#pragma once

#include "core/program/errors.h"
#include "platform/data/files/archive.h"

#include <string>
#include <vector>

// What write(archive) stores.
template <class Write> std::vector<BYTE> Store(Write write) {
    CMemFile file;
    CArchive archive(&file, CArchive::store);
    write(archive);
    // The archive buffers what it writes; without Close the last bytes would be missing from the
    // file when it is detached.
    archive.Close();
    return file.Detach();
}

// "04 FD 00"
inline std::string Hex(const std::vector<BYTE> &bytes) {
    std::string text;
    for (BYTE byte : bytes) {
        // Room for a blank, two digits and the terminating null.
        char digits[4];
        snprintf(digits, sizeof digits, text.empty() ? "%02X" : " %02X", byte);
        text += digits;
    }
    return text;
}
inline std::string Hex(std::string_view text) { return Hex(std::vector<BYTE>(text.begin(), text.end())); }

// Has read(archive) load them; returns what it threw: a format error's id and sub-code, "archive" and the cause, or "".
template <class Read> std::string Load(const std::vector<BYTE> &bytes, Read read, DWORD formatFlag = 0) {
    CMemFile file(bytes.data(), UINT(bytes.size()));
    CArchive archive(&file, CArchive::load | CArchive::bNoFlushOnDelete);
    archive.m_nFormatFlag = formatFlag;
    std::string thrown;
    try {
        read(archive);
    } catch (const CException &exception) {
        // Id 8013 with sub-code 19 gives "8013/19". Other kinds of CException give their class
        // name, and anything else thrown, such as a CString, passes through to the test.
        if (const auto *format = DynamicDownCast<CFileFormatException>(&exception))
            thrown = std::to_string(format->m_id) + "/" + std::to_string(format->m_subCode);
        else if (const auto *damage = DynamicDownCast<CArchiveException>(&exception))
            thrown = "archive " + std::to_string(damage->m_cause);
        else
            thrown = exception.GetRuntimeClass().name;
    }
    return thrown;
}
