/*
 * Writes a text file under another name and puts it in the place of the target in Close. Open must
 * have succeeded before WriteLine or Close, which use the stream and the new file without asking.
 */
#include "exchange/export/export_file.h"

#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/messages.h"

#include <cstdio>

BOOL CExportFile::Open(const CString &path, std::string_view mark) {
    m_file.reset(); // or what it still holds would come after
    m_path = FollowLink(NormalisePath(path));
    try {
        CFile::CheckReplaceable(m_path);
        m_newFile.emplace(m_path + ".unfinished", m_path);
    } catch (const CFileException &) {
        return Report(kOpenForWriting);
    }
    // Text mode turns each '\n' into CR LF.
    m_file.reset(OpenFileStream(m_newFile->GetFilePath(), "wt"));
    if (!m_file)
        return Report(kOpenForWriting);
    fwrite(mark.data(), 1, mark.size(), m_file.get());
    return TRUE;
}

BOOL CExportFile::WriteLine(std::string_view line, int indent) {
    FILE *file = m_file.get();
    for (int i = 0; i < indent; ++i)
        putc(' ', file);
    fwrite(line.data(), 1, line.size(), file);
    putc('\n', file);
    // The error mark of a stream stays set, so this also catches a failure of the calls before.
    return !ferror(file) || Report(kWriteFile);
}

BOOL CExportFile::Close() {
    // Closing writes out what is still buffered, so a full disk may show only here, while the
    // older file is still in place.
    if (CloseFileStream(m_file.release()) != 0)
        return Report(kCloseFile);
    try {
        CFile::Replace(m_newFile->GetFilePath(), m_path);
        return TRUE;
    } catch (const CFileException &) {
        return Report(kOpenForWriting);
    }
}

BOOL CExportFile::Report(FileOperation operation) const {
    WarningBox(nullptr, 0, "%s", FileErrorText(operation, m_path).GetString());
    return FALSE;
}
