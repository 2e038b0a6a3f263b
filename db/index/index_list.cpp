/*
 * Owns the indexes of one register and keeps them in step with its records. Records enter and
 * leave the indexes by group, immediate or deferred. For the deferred ones, touched records are
 * first taken out under their committed values and later put back, and m_takenOut tells how far
 * m_touched has been dealt with. StepCheck goes through the indexes in small steps, keeping its
 * place in m_checkedIndex between calls.
 */
#include "db/index/index_list.h"

#include "core/program/errors.h"
#include "db/index/index_builder.h"
#include "db/registers_document.h"

static constexpr char kUniqueIndex[] = "d-uniq";

CRegisterIndex *CIndexList::Find(const CString &name) const {
    for (const auto &index : m_indexes)
        if (index->m_name.CompareNoCase(name) == 0)
            return index.get();
    return nullptr;
}

// The list.

CRegisterIndex &CIndexList::Add(std::unique_ptr<CRegisterIndex> index, int flags) {
    m_indexes.push_back(std::move(index));
    if (!(flags & DontMarkModified))
        MarkChanged();
    if (!(flags & DontBuild))
        m_indexes.back()->Rebuild();
    // The reference stays valid when the list grows, as only the pointers move.
    return *m_indexes.back();
}

BOOL CIndexList::Remove(const CString &name, BOOL markModified) {
    CRegisterIndex *const index = Find(name);
    if (name.IsEmpty() || !index)
        return FALSE;
    // Compares addresses, so a second index of the same name stays. The name may belong to the
    // index itself and is not read after this.
    std::erase_if(m_indexes, [index](const auto &other) { return other.get() == index; });
    if (markModified)
        MarkChanged();
    return TRUE;
}

// Sets no modified flag on the document, for loading comes through here as well.
void CIndexList::RemoveAll() {
    m_indexes.clear();
    m_hasChanged = TRUE;
}

void CIndexList::MarkChanged() {
    m_register.GetDocument().SetModifiedFlag(TRUE);
    m_hasChanged = TRUE;
}

CRegisterIndex &CIndexList::CreateUniqueIndex(const CCustomColumnArray &columns, int flags) {
    const CRecordSchema &schema = m_register.Schema();
    CRegisterIndex::CDefinition definition{.name = kUniqueIndex, .immediate = TRUE, .columns = columns};
    for (int fieldId : schema.m_uniqueFields) {
        definition.sortOrder.Add(schema.CreateFieldValue(fieldId)->CreateCompareData(fieldId, m_register, TRUE));
        definition.columns.Add(CCustomColumn(fieldId));
    }
    return Add(std::make_unique<CRegisterIndex>(m_register, definition), flags);
}

CRegisterIndex *CIndexList::ChooseSourceIndex(const CEntryMatchData &filter, BOOL immediate) const {
    CRegisterIndex *best = nullptr;
    // Starts from all records, so an index that narrows nothing is not chosen: of 500 records,
    // ranges of 500 and 40 give the second, 500 alone gives null.
    int fewest = m_register.GetRecordCount();
    for (const auto &index : m_indexes) {
        // The ! on both sides makes any nonzero BOOL count as TRUE.
        if (!index->m_immediate != !immediate || !index->TakesAllRecords())
            continue;
        int low = 0, high = index->m_entries.GetSize() - 1;
        const int count = index->NarrowRange(filter, low, high) ? high - low + 1 : 0;
        if (count < fewest) {
            fewest = count;
            best = index.get();
        }
    }
    return best;
}

// Upkeep.

static bool IsInGroup(const CRegisterIndex &index, CIndexList::Group group) {
    return group == CIndexList::AllIndexes || !index.m_immediate == (group == CIndexList::DeferredIndexes);
}

void CIndexList::InsertRecord(int recordNo, Group group, ValueVersion version) {
    for (const auto &index : m_indexes)
        if (IsInGroup(*index, group))
            index->InsertRecord(recordNo, version);
}

void CIndexList::RemoveRecord(int recordNo, Group group, ValueVersion version) {
    for (const auto &index : m_indexes)
        if (IsInGroup(*index, group))
            index->RemoveRecord(recordNo, version);
}

void CIndexList::Rebuild(Group group, CProgress *progress, BOOL forceTrim) {
    std::vector<CRegisterIndex *> indexes;
    for (const auto &index : m_indexes)
        if (IsInGroup(*index, group))
            indexes.push_back(index.get());
    BuildRegisterIndexes(m_register, indexes, progress, CurrentValue, forceTrim);
}

// Touched records.

void CIndexList::TakeTouchedOutOfIndexes(BOOL forceTrim) {
    // The first m_takenOut.GetSize() touched records were dealt with by earlier calls: of 5, 9, 3
    // with two taken out only 3 is left.
    std::vector<int> latest(m_touched.begin() + m_takenOut.GetSize(), m_touched.end());
    std::sort(latest.begin(), latest.end());
    for (int recordNo : latest)
        if (m_takenOut.Add(recordNo))
            RemoveRecord(recordNo, DeferredIndexes, CommittedValue);
    m_register.GetDocument().TrimAllRegisters(forceTrim);
}

void CIndexList::PutTouchedIntoIndexes(BOOL forceTrim) {
    for (int recordNo : m_touched.GetSorted())
        if (m_register.IsUsed(recordNo))
            InsertRecord(recordNo, DeferredIndexes);
    ClearTouched();
    m_register.GetDocument().TrimAllRegisters(forceTrim);
}

// Both are emptied together, for the count of one is an offset into the other.
void CIndexList::ClearTouched() {
    m_touched.Clear();
    m_takenOut.Clear();
}

// The idle check.

BOOL CIndexList::StepCheck(BOOL &repairRequested) {
    // The bounds are tested anew, since the list may have changed between two steps.
    if (m_checkedIndex >= 0 && m_checkedIndex < GetSize() && m_indexes[m_checkedIndex]->CheckStep(repairRequested))
        return TRUE;
    if (++m_checkedIndex >= GetSize())
        return FALSE;
    m_indexes[m_checkedIndex]->ResetCheck();
    return TRUE;
}

void CIndexList::Serialize(CArchive &archive) {
    WORD count = WORD(GetSize());
    SerializeValues(archive, count);
    if (archive.IsStoring()) {
        for (const auto &index : m_indexes)
            index->Serialize(archive);
        return;
    }
    RemoveAll();
    while (count-- > 0) {
        auto index = std::make_unique<CRegisterIndex>(m_register);
        index->Serialize(archive);
        // An index joins the list only when fully read, so a failure leaves just complete ones.
        m_indexes.push_back(std::move(index));
    }
}
