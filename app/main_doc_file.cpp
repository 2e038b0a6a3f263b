// Saving: a complete new file takes the place of the old one, which becomes the newest of the numbered backups.

#include "app/main_doc.h"

#include "core/errors.h"
#include "core/files.h"
#include "core/messages.h"
#include "core/paths.h"
#include "core/preferences.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "platform/data/code_page.h"
#include "platform/data/ids.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr const char *kTemporaryName = "_$t7m6p5.123";
constexpr int kMostBackups = 9;
constexpr int kDaysBetweenBackups = 8, kDaysBetweenReminders = 2;

// Runs a file operation; a failure is told to the user.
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
BOOL RenameFile(const CString &from, const CString &to) {
    return Try(kRenameFile, from, [&] { CFile::Rename(from, to); });
}
void RemoveQuietly(const CString &path) {
    try {
        CFile::Remove(path);
    } catch (const CFileException &) {
    }
}

// The file behind a symbolic link is saved, or the link would be replaced and its file stay old.
CString FollowLink(const CString &path) {
    std::error_code error;
    const std::filesystem::path link = PathToDisk(path);
    if (!std::filesystem::is_symlink(link, error))
        return path;
    const std::filesystem::path file = std::filesystem::canonical(link, error);
    return error ? path : PathFromDisk(file.native());
}

// Kennel.sdg has the backups Kennel.sd1, the newest, to Kennel.sd9. A backup that was opened is none of its own.
std::vector<CString> ListBackupNames(const CString &path) {
    std::vector<CString> names;
    for (int number = 1; number <= std::min(g_nBackupCount, kMostBackups); ++number) {
        CString name = path;
        name.SetAt(name.GetLength() - 1, char('0' + number));
        if (name != path)
            names.push_back(name);
    }
    return names;
}

// Makes room for the newest one; the oldest goes.
BOOL RotateBackups(const std::vector<CString> &names) {
    for (std::size_t i = names.size(); i-- > 0;) {
        if (!FileExists(names[i]))
            continue;
        if (!(i + 1 == names.size() ? RemoveFile(names[i]) : RenameFile(names[i], names[i + 1])))
            return FALSE;
    }
    return TRUE;
}

} // namespace

BOOL CMainDoc::OnSaveDocument(const CString &name) {
    const CString path = FollowLink(name);
    if (path.IsEmpty() || IsTransactionOpen()) // the file would hold what nobody has confirmed
        return FALSE;
    if (!SplitNameAndExtension(path, nullptr, nullptr)) {
        WarningBox(nullptr, 0, "Filename must have an extension");
        return FALSE;
    }
    const CString temporary = CombinePath(GetFolderOfPath(path), kTemporaryName);
    RemoveQuietly(temporary);
    if (FileExists(temporary)) {
        WarningBox(nullptr, 0, "Temporary file %s already exists - cannot continue", temporary.GetString());
        return FALSE;
    }
    const BOOL wasModified = IsModified();
    if (!WriteFile(temporary, path)) {
        RemoveQuietly(temporary);
        return FALSE;
    }
    if (!PutInPlace(temporary, path)) { // what was written stays until the next attempt
        SetModifiedFlag(wasModified);
        return FALSE;
    }
    CFile::SyncFolder(GetFolderOfPath(path));
    SetModifiedFlag(FALSE);
    if (m_isAutoSaving)
        m_hasAutoSaved = TRUE;
    RemindOfBackup();
    return TRUE;
}

BOOL CMainDoc::WriteFile(const CString &temporary, const CString &path) {
    try {
        CFile::CreateLike(temporary, path);
    } catch (const CFileException &exception) {
        ReportFileError(path, exception, TRUE, kSaveFailedText);
        return FALSE;
    }
    const auto progress = EngineHost().ShowProgress({.message = "Saving Database..."});
    return SaveWithProgress(path, temporary, *this);
}

BOOL CMainDoc::PutInPlace(const CString &temporary, const CString &path) {
    const auto replace = [&] { return Try(kRenameFile, temporary, [&] { CFile::Replace(temporary, path); }); };
    if (!FileExists(path))
        return RenameFile(temporary, path);
    const std::vector<CString> backups = ListBackupNames(path);
    if (m_hasAutoSaved || backups.empty())
        return replace();
    if (!RotateBackups(backups))
        return FALSE;
    if (CFile::Link(path, backups.front())) // so the name holds a whole database at every moment
        return replace();
    if (!RenameFile(path, backups.front()))
        return FALSE;
    if (RenameFile(temporary, path))
        return TRUE;
    RenameFile(backups.front(), path); // never without a database of that name
    return FALSE;
}

void CMainDoc::RemindOfBackup() {
    CDate &last = GetRecentLists().m_lastBackup;
    if (last.IsEmpty()) {
        last.SetToday();
        return;
    }
    CDate due = last;
    due.AddDays(kDaysBetweenBackups);
    if (!due.IsBeforeToday())
        return;
    InfoBox("BackupReminder", 0,
            "This database has not been backed up for at least a week.\n\nIt is important to take regular backups to "
            "avoid loss of data e.g. as a result of hard drive failure.\n\nTo make a backup, select Backup from the "
            "Database menu. Or, you can make backups of your database file(s) outside of the program. Please refer to "
            "the Databases chapter of the Reference Manual for further information.");
    last.AddDays(kDaysBetweenReminders);
}
