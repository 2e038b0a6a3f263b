/*
 * Shows a list in which several entries can be selected, marks those given by text, and returns
 * the selected texts together with their indexes. OnInitDialog fills the list after the base class
 * has attached it, and the saving pass of DoDataExchange collects the result.
 */
#include "ui/controls/choices/multi_select_dlg.h"

#include "core/texts/compare.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"

#include <ranges>

enum : UINT { kEntryList = 39905, kPromptLabel, kSelectAllButton };

const CMessageMap CMultiSelectDlg::messageMap{&CMyDialog::messageMap,
                                              {on::Command<&CMultiSelectDlg::OnSelectAll>(kSelectAllButton)}};

BOOL CMultiSelectDlg::OnInitDialog() {
    // Must precede the base call, since the list box reads the flag while it is being attached.
    m_listBox.m_pictureItems = !m_plainList;
    CMyDialog::OnInitDialog();
    const CListComboAdapter items = m_listBox.Items();
    items.Fill(m_itemTexts, m_itemPictures);
    items.SetColumnTabs();
    for (const CString &text : m_selectedTexts | std::views::reverse) // the caret ends on the first
        if (const int index = m_listBox.FindString(-1, text); index >= 0) {
            items.Select(index);
            items.EnsureVisible(index);
        }
    SetDlgItemText(kPromptLabel, m_prompt);
    GotoDlgCtrl(&m_listBox);
    // FALSE keeps the focus just set on the list.
    return FALSE;
}

void CMultiSelectDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kEntryList, m_listBox);
    if (!exchange->m_bSaveAndValidate)
        return;
    // Both results are emptied and refilled together, so equal positions in them belong to the
    // same entry.
    m_selectedTexts.RemoveAll();
    m_selectedIndexes.clear();
    for (int index : m_listBox.Items().GetSelectedIndexes())
        if (const CString text = m_listBox.Items().GetText(index); !text.IsEmpty()) {
            m_selectedTexts.Add(text);
            // A row of the list box needn't have the same number in m_itemTexts, so the index is
            // looked up by text; equal texts can't be told apart.
            m_selectedIndexes.push_back(FindInStringArray(m_itemTexts, text, true));
        }
}
