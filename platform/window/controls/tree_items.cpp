/*
 * Keeps the items of a tree as nodes linked to parent, siblings, first and last child, and owned
 * by a vector that the handle indexes. An invisible root in slot 0 gives the first items a parent
 * like the others. Insert and Delete change the links and drop the cached list of visible rows,
 * which GetRows builds again when it is next asked. Whoever changes expanded directly has to call
 * ForgetRows.
 */
#include "platform/window/controls/tree_items.h"

#include <algorithm>

// With the root in slot 0, real handles start at 1 and 0 stays free to mean none.
CTreeItems::CTreeItems() {
    m_items.push_back(std::make_unique<CTreeItem>());
    m_items[0]->handle = TVI_ROOT;
    m_items[0]->expanded = true;
}

CTreeItem *CTreeItems::Find(HTREEITEM handle) const {
    if (handle == TVI_ROOT)
        return m_items[0].get();
    // The slot of a deleted item is null, so its old handle finds nothing. TVI_FIRST and TVI_LAST
    // lie beyond the vector and give null too.
    return handle && handle.value < m_items.size() ? m_items[handle.value].get() : nullptr;
}

CTreeItem *CTreeItems::Insert(const TVINSERTSTRUCT &insert) {
    CTreeItem *parent = Find(insert.hParent ? insert.hParent : TVI_ROOT);
    if (!parent)
        return nullptr;
    CTreeItem *after = insert.hInsertAfter == TVI_FIRST ? nullptr : Find(insert.hInsertAfter);
    // TVI_LAST comes here as null, and so does a deleted item; both mean the end, as does an item
    // with another parent. Only for TVI_FIRST does null remain, meaning before all others.
    if (insert.hInsertAfter != TVI_FIRST && (!after || after->parent != parent))
        after = parent->lastChild;

    // The vector may move its pointers as it grows, but not the items, so links between them stay
    // valid.
    CTreeItem &item = *m_items.emplace_back(std::make_unique<CTreeItem>());
    item.handle = HTREEITEM(m_items.size() - 1);
    item.parent = parent;
    item.previous = after;
    // Has to be read before the neighbours are changed. For X after A in A, B: X.next becomes B,
    // then A.next and B.previous become X.
    item.next = after ? after->next : parent->firstChild;
    (after ? after->next : parent->firstChild) = &item;
    (item.next ? item.next->previous : parent->lastChild) = &item;
    Write(item, insert.item);
    ++m_count;
    ForgetRows();
    return &item;
}

void CTreeItems::Free(CTreeItem &item) {
    for (CTreeItem *child = item.firstChild; child;) {
        // Taken first, because the reset below destroys the child and its links.
        CTreeItem *next = child->next;
        Free(*child);
        m_items[child->handle.value].reset();
        --m_count;
        child = next;
    }
    item.firstChild = item.lastChild = nullptr;
}

void CTreeItems::Delete(CTreeItem &item) {
    ForgetRows();
    Free(item);
    // The root has lost its children but stays, as every lookup and insertion relies on it.
    if (IsRoot(item))
        return;
    (item.previous ? item.previous->next : item.parent->firstChild) = item.next;
    (item.next ? item.next->previous : item.parent->lastChild) = item.previous;
    // The slot is emptied and not erased, or the handles of later items would point to the wrong
    // ones. The reference is dead from here on.
    m_items[item.handle.value].reset();
    --m_count;
}

bool CTreeItems::IsBelow(const CTreeItem *item, const CTreeItem &ancestor) const {
    while (item && item != &ancestor)
        item = item->parent;
    return item;
}

int CTreeItems::GetLevel(const CTreeItem &item) const {
    int level = 0;
    // The root does not count: a first item has level 0, its child 1.
    for (const CTreeItem *parent = item.parent; parent && !IsRoot(*parent); parent = parent->parent)
        ++level;
    return level;
}

const std::vector<CTreeItem *> &CTreeItems::GetRows() {
    // An empty tree is walked each time, which costs nothing. The reference returned is to the
    // cache, whose contents go with the next ForgetRows.
    if (!m_rows.empty())
        return m_rows;
    for (CTreeItem *item = m_items[0]->firstChild; item;) {
        m_rows.push_back(item);
        if (item->expanded && item->firstChild) {
            item = item->firstChild;
            continue;
        }
        // Climbs from the last of a family to the nearest ancestor with a next sibling. The root
        // has neither sibling nor parent, so there the item becomes null and the walk ends.
        while (item && !item->next)
            item = item->parent;
        item = item ? item->next : nullptr;
    }
    return m_rows;
}

int CTreeItems::GetRow(const CTreeItem *item) {
    const auto &rows = GetRows();
    const auto found = std::find(rows.begin(), rows.end(), item);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

// Fills all these fields whatever the mask says. The state tells only of expansion, as selection
// is not kept in the item.
void CTreeItems::Read(const CTreeItem &item, TVITEM &to) {
    to.hItem = item.handle;
    to.text = item.text;
    to.iImage = item.image;
    to.iSelectedImage = item.selectedImage;
    to.cChildren = item.CanOpen();
    to.lParam = item.data;
    to.state = item.expanded ? UINT(TVIS_EXPANDED) : 0;
}

void CTreeItems::Write(CTreeItem &item, const TVITEM &from) {
    if (from.mask & TVIF_TEXT)
        item.text = from.text;
    if (from.mask & TVIF_IMAGE)
        item.image = from.iImage;
    if (from.mask & TVIF_SELECTEDIMAGE)
        item.selectedImage = from.iSelectedImage;
    if (from.mask & TVIF_CHILDREN)
        item.mayOpen = from.cChildren != 0;
    if (from.mask & TVIF_PARAM)
        item.data = from.lParam;
}
