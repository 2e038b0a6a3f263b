/*
 * Keeps menus as plain data in a map from handle to CMenuData, with CMenu objects as views on
 * them. A menu has at most one owning object, whose destructor destroys it with its submenus;
 * other users get a temporary object stored in the data. Edits go through FindItem, which can lead
 * into a submenu, and those that move items raise a change count. UpdateMenu relies on that count,
 * through CMenuWalk, to stay on course while command handlers rebuild the menu it is going
 * through.
 */
#include "platform/window/frames/menu_data.h"

#include "platform/data/resources/resources.h"
#include "platform/window/drawing/marked_text.h"

#include <unordered_map>

const CRuntimeClass CMenu::kClass{"CMenu", &CObject::kClass};

namespace {

std::unordered_map<std::uintptr_t, std::shared_ptr<CMenuData>> &Menus() {
    static auto &menus = *new std::unordered_map<std::uintptr_t, std::shared_ptr<CMenuData>>; // static menus need it
    return menus;
}

HMENU MakeMenu() {
    static std::uintptr_t last = 0;
    // Handles count up from 1 and aren't used again, so 0 is no menu and an old handle finds
    // nothing. Being small, they also fit into the UINT id of an item.
    Menus()[++last] = std::make_shared<CMenuData>();
    return HMENU(last);
}

void DestroyMenuTree(HMENU menu) {
    // This shared pointer keeps the items alive for the loop below, after the map has let go of
    // them.
    const auto data = FindMenu(menu);
    if (!data)
        return;
    Menus().erase(menu.value);
    // The owner may outlive its menu, for example when a parent menu is destroyed, and must not
    // keep a dead handle.
    if (data->object)
        data->object->m_hMenu = {};
    for (const CMenuItem &item : data->items)
        DestroyMenuTree(item.GetSubMenu());
}

int FindPosition(const CMenuData &menu, int item, UINT flags) {
    if (flags & MF_BYPOSITION)
        return item >= 0 && item < int(menu.items.size()) ? item : -1;
    for (int i = 0; i < int(menu.items.size()); ++i)
        if (menu.items[i].id == UINT(item) && !menu.items[i].Is(MF_SEPARATOR | MF_POPUP))
            return i;
    return -1;
}

// In the menu itself or, by command, in one below it. The menu is replaced by the one that holds it.
CMenuItem *FindItem(std::shared_ptr<CMenuData> &menu, int item, UINT flags) {
    if (!menu)
        return nullptr;
    // The menu's own items go before those of its submenus, and submenus are searched in order,
    // each to its full depth.
    const int position = FindPosition(*menu, item, flags);
    if (position >= 0)
        return &menu->items[position];
    if (flags & MF_BYPOSITION)
        return nullptr;
    for (const CMenuItem &entry : menu->items) {
        auto below = FindMenu(entry.GetSubMenu());
        if (CMenuItem *found = FindItem(below, item, flags)) {
            // Callers compute a position from the returned pointer and this menu's items, so both
            // must belong together. The pointer holds until that list of items changes.
            menu = below;
            return found;
        }
    }
    return nullptr;
}

CMenuItem MakeItem(UINT flags, UINT id, const char *text, std::uintptr_t data) {
    // MF_BYPOSITION only says how an item was addressed and isn't part of its state. Separators
    // get id 0 whatever was passed.
    return {flags & ~UINT(MF_BYPOSITION), flags & MF_SEPARATOR ? 0 : id, text, data, false};
}

void FillMenu(CMenu &menu, const std::vector<CMenuItemSource> &sources) {
    for (const CMenuItemSource &source : sources) {
        const CString text = ExpandMarkedText(source.text);
        if (source.popup) {
            CMenu below;
            below.CreatePopupMenu();
            FillMenu(below, source.items);
            // Detach gives up ownership, or the end of this block would destroy the submenu just
            // inserted.
            menu.AppendMenu(MF_POPUP, UINT(below.Detach().value), text);
        } else {
            menu.AppendMenu(source.id ? MF_STRING : MF_SEPARATOR, source.id, text);
        }
    }
}

} // namespace

std::shared_ptr<CMenuData> FindMenu(HMENU menu) {
    const auto found = Menus().find(menu.value);
    return found != Menus().end() ? found->second : nullptr;
}

CMenu::~CMenu() {
    // Temporary objects aren't recorded as owner, so their end leaves the menu alone.
    if (const auto data = FindMenu(m_hMenu); data && data->object == this)
        DestroyMenuTree(m_hMenu);
}

// An object that has a menu refuses a second one, which makes LoadMenu fail on it too.
BOOL CMenu::CreateMenu() { return !m_hMenu && Attach(MakeMenu()); }

BOOL CMenu::LoadMenu(UINT id) {
    const std::vector<CMenuItemSource> *source = FindMenuSource(id);
    if (!source || !CreateMenu())
        return FALSE;
    FillMenu(*this, *source);
    return TRUE;
}

