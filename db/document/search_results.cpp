#include "db/engine_host.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"

BOOL CRegistersDocument::ShowSearchResults(CRegister &reg, const CEntryMatchData &filter,
                                           const CEntryCompareData &sortOrder, const CCustomColumnArray &columns,
                                           CRegisterIndex *source, const CString &searchName) {
    CRegisterIndex *const subset = reg.FindIndex("subset");
    if (!subset)
        return FALSE;
    const CViewRedrawLock lock(this);
    if (!subset->m_filter.IsEqual(filter) || !subset->m_sortOrder.IsEqual(sortOrder)) {
        subset->SetCriteria(sortOrder, filter, source);
        SetModifiedFlag(TRUE);
        RemoveSubsetHistory(reg.GetId());
    }
    if (!subset->m_columns.IsEqual(columns)) {
        subset->m_columns = columns;
        SetModifiedFlag(TRUE);
    }
    subset->m_searchName = searchName;
    subset->SavePosition(kNoRecord);
    return EngineHost().ShowPlace(*this, {reg.GetId(), subset->m_name, kNoRecord});
}
