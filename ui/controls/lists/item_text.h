#pragma once

#include "ui/controls/lists/list_items.h"

// Another text for an item, which keeps its place, picture, data and selection.
inline void SetItemText(const CListComboAdapter &items, int index, const char *text) {
    const CListItem item = items.GetItem(index);
    const int selected = items.GetCurSel();
    items.DeleteString(index);
    items.InsertItemWithData(index, text, item.picture, item.data);
    items.SetCurSel(selected);
}
