/*
 * Carries out the search commands of a record list: going to the next match, listing all matches
 * and keeping searches as favourites. Find and PowerFind store what was asked in the register and
 * note in m_lastFindWasSingle which of them ran; FindAndSelect reads it back from there. Search
 * and RunFavourite both end in ShowSearchResults, which fills the register's index of results and
 * shows it. A successful Search is held in m_lastSearch until AddFavourite uses it up.
 */
#include "recordui/search/list_searches.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/document/search_results.h"
#include "db/registers_document.h"
#include "platform/data/base/scopes.h"
#include "platform/window/drawing/picture_source.h"
#include "records/index_names.h"
#include "recordui/list/record_list_view.h"
#include "recordui/list/update_hint.h"
#include "recordui/search/find_dialogs.h"
#include "recordui/search/organise_saved_searches_dlg.h"
#include "recordui/search/quick_search.h"
#include "recordui/search/search_parameters_sheet.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/controls/menus/menu_commands.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

CRegister &CListSearches::GetRegister() const { return m_view.GetRegister(); }

// --- Going to a listed record

BOOL CListSearches::QuickSearch(const CString &typed) {
    const CRegisterIndex *index = m_view.GetCurrentIndex();
    // With no text, fewer than two entries or no sort order there is nothing to look for, which
    // does not count as a failure. FALSE means that no entry was found.
    if (typed.IsEmpty() || !index || index->m_entries.GetSize() < 2 || index->m_sortOrder.m_components.IsEmpty())
        return TRUE;
    const int position = FindByBeginning(*index, typed);
    if (position >= 0)
        m_view.SelectRecord(index->m_entries[position], TRUE);
    else
        Beep();
    return position >= 0;
}

void CListSearches::Find() {
    CRegister &reg = GetRegister();
    // A reference to the register's own pointer, so that moving the condition into it below also
    // stores it. The dialog gets a clone and can be cancelled without effect.
    std::unique_ptr<CFieldMatchData> &last = reg.m_lastCriterion;
    CFindRecordDlg dialog(reg, nullptr);
    dialog.m_condition.reset(last ? last->Clone() : nullptr);
    if (!dialog.RunModal())
        return;
    // The classes are compared first, so IsEqual only meets a condition of the same class. The
    // document counts as modified only if the criterion differs.
    if (!last || last->GetClass() != dialog.m_condition->GetClass() || !last->IsEqual(*dialog.m_condition)) {
        last = std::move(dialog.m_condition);
        reg.GetDocument().SetModifiedFlag();
    }
    m_lastFindWasSingle = true;
    FindAndSelect(dialog.m_startAtTop);
}

void CListSearches::PowerFind() {
    CRegister &reg = GetRegister();
    CPowerFindDlg dialog(reg, nullptr);
    dialog.m_editor.Filter() = reg.m_lastFilter;
    if (!dialog.RunModal())
        return;
    // Repeating the same filter neither stores it again nor marks the document as modified.
    if (!reg.m_lastFilter.IsEqual(dialog.m_editor.Filter())) {
        reg.m_lastFilter = dialog.m_editor.Filter();
        reg.GetDocument().SetModifiedFlag();
    }
    m_lastFindWasSingle = false;
    FindAndSelect(dialog.m_startAtTop);
}

void CListSearches::FindAndSelect(BOOL fromTop) {
    const CRegister &reg = GetRegister();
    CEntryMatchData filter;
    if (!m_lastFindWasSingle)
        filter = reg.m_lastFilter;
    else if (reg.m_lastCriterion) // another database may have been opened since
        filter.Add(std::unique_ptr<CFieldMatchData>(reg.m_lastCriterion->Clone()));

    CRegisterIndex &index = *m_view.GetCurrentIndex();
    // Starts one past the current record: from position 4 the search begins at 5, so the current
    // record is not found again.
    const int start = fromTop ? 0 : index.FindRecordPosition(m_view.GetCurrentRecordNo()) + 1;
    const int position = index.FindMatch(filter, start, kNoRecord, CRegisterIndex::WarnWhenLengthy);
    // Without a match there is no next one to go to, and the selection stays where it is.
    m_findNextPossible = position >= 0;
    if (m_findNextPossible)
        m_view.SelectRecord(index.m_entries[position], FALSE);
    else
        Beep();
}

// --- Listing those that are found

bool CListSearches::CanSearch() const {
    return GetRegister().GetRecordCount() > 0 && GetRegister().FindIndex(kSearchResultsIndex);
}

