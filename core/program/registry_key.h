#pragma once

#include "platform/data/base/string.h"

// A key of the settings store. Reading a value that is absent or of the other kind answers FALSE and leaves the
// variable alone.
class CRegistryKey {
public:
    void Close() { m_open = false; }

    BOOL QueryDWord(const CString &name, DWORD &value) const;
    BOOL QueryString(const CString &name, CString &text) const;
    BOOL SetDWord(const CString &name, DWORD value);
    BOOL SetString(const CString &name, const CString &text);
    BOOL DeleteValue(const CString &name);

private:
    friend BOOL OpenRegistryKey(CRegistryKey &key, const CString &path, BOOL openOnly);
    CString m_path;
    bool m_open = false;
};

// The key below which the program keeps everything; set once at start-up.
void SetRegistryRoot(const CString &path);
const CString &GetRegistryRoot();
// Below the root, with or without a leading "\". A missing key is made, unless only opening.
BOOL OpenRegistryKey(CRegistryKey &key, const CString &path, BOOL openOnly = FALSE);

// Save or load one value. A failed write clears success; an absent value, or one out of range, gives the default.
void ExchangeRegDWord(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, int &value, int initial);
void ExchangeRegDWordInRange(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, int &value,
                             int initial, int least, int most);
void ExchangeRegString(BOOL &success, BOOL saving, CRegistryKey &key, const CString &name, CString &text,
                       const CString &initial);
