#include "app/backup/file_rotation.h"

#include "core/files/files.h"
#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr int kMostBackups = 9;

template <class Action> BOOL Try(const CString &path, Action action) {
    try {
        action();
        return TRUE;
    } catch (const CFileException &) {
    }
    WarningBox(nullptr, 0, "%s", FileErrorText(kRenameFile, path).GetString());
    return FALSE;
}

BOOL Rename(const CString &from, const CString &to) {
    return Try(from, [&] { CFile::Rename(from, to); });
}

BOOL Replace(const CString &from, const CString &to) {
    return Try(to, [&] { CFile::Replace(from, to); });
}

// Each file takes the next name, up to the first free one; one that reaches the last name goes. What fails leaves them
// as they were.
BOOL MoveUp(const std::vector<CString> &names) {
    RemoveQuietly(names.back());
    const std::size_t count =
        std::find_if(names.begin(), names.end() - 1, [](const CString &name) { return !FileExists(name); }) -
        names.begin();
    for (std::size_t i = count; i-- > 0;)
        if (!Rename(names[i], names[i + 1])) {
            while (++i < count)
                Rename(names[i + 1], names[i]);
            return FALSE;
        }
    RemoveQuietly(names.back());
    return TRUE;
}

// By a second name or, on a stick, by a copy, so that the first name holds a database at every moment.
BOOL Keep(const CString &path, const CString &kept) {
    if (CFile::Link(path, kept))
        return TRUE;
    std::int64_t time = 0;
    std::error_code error;
    if (GetFileWriteTime(path, time) && std::filesystem::copy_file(PathToDisk(path), PathToDisk(kept), error)) {
        SetFileTimes(kept, time); // or it would look like somebody else's when it is put back
        return TRUE;
    }
    RemoveQuietly(kept); // the disk is full
    return Rename(path, kept);
}

} // namespace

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

std::vector<CString> ListSafetyNames(const CString &path, int count) {
    const std::vector<CString> names = ListBackupNames(path, std::max(count, 1));
    return names.empty() ? ListBackupNames(path, 2) : names;
}

bool RefuseTakenName(const CFileException &exception) {
    if (exception.m_cause != CFileException::alreadyExists && exception.m_cause != CFileException::sharingViolation)
        return false;
    WarningBox(
        nullptr, 0,
        "Temporary file %s already exists - cannot continue.\n\nAnother program may be saving in this folder just "
        "now. Please try again in a moment.",
        exception.m_strFileName.GetString());
    return true;
}

BOOL PutInPlace(const CNewFile &file, const CString &path, const std::vector<CString> &backups) {
    const CString &newFile = file.GetFilePath();
    if (!file.HasItsName()) // a program that knows no locks has put its own there
        return Try(newFile, [&] { ThrowFileException(CFileException::sharingViolation, 0, newFile); });
    if (!FileExists(path))
        return Rename(newFile, path);
    if (backups.empty())
        return Replace(newFile, path);

    const CString kept = path + ".being-replaced"; // names that no user gives to a copy of his own
    std::vector<CString> names{kept};
    names.insert(names.end(), backups.begin(), backups.end());
    names.push_back(path + ".being-removed");
    if (!MoveUp(names)) // what an interrupted save has kept
        return FALSE;
    if (!Keep(path, kept))
        return FALSE;
    if (!Replace(newFile, path)) {
        if (FileExists(path))
            RemoveQuietly(kept);
        else
            Rename(kept, path);
        return FALSE;
    }
    if (MoveUp(names))
        return TRUE;
    Replace(kept, path);
    return FALSE;
}
