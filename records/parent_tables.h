#pragma once

#include "db/record_numbers.h"
#include "platform/data/files/archive.h"

// Father and mother of every dog by record number, so that questions of ancestry read no record.
//
//   mothers, then fathers, each in the form of db/storage/entry_no_array.h: record number + 1, 0 for none
class CParentTables {
public:
    int GetFather(int recordNo) const { return Get(m_fathers, recordNo); }
    int GetMother(int recordNo) const { return Get(m_mothers, recordNo); }
    int GetSize() const { return int(m_fathers.size()); } // nobody from this number on has parents

    void Set(int recordNo, int father, int mother); // kNoRecord for none
    void SetSize(int size);
    void Reset() { *this = CParentTables(); }
    void Serialize(CArchive &archive);

private:
    static int Get(const std::vector<DWORD> &table, int recordNo) {
        return unsigned(recordNo) < table.size() && table[recordNo] != 0 ? int(table[recordNo] - 1) : kNoRecord;
    }
    std::vector<DWORD> m_fathers, m_mothers; // of the same length
};