BOOL CMenu::DestroyMenu() {
    // The handle is taken out first and no member is used after the destruction, since this object
    // may be gone by then.
    const HMENU menu = std::exchange(m_hMenu, {});
    const BOOL exists = FindMenu(menu) != nullptr;
    DestroyMenuTree(menu); // a temporary object goes with its menu
    return exists;
}

BOOL CMenu::Attach(HMENU menu) {
    const auto data = FindMenu(menu);
    // A second owner is refused, or two destructors would claim the same menu.
    if (!data || data->object)
        return FALSE;
    data->object = this;
    m_hMenu = menu;
    return TRUE;
}

// The menu lives on without an owner, until its handle is destroyed or attached again, or a menu
// that contains it is destroyed.
HMENU CMenu::Detach() {
    if (const auto data = FindMenu(m_hMenu); data && data->object == this)
        data->object = nullptr;
    return std::exchange(m_hMenu, {});
}

CMenu *CMenu::FromHandle(HMENU menu) {
    const auto data = FindMenu(menu);
    if (!data || data->object)
        return data ? data->object : nullptr;
    // Made once and then reused, so repeated calls return the same pointer while the menu has no
    // owner. Callers don't delete it.
    if (!data->temporary) {
        data->temporary = std::make_unique<CMenu>();
        data->temporary->m_hMenu = menu;
    }
    return data->temporary.get();
}

BOOL CMenu::AppendMenu(UINT flags, UINT idOrMenu, const char *text, std::uintptr_t data) {
    return InsertMenu(-1, flags | MF_BYPOSITION, idOrMenu, text, data);
}

BOOL CMenu::InsertMenu(int item, UINT flags, UINT idOrMenu, const char *text, std::uintptr_t data) {
    auto menu = FindMenu(m_hMenu);
    // A submenu must exist before it is inserted.
    if (!menu || (flags & MF_POPUP && !FindMenu(HMENU(idOrMenu))))
        return FALSE;
    int position = int(menu->items.size());
    if (!(flags & MF_BYPOSITION)) {
        // By command, the new item goes before the one found, into whichever submenu holds that
        // one.
        const CMenuItem *before = FindItem(menu, item, flags);
        if (!before)
            return FALSE;
        position = int(before - menu->items.data());
    } else if (item >= 0) {
        // With 3 items, 1 inserts before the second and 7 is cut to 3, the end. A negative item
        // keeps the end as well, which is what AppendMenu uses.
        position = std::min(item, position);
    }
    menu->items.insert(menu->items.begin() + position, MakeItem(flags, idOrMenu, text, data));
    ++menu->changes;
    return TRUE;
}

BOOL CMenu::ModifyMenu(int item, UINT flags, UINT idOrMenu, const char *text, std::uintptr_t data) {
    auto menu = FindMenu(m_hMenu);
    CMenuItem *found = FindItem(menu, item, flags);
    if (!found || (flags & MF_POPUP && !FindMenu(HMENU(idOrMenu))))
        return FALSE;
    // The mark survives the replacement, so a walk that starts over doesn't visit the item again.
    // The change count stays as it is because no item moves.
    const bool visited = found->visited;
    *found = MakeItem(flags, idOrMenu, text, data);
    found->visited = visited;
    return TRUE;
}

// A submenu taken out here goes on existing under its handle; DeleteMenu destroys it as well.
BOOL CMenu::RemoveMenu(int item, UINT flags) {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, item, flags);
    if (!found)
        return FALSE;
    menu->items.erase(menu->items.begin() + (found - menu->items.data()));
    ++menu->changes;
    return TRUE;
}

BOOL CMenu::DeleteMenu(int item, UINT flags) {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, item, flags);
    // Read before the removal, which leaves found pointing at an erased item. For a plain item the
    // handle is empty, and destroying it does nothing.
    const HMENU below = found ? found->GetSubMenu() : HMENU();
    const BOOL removed = RemoveMenu(item, flags);
    DestroyMenuTree(below);
    return removed;
}

static BOOL SetItemFlags(HMENU handle, int item, UINT flags, UINT mask) {
    auto menu = FindMenu(handle);
    CMenuItem *found = FindItem(menu, item, flags);
    if (found)
        found->flags = (found->flags & ~mask) | (flags & mask);
    return found != nullptr;
}

BOOL CMenu::EnableMenuItem(int item, UINT flags) { return SetItemFlags(m_hMenu, item, flags, MF_GRAYED | MF_DISABLED); }
BOOL CMenu::CheckMenuItem(int item, UINT flags) {
    return SetItemFlags(m_hMenu, item, flags, MF_CHECKED | MF_RADIOMARK);
}

int CMenu::GetMenuItemCount() const {
    const auto menu = FindMenu(m_hMenu);
    return menu ? int(menu->items.size()) : -1;
}

