/*
 * Declares a tree control whose inline calls are mostly messages sent to its own window, with an
 * item handle or the address of a structure in LPARAM. Callers hold handles and not pointers to
 * items, so a handle kept too long can be looked up and found gone. The same TVITEM serves to
 * insert, read and change an item, and the notifications carry it too.
 */
#pragma once

#include "platform/window/core/wnd.h"

class CImageList;

constexpr HTREEITEM TVI_ROOT{0xFFFF0000u}; // above the first items; as the item to delete: all
// These special handles lie at the top of the range. CTreeItems numbers real items from 1 upwards,
// so the two cannot meet before 0xFFFF0000 items have been made.
constexpr HTREEITEM TVI_FIRST{0xFFFF0001u};
constexpr HTREEITEM TVI_LAST{0xFFFF0002u};

enum : UINT {
    TVIF_TEXT = 1,
    TVIF_IMAGE = 2,
    TVIF_PARAM = 4,
    TVIF_STATE = 8,
    TVIF_SELECTEDIMAGE = 0x20,
    TVIF_CHILDREN = 0x40,
};
enum : UINT { TVIS_SELECTED = 2, TVIS_EXPANDED = 0x20 };
enum : UINT { TVE_COLLAPSE = 1, TVE_EXPAND = 2, TVE_TOGGLE = 3 };
// The relation travels in wParam of TVM_GETNEXTITEM. TVGN_CARET stands for the selected item, and
// SelectItem passes it as well.
enum : UINT { TVGN_ROOT = 0, TVGN_NEXT = 1, TVGN_PREVIOUS = 2, TVGN_PARENT = 3, TVGN_CHILD = 4, TVGN_CARET = 9 };
enum : UINT { TVSIL_NORMAL = 0 };
// Both values follow directly on TVM_GETITEMRECT, so a message that is given the next number
// beside that one would collide with TVM_EDITLABEL.
enum : UINT { TVM_EDITLABEL = TVM_GETITEMRECT + 1, TVM_GETEDITCONTROL };
enum : int { TVN_BEGINDRAG = -407, TVN_BEGINLABELEDIT = -410, TVN_ENDLABELEDIT = -411 };

struct TVITEM {
    UINT mask = 0; // TVIF_...
    HTREEITEM hItem;
    UINT state = 0, stateMask = 0;
    CString text;
    int iImage = 0, iSelectedImage = 0;
    // CTreeItems::Read also gives 1 for an item that merely has children, and Write takes any
    // value but 0 as 1.
    int cChildren = 0; // 1 = can be opened even before it has any
    LPARAM lParam = 0;
};

struct TVINSERTSTRUCT {
    // CTreeItems::Insert takes a null parent as TVI_ROOT.
    HTREEITEM hParent, hInsertAfter = TVI_LAST;
    TVITEM item;
};

struct TVITEMRECT {
    HTREEITEM hItem;
    CRect rect;
};

// TVN_ITEMEXPANDING is refused by TRUE; its item is as it was, that of TVN_ITEMEXPANDED as it is now.
struct NMTREEVIEW : NMHDR {
    UINT action = 0; // TVE_...
    TVITEM itemOld, itemNew;
};

// TVN_BEGINLABELEDIT is refused by TRUE. TVN_ENDLABELEDIT has TVIF_TEXT unless it was cancelled; TRUE takes that text.
struct NMTVDISPINFO : NMHDR {
    TVITEM item;
};

class CTreeCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    // The class name has to match the entry in behaviours.cpp that leads to MakeTreeView, though
    // not in upper and lower case.
    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("TreeView", "", style, rect, parent, id);
    }

    HTREEITEM InsertItem(const TVINSERTSTRUCT &item) {
        return HTREEITEM(SendMessage(TVM_INSERTITEM, 0, LPARAM(&item)));
    }
    HTREEITEM InsertItem(const char *text, HTREEITEM parent = TVI_ROOT, HTREEITEM after = TVI_LAST);
    HTREEITEM InsertItem(const char *text, int image, int selectedImage, HTREEITEM parent = TVI_ROOT,
                         HTREEITEM after = TVI_LAST);
    BOOL DeleteItem(HTREEITEM item) { return BOOL(SendMessage(TVM_DELETEITEM, 0, LPARAM(item))); }
    // CTreeItems::Delete keeps the root itself, so new items can be inserted afterwards.
    BOOL DeleteAllItems() { return DeleteItem(TVI_ROOT); }
    int GetCount() const { return int(SendMessage(TVM_GETCOUNT)); }

    // family
    HTREEITEM GetNextItem(HTREEITEM item, UINT which) const {
        return HTREEITEM(SendMessage(TVM_GETNEXTITEM, which, LPARAM(item)));
    }
    HTREEITEM GetRootItem() const { return GetNextItem(TVI_ROOT, TVGN_ROOT); }
    HTREEITEM GetChildItem(HTREEITEM item) const { return GetNextItem(item, TVGN_CHILD); }
    HTREEITEM GetNextSiblingItem(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXT); }
    HTREEITEM GetParentItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PARENT); }
    BOOL ItemHasChildren(HTREEITEM item) const;

    // one item
    BOOL GetItem(TVITEM &item) const { return BOOL(SendMessage(TVM_GETITEM, 0, LPARAM(&item))); }
    // The item is named by hItem, and mask says which other fields count; CTreeItems::Write leaves
    // the rest as they were.
    BOOL SetItem(const TVITEM &item) { return BOOL(SendMessage(TVM_SETITEM, 0, LPARAM(&item))); }
    CString GetItemText(HTREEITEM item) const;
    BOOL SetItemText(HTREEITEM item, const char *text);
    LPARAM GetItemData(HTREEITEM item) const;
    BOOL SetItemData(HTREEITEM item, LPARAM data);
    BOOL SetItemImage(HTREEITEM item, int image, int selectedImage);
    UINT GetItemState(HTREEITEM item, UINT mask) const;

    BOOL Expand(HTREEITEM item, UINT how) { return BOOL(SendMessage(TVM_EXPAND, how, LPARAM(item))); }
    // The selection is not relative to an item, hence the null handle.
    HTREEITEM GetSelectedItem() const { return GetNextItem(HTREEITEM(), TVGN_CARET); }
    BOOL SelectItem(HTREEITEM item) { return BOOL(SendMessage(TVM_SELECTITEM, TVGN_CARET, LPARAM(item))); }
    BOOL EnsureVisible(HTREEITEM item) { return BOOL(SendMessage(TVM_ENSUREVISIBLE, 0, LPARAM(item))); }
    BOOL GetItemRect(HTREEITEM item, RECT *rect, BOOL textOnly) const; // FALSE when it is hidden in a closed one
    // With TVS_EDITLABELS a slow second click does it too.
    CWnd *EditLabel(HTREEITEM item) { return FromHandle(HWND(SendMessage(TVM_EDITLABEL, 0, LPARAM(item)))); }
    CWnd *GetEditControl() const { return FromHandle(HWND(SendMessage(TVM_GETEDITCONTROL))); }
    // As the control does not own the images, the caller has to keep them alive for as long as it
    // may draw with them.
    CImageList *SetImageList(CImageList *images, int kind = TVSIL_NORMAL) { // the old one; not owned
        return reinterpret_cast<CImageList *>(SendMessage(TVM_SETIMAGELIST, kind, LPARAM(images)));
    }
};
