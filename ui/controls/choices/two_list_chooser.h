#pragma once

#include "ui/controls/choices/my_list_box.h"

// Actions that take the item over to another list, where it is selected.
CListAction MoveSelected(CMyListBox &target);
CListAction CopySelected(CMyListBox &target);

// Picks an ordered selection out of a set, as a member of a dialog whose DoDataExchange calls that of this class: a
// list of what is available, one of what was chosen with its buttons, and perhaps a second of those. A double click
// takes an item to the other side.
class CTwoListChooser {
public:
    struct CChosenIds {
        int list, add, remove;
        int up = 0, down = 0; // 0: the order doesn't matter
    };
    void DoDataExchange(CDataExchange *exchange, int availableId, const CChosenIds &chosen,
                        const CChosenIds *second = nullptr);

    struct CChosen {
        CMyListBox list;
        CFieldButton add, remove, up, down;
        CListAction addAction, removeAction; // in place of moving the item; set before the first exchange
    };
    CMyListBox m_available;
    CChosen m_chosen, m_second;

private:
    void Attach(CDataExchange *exchange, CChosen &chosen, const CChosenIds &ids);
};
