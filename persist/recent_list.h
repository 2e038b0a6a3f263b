#pragma once

#include "core/program/registry_key.h"
#include "platform/data/files/archive.h"

// The texts or files used last, newest first.
//
//   archive   BYTE 1 | DWORD files | DWORD maximum | the entries as an array of texts
//   text      a list of 4 texts: "a", files as a three-state letter, the maximum, the list of entries
//   settings  "Mode", "Max", "Count", "Item0" to "Item8"
class CRecentList {
public:
    static constexpr int kDefaultMaximum = 9;

    void Reset() { *this = CRecentList(); }
    void Add(const CString &entry); // moves an old entry to the front; drops the last one of a full list
    void RemoveAt(int index);

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE keeps what could be read
    void Serialize(CArchive &archive);
    BOOL ExchangeSettings(BOOL saving, CRegistryKey &key); // FALSE when a value could not be written

    int m_mode = 0; // not 0: paths of files
    CStringArray m_entries;
    int m_maximum = kDefaultMaximum;
};
