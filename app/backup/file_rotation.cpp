#include "app/backup/file_rotation.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"

#include <algorithm>
#include <filesystem>

namespace {

void MoveBack(const CString &from, const CString &to) {
    try {
        CFile::Rename(from, to);
    } catch (const CFileException &) { // what went wrong first is told
    }
}

// Each file takes the next name, up to the first free one; one that reaches the last name goes. What fails leaves them
// as they were.
void MoveUp(const std::vector<CString> &names) {
    RemoveQuietly(names.back());
    const std::size_t count =
        std::find_if(names.begin(), names.end() - 1, [](const CString &name) { return !FileExists(name); }) -
        names.begin();
    std::size_t i = count;
    try {
        for (; i > 0; --i)
            CFile::Rename(names[i - 1], names[i]);
    } catch (const CFileException &) {
        for (; i < count; ++i)
            MoveBack(names[i + 1], names[i]);
        throw;
    }
    RemoveQuietly(names.back());
}

CString GetKeptName(const CString &path) { return path + ".being-replaced"; } // no user gives it to a copy of his own

// It gets that name when it is whole, or half of it would pass for a backup later.
bool Copy(const CString &path, const CString &kept) {
    const CString copy = path + ".being-copied";
    std::int64_t time = 0;
    std::error_code error;
    try {
        if (GetFileWriteTime(path, time) &&
            std::filesystem::copy_file(PathToDisk(path), PathToDisk(copy),
                                       std::filesystem::copy_options::overwrite_existing, error)) {
            CFile(copy, CFile::modeReadWrite).SyncToDisk();
            SetFileTimes(copy, time); // or it would look like somebody else's when it is put back
            CFile::Rename(copy, kept);
            return true;
        }
    } catch (const CFileException &) {
    }
    RemoveQuietly(copy); // the disk is full
    return false;
}

// By a second name or, on a stick, by a copy, so that the first name holds a database at every moment. Where there is
// no room for one, PutBackReplaced helps.
void Keep(const CString &path, const CString &kept) {
    if (!CFile::Link(path, kept) && !Copy(path, kept))
        CFile::Rename(path, kept);
}

// A program that knows no locks, or runs on another computer, may have put its own there.
void CheckName(const CNewFile &file) {
    if (!file.HasItsName())
        ThrowFileException(CFileException::sharingViolation, 0, file.GetFilePath());
}

// 0: it was not saved by hand, or there is none. A restored file has the time of its backup.
std::int64_t GetTimeSavedByHand(const CString &path) {
    char head[32] = {};
    std::int64_t time = 0;
    try {
        CFile(path, CFile::modeRead).Read(head, sizeof head);
    } catch (const CFileException &) {
        return 0;
    }
    const bool isByHand = std::string_view(head, sizeof head).find(kSavedByItself) == std::string_view::npos;
    return isByHand && GetFileWriteTime(path, time) ? time : 0;
}

// Throws when everything is back in its place.
void Exchange(const CNewFile &file, const CString &path, const std::vector<CString> &backups) {
    const CString &newFile = file.GetFilePath();
    CheckName(file);
    if (!FileExists(path))
        return CFile::Rename(newFile, path);
    if (backups.empty())
        return CFile::Replace(newFile, path);

    const CString kept = GetKeptName(path);
    std::vector<CString> names{kept};
    names.insert(names.end(), backups.begin(), backups.end());
    names.push_back(path + ".being-removed");
    MoveUp(names); // what an interrupted save has kept
    Keep(path, kept);
    try {
        CheckName(file); // copying takes its time
        CFile::Replace(newFile, path);
    } catch (const CFileException &) {
        if (FileExists(path))
            RemoveQuietly(kept);
        else
            MoveBack(kept, path);
        throw;
    }
    try {
        MoveUp(names);
    } catch (const CFileException &) {
        CFile::Replace(kept, path);
        throw;
    }
}

} // namespace

void RemoveQuietly(const CString &path) {
    try {
        CFile::Remove(path);
    } catch (const CFileException &) {
    }
}

CKnownFile LookAt(const CString &path) {
    CKnownFile file{path};
    if (GetFileSizeIfRegular(path, file.size))
        GetFileWriteTime(path, file.time);
    return file;
}

std::vector<CString> ListBackupNames(const CString &path, int count) {
    const CString end = path.Right(2);
    const bool isNumbered = IsDigitChar(end[1]) && !IsLetterChar(end[0]);
    CString name = isNumbered ? path + "." + ExpandTerms("~ext~") : path;
    std::vector<CString> names;
    for (int number = 1; number <= std::min(count, kMostBackups); ++number) {
        name.SetAt(name.GetLength() - 1, char('0' + number));
        if (name != path)
            names.push_back(name);
    }
    return names;
}

std::vector<CString> ListSafetyNames(const CString &path, int count) {
    std::vector<CString> names = ListBackupNames(path, kMostBackups);
    // The file itself becomes the first of them.
    const CString newest = *std::ranges::max_element(names, {}, GetTimeSavedByHand);
    std::size_t last = std::clamp<std::size_t>(count, 2, names.size());
    if (names[last - 1] == newest) // it would be pushed out, so there is one more
        last = last < names.size() ? last + 1 : last - 1;
    names.resize(last);
    return names;
}

bool IsBackupName(const CString &path) {
    CString extension;
    SplitNameAndExtension(path, nullptr, &extension);
    std::vector<CString> extensions = ListBackupNames(ExpandTerms("~ext~"), kMostBackups);
    extensions.push_back("bak");
    return std::ranges::any_of(extensions, [&](const CString &one) { return one.CompareNoCase(extension) == 0; });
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

void PutBackReplaced(const CString &path) {
    if (!FileExists(path) && FileExists(GetKeptName(path)))
        MoveBack(GetKeptName(path), path);
}

BOOL PutInPlace(const CNewFile &file, const CString &path, const std::vector<CString> &backups) {
    try {
        Exchange(file, path, backups);
        return TRUE;
    } catch (const CFileException &exception) {
        WarningBox(nullptr, 0,
                   "%s\n\nAnother program may be using it, so everything was left as it was. Please try again in a "
                   "moment, or choose another name or folder.",
                   FileErrorText(kRenameFile, exception.m_strFileName).GetString());
        return FALSE;
    }
}
