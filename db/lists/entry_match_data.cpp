/*
 * Decides whether a record meets a set of conditions, and stores that set. The short form of
 * Matches makes holders for a single call; a caller with many records passes the same holders each
 * time, so that the field values are reused.
 */
#include "db/lists/entry_match_data.h"

#include "core/program/errors.h"
#include "platform/data/files/archive.h"

static constexpr WORD kMark = 0xFD12;
static constexpr WORD kVersion = 0;

BOOL CEntryMatchData::Matches(CFieldRegister &reg, int recordNo, ValueVersion version) const {
    CHolders holders;
    return Matches(reg, recordNo, version, holders);
}

BOOL CEntryMatchData::Matches(CFieldRegister &reg, int recordNo, ValueVersion version, CHolders &holders) const {
    holders.resize(m_conditions.GetSize());
    for (int i = 0; i < m_conditions.GetSize(); ++i) {
        const CFieldMatchData &condition = *m_conditions[i];
        const CFieldValue *const value = holders[i].Load(reg, recordNo, condition.m_fieldId, version);
        // A record without a value in the field meets only the NoValue condition.
        const BOOL isMet =
            value ? value->Matches(reg, condition, version) : condition.m_kind == CFieldMatchData::NoValue;
        // Stops at the first condition that settles the matter: one that fails when all are
        // required, or one that is met when any will do. In both cases the answer equals
        // m_matchAny.
        if (!isMet == !m_matchAny)
            return m_matchAny;
    }
    // Nothing settled it, so all conditions were met, or none of them was. An empty list instead
    // answers with m_matchAny itself.
    return m_conditions.IsEmpty() ? m_matchAny : !m_matchAny;
}

void CEntryMatchData::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kMark << kVersion;
        m_conditions.Serialize(archive);
        archive << DWORD(m_matchAny != FALSE);
        return;
    }
    // Until everything has been read, the filter stays empty with "all", which matches no record.
    Clear();
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8040, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8083, 2);
    CFieldMatchDataArray conditions;
    conditions.Serialize(archive);
    DWORD matchAny;
    archive >> matchAny;
    m_conditions = std::move(conditions);
    m_matchAny = matchAny != 0;
}
