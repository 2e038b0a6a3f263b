/*
 * Fills a register's index "subset" with the records of a search, shows it, and clears the setting
 * that names it if it is not in the file. FillSearchResults compares criteria and columns
 * separately, so the same search again neither refills the index nor marks the document as
 * modified.
 */
#include "db/document/search_results.h"

#include "db/engine_host.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"

CRegisterIndex *FillSearchResults(CRegister &reg, const CEntryMatchData &filter, const CEntryCompareData &sortOrder,
                                  const CCustomColumnArray &columns, CRegisterIndex *source) {
    CRegisterIndex *const subset = reg.FindIndex("subset");
    if (!subset)
        return nullptr;
    CRegistersDocument &document = reg.GetDocument();
    const CViewRedrawLock lock(&document);
    // New criteria change what the index holds, so history places in it are dropped as well; other
    // columns alone leave them.
    if (!subset->m_filter.IsEqual(filter) || !subset->m_sortOrder.IsEqual(sortOrder)) {
        subset->SetCriteria(sortOrder, filter, source);
        document.SetModifiedFlag(TRUE);
        document.RemoveSubsetHistory(reg.GetId());
    }
    if (!subset->m_columns.IsEqual(columns)) {
        subset->m_columns = columns;
        document.SetModifiedFlag(TRUE);
    }
    return subset;
}

void ForgetUnsavedSearches(CRegistersDocument &document) {
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        CRegister &reg = document.GetRegister(i);
        // Touches only a register whose setting names this very index.
        if (const CRegisterIndex *subset = reg.FindIndex("subset");
            subset && !subset->m_isInFile && reg.GetIndexesSetting() == subset->m_name)
            reg.SetIndexesSetting({});
    }
}

BOOL CRegistersDocument::ShowSearchResults(CRegister &reg, const CEntryMatchData &filter,
                                           const CEntryCompareData &sortOrder, const CCustomColumnArray &columns,
                                           CRegisterIndex *source, const CString &searchName) {
    // Spans both filling and showing; FillSearchResults takes a second lock inside this one.
    const CViewRedrawLock lock(this);
    CRegisterIndex *const subset = FillSearchResults(reg, filter, sortOrder, columns, source);
    if (!subset)
        return FALSE;
    subset->m_searchName = searchName;
    subset->SavePosition(kNoRecord);
    return g_engineHost.showPlace(*this, {reg.GetId(), subset->m_name, kNoRecord});
}
