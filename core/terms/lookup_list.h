#pragma once

#include "platform/data/base/collections.h"

// Replacement texts out of a file with one "text,replacement" a line. Case and accents of the text don't count, and the
// first of equal texts does.
class CLookupList {
public:
    // FALSE with a text for the user when the file cannot be read.
    BOOL Load(const CString &path, CString &error, char separator = ',');
    int GetCount() const { return int(m_entries.size()); }
    // Null when the list has none.
    const CString *Lookup(const CString &text, int *index = nullptr) const;

private:
    struct Entry {
        CString text, replacement;
    };
    std::vector<Entry> m_entries; // sorted by text
};
