/*
 * Reads and writes a user's named search, compares two of them and tests whether one fits a
 * register. One Serialize serves both directions, so the order of its calls is the stored layout.
 * Equality takes in the name, while fitting looks at the filter, the sort order and the columns
 * alone.
 */
#include "db/lists/saved_search.h"

#include "core/program/errors.h"
#include "core/terms/terms.h"
#include "db/register.h"

static constexpr WORD kVersion = 1;

BOOL CSavedSearch::IsEqual(const CPersistentObject &other) const {
    const auto &search = static_cast<const CSavedSearch &>(other);
    return search.m_name == m_name && search.m_filter.IsEqual(m_filter) && search.m_sortOrder.IsEqual(m_sortOrder) &&
           search.m_columns.IsEqual(m_columns);
}

BOOL CSavedSearch::FitsRegister(CRegister &reg) const {
    return m_filter.m_conditions.FitsRegister(reg) && m_sortOrder.m_components.FitsRegister(reg) &&
           m_columns.FitsRegister(reg);
}

void CSavedSearch::Serialize(CArchive &archive) {
    WORD version = kVersion;
    if (archive.IsLoading())
        Clear();
    SerializeValues(archive, version);
    if (version > kVersion)
        ThrowFileFormatError(8105, 1);
    SerializeValues(archive, m_name);
    m_filter.Serialize(archive);
    m_sortOrder.Serialize(archive);
    // Storing writes kVersion, so only a loaded text of version 0 takes the first branch.
    if (version == 0)
        m_columns.LoadFieldIds(archive);
    else
        m_columns.Serialize(archive);
}

static CString Name(BOOL forTags, const char *ending) {
    // For tags and " Search" this gives "Favourite Tag Search", or "Favorite Tag Search" in
    // American spelling.
    return (g_bAmericanEnglish ? "Favorite" : "Favourite") + CString(forTags ? " Tag" : "") + ending;
}
CString SavedSearchKindName(BOOL forTags) { return Name(forTags, " Search"); }
CString SavedSearchKindPlural(BOOL forTags) { return Name(forTags, " Searches"); }
CString SavedSearchShortName(BOOL forTags) { return forTags ? "Tag Search" : "Search"; }