UINT CMenu::GetMenuItemID(int position) const {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, position, MF_BYPOSITION);
    // UINT(-1) stands for a submenu as well as for a position out of range; a separator gives 0.
    return !found || found->Is(MF_POPUP) ? UINT(-1) : found->id;
}

UINT CMenu::GetMenuState(int item, UINT flags) const {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, item, flags);
    return found ? found->flags : UINT(-1);
}

CString CMenu::GetMenuString(int item, UINT flags) const {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, item, flags);
    return found ? found->text : CString();
}

std::uintptr_t CMenu::GetItemData(int item, UINT flags) const {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, item, flags);
    return found ? found->data : 0;
}

CMenu *CMenu::GetSubMenu(int position) const {
    auto menu = FindMenu(m_hMenu);
    const CMenuItem *found = FindItem(menu, position, MF_BYPOSITION);
    return found ? FromHandle(found->GetSubMenu()) : nullptr;
}

CMenuWalk::CMenuWalk(const CMenu &menu) : m_menu(menu.m_hMenu) {
    const auto data = FindMenu(m_menu);
    m_changes = data ? data->changes : 0;
    // Marks of an earlier walk would hide items from this one. Two walks over the same menu at
    // once would share them.
    if (data)
        for (CMenuItem &item : data->items)
            item.visited = false;
}

// Gives the position of an item not yet visited, or -1 at the end. After an insertion or removal
// the positions can't be relied on, so the search starts from the top and the marks skip what is
// done.
int CMenuWalk::Next() {
    const auto menu = FindMenu(m_menu);
    if (!menu)
        return -1;
    if (std::exchange(m_changes, menu->changes) != menu->changes) {
        // The command whose update changed the menu isn't visited again, or it could rebuild the
        // menu for ever. If 10 replaces itself by new items 10, 11 and 12, the walk goes on with
        // 11.
        m_changers.push_back(m_lastId);
        m_position = -1;
    }
    while (++m_position < int(menu->items.size())) {
        CMenuItem &item = menu->items[m_position];
        if (std::exchange(item.visited, true) || item.Is(MF_SEPARATOR) ||
            std::find(m_changers.begin(), m_changers.end(), item.id) != m_changers.end())
            continue;
        m_lastId = item.id;
        return m_position;
    }
    return -1;
}

void CMenuItemUI::Enable(BOOL on) {
    m_bEnableChanged = true;
    // For a submenu, m_nID is the command of its first item, so the handler's answer isn't meant
    // for the entry that opens the submenu.
    if (!m_pSubMenu)
        m_pMenu->EnableMenuItem(m_nIndex, on ? MF_BYPOSITION : MF_BYPOSITION | MF_GRAYED);
}

void CMenuItemUI::SetCheck(int check) {
    // Unchecking removes a radio mark too, as CheckMenuItem's mask covers both.
    if (!m_pSubMenu)
        m_pMenu->CheckMenuItem(m_nIndex, check ? MF_BYPOSITION | MF_CHECKED : MF_BYPOSITION);
}

void CMenuItemUI::SetRadio(BOOL on) {
    if (!m_pSubMenu)
        m_pMenu->CheckMenuItem(m_nIndex, on ? MF_BYPOSITION | MF_CHECKED | MF_RADIOMARK : MF_BYPOSITION);
}

void CMenuItemUI::SetText(const CString &text) {
    // ModifyMenu replaces the whole item, so its present state and data are read and passed back
    // in. UINT(-1) means there is no such item.
    const UINT state = m_pMenu->GetMenuState(m_nIndex, MF_BYPOSITION);
    if (!m_pSubMenu && state != UINT(-1))
        m_pMenu->ModifyMenu(m_nIndex, MF_BYPOSITION | state, m_nID, text,
                            m_pMenu->GetItemData(m_nIndex, MF_BYPOSITION));
}

void UpdateMenu(CMenu &menu, CCmdTarget &target, BOOL disableIfNoHandler) {
    // Handlers may insert or remove items while this loop runs, which a plain index wouldn't
    // survive.
    CMenuWalk walk(menu);
    for (int position = walk.Next(); position >= 0; position = walk.Next()) {
        CMenuItemUI ui;
        ui.m_pMenu = &menu;
        ui.m_nIndex = position;
        ui.m_nIndexMax = menu.GetMenuItemCount();
        ui.m_pSubMenu = menu.GetSubMenu(position);
        // A submenu is updated under its first command, whose handler can then reach it through
        // m_pSubMenu. If it is empty or starts with another submenu, the id is UINT(-1) and the
        // entry is left out.
        ui.m_nID = ui.m_pSubMenu ? ui.m_pSubMenu->GetMenuItemID(0) : menu.GetMenuItemID(position);
        if (ui.m_nID != UINT(-1))
            ui.DoUpdate(&target, disableIfNoHandler && !ui.m_pSubMenu);
    }
}
