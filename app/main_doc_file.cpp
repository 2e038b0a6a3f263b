// Saving: a complete new file takes the place of the old one, which becomes the newest of the numbered backups.

#include "app/main_doc.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/errors.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"

namespace {

constexpr const char *kTemporaryName = "_$t7m6p5.123";
constexpr int kDaysBetweenBackups = 8, kDaysBetweenReminders = 2;

} // namespace

// The file would hold half of a change, or what nobody has confirmed.
bool CMainDoc::RefuseWhileBusy() const {
    if (IsBusy())
        WarningBox(nullptr, 0,
                   "The database is being changed or saved just now.\n\nPlease wait for the end of that, finish it or "
                   "cancel it, and then try again.");
    return IsBusy();
}

// Whoever closes the database, opens another one or ends the desktop's session comes by here, also when nothing has
// changed yet.
BOOL CMainDoc::SaveModified() {
    if (RefuseWhileBusy())
        return FALSE;
    const bool hasAutoSaved = m_hasAutoSaved && LookAt(m_file.path) == m_file; // and nobody else since
    const CString backup = hasAutoSaved ? ListSafetyNames(m_file.path, g_nBackupCount).front() : CString();
    if (!IsModified() || !FileExists(backup))
        return CKennelDocument::SaveModified();
    const int answer = AskYesNoCancel(nullptr, 0,
                                      "Save changes to %s?\n\nAuto-save has already written changes to this file. The "
                                      "version before them is kept as %s.",
                                      GetTitle().GetString(), backup.GetString());
    return answer == IDYES ? DoFileSave() : answer == IDNO;
}

// "Herd 2.sdg" where there is a Herd.sdg, which may be newer than its backup. "Herd.2024 2.sdg" where there is a
// Herd.2024, for Herd.2024.sdg would have the same backups.
static CString FindFreeName(const CString &path) {
    CString stem, extension, name = path;
    SplitNameAndExtension(path, &stem, &extension);
    for (int number = 2; FileExists(name) || (number == 2 && LookAt(stem).size >= 0); ++number)
        name = stem + " " + FormatIntText(number) + "." + extension;
    return name;
}

BOOL CMainDoc::DoSave(const CString &path, BOOL replace) {
    const bool isBackup = IsBackupName(path);
    if (!path.IsEmpty() && !isBackup)
        return CKennelDocument::DoSave(path, replace);
    if (isBackup && m_isAutoSaving)
        return FALSE;
    CString name = isBackup ? path : GetPathName();
    if (name.IsEmpty())
        name = GetTitle();
    if (IsBackupName(name))
        name = FindFreeName(ChangeFileExtension(name, ExpandTerms("~ext~")));
    return g_documentHost.promptFileName(name, kSaveAsText, false) && DoSave(name, replace);
}

BOOL CMainDoc::OnSaveDocument(const CString &name) {
    const CString path = FollowLink(name);
    if (path.IsEmpty() || RefuseWhileBusy())
        return FALSE;
    if (!SplitNameAndExtension(path, nullptr, nullptr)) {
        WarningBox(nullptr, 0, "Filename must have an extension");
        return FALSE;
    }
    const CKnownFile old = LookAt(path);
    std::vector<CString> backups;
    {
        const CValueScope saving(m_isSaving, true);
        if (!ChooseBackups(old, backups) || !ReplaceFile(old, backups))
            return FALSE;
    }
    CFile::SyncFolder(GetFolderOfPath(path));
    m_hasAutoSaved = IsSavingByItself();
    const bool isSame = IsSavedAgain(old);
    if (isSame)
        SetFileTimes(path, old.time); // or a restored version would pass for the newest
    m_file = LookAt(path);
    if (isSame && old == g_lastRestored)
        g_lastRestored = m_file; // shorter by the mark of auto-save
    SetModifiedFlag(FALSE);
    RemindOfBackup();
    return TRUE;
}

// Nothing has changed since it was read or written.
bool CMainDoc::IsSavedAgain(const CKnownFile &old) {
    return !IsModified() && old == m_file && old.path == FollowLink(GetPathName());
}

// What the old file becomes. FALSE when somebody else has saved it, and it is to stay.
BOOL CMainDoc::ChooseBackups(const CKnownFile &old, std::vector<CString> &backups) {
    const bool isOpenFile = old.path == m_file.path;
    if (!isOpenFile || old.size < 0 || old == m_file) {
        if (!isOpenFile || !m_hasAutoSaved)
            backups = (IsSavingByItself() ? ListSafetyNames : ListBackupNames)(old.path, g_nBackupCount);
        if (IsSavedAgain(old)) // the same herd pushes no other one out
            std::erase_if(backups, FileExists);
        return TRUE;
    }
    if (m_isAutoSaving)
        return FALSE;
    backups = ListSafetyNames(old.path, g_nBackupCount);
    return AskYesNoDefaultNo(
        nullptr, 0,
        "Somebody else, or another program, has changed %s since you opened or saved it.\n\nIf you save now, your "
        "version takes its place, without those changes; the other version is kept as %s. To have both side by side, "
        "choose No, and then Save As from the Database menu.\n\nDo you want to replace it?",
        old.path.GetString(), backups.front().GetString());
}

BOOL CMainDoc::ReplaceFile(const CKnownFile &old, const std::vector<CString> &backups) {
    const CString &path = old.path, folder = GetFolderOfPath(path);
    try {
        CFile::CheckReplaceable(path);
    } catch (const CFileException &) {
        WarningBox(nullptr, 0,
                   "%s is write-protected or in use, so it was left as it is.\n\nTo keep your changes, choose Save As "
                   "from the Database menu and save them under another name.",
                   path.GetString());
        return FALSE;
    }
    try {
        CNewFile file(CombinePath(folder, kTemporaryName), path);
        {
            const auto progress = g_engineHost.showProgress({.message = "Saving Database..."});
            if (!SaveWithProgress(path, file, *this))
                return FALSE;
        }
        if (LookAt(path) == old)
            return PutInPlace(file, path, backups);
        WarningBox(nullptr, 0, "Somebody else has just saved %s.\n\nPlease save again.", path.GetString());
    } catch (const CFileException &exception) { // the folder is at fault, and the temporary name tells nobody anything
        if (!RefuseTakenName(exception))
            ReportFileError(path, CFileException(exception.m_cause, exception.m_lOsError, folder), TRUE,
                            kSaveFailedText);
    }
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
