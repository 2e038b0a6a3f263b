/*
 * Drives a tree whose items carry pointers to command sets as their data. Names are looked up and
 * read through these sets, and the sets also supply the open and closed pictures. The exchange
 * functions at the end attach the control to a dialog and translate between a name and the
 * selected item.
 */
#include "ui/controls/choices/my_tree.h"

#include "core/program/messages.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/drawing/shared_drawing.h"

const CRuntimeClass CMyTreeCtrl::kClass{"CMyTreeCtrl", &CTreeCtrl::kClass, CRuntimeClass::kNeverStored,
                                        &CreateObjectOf<CMyTreeCtrl>};
const CMessageMap CMyTreeCtrl::messageMap{&CTreeCtrl::messageMap,
                                          {
                                              on::ReflectNotify<&CMyTreeCtrl::OnItemExpanded>(TVN_ITEMEXPANDED),
                                          }};

BOOL CMyTreeCtrl::Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
    if (!CTreeCtrl::Create(style, rect, parent, id))
        return FALSE;
    // Covers trees created in code; DDX_TreeControl does the same for those attached from a
    // dialog.
    ShowSharedPictures();
    return TRUE;
}

void CMyTreeCtrl::PostNcDestroy() {
    if (m_autoDelete)
        delete this;
}

void CMyTreeCtrl::ShowSharedPictures() {
    if (m_sharedPictures)
        SetImageList(&SharedImageList());
}

// The data is cast without a check, so an item may carry nothing but a command set or null, and a
// set must live as long as its item can be asked for it.
CMenuCommandSet *CMyTreeCtrl::GetSet(HTREEITEM item) const {
    return item ? reinterpret_cast<CMenuCommandSet *>(GetItemData(item)) : nullptr;
}

void CMyTreeCtrl::CollapseAll() {
    // The first item itself stays open, and items further down keep their own state for when their
    // parent is opened again.
    for (HTREEITEM item = GetChildItem(GetRootItem()); item; item = GetNextSiblingItem(item))
        Expand(item, TVE_COLLAPSE);
}

void CMyTreeCtrl::ExpandToItem(HTREEITEM item) {
    const HTREEITEM parent = item ? GetParentItem(item) : HTREEITEM();
    if (!parent || parent == GetRootItem())
        return;
    ExpandToItem(parent);
    Expand(item, TVE_EXPAND);
}

// Collapsing comes before the test for null, so a call without an item still closes the tree,
// though it returns FALSE. With onlyCollapse, an item gives TRUE but isn't shown.
BOOL CMyTreeCtrl::ShowItem(HTREEITEM item, UINT flags) {
    if (!(flags & keepExpanded))
        CollapseAll();
    if (!item)
        return FALSE;
    if (flags & onlyCollapse)
        return TRUE;
    ExpandToItem(item);
    // EnsureVisible scrolls and also opens collapsed parents of the item.
    if (!(flags & noScroll))
        EnsureVisible(item);
    return TRUE;
}

BOOL CMyTreeCtrl::ShowByName(const char *name, UINT flags) {
    CMenuCommandSet *root = GetSet(GetRootItem());
    // An empty tree has no first item and therefore no set to search.
    if (!root)
        return FALSE;
    if (!(flags & keepExpanded))
        CollapseAll();
    const CMenuCommandSet *found = root->FindByName(name);
    return found && ShowItem(found->m_treeItem, flags & ~keepExpanded);
}

CString CMyTreeCtrl::GetSelectedLeafName() const {
    const CMenuCommandSet *set = GetSet(GetSelectedItem());
    // Also empty when nothing is selected, as GetSet then gives null.
    return set && set->IsCommand() ? set->GetName() : CString();
}

CString CMyTreeCtrl::GetSelectedFirstLeafName() const {
    CMenuCommandSet *set = GetSet(GetSelectedItem());
    const CMenuCommandSet *first = set ? set->FindFirstCommand() : nullptr;
    return first ? first->GetName() : CString();
}

BOOL CMyTreeCtrl::OnItemExpanded(NMHDR *notice, LRESULT *) {
    const TVITEM &item = static_cast<const NMTREEVIEW *>(notice)->itemNew;
    const CMenuCommandSet *set = m_sharedPictures ? GetSet(item.hItem) : nullptr;
    if (set) {
        // The notice comes after the change, so the state tells how the item looks now.
        const int image = item.state & TVIS_EXPANDED ? set->m_openImage : set->m_closedImage;
        // The same picture is set for the normal and the selected state, so selecting an item
        // doesn't change its folder.
        SetItemImage(item.hItem, image, image);
    }
    return TRUE;
}

void DDX_TreeControl(CDataExchange *exchange, int id, CMyTreeCtrl &tree) {
    // Noted before DDX_Control, because afterwards the handle exists on the first exchange as on
    // later ones, and the pictures are to be set once.
    const bool isNew = !tree.m_hWnd;
    DDX_Control(exchange, id, tree);
    if (isNew && tree.m_hWnd)
        tree.ShowSharedPictures();
}

void DDX_TreeSelection(CDataExchange *exchange, CMyTreeCtrl &tree, CString &name, const char *description, UINT flags) {
    if (!exchange->m_bSaveAndValidate) {
        tree.ShowByName(name, 0);
        return;
    }
    // A required name must come from a selected command itself; otherwise a selected list stands
    // for the first command in it.
    name = flags & kRequired ? tree.GetSelectedLeafName() : tree.GetSelectedFirstLeafName();
    if (name.IsEmpty() && flags & kRequired) {
        WarningBox(nullptr, 0, "Please select %s.", description);
        // By now the name has already been overwritten with an empty one.
        exchange->Fail();
    }
}
