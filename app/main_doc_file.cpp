// Saving: a complete new file takes the place of the old one, which becomes the newest of the numbered backups.

#include "app/main_doc.h"

#include "app/backup/file_rotation.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/errors.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "platform/data/resources/ids.h"

namespace {

constexpr const char *kTemporaryName = "_$t7m6p5.123";
constexpr int kDaysBetweenBackups = 8, kDaysBetweenReminders = 2;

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
    } catch (const CFileException &exception) { // the folder is at fault, and the temporary name tells nobody anything
        const CFileException ofFolder(exception.m_cause, exception.m_lOsError, GetFolderOfPath(path));
        ReportFileError(path, ofFolder, TRUE, kSaveFailedText);
        return FALSE;
    }
    const auto progress = EngineHost().ShowProgress({.message = "Saving Database..."});
    return SaveWithProgress(path, temporary, *this);
}

BOOL CMainDoc::PutInPlace(const CString &temporary, const CString &path) {
    if (!FileExists(path))
        return RenameFile(temporary, path);
    const std::vector<CString> backups = ListBackupNames(path, g_nBackupCount);
    if (m_hasAutoSaved || backups.empty())
        return ReplaceFile(temporary, path);
    if (!RotateBackups(backups))
        return FALSE;
    if (CFile::Link(path, backups.front())) // so the name holds a whole database at every moment
        return ReplaceFile(temporary, path);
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
