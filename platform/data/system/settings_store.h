#pragma once

#include "platform/data/base/string.h"

#include <memory>

// What the program remembers between runs: texts and numbers by name, under keys that form paths ("a\b"). Kept in one
// UTF-8 text file of the user's configuration folder, with a "[key]" line before its values, each name="text" or
// name=number; bytes without a letter stand as \xNN. A damaged line loses only itself. Names ignore case. Other users
// can't read them.
class CSettingsStore {
public:
    static CSettingsStore &Get();

    bool HasKey(const CString &key);
    BOOL CreateKey(const CString &key);

    // A value of the other kind counts as absent; an absent one leaves the variable alone.
    BOOL ReadText(const CString &key, const CString &name, CString &text);
    BOOL ReadNumber(const CString &key, const CString &name, DWORD &number);
    // FALSE when the store cannot be written, now or at the last Save.
    BOOL WriteText(const CString &key, const CString &name, const CString &text);
    BOOL WriteNumber(const CString &key, const CString &name, DWORD number);
    BOOL DeleteValue(const CString &key, const CString &name);

    // Replaces the file in one step, when anything has changed. FALSE leaves the old file and the changes as they were.
    // What another running program has saved meanwhile stays, unless it was changed here too.
    BOOL Save();

    // Another folder, read anew; tests begin with an empty one. Unset, it lies below the user's configuration folder.
    void SetFolder(const CString &folder);
    CString GetFilePath();
    // The folder, which no other user may enter from now on; empty when that can't be had.
    CString MakePrivateFolder();

private:
    CSettingsStore();
    ~CSettingsStore();
    struct Content;
    std::unique_ptr<Content> m_content;
};