void CListSearches::Search() {
    // Relies on CanSearch, which makes sure that the index of results exists.
    const CRegisterIndex &results = *GetRegister().FindIndex(kSearchResultsIndex);
    CSavedSearch search;
    search.m_name = "User search";
    // The sheet opens with the filter, order and columns of the results as they stand, so the user
    // can refine them.
    search.m_filter = results.m_filter;
    search.m_sortOrder = results.m_sortOrder;
    search.m_columns = results.m_columns;
    // Only a search that found something is remembered and can become a favourite.
    if (CSearchParametersSheet(GetRegister(), search, nullptr).RunModal() && ShowSearchResults(search))
        m_lastSearch = search;
}

BOOL CListSearches::ShowSearchResults(const CSavedSearch &search) {
    CRegisterIndex *results = FillSearchResults(GetRegister(), search.m_filter, search.m_sortOrder, search.m_columns);
    // The results are filled into an index that the view may already be showing. It is refreshed
    // before the test below, so that it does not keep old rows when nothing was found.
    if (results == m_view.GetCurrentIndex()) // its rows and columns are others now
        m_view.OnUpdate(nullptr, kEverythingChanged, nullptr);
    if (!results || results->m_entries.GetSize() == 0) {
        Beep();
        return FALSE;
    }
    InfoBox("SearchResult", 0, "%d matching record(s) found", results->m_entries.GetSize());
    results->m_searchName = search.m_name;
    m_view.ClearFindBox();
    return m_view.GoToRecord(&results->m_name, kNoRecord);
}

// --- Favourites

bool CListSearches::CanAddFavourite() const {
    return m_lastSearch && GetRegister().m_savedSearches.GetSize() < kMostFavourites;
}

void CListSearches::AddFavourite() {
    CPersistentObjectArray<CSavedSearch> &favourites = GetRegister().m_savedSearches;
    const CString kind = SavedSearchKindName(FALSE);
    CStringArray takenNames;
    // The names in use are handed to the prompt along with the suggestion.
    for (int i = 0; i < favourites.GetSize(); ++i)
        takenNames.Add(favourites[i]->m_name);
    CString name = "New " + kind;
    if (!PromptNewItemName(name, nullptr, kind, takenNames))
        return;
    m_lastSearch->m_name = name;
    // Leaves m_lastSearch empty, so CanAddFavourite is false until another search succeeds and the
    // same one is not added twice.
    favourites.Add(std::make_unique<CSavedSearch>(*std::exchange(m_lastSearch, {})));
    GetRegister().GetDocument().SetModifiedFlag();
}

void CListSearches::OrganiseFavourites() {
    CRegister &reg = GetRegister();
    COrganiseSavedSearchesDlg dialog(reg, nullptr);
    if (!dialog.RunModal())
        return;
    reg.m_savedSearches = std::move(dialog.m_searches);
    reg.GetDocument().SetModifiedFlag();
}

void CListSearches::RunFavourite(int number) {
    // The number counts from 0, like the one ListFavourites adds to FirstFavourite. A number
    // beyond the list does nothing.
    if (number < GetRegister().m_savedSearches.GetSize())
        ShowSearchResults(*GetRegister().m_savedSearches[number]);
}

void CListSearches::ListFavourites(CIconMenu &menu) const {
    constexpr int kFixedItems = 2;
    // Takes items from the top until the two fixed ones at the end are left. Five favourites and a
    // separator above them make 8 items, of which 6 go.
    while (menu.GetMenuItemCount() > kFixedItems)
        menu.DeleteItem(0, MF_BYPOSITION);
    const CPersistentObjectArray<CSavedSearch> &favourites = GetRegister().m_savedSearches;
    // Put in first at the top; the favourites are then inserted before it and push it down to the
    // fixed items.
    if (!favourites.IsEmpty())
        menu.InsertSeparator(0, MF_BYPOSITION);
    const CValueScope namesStay(menu.m_expandsTerms, FALSE);
    // The limit keeps the command ids within kMostFavourites. A doubled & shows as a single one in
    // a menu, so "A & B" appears as it was typed.
    for (int i = 0; i < std::min(favourites.GetSize(), kMostFavourites); ++i)
        menu.InsertItem(i, MF_BYPOSITION, command::FirstFavourite + i, ReplaceChar(favourites[i]->m_name, '&', "&&"),
                        int(FindPictureCommand(kFavouriteCell)));
}
