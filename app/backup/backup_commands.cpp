/*
 * Backs up the open database, restores a backup over a database, or tests one by reading it. Each
 * way starts with a dialog, and the two that copy hand a single pair of files to a CBackupJob
 * after all questions have been answered. Restoring and testing share ReadBackup, which loads the
 * backup into a scratch document and leaves the open one alone. g_lastRestored links the runs:
 * Restore notes there what it has written, and BackUp clears it.
 */
#include "app/backup/backup_commands.h"

#include "app/backup/backup_dialogs.h"
#include "app/backup/backup_job.h"
#include "app/backup/file_rotation.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "db/document/progress_archive.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/frames/win_app.h"

namespace {

enum : UINT { kBackupIcon = 1501, kRestoreIcon = 1508, kTestIcon = 1511 };

// A stick may have turned an earlier backup's name into capitals.
CString FindBackupPath(const CString &stem) {
    const CString name = stem + ".bak";
    CStringArray names;
    // The folder is listed only when the exact name isn't there.
    if (!FileExists(CombinePath(g_strBackupFolder, name)) && ListBackups(g_strBackupFolder, names))
        for (const CString &listed : names)
            if (GetFileStem(listed) == stem)
                return CombinePath(g_strBackupFolder, listed);
    // Nothing need exist under this name: for a first backup it is the file to be created.
    return CombinePath(g_strBackupFolder, name);
}

// TRUE means that the file on disk may be copied. A changed document must have been saved for
// that, so No and a failed save both end the backup. A document that is a backup itself is asked
// about even when nothing was changed in it.
BOOL SaveFirst(CMainDoc &document) {
    const CString path = document.GetPathName();
    if (!IsBackupName(path))
        return !document.IsModified() ||
               (AskYesNo(nullptr, 0, "You need to save the database first.\n\nDo you want to continue?") &&
                document.DoFileSave());
    // Who has only looked into it, and says Yes as every week, would replace the herd by an older version.
    return AskYesNoDefaultNo(nullptr, 0,
                             "%s is a backup itself, and may be older than your database.\n\nTo back up your database, "
                             "choose No, and open that first.\n\nDo you want to save this version under a name of its "
                             "own, and back it up?",
                             path.GetString()) &&
           document.DoFileSave();
}

BOOL BackUp(CMainDoc &document) {
    if (CBackupDlg().DoModal() != IDOK)
        return FALSE;
    // Only the success counts here, so neither part is asked for. It comes before SaveFirst, so
    // that an unusable name is refused before anything is saved.
    if (!SplitNameAndExtension(document.GetPathName(), nullptr, nullptr)) {
        WarningBox(nullptr, 0, "Filename %s not in expected format", document.GetPathName().GetString());
        return FALSE;
    }
    if (!SaveFirst(document))
        return FALSE;
    // What can't be written, or was a backup itself, has been saved under another name.
    const CString path = document.GetPathName();
    CString name;
    SplitFolderAndName(path, nullptr, &name);
    const CString backup = FindBackupPath(GetFileStem(name));
    // The open database may lie in the backup folder under the very name that the backup would
    // get.
    if (RefuseCopyOntoItself(path, backup))
        return FALSE;
    if (!AskOkCancel(nullptr, 0, "Click OK when you are ready to start backing up to %s",
                     g_strBackupFolder.GetString()))
        return FALSE;
    CBackupJob job;
    // CBackupDlg has stored this setting on OK, so it is the user's latest choice. m_backups stays
    // empty, and an older backup is replaced without being kept.
    job.m_warnBeforeOverwrite = g_bWarnWhenOverwritingBackups;
    job.AddFile(path, backup);
    if (!job.CopyFileWithPrompt(AfxGetMainWnd(), "Backup Database", kBackupIcon))
        return FALSE;
    g_lastRestored = {}; // its backup may just have been replaced
    InfoBox(nullptr, 0, "Backup completed");
    document.GetRecentLists().m_lastBackup.SetToday();
    return TRUE;
}

// TRUE means go on: nothing was changed, the changes may be lost, or they are saved now. Cancel
// and a failed save stop the restore.
BOOL OfferToSave(CMainDoc &document) {
    if (!document.IsModified())
        return TRUE;
    const int answer = AskYesNoCancel(nullptr, 0,
                                      "Changes have been made to the currently open database, %s.\n\nDo you want to "
                                      "save those changes before restoring the database?\n\n(if you say No, all such "
                                      "changes will be lost)",
                                      document.GetTitle().GetString());
    return answer == IDNO || (answer == IDYES && document.DoFileSave());
}

// All of it, into a document of its own. What is wrong is told.
BOOL ReadBackup(const CString &path, CMainDoc &scratch) {
    // The result says only whether the file could be loaded. A damaged one may load all the same,
    // so callers must look at scratch.m_wasDamaged too.
    scratch.SetSmallMemoryLimits(TRUE);
    return LoadWithProgress(path, path, scratch, "Testing %s", FALSE, kTestIcon);
}

// Or it would push a good database, and at last all its backups, out of their places.
BOOL CanBeRestored(const CString &path) {
    CMainDoc scratch;
    if (ReadBackup(path, scratch))
        return !scratch.m_wasDamaged ||
               AskYesNoDefaultNo(nullptr, 0,
                                 "One or more errors were found in %s. What can't be mended would be missing.\n\nDo "
                                 "you want to restore it all the same?",
                                 path.GetString());
    WarningBox(nullptr, 0, "%s can't be read, so it was not restored. Your databases are as they were.",
               path.GetString());
    return FALSE;
}

BOOL Restore(CMainDoc &document) {
    // The order matters: FindBackups fills in the path that CanBeRestored reads, and saving is
    // offered last, when the backup is known to be usable.
    CRestoreBackupDlg dialog(true, document.GetPathName());
    if (dialog.DoModal() != IDOK || !dialog.FindBackups() || !CanBeRestored(dialog.m_backupPath) ||
        !OfferToSave(document))
        return FALSE;
    const CString name = dialog.m_stem + ExpandTerms(".~ext~");
    // When the path is a link, target is the file behind it. That file is replaced and the link
    // stays, while the document is opened by the path the user knows.
    const CString path = CombinePath(dialog.m_restoreFolder, name), target = FollowLink(path);
    if (RefuseCopyOntoItself(dialog.m_backupPath, target))
        return FALSE;
    CBackupJob job;
    // The question about overwriting is asked below, so the job must not ask it again.
    job.m_warnBeforeOverwrite = FALSE;
    job.m_deleteCopiesOnFailure = TRUE;
    if (IsPlainFile(target)) {
        if (!AskYesNoDefaultNo(nullptr, 0,
                               "There is already a database file %s in the folder %s.\n\nAre you sure you want to "
                               "overwrite it?",
                               name.GetString(), dialog.m_restoreFolder.GetString()))
            return FALSE;
        // If the file there is still just what the last restore wrote, it holds nothing of the
        // user's own. Restoring again then makes no safety copy, and the earlier ones keep their
        // places.
        if (LookAt(target) != g_lastRestored)
            job.m_backups = ListSafetyNames(target, g_nBackupCount);
    }
    job.AddFile(dialog.m_backupPath, target);
    if (!job.CopyFileWithPrompt(AfxGetMainWnd(), "Restore Database", kRestoreIcon))
        return FALSE;
    // Taken after the copy, so that it describes the new file with its size and time.
    g_lastRestored = LookAt(target);
    if (!job.m_backups.empty())
        InfoBox(nullptr, 0, "The existing database, %s, has been saved as %s should you need to recover it.",
                target.GetString(), job.m_backups.front().GetString());
    // Changes not saved by now were given up in OfferToSave, and opening must not ask about them
    // again. It waits for a successful copy, because after a failure the document is still open
    // with its changes.
    document.SetModifiedFlag(FALSE);
    return AfxGetApp()->GetDocTemplate()->OpenDocumentFile(path) != nullptr; // also when it is the open one
}

BOOL TestBackup() {
    CRestoreBackupDlg dialog(false);
    if (dialog.DoModal() != IDOK || !dialog.FindBackups())
        return FALSE;
    // Here damage counts as failure just as an unreadable file does, whereas Restore lets the user
    // go on with a damaged one.
    if (CMainDoc scratch; !ReadBackup(dialog.m_backupPath, scratch) || scratch.m_wasDamaged) {
        WarningBox(nullptr, 0, "One or more errors occurred");
        return FALSE;
    }
    InfoBox(nullptr, 0,
            "The backup appears to be OK.\n\nNOTE: an exhaustive test of the database has not been performed, but the "
            "file(s) can be read successfully.");
    return TRUE;
}

} // namespace

BOOL CBackupCommand::IsEnabled() {
    // Only a backup needs a document that has a file. Restore and Test Backup work from an empty
    // one too.
    return CCommandObject::IsEnabled() && (m_id != command::Backup || !GetTarget().GetPathName().IsEmpty());
}

int CBackupCommand::DoExecute() {
    if (m_id == command::Backup)
        return BackUp(GetTarget());
    return m_id == command::Restore ? Restore(GetTarget()) : TestBackup();
}
