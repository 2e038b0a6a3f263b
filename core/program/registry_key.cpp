/*
 * Reads and writes the program's values in CSettingsStore through keys named relative to one root.
 * SetRegistryRoot comes first, since OpenRegistryKey joins the root into the key's full path and a
 * later change does not reach keys already open. The key passes that path with each call; while
 * closed it answers FALSE without touching the store. The Exchange functions let the same list of
 * calls serve for loading and for saving.
 */
#include "core/program/registry_key.h"

#include "platform/data/system/settings_store.h"

#include <climits>

namespace {

CString g_root;

} // namespace

BOOL CRegistryKey::QueryDWord(const CString &name, DWORD &value) const {
    return m_open && CSettingsStore::Get().ReadNumber(m_path, name, value);
}

BOOL CRegistryKey::QueryString(const CString &name, CString &text) const {
    return m_open && CSettingsStore::Get().ReadText(m_path, name, text);
}

BOOL CRegistryKey::SetDWord(const CString &name, DWORD value) {
    return m_open && CSettingsStore::Get().WriteNumber(m_path, name, value);
}

BOOL CRegistryKey::SetString(const CString &name, const CString &text) {
    return m_open && CSettingsStore::Get().WriteText(m_path, name, text);
}

BOOL CRegistryKey::DeleteValue(const CString &name) {
    return m_open && CSettingsStore::Get().DeleteValue(m_path, name);
}

void SetRegistryRoot(const CString &path) {
    g_root = path;
    g_root.TrimRight("\\");
}

const CString &GetRegistryRoot() { return g_root; }

BOOL OpenRegistryKey(CRegistryKey &key, const CString &path, BOOL openOnly) {
    CString below = path;
    below.TrimLeft("\\");
    // The separator goes in only between two non-empty parts: root "A\B" and path "\C" give
    // "A\B\C", while an empty path gives the root itself.
    const CString full = g_root.IsEmpty() || below.IsEmpty() ? g_root + below : g_root + "\\" + below;
    CSettingsStore &store = CSettingsStore::Get();
    key.m_path = full;
    key.m_open = store.HasKey(full) || (!openOnly && store.CreateKey(full));
    return key.m_open;
}

void ExchangeRegDWord(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, int &value, int initial) {
    // The full range of int lets any stored number pass.
    ExchangeRegDWordInRange(success, saving, key, name, value, initial, INT_MIN, INT_MAX);
}

void ExchangeRegDWordInRange(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, int &value,
                             int initial, int least, int most) {
    if (saving) {
        // The write comes before && so that it still happens after an earlier failure.
        success = key.SetDWord(name, DWORD(value)) && success;
        return;
    }
    DWORD stored;
    // A number out of range gives the default, not the nearest bound: with 2 to 5, a stored 9
    // becomes initial.
    value = key.QueryDWord(name, stored) && int(stored) >= least && int(stored) <= most ? int(stored) : initial;
}

void ExchangeRegString(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, CString &text,
                       const CString &initial) {
    if (saving)
        success = key.SetString(name, text) && success;
    else if (CString stored; key.QueryString(name, stored))
        text = stored;
    else
        text = initial;
}
