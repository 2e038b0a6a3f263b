/*
 * Builds and changes menus whose items are drawn by the program. Beside each item it inserts, a
 * menu owns a CIconMenuItem in m_items, and the item's data in the system menu points to that
 * record. Insert and Modify let Adopt prepare the flags, change the system menu, and then take
 * over the new record; Forget drops an old one. A record owns its sub-menu, so menus form a tree
 * that goes down with its root unless a sub-menu is handed out.
 */
#include "ui/controls/menus/icon_menu.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/resources.h"
#include "platform/window/core/wnd.h"
#include "platform/window/drawing/marked_text.h"

const CRuntimeClass CIconMenu::kClass{"CIconMenu", &CMenu::kClass};
const CRuntimeClass CIconPopupMenu::kClass{"CIconPopupMenu", &CIconMenu::kClass};

CIconMenu::~CIconMenu() = default;

BOOL CIconMenu::LoadMenu(UINT id) {
    const std::vector<CMenuItemSource> *sources = FindMenuSource(id);
    if (!sources || !CreateMenu())
        return FALSE;
    Fill(*sources, 0);
    return TRUE;
}

// A sub-menu inside a drop-down menu has the picture that its first command with such a wish decides.
void CIconMenu::Fill(const std::vector<CMenuItemSource> &sources, int depth) {
    for (const CMenuItemSource &source : sources) {
        if (!source.popup) {
            AppendItem(0, source.id, source.text);
            continue;
        }
        auto item = std::make_unique<CIconMenuItem>();
        item->subMenu = std::make_unique<CIconMenu>();
        item->subMenu->CreatePopupMenu();
        item->subMenu->Fill(source.items, depth + 1);
        // Asks only the direct items, and stops asking once one has given a picture. Sub-menus at
        // depth 0, the top level of the loaded menu, get none.
        for (const CMenuItemSource &inside : source.items)
            if (depth > 0 && item->imageCommand == kNoCommand && inside.id != 0)
                item->imageCommand = FindSubMenuImage(inside.id);
        Insert(-1, MF_BYPOSITION, 0, source.text, std::move(item));
    }
}

// Between these two steps the item data point to records that are gone, so nothing may look up an
// item there.
void CIconMenu::DestroyItems() {
    m_items.clear();
    DestroyMenu();
}

// By position, -1 and anything past the end give -1; Insert takes that as the end, while Modify
// and RemoveItem take it as absent.
int CIconMenu::FindPosition(int item, UINT flags) const {
    if (!(flags & MF_BYPOSITION))
        return FindCommand(item);
    return item >= 0 && item < GetMenuItemCount() ? item : -1;
}

// Items that were put in through plain CMenu have no record in m_items, which is why callers test
// the result for null.
CIconMenuItem *CIconMenu::GetItem(int position) const {
    return reinterpret_cast<CIconMenuItem *>(GetItemData(position, MF_BYPOSITION));
}

int CIconMenu::GetPosition(const CIconMenuItem &item) const {
    int position = GetMenuItemCount() - 1;
    while (position >= 0 && GetItem(position) != &item)
        --position;
    return position;
}

// Makes flags and id those that the plain menu needs for this item.
CString CIconMenu::Adopt(CIconMenuItem &item, UINT &flags, UINT &id, const char *text) {
    item.owner = this;
    // Comes before the test for 0, because an item with a sub-menu has no id of its own; the
    // system wants the menu's handle in its place.
    if (item.subMenu) {
        flags |= MF_POPUP;
        id = UINT(item.subMenu->m_hMenu.value);
    } else if (id == 0) {
        // Drops the caller's flags. MF_BYPOSITION is put back below, as Insert and Modify pass on
        // a position whatever the caller named the item by.
        flags = MF_SEPARATOR;
        text = nullptr;
    }
    flags |= MF_BYPOSITION | MF_OWNERDRAW;
    return m_expandsTerms ? ExpandMarkedText(text) : CString(text);
}

