/*
 * Fills the preference variables from the settings store and writes them back by walking
 * g_preferences. std::visit hands each row's typed pointer to the Load or Save overload for that
 * type, so a new kind of variable needs one of each. The registry root must be set before either
 * walk, since both open their key below it.
 */
#include "core/program/preferences.h"

#include "core/program/registry_key.h"
#include "core/texts/numbers.h"

#include <algorithm>

namespace {

constexpr char kPreferencesKey[] = "Preferences";

void Load(const CRegistryKey &key, const CPreference &row, int &number) {
    DWORD stored;
    number = key.QueryDWord(row.name, stored) ? int(stored) : std::get<int>(row.initial);
    // With the range 0 to 3, a stored 7 becomes 3.
    if (&number == &g_nMeasurementUnits) // an index into tables
        number = std::clamp(number, row.least, row.most);
}

void Load(const CRegistryKey &key, const CPreference &row, COLORREF &colour) {
    CString stored;
    // The default goes in first, so it stands when nothing is stored.
    colour = std::get<COLORREF>(row.initial);
    if (key.QueryString(row.name, stored))
        ParseUIntText(stored.View(), colour);
}

void Load(const CRegistryKey &key, const CPreference &row, CString &text) {
    CString stored;
    text = key.QueryString(row.name, stored) ? stored : std::get<CString>(row.initial);
}

BOOL Save(CRegistryKey &key, const char *name, int number) { return key.SetDWord(name, DWORD(number)); }
BOOL Save(CRegistryKey &key, const char *name, COLORREF colour) { return key.SetString(name, FormatUIntText(colour)); }
BOOL Save(CRegistryKey &key, const char *name, const CString &text) { return key.SetString(name, text); }

} // namespace

void LoadPreferences() {
    CRegistryKey key;
    // If the key is absent it stays closed, every query fails and each row gets its default.
    OpenRegistryKey(key, kPreferencesKey, TRUE);
    for (const CPreference &row : g_preferences)
        std::visit([&](auto *variable) { Load(key, row, *variable); }, row.variable);
}

BOOL SavePreferences() {
    CRegistryKey key;
    if (!OpenRegistryKey(key, kPreferencesKey))
        return FALSE;
    BOOL success = TRUE;
    // Save stands before && so that one failed write does not keep the later rows from being
    // written.
    for (const CPreference &row : g_preferences)
        std::visit([&](auto *variable) { success = Save(key, row.name, *variable) && success; }, row.variable);
    return success;
}
