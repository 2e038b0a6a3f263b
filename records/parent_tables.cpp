#include "records/parent_tables.h"

#include "core/errors.h"
#include "core/vectors.h"

#include <algorithm>

static constexpr WORD kMark = 0xFD09;
static constexpr WORD kVersion = 0;

void CParentTables::Set(int recordNo, int father, int mother) {
    if (recordNo >= GetSize())
        SetSize(recordNo + 1);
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
        archive << kMark << kVersion;
        entries.SetSize(int(table.size()));
        std::copy(table.begin(), table.end(), entries.begin());
        entries.Serialize(archive);
        return;
    }
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8041, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8084, 2);
    entries.Serialize(archive);
    table.assign(entries.begin(), entries.end());
    const auto isTooHigh = [](DWORD entry) { return entry > DWORD(kRecordLimit); };
    if (isTooHigh(DWORD(table.size())) || std::any_of(table.begin(), table.end(), isTooHigh))
        ThrowFileFormatError(8000, 3);
}

void CParentTables::Serialize(CArchive &archive) {
    SerializeTable(archive, m_mothers);
    SerializeTable(archive, m_fathers);
    SetSize(int(std::max(m_fathers.size(), m_mothers.size())));
}
