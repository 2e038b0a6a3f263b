/*
 * Finds folders for choosing files and keeps the last one of each kind in the settings store.
 * RememberLastFolders must name the key first; until then SetLastFolder drops what it gets and
 * GetLastFolder gives the documents folder.
 */
#include "platform/data/system/user_folders.h"

#include "platform/data/base/code_page.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"

#include <QDir>
#include <QStandardPaths>

static CString foldersKey;

CString GetPicturesFolder() {
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);
    return QDir(folder).exists() ? PathFromDisk(QFile::encodeName(folder).toStdString()) : System().documentsFolder();
}

void RememberLastFolders(const CString &settingsKey) { foldersKey = settingsKey; }

CString GetLastFolder(const CString &kind) {
    CString folder;
    const bool isKnown = !foldersKey.IsEmpty() && CSettingsStore::Get().ReadText(foldersKey, kind, folder);
    // A remembered folder that no longer exists is passed over, but its entry stays in the store.
    return isKnown && QDir(QFile::decodeName(PathToDisk(folder).c_str())).exists() ? folder
                                                                                   : System().documentsFolder();
}

void SetLastFolder(const CString &kind, const CString &folder) {
    if (!foldersKey.IsEmpty())
        CSettingsStore::Get().WriteText(foldersKey, kind, folder);
}
