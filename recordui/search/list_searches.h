#pragma once

#include "db/lists/saved_search.h"

#include <optional>

class CIconMenu;
class CRecordListView;

// The ways to get at records of the herd list besides scrolling, and what they remember.
class CListSearches {
public:
    explicit CListSearches(CRecordListView &view) : m_view(view) {}

    // --- Going to a listed record
    BOOL QuickSearch(const CString &typed); // FALSE when nobody is called that
    void Find();
    void PowerFind();
    bool CanFindNext() const { return m_findNextPossible; }
    void FindNext() { FindAndSelect(FALSE); }

    // --- Listing those that are found
    bool CanSearch() const;
    void Search();
    BOOL ShowSearchResults(const CSavedSearch &search); // its name describes them; FALSE when there are none

    // --- Favourites
    bool CanAddFavourite() const;
    void AddFavourite(); // the last search
    void OrganiseFavourites();
    void RunFavourite(int number);
    void ListFavourites(CIconMenu &menu) const; // above its last two items

private:
    CRegister &GetRegister() const;
    void FindAndSelect(BOOL fromTop); // by what the register keeps of the last Find or Power Find

    CRecordListView &m_view;
    bool m_findNextPossible = false, m_lastFindWasSingle = false;
    std::optional<CSavedSearch> m_lastSearch;
};
