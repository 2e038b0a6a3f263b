#pragma once

#include "recordui/list/record_list.h"
#include "ui/framework/dialogs/my_dialog.h"

// One contact out of an index, shown with its columns. Ends with IDABORT at once when there is none.
class CContactPickerDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CContactPickerDlg(UINT templateId, CRegisterIndex &source, const CString &settingsKey, CWnd *parent = nullptr)
        : CMyDialog(templateId, parent), m_source(source), m_settingsKey(settingsKey) {}

    void PreselectPosition(int position) { m_position = position; } // below 0: the first
    int GetChosenRecord() const;                                    // or kNoRecord

    int DoModal() override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void OnActivated(NMHDR *notice, LRESULT *result);

    CRegisterIndex &m_source;
    const CString m_settingsKey;
    CRecordListCtrl m_list;
    int m_position = -1;
};
