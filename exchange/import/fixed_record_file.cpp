/*
 * Reads records of a fixed size from a binary file and takes fields out of them by offset. Opening
 * finds the file and notes its size, from which the records are counted. Each read fills a record
 * that the caller owns, and its getters expect their offsets to lie within the size read.
 */
#include "exchange/import/fixed_record_file.h"

#include "core/files/paths.h"
#include "core/program/messages.h"

#include <algorithm>
#include <climits>

CString CFixedRecord::GetFixedTextField(CPlace place) const {
    const std::string_view bytes = std::string_view(m_bytes).substr(place.offset, place.width);
    // Without a 0 the search gives npos, and substr then takes the full width. The bytes "Rex", 0,
    // "zz" give "Rex".
    CString text(bytes.substr(0, bytes.find('\0')));
    text.Trim();
    return text;
}

CString CFixedRecord::GetLetter(int offset) const {
    const char letter = GetChar(offset);
    return letter == '\0' || letter == ' ' ? CString() : CString(letter);
}

BOOL CFixedRecordFile::OpenCompanionFile(const CString &path, const char *extension) {
    CString name;
    SplitFolderAndName(path, nullptr, &name);
    const int dot = name.ReverseFind('.');
    // Keeps the path up to and including the last dot of the name, so the extension comes without
    // one: "data/dogs.dbf" has 13 characters, and 13 - 8 + 4 + 1 = 10 leaves "data/dogs.". A name
    // without a dot fails.
    return dot >= 0 && Open(path.Left(path.GetLength() - name.GetLength() + dot + 1) + extension);
}

BOOL CFixedRecordFile::Open(const CString &path) {
    m_name = FindFileIgnoringCase(path);
    m_file.reset(GetFileSizeIfRegular(m_name, m_size) ? OpenFileStream(m_name, "rb") : nullptr);
    return IsOpen();
}

int CFixedRecordFile::CountRecords(int size) const {
    // The division drops an incomplete record at the end: 1000 bytes in records of 300 count as 3.
    return IsOpen() ? int(std::min<std::int64_t>(m_size / size, INT_MAX)) : 0;
}

BOOL CFixedRecordFile::ReadAt(std::int64_t offset, int size, CFixedRecord &record) {
    // The record has its full size even if the read fails, so the result must be tested before the
    // bytes are used.
    record.m_bytes.resize(size);
    return IsOpen() && fseeko(m_file.get(), offset, SEEK_SET) == 0 &&
           fread(record.m_bytes.data(), size, 1, m_file.get()) == 1;
}

void CFixedRecordFile::ReportReadError() const { WarningBox(nullptr, 0, "%s", GetReadErrorText().GetString()); }
