#pragma once

#include "platform/data/base/string.h"

#include <cstdint>

// What is asked before a file takes the place of another.

// The file behind a symbolic link is written, or the link would be replaced and its file stay old.
CString FollowLink(const CString &path);
BOOL IsSameFile(const CString &path, const CString &other); // by whatever name or link

// A database begins with it, also one that has another extension because it is a backup.
inline constexpr std::uint16_t kDatabaseMark = 0xFD13;
BOOL IsDatabase(const CString &path);

// Nothing but a database may take the place of one, whatever the user has answered.
inline constexpr char kIsDatabaseText[] =
    "%s is a database, and nothing else may take its place. Please choose another name.";
CString RefuseDatabase(const CString &path); // that text; empty for any other file
