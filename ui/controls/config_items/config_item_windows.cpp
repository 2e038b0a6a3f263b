/*
 * Implements what a list of configuration items can have done in windows: creating, editing and
 * organising items, and checking names typed into choosers. MakeConfigItemHost bundles these
 * functions for the lists. Most are the same for all kinds; only the editor and the organiser
 * dialog are looked up in a table by the class of the item. An item is edited as a temporary
 * object, and the list gets its text and id only after the editor was confirmed.
 */
#include "ui/controls/config_items/config_item_windows.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/config_items/config_item_combo.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/framework/windows/window_functions.h"

using CList = CConfigItemListBase;

// The item class of a list must derive from CConfigItem, as the cast isn't checked.
static std::unique_ptr<CConfigItem> MakeItem(const CList &list) {
    return std::unique_ptr<CConfigItem>(static_cast<CConfigItem *>(list.m_itemClass.CreateObject()));
}

static BOOL PromptNewName(CList &list, CString &name, CWnd *parent, CObject *) {
    return PromptNewItemName(name, parent, list.m_kindName, list.GetNames());
}

static BOOL CreateConfigItem(CList &list, const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    const auto item = MakeItem(list);
    item->Reset();
    // When the editor returns FALSE, the list hasn't been touched and the name remains free.
    if (!item->Edit(parent, "New " + list.m_kindName + " '" + name + "'", TRUE, context, option))
        return FALSE;
    list.SetItem(name, item->GetText(), item->m_itemId);
    return TRUE;
}

static BOOL EditConfigItem(CList &list, const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    // Fixed names are refused before anything is read, so their editor never opens from here.
    if (FindInStringArray(list.GetFixedNames(), name.View(), false) >= 0) {
        WarningBox(nullptr, 0, "Sorry, this %s is fixed and may not be edited.",
                   InSmallLetters(list.m_kindName).GetString());
        return FALSE;
    }
    CString before;
    int idBefore = -1;
    list.m_texts.Lookup(name, before);
    list.m_ids.Lookup(name, idBefore);
    // An item stored with an empty text stands for the default one of its name, so the editor
    // starts with that.
    if (before.IsEmpty())
        before = list.GetDefaultText(name);

    const auto item = MakeItem(list);
    if (!item->SetText(before)) {
        Beep();
        return FALSE;
    }
    item->m_itemId = idBefore;
    // Comparing with the stored text instead would take a mere difference in notation for an edit
    // by the user.
    before = item->GetText(); // as it is written now: in the newest version and the user's unit
    const CString title = "'" + name + "' " + item->GetPropertiesTitle(list.m_kindName, option);
    if (!item->Edit(parent, title, FALSE, context, option))
        return FALSE;
    // Confirming without a change returns FALSE, so callers don't report one. A different id alone
    // does count.
    if (item->GetText() == before && item->m_itemId == idBefore)
        return FALSE;
    list.SetItem(name, item->GetText(), item->m_itemId);
    return TRUE;
}

// --- Names typed into choosers: TRUE when one was added

static BOOL AskToAdd(const CList &list, const CString &name) {
    const CString kind = InSmallLetters(list.m_kindName);
    return AskYesNo(nullptr, 0, "The %s '%s' is not known.\n\nDid you mean to add a %s?", kind.GetString(),
                    name.GetString(), kind.GetString());
}

static BOOL ValidateItemName(CList &list, const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    // The order matters: a known name raises no question, and the editor opens only after a yes.
    // FALSE therefore means known, declined or cancelled alike.
    return !list.m_texts.Find(name) && AskToAdd(list, name) && CreateConfigItem(list, name, parent, context, option);
}

static BOOL ValidateItemNameField(CList &list, const CString &name, CDataExchange *exchange, int controlId,
                                  CObject *context, LPARAM option) {
    // Known names are sorted out first, because FALSE from ValidateItemName wouldn't tell them
    // from a refusal, which has to stop the exchange.
    if (list.m_texts.Find(name))
        return FALSE;
    CWnd *control = exchange->PrepareCtrl(controlId);
    // Fail throws, as in MFC, so the lines below run only when the item was added.
    if (!ValidateItemName(list, name, exchange->m_pDlgWnd, context, option))
        exchange->Fail();
    // The control was filled before the item existed; now it shows the new name and selects it.
    if (control)
        FillWithItems(*control, list, name);
    return TRUE;
}

// --- Windows

static void SetUpChooser(CList &list, CDataExchange *exchange, int controlId, int buttonId, CConfigItemCombo &chooser,
                         CString &name, CObject *context, LPARAM option, int flags) {
    chooser.Exchange(list, exchange, controlId, buttonId, name, context, option, flags);
}

static BOOL Organise(const CConfigItemWindows &windows, CList &list, CObject *context, CString *selected,
                     const CString &preselected) {
    const auto dialog = windows.createOrganiser(list, context);
    // TakeItems overwrites the class, names, texts and ids that createOrganiser may have set. All
    // of this must precede DoModal, since the dialog fills its list when it opens.
    dialog->TakeItems(list);
    dialog->m_preselectedName = preselected;
    if (dialog->DoModal() != IDOK)
        return FALSE;
    if (selected)
        *selected = dialog->m_selectedName;
    // The dialog has worked on copies, so cancelling above leaves the list as it was.
    list.ReplaceItems(dialog->m_texts, dialog->m_ids, context);
    return TRUE;
}

CConfigItemHost MakeConfigItemHost(std::span<const CConfigItemWindows> kinds) {
    // The span is captured, not its rows, so the table must live as long as the host. A kind that
    // isn't in it yields a row of null pointers.
    const auto find = [kinds](const CRuntimeClass &itemClass) {
        const auto kind = std::ranges::find_if(kinds, [&](const auto &row) { return *row.itemClass == itemClass; });
        return kind != kinds.end() ? *kind : CConfigItemWindows();
    };
    return {
        .edit =
            [find](CConfigItem &item, auto &&...how) {
                const auto edit = find(item.GetRuntimeClass()).edit;
                // A kind without an editor gives FALSE, just as a cancelled one does.
                return edit && edit(item, how...);
            },
        .promptNewName = PromptNewName,
        .createItem = CreateConfigItem,
        .editItem = EditConfigItem,
        .validateName = ValidateItemName,
        .validateNameField = ValidateItemNameField,
        .setUpChooser = SetUpChooser,
        .organise =
            [find](CList &list, auto &&...how) {
                const CConfigItemWindows windows = find(list.m_itemClass);
                return windows.createOrganiser && Organise(windows, list, how...);
            },
    };
}
