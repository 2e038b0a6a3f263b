#pragma once

#include "db/register.h"
#include "recordui/list/typed_record_list.h"
#include "ui/framework/dialogs/my_dialog.h"

// A list of records with buttons to add, copy, change and delete them; each of these is a transaction of its own.
class CLinkedRecordsDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    int GetCurrentRecord() const { return m_list.GetCurrentRecordNo(); }

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG *message) override;

protected:
    CLinkedRecordsDlg(UINT templateId, CWnd *parent, CRegister &reg);

    CRegister &m_register;
    CRegisterIndex *m_index = nullptr; // set before this OnInitDialog
    CFieldValueArray m_presets;        // of every added record
    int m_windowFlags = 0;
    CString m_settingsKey; // for the widths of columns

private:
    bool CanAdd() const { return true; }
    bool HasCurrentRecord() const { return GetCurrentRecord() != kNoRecord; }
    void Add() { AddBasedOn(kNoRecord); }
    void Duplicate() { AddBasedOn(GetCurrentRecord()); }
    void AddBasedOn(int recordNo);
    void Update();
    void Delete();
    void ShowList(int selected); // kNoRecord: the caret keeps its row
    void OnRowActivated(NMHDR *, LRESULT *);

    CTypedRecordList m_list;
};

// All records of a register: "Breeders/Owners".
class CRegisterListDlg : public CLinkedRecordsDlg {
public:
    CRegisterListDlg(CWnd *parent, CRegister &reg);
};
