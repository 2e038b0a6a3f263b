/*
 * Turns a tree of named lists and commands into menu items or tree control items. CMenuCommandTree
 * takes the sets one by one under a root that is not shown, which owns them, and keeps plain
 * pointers in the order of adding, so that an id leads back to its set. Grouping may then
 * rearrange the tree by the prefixes of the names; the pointers and ids stay valid, as only
 * ownership moves. Menus and tree controls are filled by walking the lists recursively. The
 * functions at the end work on menus that exist already.
 */
#include "ui/controls/menus/menu_commands.h"

#include "core/texts/texts.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/controls/choices/my_tree.h"

#include <algorithm>

static constexpr char kSeparator[] = " - ";

void CMenuCommandList::GroupByPrefix() {
    const auto isBefore = [](const auto &a, const auto &b) { return NaturalCompare(a->m_name, b->m_name) < 0; };
    // The loop below only gathers neighbours, so equal prefixes must stand together first.
    if (!std::ranges::is_sorted(m_children, isBefore)) // a group mostly is, by the sorting of its parent
        std::ranges::stable_sort(m_children, isBefore);
    for (std::size_t i = 0; i < m_children.size(); ++i) {
        if (!m_children[i]->HasPrefix())
            continue;
        const CString prefix = m_children[i]->GetPrefix();
        auto group = std::make_unique<CMenuCommandList>(prefix, m_children[i]->m_picture);
        std::size_t end = i;
        for (; end < m_children.size() && m_children[end]->HasPrefix() &&
               NaturalCompare(m_children[end]->GetPrefix(), prefix) == 0;
             ++end) {
            auto &child = m_children[end];
            // The list shows a picture only if all its entries share it and it is not 0.
            if (child->m_picture != group->m_picture || child->m_picture == 0)
                group->m_picture = -1;
            // The size counts the closing zero, hence the - 1: in "Chart - 5" the separator is at
            // 5 and the rest begins at 8. Only the first prefix goes, so "A - B - C" becomes "B -
            // C" and the next level makes a list "B".
            child->SetName(child->m_name.Mid(child->m_name.Find(kSeparator) + int(std::size(kSeparator)) - 1));
            group->m_children.push_back(std::move(child));
        }
        group->GroupByPrefix();
        // The moved entries left null pointers from i up to end. All but the first are erased and
        // that one takes the list, so even a single entry with a prefix gets a list.
        m_children.erase(m_children.begin() + i + 1, m_children.begin() + end);
        m_children[i] = std::move(group);
    }
}

bool CMenuCommandList::HasPrefix() const { return m_name.Find(kSeparator) >= 0; }
CString CMenuCommandList::GetPrefix() const { return m_name.Left(m_name.Find(kSeparator)); }
CString CMenuCommandList::GetMenuText() const { return ReplaceChar(m_name, '&', "&&"); }

CMenuCommandSet *CMenuCommandList::FindFirstCommand() {
    return m_children.empty() ? nullptr : m_children.front()->FindFirstCommand();
}

CMenuCommandSet *CMenuCommandList::FindByName(const char *name) {
    CMenuCommandSet *found = CMenuCommandSet::FindByName(name);
    for (std::size_t i = 0; !found && i < m_children.size(); ++i)
        found = m_children[i]->FindByName(name);
    return found;
}

CMenuCommandSet *CMenuCommandList::FindById(int id) {
    CMenuCommandSet *found = CMenuCommandSet::FindById(id);
    for (std::size_t i = 0; !found && i < m_children.size(); ++i)
        found = m_children[i]->FindById(id);
    return found;
}

int CMenuCommandList::GetImageCommand() const {
    const UINT command = FindPictureCommand(m_picture);
    return command ? int(command) : kNoCommand;
}

// What cannot be inserted ends it.
int CMenuCommandList::InsertIntoMenu(CIconMenu &menu, int item, UINT flags) {
    int position = flags & MF_BYPOSITION ? item : menu.FindCommand(item);
    if (position < 0 && !(flags & MF_BYPOSITION))
        return -1;
    flags |= MF_BYPOSITION;
    int done = 0;
    for (const auto &child : m_children) {
        int inserted;
        if (child->IsCommand()) {
            inserted = child->InsertIntoMenu(menu, position, flags);
        } else {
            auto subMenu = menu.CreateSubMenu();
            inserted = child->InsertIntoMenu(*subMenu, -1, MF_BYPOSITION);
            menu.InsertSubMenu(position, flags, std::move(subMenu), child->GetMenuText(), child->GetImageCommand());
        }
        if (inserted < 1)
            break;
        // Keeps the entries in order: from 3 on they go to 3, 4 and so on. A position of -1 stays,
        // and appends each.
        if (position >= 0)
            ++position;
        ++done;
    }
    return done;
}

int CMenuCommandGroup::InsertIntoMenu(CIconMenu &menu, int item, UINT flags) {
    return menu.InsertCommand(item, flags | (m_checked ? UINT(MF_CHECKED) : 0u), m_id, 0, GetMenuText(),
                              GetImageCommand());
}

