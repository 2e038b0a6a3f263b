#include "exchange/export/export_file.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "platform/data/base/code_page.h"

#include <cstdio>

BOOL CExportFile::Open(const CString &path, std::string_view mark) {
    m_path = path;
    m_file.reset(); // or what it still holds would come after
    m_file.reset(OpenFileStream(path, "wt"));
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
    return !ferror(file) || Report(kWriteFile);
}

BOOL CExportFile::Close() { return CloseFileStream(m_file.release()) == 0 || Report(kCloseFile); }

void CExportFile::Discard() {
    m_file.reset();
    if (std::int64_t size; GetFileSizeIfRegular(m_path, size))
        std::remove(PathToDisk(NormalisePath(m_path)).c_str());
}

BOOL CExportFile::Report(FileOperation operation) const {
    WarningBox(nullptr, 0, "%s", FileErrorText(operation, m_path).GetString());
    return FALSE;
}
