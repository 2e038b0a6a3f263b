#pragma once

#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/dialogs/my_dialog.h"

// Any number of entries of a list (source 564, or one with the same list and perhaps its prompt and button).
class CMultiSelectDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CMultiSelectDlg(UINT templateId, CWnd *parent = nullptr) : CMyDialog(templateId, parent) {}

    CStringArray m_itemTexts;
    std::vector<int> m_itemPictures; // cells of the shared strip
    BOOL m_plainList = FALSE;        // without pictures
    CString m_prompt;
    CStringArray m_selectedTexts;       // at first, and after OK in the order of the list
    std::vector<int> m_selectedIndexes; // after OK, of those texts among all

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void OnSelectAll() { m_listBox.Items().Select(-1); }

    CMyListBox m_listBox;
};
