/*
 * Reads and writes a whole register with the same functions in both directions, so the order of
 * the calls is the layout of the file. CRegister::Serialize settles mark and version first; the
 * version then decides which later sections are there and in what form. Searches come after the
 * records and are checked against the register as soon as they are loaded. The last function
 * empties the history field record by record.
 */
#include "core/program/errors.h"
#include "db/engine_host.h"
#include "db/registers_document.h"

namespace {

constexpr WORD kMark = 0xFD05;
constexpr WORD kVersion = 5;
constexpr int kListsOfVersion0 = 5;

// Conditions, orders and columns that name unknown fields would stop the program where they are used.
void CheckFits(BOOL fits) {
    if (!fits)
        ThrowFileFormatError(8016, 1);
}

void SerializeLastSearch(CArchive &archive, CRegister &reg) {
    reg.m_lastFilter.Serialize(archive);
    if (archive.IsStoring())
        return StoreOptionalFieldMatchData(archive, reg.m_lastCriterion.get());
    CheckFits(reg.m_lastFilter.m_conditions.FitsRegister(reg));
    reg.m_lastCriterion = LoadOptionalFieldMatchData(archive);
    CheckFits(!reg.m_lastCriterion || reg.m_lastCriterion->FitsRegister(reg));
}

void SerializeSavedSearches(CArchive &archive, CRegister &reg) {
    DWORD count = reg.m_savedSearches.GetSize();
    SerializeValues(archive, count);
    for (DWORD i = 0; i < count; ++i) {
        // Loading appends an empty search first, so that index i exists. The list must be empty
        // beforehand, or i would address an old search instead of the new one.
        if (archive.IsLoading())
            reg.m_savedSearches.Add(std::make_unique<CSavedSearch>());
        CSavedSearch &search = *reg.m_savedSearches[int(i)];
        search.Serialize(archive);
        CheckFits(archive.IsStoring() || search.FitsRegister(reg));
    }
}

void SerializeTokenStores(CArchive &archive, CRegister &reg) {
    // The field ids go ahead of the stores, so loading finds each store by its id and not by its
    // position in the schema.
    CFieldIdArray fields = reg.Schema().m_tokenStoreFields;
    fields.Serialize(archive);
    for (int fieldId : fields) {
        CTokenStore *const store = reg.TokenStore(fieldId);
        if (!store)
            ThrowFileFormatError(8015, 4);
        store->Serialize(archive);
    }
}

} // namespace

void CRegister::Serialize(CArchive &archive) {
    // When storing, these stay at the current values, so the newest layout is written.
    WORD mark = kMark, version = kVersion;
    DWORD unused = 0;
    SerializeValues(archive, mark);
    if (mark != kMark)
        ThrowFileFormatError(8055, 1);
    SerializeValues(archive, version);
    if (version > kVersion)
        ThrowFileFormatError(8098, 2);
    SerializeValues(archive, unused);

    m_records.Serialize(archive);
    m_indexes.Serialize(archive);
    m_labelMap.SerializeStringMap(archive);
    SerializeLastSearch(archive, *this);
    if (version >= 3)
        SerializeSavedSearches(archive, *this);
    SerializeTokenStores(archive, *this);
    // Version 0 has exactly five lists and no count; -1 says that the count is in the file.
    // Version 3, for example, has a count but no mark.
    m_document.SerializeLists(archive, GetConfigLists(),
                              {.hasMark = version >= 5, .fixedCount = version >= 1 ? -1 : kListsOfVersion0});
    if (version >= 2)
        m_stringMap.SerializeStringMap(archive);
    if (version >= 4)
        m_transientState->Serialize(archive);
    else
        m_transientState->LoadOldFormat(archive);
}

BOOL CRegister::ClearHistoryField(CProgress &progress) {
    BOOL hasChanged = FALSE;
    CFieldValuePtr history;
    ForEachRecordNo([&](int recordNo) {
        progress.Advance();
        history.Load(*this, recordNo, field::History);
        if (!history.HasValue())
            return;
        // The value may be borrowed from the record itself, so it is let go before the field is
        // cleared.
        history.Release();
        GetRecord(recordNo).ClearField(field::History);
        m_records.MarkDirty(recordNo);
        hasChanged = TRUE;
        TrimUnpackedRecords(FALSE);
    });
    if (hasChanged)
        m_document.SetModifiedFlag();
    return !progress.IsCancelled();
}
