#pragma once

#include "platform/window/frames/menu.h"

// The files that were open last, newest first. Kept as "File1" to "File10" under a key of the settings store.
class CRecentFiles {
public:
    static constexpr int kMost = 10;

    void Load(const CString &key);
    void Save() const;
    void Add(const CString &path);
    void Remove(const CString &path);
    int GetCount() const { return int(m_paths.size()); }
    const CString &operator[](int index) const { return m_paths[index]; }

    // Asked of the first entry, rewrites all of them in the menu; their ids follow each other.
    void UpdateMenu(CCmdUI &first) const;

private:
    CString m_key;
    std::vector<CString> m_paths;
    mutable CString m_emptyText; // what the menu shows without a file
};
