/*
 * Takes records out of a register's deferred indexes while a suspension lasts and brings them back
 * at its end. SuspendTouched removes either the touched records or, when a rebuild is cheaper, all
 * of them. EndSuspension and GetSuspensionSteps recognise the second case by a complete index that
 * stands empty, so no flag records it.
 */
#include "db/index/index_suspension.h"

#include "db/index/index_builder.h"
#include "db/registers_document.h"

#include <utility>

CIndexSuspension::CIndexSuspension(CRegistersDocument &document) : m_document(&document) {
    document.BeginIndexSuspension();
}

void CIndexSuspension::End() {
    if (CRegistersDocument *document = std::exchange(m_document, nullptr))
        document->EndIndexSuspension();
}

// Of all records, so that it is empty only when they have left it.
static const CRegisterIndex *FindCompleteIndex(const CRegister &reg) {
    for (int i = 0; i < reg.m_indexes.GetSize(); ++i)
        if (const CRegisterIndex &index = reg.m_indexes[i]; !index.m_immediate && index.TakesAllRecords())
            return &index;
    return nullptr;
}

// An empty register has empty indexes without any suspension, hence the record count.
static bool HaveAllLeft(const CRegister &reg) {
    const CRegisterIndex *const index = FindCompleteIndex(reg);
    return index && index->m_entries.IsEmpty() && reg.GetRecordCount() > 0;
}

void SuspendTouched(CRegister &reg) {
    CIndexList &indexes = reg.m_indexes;
    if (HaveAllLeft(reg))
        return;
    // Without a complete index, emptied ones could not be told later from those whose filter
    // passes nothing, so the touched records leave singly.
    if (!FindCompleteIndex(reg) || !IsRebuildCheaper(reg, indexes.GetTouchedCount(), reg.GetRecordCount()))
        return indexes.TakeTouchedOutOfIndexes(FALSE);
    for (int i = 0; i < indexes.GetSize(); ++i)
        if (!indexes[i].m_immediate)
            indexes[i].SetEntries({});
}

void EndSuspension(CRegister &reg, CProgress *progress) {
    if (!HaveAllLeft(reg))
        return reg.m_indexes.PutTouchedIntoIndexes(FALSE);
    reg.m_indexes.Rebuild(CIndexList::DeferredIndexes, progress);
    reg.m_indexes.ClearTouched();
}

int GetSuspensionSteps(CRegister &reg) {
    return HaveAllLeft(reg) ? GetBuildSteps(reg, CIndexList::DeferredIndexes) : 0;
}
