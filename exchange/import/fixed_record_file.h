#pragma once

#include "core/files/files.h"

#include <string>
#include <vector>

// Bytes in which each field has its place. Numbers are little-endian.
class CFixedRecord {
public:
    struct CPlace {
        int offset, width;
    };

    // Up to the first 0, without white space at both ends.
    CString GetFixedTextField(CPlace place) const;
    char GetChar(int offset) const { return m_bytes[offset]; }
    CString GetLetter(int offset) const; // empty for a blank or 0
    int GetByte(int offset) const { return BYTE(m_bytes[offset]); }
    int GetWord(int offset) const { return GetByte(offset) | GetByte(offset + 1) << 8; }
    int GetInt(int offset) const { return int(UINT(GetWord(offset)) | UINT(GetWord(offset + 2)) << 16); }

    std::string m_bytes;
};

// A file of such records, one of a set whose names differ in the extension only.
class CFixedRecordFile {
public:
    // Whatever the letter case of its name; FALSE when there is none.
    BOOL OpenCompanionFile(const CString &path, const char *extension);
    BOOL Open(const CString &path);

    bool IsOpen() const { return m_file != nullptr; }
    const CString &GetName() const { return m_name; }
    int CountRecords(int size) const; // whole ones
    bool HasOnlyRecordsOf(int size) const { return m_size % size == 0; }

    BOOL ReadFixedRecord(int index, int size, CFixedRecord &record) {
        return ReadAt(std::int64_t(index) * size, size, record);
    }
    BOOL ReadAt(std::int64_t offset, int size, CFixedRecord &record);
    CString GetReadErrorText() const { return FileErrorText(kReadFile, m_name); }
    void ReportReadError() const;

private:
    CFileStream m_file;
    CString m_name;
    std::int64_t m_size = 0;
};

// What was kept of the record with that number, from 1; an empty item for a number that the file does not have.
template <class Item> Item GetNumbered(const std::vector<Item> &items, int number) {
    return number > 0 && number < int(items.size()) ? items[number] : Item();
}