HTREEITEM CMenuCommandList::InsertTreeItem(CMyTreeCtrl &tree, HTREEITEM parent, int image) {
    m_treeItem = tree.InsertItem(m_name, image, image, parent ? parent : TVI_ROOT);
    // Whoever reads the data must cast it to CMenuCommandSet, the type it is stored as.
    if (m_treeItem)
        tree.SetItemData(m_treeItem, LPARAM(static_cast<CMenuCommandSet *>(this)));
    return m_treeItem;
}

int CMenuCommandList::InsertIntoTree(CMyTreeCtrl &tree, HTREEITEM parent) {
    if (!InsertTreeItem(tree, parent, m_closedImage))
        return 0;
    for (const auto &child : m_children)
        child->InsertIntoTree(tree, m_treeItem);
    return int(m_children.size());
}

int CMenuCommandGroup::InsertIntoTree(CMyTreeCtrl &tree, HTREEITEM parent) {
    return InsertTreeItem(tree, parent, m_picture) ? 1 : 0;
}

// m_commands points to what the root owns, so the two are emptied together.
void CMenuCommandTree::Clear() {
    m_root.reset();
    m_commands.clear();
    m_grouped = false;
}

CMenuCommandList *CMenuCommandTree::Add(std::unique_ptr<CMenuCommandList> set, CMenuCommandList *parent) {
    if (!m_root)
        m_root = std::make_unique<CMenuCommandList>("", -1);
    CMenuCommandList *added = set.get();
    m_commands.push_back(added);
    (parent ? parent : m_root.get())->m_children.push_back(std::move(set));
    return added;
}

CMenuCommandSet *CMenuCommandTree::CommandById(UINT id) const {
    // The lower bound is tested first, as the unsigned difference would wrap below it. With the
    // first id 100 and two sets, 101 gives the second and 102 null.
    return id >= m_firstId && id - m_firstId < m_commands.size() ? m_commands[id - m_firstId] : nullptr;
}

void CMenuCommandTree::Group() {
    // Without a root the flag stays unset, so grouping can still be done once sets are added.
    if (m_root && !std::exchange(m_grouped, true))
        m_root->GroupByPrefix();
}

int CMenuCommandTree::InsertIntoMenuAt(CIconMenu &menu, int item, UINT flags) const {
    return m_root ? m_root->InsertIntoMenu(menu, item, flags) : 0;
}

int CMenuCommandTree::FillTree(CMyTreeCtrl &tree) const {
    tree.DeleteAllItems();
    if (!m_root)
        return 0;
    for (const auto &child : m_root->m_children)
        child->InsertIntoTree(tree, {});
    return int(m_root->m_children.size());
}

int NaturalCompare(const char *a, const char *b) {
    static constexpr char kDigits[] = "0123456789";
    CString textA(a), textB(b);
    CString numberA = textA.SpanIncluding(kDigits), numberB = textB.SpanIncluding(kDigits);
    if (!numberA.IsEmpty() && !numberB.IsEmpty()) {
        textA = textA.Mid(numberA.GetLength());
        textB = textB.Mid(numberB.GetLength());
        // Digits are compared as text, so a long number cannot overflow. Without leading zeros the
        // longer one is greater: 9 comes before 10, as 1 - 2 is negative. Equal numbers, such as
        // 007 and 7, leave it to the rest of the texts.
        numberA.TrimLeft("0");
        numberB.TrimLeft("0");
        if (numberA.GetLength() != numberB.GetLength())
            return numberA.GetLength() - numberB.GetLength();
        if (numberA != numberB)
            return numberA.Compare(numberB);
    }
    return textA.CompareNoCase(textB);
}

CMenuItemCmdUI::CMenuItemCmdUI(UINT id, CCmdTarget *target) {
    m_nID = id;
    // FALSE leaves an item without a handler alone, and m_enabled, which began as FALSE, then says
    // that it is off.
    DoUpdate(target, FALSE);
}

void UpdateMenuCommandStates(CIconMenu &menu, CCmdTarget *target) {
    for (int i = 0; i < menu.GetMenuItemCount(); ++i) {
        if (CIconMenu *subMenu = menu.GetSubMenu(i)) {
            UpdateMenuCommandStates(*subMenu, target);
            continue;
        }
        const UINT id = menu.GetMenuItemID(i), state = menu.GetMenuState(i, MF_BYPOSITION);
        if (state & MF_SEPARATOR)
            continue;
        const CMenuItemCmdUI ui(id, target);
        // The old state goes along, since modifying an item sets its flags anew; greying follows
        // and so has the last word.
        if (!ui.m_text.IsEmpty())
            menu.ModifyItem(i, MF_BYPOSITION | state, id, ui.m_text);
        menu.EnableMenuItem(i, MF_BYPOSITION | (ui.m_enabled ? 0u : UINT(MF_GRAYED)));
    }
}

void InsertRecentList(CIconMenu &menu, const CRecentList &list, UINT firstId) {
    // A single & would underline the next letter; doubled, it is shown as one.
    for (int i = 0; i < list.m_entries.GetSize(); ++i)
        menu.InsertItem(i, MF_BYPOSITION, firstId + i, ReplaceChar(list.m_entries[i], '&', "&&"));
}
