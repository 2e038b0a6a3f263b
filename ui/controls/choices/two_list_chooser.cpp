/*
 * Connects a list of available items with one or two lists of chosen ones through buttons to add,
 * remove and reorder. The actions are functions called with an item: they insert it into the
 * target list and answer what becomes of it in the source. The first exchange attaches the
 * controls and fills in default actions where the caller has set none.
 */
#include "ui/controls/choices/two_list_chooser.h"

#include "platform/window/dialogs/data_exchange.h"

static bool TakeOver(CMyListBox &target, const CListItem &item) {
    const int index = target.Items().AddItemWithData(item.text, item.picture, item.data);
    if (index < 0)
        return false;
    // The index returned by the insertion is used, since a sorted list may put the item anywhere.
    target.Items().Select(index);
    target.Items().SetColumnTabs();
    // Selecting from code sends no notification, so the buttons of the target must be refreshed
    // here.
    target.m_actions.UpdateButtons();
    return true;
}

CListAction MoveSelected(CMyListBox &target) {
    // The item is given up only after the target has taken it, so a failed insertion loses
    // nothing. The action holds a reference to the target, which must outlive it.
    return [&target](const CListItem &item) { return TakeOver(target, item) ? kReplaceItem : kKeepItem; };
}

CListAction CopySelected(CMyListBox &target) {
    // The comma drops the result of TakeOver: the source keeps its item whether or not the copy
    // succeeded.
    return [&target](const CListItem &item) { return TakeOver(target, item), kKeepItem; };
}

void CTwoListChooser::DoDataExchange(CDataExchange *exchange, int availableId, const CChosenIds &chosen,
                                     const CChosenIds *second) {
    // Noted before the list is attached; without it, later exchanges would add the buttons and
    // actions again.
    const bool isFirst = !m_available.m_hWnd;
    DDX_Control(exchange, availableId, m_available);
    if (!isFirst)
        return;
    Attach(exchange, m_chosen, chosen);
    if (second)
        Attach(exchange, m_second, *second);
    // Follows Attach, which may have just supplied this action. With two chosen lists, a double
    // click adds to the first.
    m_available.m_actions.m_doubleClickAction = m_chosen.addAction;
}

void CTwoListChooser::Attach(CDataExchange *exchange, CChosen &chosen, const CChosenIds &ids) {
    // An action set before the first exchange stays, for example CopySelected to keep the item
    // available.
    if (!chosen.addAction)
        chosen.addAction = MoveSelected(chosen.list);
    if (!chosen.removeAction)
        chosen.removeAction = MoveSelected(m_available);

    constexpr UINT kNeedsSelection = kNeedsOne | kNeedsSeveral;
    // Adding acts on the selection of the available list, the other buttons on that of the chosen
    // list. Moving up or down needs at least 2 items, as a single one has nowhere to go.
    struct {
        CFieldButton &button;
        int id;
        CMyListBox &list;
        CListAction action;
        UINT needs;
        int leastCount;
    } const rows[] = {
        {chosen.add, ids.add, m_available, chosen.addAction, kNeedsSelection, 1},
        {chosen.remove, ids.remove, chosen.list, chosen.removeAction, kNeedsSelection, 1},
        {chosen.up, ids.up, chosen.list, [](const CListItem &) { return kMoveItemUp; }, kNeedsSelection | kNotFirst, 2},
        {chosen.down, ids.down, chosen.list, [](const CListItem &) { return kMoveItemDown; },
         kNeedsSelection | kNotLast, 2},
    };
    DDX_Control(exchange, ids.list, chosen.list);
    for (const auto &row : rows) {
        // An id of 0 means that the dialog has no such button.
        if (!row.id)
            continue;
        DDX_Control(exchange, row.id, row.button);
        row.list.m_actions.AddButton(row.button, row.action, row.needs, row.leastCount);
    }
    // Set apart from the buttons, so a double click removes an item even where there is no button
    // for it.
    chosen.list.m_actions.m_doubleClickAction = chosen.removeAction;
}
