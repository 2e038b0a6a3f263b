/*
 * Holds a list of paths in memory, reads and writes it as numbered values in the settings store,
 * and rebuilds the menu entries that show it. Add and Remove change only the memory, so a Save has
 * to follow for the change to last.
 */
#include "platform/window/frames/recent_files.h"

#include "platform/data/base/foreign_letters.h"
#include "platform/data/system/settings_store.h"

#include <algorithm>

static CString GetEntryName(int index) {
    CString name;
    name.Format("File%d", index + 1);
    return name;
}

// Missing or empty values are skipped, so the list closes up over gaps.
void CRecentFiles::Load(const CString &key) {
    m_key = key;
    m_paths.clear();
    CString path;
    for (int i = 0; i < kMost; ++i)
        if (CSettingsStore::Get().ReadText(m_key, GetEntryName(i), path) && !path.IsEmpty())
            m_paths.push_back(path);
}

// Deletes the values past the end too, or a shorter list would bring old paths back at the next
// Load.
void CRecentFiles::Save() const {
    CSettingsStore &store = CSettingsStore::Get();
    for (int i = 0; i < kMost && !m_key.IsEmpty(); ++i)
        if (i < GetCount())
            store.WriteText(m_key, GetEntryName(i), m_paths[i]);
        else
            store.DeleteValue(m_key, GetEntryName(i));
}

void CRecentFiles::Add(const CString &path) {
    Remove(path);
    m_paths.insert(m_paths.begin(), path);
    m_paths.resize(std::min(m_paths.size(), std::size_t(kMost)));
}

void CRecentFiles::Remove(const CString &path) { std::erase(m_paths, path); }

// "&1 " to "&9 " and "1&0 ", then the path, its front cut away when it is long.
static CString GetMenuText(int index, const CString &path) {
    constexpr int kLongest = 30;
    const int length = CountLetters(path);
    // Of 50 letters the last 27 stay behind the dots, 30 in all. The ampersands are doubled
    // afterwards, so no pair is cut apart.
    CString text = length <= kLongest ? path : "..." + MidLetters(path, length - (kLongest - 3), kLongest - 3);
    text.Replace("&", "&&");
    CString number;
    number.Format(index < 9 ? "&%d " : "1&0 ", index + 1);
    return number + text;
}

void CRecentFiles::UpdateMenu(CCmdUI &first) const {
    if (!first.m_pMenu || first.m_pSubMenu)
        return;
    CMenu &menu = *first.m_pMenu;
    // Read before the deletion below removes the entry that holds this text.
    if (m_emptyText.IsEmpty())
        m_emptyText = menu.GetMenuString(first.m_nID, MF_BYCOMMAND);
    // An earlier call may have added entries for all these ids; left in, they would show twice.
    for (int i = 0; i < kMost; ++i)
        menu.DeleteMenu(first.m_nID + i, MF_BYCOMMAND);
    for (int i = 0; i < GetCount(); ++i)
        menu.InsertMenu(int(first.m_nIndex) + i, MF_BYPOSITION, first.m_nID + i, GetMenuText(i, m_paths[i]));
    if (m_paths.empty())
        menu.InsertMenu(first.m_nIndex, MF_BYPOSITION | MF_GRAYED, first.m_nID, m_emptyText);
    first.m_bEnableChanged = true;
}
