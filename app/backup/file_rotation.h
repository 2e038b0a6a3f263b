#pragma once

#include "platform/data/base/string.h"

#include <vector>

class CFileException;
class CNewFile;

// The numbered copies that saving and restoring keep of a database. What fails is told to the user.

void RemoveQuietly(const CString &path);

// A file as it was when it was read or written here. Other figures mean that somebody has saved since; inodes don't
// count, for on sticks and shares they change by themselves.
struct CKnownFile {
    CString path;
    std::int64_t size = -1, time = 0; // -1: there is none
    bool operator==(const CKnownFile &) const = default;
};
CKnownFile LookAt(const CString &path);
inline CKnownFile g_lastRestored; // it needs no copy as long as nobody changes it, for it is still in its backup

inline constexpr int kMostBackups = 9;
// Kennel.sdg has the backups Kennel.sd1, the newest, to Kennel.sd9; Kennel.2024 has Kennel.2024.sd1, for Kennel.2021 is
// another herd.
std::vector<CString> ListBackupNames(const CString &path, int count);
// The same when nobody saves by hand: neither the file goes, nor what Restore has just replaced, nor the last version
// that somebody did save so. Hence two names at least, and one more when that version has the last of them.
std::vector<CString> ListSafetyNames(const CString &path, int count);
inline constexpr char kSavedByItself[] = "auto-saved"; // stands in the head of a file that auto-save has written
// One of those, or Kennel.bak, in any letter case: a later save or backup will replace such a file.
bool IsBackupName(const CString &path);

// A new file can't be made because a running program has one of that name: tells it, and is true then.
bool RefuseTakenName(const CFileException &exception);

// The complete new file takes the place of an old one, which becomes the newest backup; the oldest goes. Without backup
// names the old file goes. FALSE: database and backups are as they were.
BOOL PutInPlace(const CNewFile &file, const CString &path, const std::vector<CString> &backups);
// When the program was killed in the moment between the two, the old file gets its name back.
void PutBackReplaced(const CString &path);
