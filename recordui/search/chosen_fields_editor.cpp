/*
 * Keeps a list of offered items and a list of chosen ones, and lets the user add, change and
 * remove. Each line carries an index into m_items, which owns the objects behind both lists.
 * Loading attaches the controls once, empties everything and has the derived class fill it again;
 * saving goes straight to Store, which can read the result through GetChosen.
 */
#include "recordui/search/chosen_fields_editor.h"

#include "platform/window/dialogs/data_exchange.h"

enum : int { kAvailableList = 39817, kAddButton = 39820, kDownButton = 39825, kChosenList, kRemoveButton, kUpButton };

void CChosenFieldsEditor::Attach(CDataExchange *exchange) {
    m_dialog = exchange->m_pDlgWnd;
    CMyListBox &chosen = m_lists.m_chosen.list;
    m_lists.m_chosen.addAction = [this, &chosen](const CListItem &line) {
        const UINT result = Add(*m_items[line.data]);
        // The new line is already in the list when this is called, whereas the removed one below
        // is still there. With 3 lines, a removal therefore reports 2.
        OnCountChanged(chosen.GetCount());
        return result;
    };
    m_lists.m_chosen.removeAction = [this, &chosen](const CListItem &line) {
        Remove(*m_items[line.data]);
        OnCountChanged(chosen.GetCount() - 1);
        return kReplaceItem;
    };
    // A dialog whose items have no order leaves out the up and down buttons; 0 then stands in for
    // their ids.
    const bool hasOrder = m_dialog->GetDlgItem(kUpButton);
    m_lists.DoDataExchange(
        exchange, kAvailableList,
        {kChosenList, kAddButton, kRemoveButton, hasOrder ? kUpButton : 0, hasOrder ? kDownButton : 0});
    DDX_Control(exchange, m_changeButtonId, m_changeButton);
    chosen.m_actions.AddButton(
        m_changeButton, [this](const CListItem &line) { return Change(line); }, kNeedsOne);
}

void CChosenFieldsEditor::DoDataExchange(CDataExchange *exchange) {
    if (exchange->m_bSaveAndValidate)
        return Store(exchange);
    // The button gets its window in Attach, so the controls and actions are connected only at the
    // first load.
    if (!m_changeButton.m_hWnd)
        Attach(exchange);
    const auto lists = {&m_lists.m_available, &m_lists.m_chosen.list};
    for (CMyListBox *list : lists)
        list->ResetContent();
    // Goes together with emptying the lists, since their lines hold indexes into m_items.
    m_items.clear();
    Fill(exchange);
    for (CMyListBox *list : lists) {
        list->SetCurSel(0);
        list->m_actions.UpdateButtons();
    }
    OnCountChanged(m_lists.m_chosen.list.GetCount());
}

void CChosenFieldsEditor::Append(CMyListBox &list, const Item &item, const CString &text) {
    m_items.emplace_back(item.Clone());
    // The data is the index of the item just added: 2 for the third one. Items are not erased one
    // by one, so the indexes of other lines stay valid.
    list.SetCurSel(list.Items().AddItemWithData(text, -1, std::ssize(m_items) - 1));
    list.Items().SetColumnTabs();
    list.m_actions.UpdateButtons();
}

UINT CChosenFieldsEditor::Add(Item &offered) {
    // If Edit is given up, the copy is dropped and nothing is added. Choose clones once more, so
    // the copy may go afterwards.
    if (const std::unique_ptr<Item> copy(offered.Clone()); Edit(*copy))
        Choose(*copy);
    return kKeepItem;
}

UINT CChosenFieldsEditor::Change(const CListItem &line) {
    if (Item &item = *m_items[line.data]; Edit(item)) {
        // The line is replaced to show the new text, at the same place and with the same data, so
        // it still leads to the same item.
        const CListComboAdapter lines = m_lists.m_chosen.list.Items();
        lines.DeleteString(line.index);
        lines.Select(lines.InsertItemWithData(line.index, GetText(item), -1, line.data));
    }
    return kKeepItem;
}

std::vector<CChosenFieldsEditor::Item *> CChosenFieldsEditor::GetChosen() const {
    // Follows the lines and not m_items, whose order is that in which items were created. The
    // pointers stay owned by m_items and end with the next load.
    std::vector<Item *> chosen;
    for (int line = 0; line < m_lists.m_chosen.list.GetCount(); ++line)
        chosen.push_back(m_items[m_lists.m_chosen.list.GetItemData(line)].get());
    return chosen;
}

// The focus goes where the user can put it right.
void CChosenFieldsEditor::Refuse(CDataExchange *exchange) const {
    exchange->PrepareCtrl(m_lists.m_chosen.list.GetCount() > 0 ? kChosenList : kAvailableList);
    exchange->Fail();
}
