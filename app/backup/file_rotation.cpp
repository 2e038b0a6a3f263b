#include "app/backup/file_rotation.h"

#include "core/files/files.h"
#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr int kMostBackups = 9;

template <class Action> BOOL Try(int operation, const CString &path, Action action) {
    try {
        action();
        return TRUE;
    } catch (const CFileException &) {
    }
    WarningBox(nullptr, 0, "%s", FileErrorText(operation, path).GetString());
    return FALSE;
}

BOOL RemoveFile(const CString &path) {
    return Try(kDeleteFile, path, [&] { CFile::Remove(path); });
}

} // namespace

BOOL RenameFile(const CString &from, const CString &to) {
    return Try(kRenameFile, from, [&] { CFile::Rename(from, to); });
}

BOOL ReplaceFile(const CString &from, const CString &to) {
    return Try(kRenameFile, from, [&] { CFile::Replace(from, to); });
}

void RemoveQuietly(const CString &path) {
    try {
        CFile::Remove(path);
    } catch (const CFileException &) {
    }
}

CString FollowLink(const CString &path) {
    std::error_code error;
    const std::filesystem::path link = PathToDisk(path);
    if (!std::filesystem::is_symlink(link, error))
        return path;
    const std::filesystem::path file = std::filesystem::canonical(link, error);
    return error ? path : PathFromDisk(file.native());
}

std::vector<CString> ListBackupNames(const CString &path, int count) {
    std::vector<CString> names;
    for (int number = 1; number <= std::min(count, kMostBackups); ++number) {
        CString name = path;
        name.SetAt(name.GetLength() - 1, char('0' + number));
        if (name != path)
            names.push_back(name);
    }
    return names;
}

BOOL RotateBackups(const std::vector<CString> &names) {
    for (std::size_t i = names.size(); i-- > 0;) {
        if (!FileExists(names[i]))
            continue;
        if (!(i + 1 == names.size() ? RemoveFile(names[i]) : RenameFile(names[i], names[i + 1])))
            return FALSE;
    }
    return TRUE;
}