// The sub-menu is moved out before the record is erased, which would destroy it too. If nobody
// asks for it, it goes with the record. An item that isn't in m_items changes nothing there.
void CIconMenu::Forget(CIconMenuItem *item, std::unique_ptr<CIconMenu> *subMenu) {
    if (subMenu && item)
        *subMenu = std::move(item->subMenu);
    std::erase_if(m_items, [item](const auto &record) { return record.get() == item; });
}

BOOL CIconMenu::Insert(int item, UINT flags, UINT id, const char *text, std::unique_ptr<CIconMenuItem> added) {
    const int position = FindPosition(item, flags);
    // A command that isn't found is an error, but a position of -1 means the end; a position of 9
    // in a menu of 3 items appends as well.
    if (position < 0 && !(flags & MF_BYPOSITION))
        return FALSE;
    const CString shown = Adopt(*added, flags, id, text);
    // The system gets the bare pointer. It stays good when m_items grows, since just the owning
    // pointers move. If the insertion fails, the record and its sub-menu are freed on return.
    if (!InsertMenu(position, flags, id, shown, std::uintptr_t(added.get())))
        return FALSE;
    m_items.push_back(std::move(added));
    return TRUE;
}

BOOL CIconMenu::Modify(int item, UINT flags, UINT id, const char *text, std::unique_ptr<CIconMenuItem> changed,
                       std::unique_ptr<CIconMenu> *oldSubMenu) {
    const int position = FindPosition(item, flags);
    if (position < 0)
        return FALSE;
    // Fetched now, as ModifyMenu overwrites the item's data. The old record is dropped only after
    // success, so that a failure leaves the item with it.
    CIconMenuItem *const old = GetItem(position);
    const CString shown = Adopt(*changed, flags, id, text);
    if (!ModifyMenu(position, flags, id, shown, std::uintptr_t(changed.get())))
        return FALSE;
    Forget(old, oldSubMenu);
    m_items.push_back(std::move(changed));
    return TRUE;
}

static std::unique_ptr<CIconMenuItem> MakeItem(int imageCommand, std::unique_ptr<CIconMenu> subMenu = {}) {
    auto item = std::make_unique<CIconMenuItem>();
    item->imageCommand = imageCommand;
    item->subMenu = std::move(subMenu);
    return item;
}

BOOL CIconMenu::InsertItem(int item, UINT flags, UINT id, const char *text, int imageCommand) {
    return Insert(item, flags, id, text, MakeItem(imageCommand));
}

BOOL CIconMenu::ModifyItem(int item, UINT flags, UINT id, const char *text, int imageCommand,
                           std::unique_ptr<CIconMenu> *oldSubMenu) {
    return Modify(item, flags, id, text, MakeItem(imageCommand), oldSubMenu);
}

BOOL CIconMenu::ModifyItem(int item, UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text, int imageCommand,
                           std::unique_ptr<CIconMenu> *oldSubMenu) {
    return Modify(item, flags, 0, text, MakeItem(imageCommand, std::move(subMenu)), oldSubMenu);
}

// With id 500 and text command 20, the item reports 500 when chosen but shows the text and picture
// of 20. A text or picture given by the caller goes before these.
BOOL CIconMenu::InsertCommand(int item, UINT flags, UINT id, UINT textCommand, const char *text, int imageCommand) {
    if (textCommand == 0)
        textCommand = id;
    CString shown(text);
    if (shown.IsEmpty())
        GetCommandMenuText(textCommand, shown);
    return InsertItem(item, flags, id, shown, imageCommand == kNoCommand ? int(textCommand) : imageCommand);
}

std::unique_ptr<CIconMenu> CIconMenu::CreateSubMenu() const {
    auto menu = std::make_unique<CIconMenu>();
    menu->CreatePopupMenu();
    return menu;
}

