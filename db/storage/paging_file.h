#pragma once

#include "core/files/files.h"
#include "db/record/record.h"

#include <optional>

// Where a large transaction keeps records as they were before it. One for all registers of a document; it lasts until
// the transaction has ended.
//
//   DWORD record number | DWORD number of links to it | DWORD size of the words | DWORD size of the fields
//   the words (back_refs.h) | the fields (packed_record.h)
class CPagingFile {
public:
    // The place of the entry, once it is safely written; -1 when the record must stay in memory.
    std::int64_t Write(const CRecord &record);
    // An entry that cannot be read back ends the program: "paging error[4]" and following, by the number of the first.
    std::unique_ptr<CRecord> Read(CRegister &reg, std::int64_t place, int firstError);
    void Close();

private:
    std::optional<CTempFile> m_file;
    CFileStream m_stream;
    std::int64_t m_end = 0;
};
