#pragma once

#include "platform/window/controls/list_box.h"
#include "ui/controls/files/folder_edit.h"
#include "ui/framework/dialogs/my_dialog.h"

// The first two store their folders as settings when they are confirmed; a proposed one to restore to is none.

class CBackupDlg : public CMyDialog {
public:
    CBackupDlg();
    int DoModal() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CString m_folder;
    int m_warn;
    CFolderEdit m_folderButton;
};

class CRestoreBackupDlg : public CMyDialog {
public:
    // Restoring goes into the open database's own folder, unless another one was ever chosen; else it only tests.
    explicit CRestoreBackupDlg(bool isRestoring, const CString &openDatabase = {});
    int DoModal() override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    // Chooses a backup of the folder; asks when there are several, and says when there is none.
    BOOL FindBackups();
    CString m_backupPath;
    CString m_stem; // of the database in it
    CString m_restoreFolder;

private:
    BOOL FindWholeName();

    const bool m_isRestoring;
    CString m_backupFolder;
    CFolderEdit m_backupButton, m_restoreButton;
};

class CSelectBackupDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CSelectBackupDlg(const CStringArray &stems, const CString &prompt = {}); // empty: that of the source

    BOOL OnInitDialog() override;
    void OnOK() override;
    void DoDataExchange(CDataExchange *exchange) override;

    int m_selected = 0;

private:
    const CStringArray m_stems;
    const CString m_prompt;
    CListBox m_list;
};

// The names of the files in a folder that are backups, whatever their letter case, sorted by stem. FALSE when the
// folder lists nothing at all.
BOOL ListBackups(const CString &folder, CStringArray &names);
CString GetFileStem(const CString &name);
