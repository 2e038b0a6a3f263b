#pragma once

#include "ui/controls/lists/list_items.h"
#include "ui/framework/windows/field_button.h"

#include <functional>

// What happens to an item after an action.
enum EListActionResult : UINT {
    kKeepItem = 0,
    kDeleteItem = 1,
    kReplaceItem = 2, // deleted, and the one behind it selected
    kDeselectItem = 4,
    kMoveItemUp = 8, // with kDeselectItem: without selecting it there
    kMoveItemDown = 0x10,
};
// Called for each selected item, from the first to the last; then the list changes.
using CListAction = std::function<UINT(const CListItem &item)>;

// When a button that acts on a list is enabled. The first two together: with one item selected or more.
enum EListButtonNeeds : UINT {
    kNeedsOne = 1,
    kNeedsSeveral = 2,
    kNotFirst = 4, // the first item is not among them
    kNotLast = 8,
};

// The buttons that act on a list box or a combo box, as a member of it.
class CListActionButtons {
public:
    explicit CListActionButtons(CWnd *list) : m_list(list) {}

    void AddButton(const CWnd &button, UINT needs, int leastCount = 1);
    void AddButton(CFieldButton &button, CListAction action, UINT needs, int leastCount = 1); // which a click applies
    void UpdateButtons();
    void ApplyAction(const CListAction &action);

    CListAction m_doubleClickAction; // in place of telling the dialog

private:
    struct CButtonEntry {
        HWND button;
        UINT needs;
        int leastCount;
    };
    CWnd *m_list;
    std::vector<CButtonEntry> m_buttons;
};
