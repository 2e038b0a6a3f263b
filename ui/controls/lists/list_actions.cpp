/*
 * Enables buttons by what is selected in a list and applies actions to the selected items.
 * ApplyAction first collects the results of the action for the whole selection and only then
 * changes the list, so the indexes stay right meanwhile. UpdateButtons runs after that and when a
 * button is added; after other changes of selection or content the owner has to call it.
 */
#include "ui/controls/lists/list_actions.h"

#include <ranges>

void CListActionButtons::AddButton(const CWnd &button, UINT needs, int leastCount) {
    if (!IsWindow(button.m_hWnd))
        return;
    m_buttons.push_back({button.m_hWnd, needs, leastCount});
    UpdateButtons();
}

void CListActionButtons::AddButton(CFieldButton &button, CListAction action, UINT needs, int leastCount) {
    // The click action holds a pointer to this object, which must stay in place for as long as the
    // button can be clicked.
    button.SetClickAction([this, action = std::move(action)] { ApplyAction(action); });
    AddButton(button, needs, leastCount);
}

void CListActionButtons::UpdateButtons() {
    const CListComboAdapter items(*m_list);
    const int count = items.GetCount();
    const std::vector<int> selected = items.GetSelectedIndexes();
    const auto isEnabled = [&](const CButtonEntry &entry) {
        if (count < entry.leastCount)
            return false;
        if (entry.needs == 0)
            return true;
        // One selected item asks for kNeedsOne, more for kNeedsSeveral; kNotFirst or kNotLast
        // without either of them leaves the button disabled. The tests of the ends rely on
        // ascending indexes.
        if (selected.empty() || !(entry.needs & (selected.size() == 1 ? kNeedsOne : kNeedsSeveral)))
            return false;
        return !(entry.needs & kNotFirst && selected.front() == 0) &&
               !(entry.needs & kNotLast && selected.back() == count - 1);
    };
    for (const CButtonEntry &entry : m_buttons) {
        if (!IsWindow(entry.button))
            continue;
        CWnd *button = CWnd::FromHandle(entry.button);
        const bool enable = isEnabled(entry);
        if (!enable && CWnd::GetFocus() == button)
            m_list->SetFocus(); // whoever works by keyboard goes on from there
        button->EnableWindow(enable);
    }
}

void CListActionButtons::ApplyAction(const CListAction &action) {
    const CListComboAdapter items(*m_list);
    struct CDone {
        int index;
        UINT result;
    };
    std::vector<CDone> done;
    for (int index : items.GetSelectedIndexes())
        done.push_back({index, action(items.GetItem(index))});
    // An action may have closed the window of the list, and then there is nothing left to change.
    if (done.empty() || !m_list->m_hWnd)
        return;

    // What changes the indexes behind an item goes from the last one up, moves to the front from the first one down.
    for (const CDone &item : done | std::views::reverse) {
        if (item.result == kDeleteItem || item.result == kReplaceItem)
            items.DeleteString(item.index);
        // The item behind has moved up to the same index. If the last of five was deleted, index 4
        // is limited to 3, the new last one.
        if (item.result == kReplaceItem && items.GetCount() > 0)
            items.Select(std::min(item.index, items.GetCount() - 1));
        if (item.result == kDeselectItem)
            items.Deselect(item.index);
        // With 1 and 2 selected, 2 goes to 3 before 1 goes to 2; the other way round, the first
        // move would shift the second item.
        if (item.result & kMoveItemDown)
            items.MoveItem(item.index, 1, !(item.result & kDeselectItem));
    }
    for (const CDone &item : done)
        if (item.result & kMoveItemUp)
            items.MoveItem(item.index, -1, !(item.result & kDeselectItem));
    items.SetColumnTabs();
    UpdateButtons();
}
