/*
 * Keeps one list per path, so a file is read, and its failure reported, once until the tables are
 * cleared.
 */
#include "core/terms/import_lookup.h"

#include "core/program/messages.h"

#include <map>

static std::map<CString, CLookupList> g_tables;

const CLookupList &GetImportLookupTable(const CString &path) {
    // References handed out stay valid as the map grows, but not after ClearImportLookupTables.
    const auto [place, isNew] = g_tables.try_emplace(path);
    CString error;
    if (isNew && !place->second.Load(path, error))
        WarningBox(nullptr, 0, "%s", error.GetString());
    return place->second;
}

void ClearImportLookupTables() { g_tables.clear(); }
