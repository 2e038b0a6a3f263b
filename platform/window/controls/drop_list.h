#pragma once

// Private to the layer: the open list of a combo box, a window of its own above all others. It takes the mouse but not
// the focus; keys go on reaching the combo box.

#include "platform/window/controls/item_view.h"

#include <functional>

class CDropList : public CItemView {
public:
    explicit CDropList(CNode &node) : CItemView(node, std::make_shared<CItems>(node, ODT_COMBOBOX)) {}
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

    // The report gets the chosen item, or -1 when the list only has to close.
    void Open(std::shared_ptr<CItems> items, int current, std::function<void(int index)> report);
    void Highlight(int index);
    void FollowItems(int current) {
        OnItemsChanged();
        Highlight(current);
    }

private:
    bool IsSelected(int index) const override { return index == m_highlighted; }
    void OnPress(UINT message, CPoint client);
    void Report(int index);

    std::function<void(int index)> m_report;
    int m_highlighted = -1;
    bool m_entered = false; // the press that opened the list may end on its way into it
};

// While such a list is open, keys mean nothing to anyone but its combo box. Only Tab goes on.
bool HandleOpenList(const MSG &message);
