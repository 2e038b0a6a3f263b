#pragma once

// Private to the layer: the items of a tree control.

#include "platform/window/controls/tree.h"

#include <memory>
#include <vector>

struct CTreeItem {
    HTREEITEM handle;
    CString text;
    int image = 0, selectedImage = 0;
    bool mayOpen = false; // even before it has children
    bool expanded = false;
    LPARAM data = 0;
    CTreeItem *parent = nullptr, *previous = nullptr, *next = nullptr, *firstChild = nullptr, *lastChild = nullptr;

    bool CanOpen() const { return mayOpen || firstChild; }
};

class CTreeItems {
public:
    CTreeItems();

    CTreeItem *Find(HTREEITEM handle) const; // TVI_ROOT is above the first items; null when it is gone
    CTreeItem *Insert(const TVINSERTSTRUCT &insert);
    void Delete(CTreeItem &item); // with all below it; of the root only those
    int GetCount() const { return m_count; }
    bool IsRoot(const CTreeItem &item) const { return &item == m_items[0].get(); }
    bool IsBelow(const CTreeItem *item, const CTreeItem &ancestor) const; // or the same
    int GetLevel(const CTreeItem &item) const;                            // 0 = first items

    // Those that no closed item hides, from the top.
    const std::vector<CTreeItem *> &GetRows();
    int GetRow(const CTreeItem *item); // -1 = hidden
    void ForgetRows() { m_rows.clear(); }

    static void Read(const CTreeItem &item, TVITEM &to);
    static void Write(CTreeItem &item, const TVITEM &from);

private:
    void Free(CTreeItem &item);

    std::vector<std::unique_ptr<CTreeItem>> m_items; // by handle, never used again; the root first
    int m_count = 0;
    std::vector<CTreeItem *> m_rows;
};
