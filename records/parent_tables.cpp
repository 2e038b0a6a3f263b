/*
 * Keeps the two tables of parents at one length and stores them as record numbers plus one. Set
 * grows both together, and loading makes them equal again, so the length of one holds for both.
 */
#include "records/parent_tables.h"

#include "core/program/errors.h"
#include "db/storage/entry_no_array.h"

#include <algorithm>

void CParentTables::Set(int recordNo, int father, int mother) {
    // The entries that this adds are 0, so dogs in the gap have no parents.
    if (recordNo >= GetSize())
        SetSize(recordNo + 1);
    // Father 4 is stored as 5, which leaves 0 free for none.
    m_fathers[recordNo] = father == kNoRecord ? 0 : father + 1;
    m_mothers[recordNo] = mother == kNoRecord ? 0 : mother + 1;
}

void CParentTables::SetSize(int size) {
    m_fathers.resize(size);
    m_mothers.resize(size);
}

static void SerializeTable(CArchive &archive, std::vector<DWORD> &table) {
    CSignedDWordVector entries;
    if (archive.IsStoring()) {
        entries.SetSize(int(table.size()));
        std::copy(table.begin(), table.end(), entries.begin());
        return SerializeEntryNoArray(archive, entries, kRecordLimit);
    }
    SerializeEntryNoArray(archive, entries, kRecordLimit);
    // Checked before the table takes the entries over.
    if (entries.GetSize() > kRecordLimit)
        ThrowFileFormatError(8000, 3);
    table.assign(entries.begin(), entries.end());
}

void CParentTables::Serialize(CArchive &archive) {
    SerializeTable(archive, m_mothers);
    SerializeTable(archive, m_fathers);
    // Each table comes with its own length; the shorter one is filled up with 0.
    SetSize(int(std::max(m_fathers.size(), m_mothers.size())));
}
