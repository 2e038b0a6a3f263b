#pragma once

#include "recordui/pick/record_pick_list.h"
#include "ui/framework/dialogs/my_dialog.h"

// Asks for one record of an index. Where there is none to choose, it is cancelled before it is seen.
class CRecordPickerDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    enum : UINT { kReplaceLinkSource = 606, kAmbiguitySource = 607 };

    CRecordPickerDlg(UINT templateId, CWnd *parent) : CMyDialog(templateId, parent) {}

    CRegisterIndex *m_index = nullptr;
    const CEntryNoArray *m_excluded = nullptr;
    int m_recordNo = kNoRecord; // proposed, and chosen
    [[gnu::format(printf, 2, 3)]] void SetPrompt(const char *format, ...);

    int DoModal() override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void ShowPrompt();
    void OnRowActivated(NMHDR *, LRESULT *) { OnOK(); }

    CRecordPickList m_list;
    CString m_prompt;
};
