#pragma once

#include "platform/data/base/string.h"

#include <vector>

// The numbered copies that saving and restoring keep of a database. What fails is told to the user.

BOOL RenameFile(const CString &from, const CString &to); // never over another file
BOOL ReplaceFile(const CString &from, const CString &to);
void RemoveQuietly(const CString &path);
// The file behind a symbolic link is written, or the link would be replaced and its file stay old.
CString FollowLink(const CString &path);

// Kennel.sdg has the backups Kennel.sd1, the newest, to Kennel.sd9. A backup that was opened is none of its own.
std::vector<CString> ListBackupNames(const CString &path, int count);
BOOL RotateBackups(const std::vector<CString> &names); // makes room for the newest one; the oldest goes
