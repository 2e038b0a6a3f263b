/*
 * Asks for the folders of a backup or restore, and finds the backup that is meant. The dialogs
 * work on copies of the settings and store them only after OK. After CRestoreBackupDlg has been
 * confirmed, FindBackups must be called to settle m_backupPath and m_stem; when restoring, it goes
 * on to FindWholeName. CSelectBackupDlg serves both and hands back an index into the list it was
 * given.
 */
#include "app/backup/backup_dialogs.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "persist/settings.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/dialogs/dialog_exchange.h"

#include <algorithm>
#include <set>

namespace {

enum : UINT { kBackupDialog = 411, kRestoreDialog = 599, kSelectDialog = 604 };
// Names without a number count on from the one before, so kWarn is 39067 and kList 40063. One put
// in between would shift those after it away from their controls.
enum : int { kBackupFolder = 39065, kRestoreFolder, kWarn, kPrompt = 40062, kList };

void ExchangeFolder(CDataExchange *exchange, int id, CString &folder, const char *description) {
    DDX_Path(exchange, id, folder, kAnyFile, {}, kMustBeGiven | kMustExist | kIsFolder, description);
}

} // namespace

CString GetFileStem(const CString &name) {
    CString stem;
    SplitNameAndExtension(name, &stem, nullptr);
    return stem;
}

// A folder with files but no backup among them gives TRUE and adds no names, so callers have to
// check for both.
BOOL ListBackups(const CString &folder, CStringArray &names) {
    CFindDataList entries;
    if (!entries.AddMatches(CombinePath(folder, "*.*")))
        return FALSE;
    for (const CFindData &entry : entries)
        if (CString extension; !entry.isFolder && SplitNameAndExtension(entry.name, nullptr, &extension) &&
                               extension.CompareNoCase("bak") == 0)
            names.Add(entry.name);
    // Stems that differ only in letter case count as equal, and keep the order in which they were
    // found.
    std::ranges::stable_sort(
        names, [](const CString &a, const CString &b) { return GetFileStem(a).CompareNoCase(GetFileStem(b)) < 0; });
    return TRUE;
}

// --- Backup

CBackupDlg::CBackupDlg()
    : CMyDialog(kBackupDialog), m_folder(g_strBackupFolder), m_warn(g_bWarnWhenOverwritingBackups) {}

int CBackupDlg::DoModal() {
    const int result = CMyDialog::DoModal();
    // BackUp reads these settings right after the dialog, so they must be stored before this
    // returns.
    if (result == IDOK) {
        UpdateSettingString(g_strBackupFolder, m_folder, TRUE);
        UpdateSettingInt(g_bWarnWhenOverwritingBackups, m_warn, TRUE);
    }
    return result;
}

void CBackupDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_FolderEditCreate(exchange, kBackupFolder, m_folderButton,
                         "This is the folder (directory) in which the backup is to be stored.");
    ExchangeFolder(exchange, kBackupFolder, m_folder, "Backup Device Folder");
    DDX_Check(exchange, kWarn, m_warn);
}

// --- Restore and test

static CString ProposeRestoreFolder(const CString &openDatabase) {
    // The documents folder stands for "never chosen". With that setting and D:\Dogs\Herd open in
    // its usual format, D:\Dogs is proposed; with the setting E:\Old, it is E:\Old.
    const bool isChosen = g_strRestoreFolder != System().documentsFolder();
    const bool isBackup = openDatabase.Right(4).CompareNoCase(".bak") == 0; // on a stick, where nobody should work
    return isChosen || isBackup || openDatabase.IsEmpty() ? g_strRestoreFolder : GetFolderOfPath(openDatabase);
}

CRestoreBackupDlg::CRestoreBackupDlg(bool isRestoring, const CString &openDatabase)
    : CMyDialog(kRestoreDialog), m_restoreFolder(ProposeRestoreFolder(openDatabase)), m_isRestoring(isRestoring),
      m_backupFolder(g_strBackupFolder) {
    constexpr UINT kTestTopic = 0x2B10A;
    SetTitle("%s", isRestoring ? "Restore Database" : "Test Backup Database");
    if (!isRestoring)
        m_helpContextId = kTestTopic;
}

int CRestoreBackupDlg::DoModal() {
    // Kept for comparison: a proposal that is merely accepted doesn't become the setting, or the
    // folder of the next open database would no longer be proposed.
    const CString proposed = m_restoreFolder;
    const int result = CMyDialog::DoModal();
    if (result == IDOK)
        UpdateSettingString(g_strBackupFolder, m_backupFolder, TRUE);
    if (result == IDOK && m_isRestoring && m_restoreFolder != proposed)
        UpdateSettingString(g_strRestoreFolder, m_restoreFolder, TRUE);
    return result;
}

BOOL CRestoreBackupDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    // Testing writes no database, so there is no folder to choose. The control is created in
    // DoDataExchange, so this follows the base call.
    m_restoreButton.Enable(m_isRestoring);
    return result;
}

void CRestoreBackupDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_FolderEditCreate(exchange, kBackupFolder, m_backupButton,
                         "This is the folder (directory) from which the backup is to be restored.");
    ExchangeFolder(exchange, kBackupFolder, m_backupFolder, "Backup Device Folder");
    DDX_FolderEditCreate(exchange, kRestoreFolder, m_restoreButton,
                         "This is the folder (directory) into which the backup is to be restored.");
    // When testing, the folder is shown but not read back, so one that no longer exists can't keep
    // the dialog from closing.
    if (m_isRestoring || !exchange->m_bSaveAndValidate)
        ExchangeFolder(exchange, kRestoreFolder, m_restoreFolder, "Folder To Restore To");
}

BOOL CRestoreBackupDlg::FindBackups() {
    CStringArray names, stems;
    if (!ListBackups(m_backupFolder, names)) {
        WarningBox(nullptr, 0, "Could not find any files in %s", m_backupFolder.GetString());
        return FALSE;
    }
    if (names.IsEmpty()) {
        WarningBox(nullptr, 0, "No backups were found in %s", m_backupFolder.GetString());
        return FALSE;
    }
    for (const CString &name : names)
        stems.Add(GetFileStem(name));
    // With a single backup the list isn't shown, and m_selected stays 0, which is that one.
    CSelectBackupDlg choice(stems);
    if (names.GetSize() > 1 && choice.DoModal() != IDOK)
        return FALSE;
    // The stems were added in the order of the names, so one index fits both. Sorting either alone
    // would pair a stem with another's file.
    m_stem = stems[choice.m_selected];
    m_backupPath = CombinePath(m_backupFolder, names[choice.m_selected]);
    // A test needs only the path, not the name of a database to write.
    return !m_isRestoring || FindWholeName();
}

// Names were once cut at their first dot, so "Zwinger v.bak" may be of Zwinger v.d.Heide.
BOOL CRestoreBackupDlg::FindWholeName() {
    const CString extension = ExpandTerms(".~ext~");
    // A database may be both in the folder and among the recent files; the set keeps it once.
    std::set<CString> names;
    CFindDataList files;
    // For the stem "Zwinger v" this finds "Zwinger v.d.Heide" with the database extension. The
    // result is not looked at, as finding nothing is no error.
    files.AddMatches(CombinePath(m_restoreFolder, m_stem + ".*" + extension));
    for (const CFindData &file : files)
        names.insert(GetFileStem(file.name));
    const CRecentFiles &recent = AfxGetApp()->GetRecentFiles(); // some may be lost, or lie elsewhere
    for (int i = 0; i < recent.GetCount(); ++i)
        if (CString name; SplitFolderAndName(recent[i], nullptr, &name) && name.Find(m_stem + ".") == 0)
            names.insert(GetFileStem(name));
    // The recent files may include the short name itself, which goes to the top of the list below
    // and would appear twice.
    names.erase(m_stem);
    if (names.empty())
        return TRUE;
    CStringArray stems{m_stem};
    for (const CString &name : names)
        stems.Add(name);
    CSelectBackupDlg choice(stems, "Earlier versions cut the names of backups at their first dot.\nPlease select the "
                                   "database that this is a backup of:");
    // Used as an index: 0, the short name, when such a database exists in the folder, otherwise 1,
    // the first longer name. There is a second entry, since names was not empty.
    choice.m_selected = !FileExists(CombinePath(m_restoreFolder, m_stem + extension));
    if (choice.DoModal() != IDOK)
        return FALSE;
    // Only the name to restore under changes; m_backupPath still leads to the file with the short
    // name.
    m_stem = stems[choice.m_selected];
    return TRUE;
}

// A double click on an entry does the same as OK.
const CMessageMap CSelectBackupDlg::messageMap{&CMyDialog::messageMap,
                                               {on::Control<&CSelectBackupDlg::OnOK>(LBN_DBLCLK, kList)}};

CSelectBackupDlg::CSelectBackupDlg(const CStringArray &stems, const CString &prompt)
    : CMyDialog(kSelectDialog), m_stems(stems), m_prompt(prompt) {}

void CSelectBackupDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kList, m_list);
}

// The position in the list box is used as an index into m_stems, so the control must not sort its
// entries by itself.
BOOL CSelectBackupDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    if (!m_prompt.IsEmpty())
        SetDlgItemText(kPrompt, m_prompt);
    for (const CString &stem : m_stems)
        m_list.AddString(stem);
    m_list.SetCurSel(m_selected);
    return result;
}

void CSelectBackupDlg::OnOK() {
    // GetCurSel gives -1 when nothing is selected. That becomes 0, so callers can use the index
    // unchecked as long as the list has an entry.
    m_selected = std::max(m_list.GetCurSel(), 0);
    CMyDialog::OnOK();
}