// The count is taken now, so a sub-menu has to be filled before it is inserted; filling it later
// doesn't enable the item. It must not be null.
BOOL CIconMenu::InsertSubMenu(int item, UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                              int imageCommand) {
    if (subMenu->GetMenuItemCount() <= 0)
        flags |= MF_GRAYED | MF_DISABLED;
    return Insert(item, flags, 0, text, MakeItem(imageCommand, std::move(subMenu)));
}

BOOL CIconMenu::AppendSubMenuCommands(UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                                      int imageCommand, std::initializer_list<UINT> ids) {
    // The flags go to the commands as well as to the item that opens them: MF_GRAYED greys both.
    // Separators take none.
    for (UINT id : ids)
        id ? subMenu->AppendCommand(flags, id) : subMenu->AppendSeparator();
    return AppendSubMenu(flags, std::move(subMenu), text, imageCommand);
}

BOOL CIconMenu::RemoveItem(int item, UINT flags, std::unique_ptr<CIconMenu> *subMenu) {
    const int position = FindPosition(item, flags);
    if (position < 0)
        return FALSE;
    CIconMenuItem *const old = GetItem(position);
    // RemoveMenu detaches a sub-menu without destroying it, unlike DeleteMenu, so it can live on
    // in another menu.
    RemoveMenu(position, MF_BYPOSITION);
    Forget(old, subMenu);
    return TRUE;
}

// The first match counts. Items that open a sub-menu have no command here and are not found; 0
// finds the first separator.
int CIconMenu::FindCommand(UINT id) const {
    int position = 0;
    const int count = GetMenuItemCount();
    while (position < count && GetMenuItemID(position) != id)
        ++position;
    return position < count ? position : -1;
}

int CIconMenu::FindText(const char *text) const {
    for (int i = 0; i < GetMenuItemCount(); ++i) {
        // "&Open\tCtrl+O" is compared as "Open". Separators have an empty label and match nothing,
        // not even an empty text.
        const CString label = RemoveMarks(GetItemText(i, MF_BYPOSITION).SpanExcluding("\t"));
        if (!label.IsEmpty() && label == text)
            return i;
    }
    return -1;
}

CString CIconMenu::GetItemText(int item, UINT flags) const {
    return GetMenuString(FindPosition(item, flags), MF_BYPOSITION);
}

CIconMenu *CIconMenu::GetSubMenu(int position) const {
    const CIconMenuItem *item = GetItem(position);
    return item ? item->subMenu.get() : nullptr;
}

BOOL CIconMenu::SetItemImageCommand(int item, UINT flags, int imageCommand) {
    CIconMenuItem *found = GetItem(FindPosition(item, flags));
    if (found)
        found->imageCommand = imageCommand;
    return found != nullptr;
}

// Goes by menu order and ignores case. A text may hold several "&", which are tried in turn; one
// at the very end has no letter after it and is passed over.
LRESULT CIconMenu::MenuChar(char letter) const {
    for (int i = 0; i < GetMenuItemCount(); ++i) {
        const CString text = GetItemText(i, MF_BYPOSITION);
        for (int mark = text.Find('&'); mark >= 0 && mark + 1 < text.GetLength(); mark = text.Find('&', mark + 1))
            if (LowerChar(text[mark + 1]) == LowerChar(letter))
                return i | MNC_EXECUTE;
    }
    return 0;
}

// The offset is added here, so changing m_relativePosition later has no effect on this position.
// For a window at (300, 200), the point (10, 20) becomes (310, 220). The offset comes from the
// window given now, even if another one owns the menu.
void CIconPopupMenu::SetTrackPosition(CWnd *window, int x, int y) {
    if (!m_owner)
        m_owner = window;
    m_position = CPoint(x, y);
    if (m_relativePosition)
        m_position = m_position + window->GetWindowRect().TopLeft();
}

// SetTrackPosition has to be called first, as it supplies the owner and the place.
int CIconPopupMenu::TrackEx(UINT flags, const RECT *keepClear) {
    if (GetMenuItemCount() <= 0)
        return 0;
    return TrackPopupMenu(flags | TPM_RETURNCMD, m_position.x, m_position.y, m_owner, keepClear);
}
