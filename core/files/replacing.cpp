/*
 * Settles which file a path really stands for and whether it is a database, judged by its first
 * two bytes and not by its extension.
 */
#include "core/files/replacing.h"

#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"

#include <filesystem>

CString FollowLink(const CString &path) {
    std::error_code error;
    const std::filesystem::path link = PathToDisk(path);
    if (!std::filesystem::is_symlink(link, error))
        return path;
    // canonical fails on a link whose target doesn't exist; then the path stays as given.
    const std::filesystem::path file = std::filesystem::canonical(link, error);
    return error ? path : PathFromDisk(file.native());
}

BOOL IsSameFile(const CString &path, const CString &other) {
    std::error_code error;
    return std::filesystem::equivalent(PathToDisk(path), PathToDisk(other), error);
}

BOOL IsDatabase(const CString &path) {
    BYTE mark[2] = {};
    try {
        CFile(path, CFile::modeRead).Read(mark, sizeof mark);
    } catch (const CFileException &) { // there is none
    }
    // The low byte comes first: 13 FD on the disk gives 0xFD13. A missing or shorter file leaves
    // zeros, which don't match.
    return (mark[0] | mark[1] << 8) == kDatabaseMark;
}

CString RefuseDatabase(const CString &path) {
    CString text;
    if (IsDatabase(path))
        text.Format(kIsDatabaseText, path.GetString());
    return text;
}
