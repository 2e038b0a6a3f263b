/*
 * Lists the items inside list boxes, combo boxes, tabs, trees and menus in one common form for a
 * screen reader. FindSpokenItems chooses who answers: the window's own object, then a class from
 * the table by window class name, then the menu bar, and at last an empty list. The readers of
 * controls put the window's handle into a control object of their own and ask it at each call.
 * Tree rows and the layout of a menu bar are taken once, at construction, so a result is soon out
 * of date.
 */
#include "platform/window/accessibility/control_items.h"

#include "platform/window/controls/combo_box.h"
#include "platform/window/controls/list_box.h"
#include "platform/window/controls/tab.h"
#include "platform/window/controls/tree.h"
#include "platform/window/frames/menu_view.h"

namespace {

// Stands in for a window without items, so that callers need no test for null.
class CNoItems : public CSpokenItems {
public:
    explicit CNoItems(const CNode &) {}
    int GetSpokenCount() const override { return 0; }
    int GetSpokenCurrent() const override { return -1; }
    CSpokenItem GetSpokenItem(int) const override { return {}; }
};

template <class Control> class TControlItems : public CSpokenItems {
public:
    explicit TControlItems(const CNode &node) { m_control.m_hWnd = node.handle; }

protected:
    Control m_control; // only speaks to the window, whose object is another
};

class CListBoxItems : public TControlItems<CListBox> {
public:
    using TControlItems::TControlItems;
    int GetSpokenCount() const override { return m_control.GetCount(); }
    int GetSpokenCurrent() const override { return m_control.GetCurSel(); }
    CSpokenItem GetSpokenItem(int index) const override {
        CSpokenItem item;
        m_control.GetText(index, item.text);
        m_control.GetItemRect(index, &item.rect);
        // Compared with zero because a negative answer, such as LB_ERR, would otherwise count as
        // selected.
        item.selected = m_control.GetSel(index) > 0;
        return item;
    }
};

class CComboItems : public TControlItems<CComboBox> {
public:
    using TControlItems::TControlItems;
    int GetSpokenCount() const override { return m_control.GetCount(); }
    int GetSpokenCurrent() const override { return m_control.GetCurSel(); }
    CSpokenItem GetSpokenItem(int index) const override {
        CSpokenItem item;
        m_control.GetLBText(index, item.text);
        item.selected = index == GetSpokenCurrent();
        // Only the chosen entry has a place, that of the whole box; the others get an empty
        // rectangle, which means out of sight.
        item.rect = item.selected ? m_control.GetClientRect() : CRect();
        return item;
    }
};

class CTabItems : public TControlItems<CTabCtrl> {
public:
    using TControlItems::TControlItems;
    int GetSpokenCount() const override { return m_control.GetItemCount(); }
    int GetSpokenCurrent() const override { return m_control.GetCurSel(); }
    CSpokenItem GetSpokenItem(int index) const override {
        TCITEM tab{TCIF_TEXT, {}};
        m_control.GetItem(index, tab);
        CSpokenItem item{tab.text};
        m_control.GetItemRect(index, &item.rect);
        item.selected = index == GetSpokenCurrent();
        return item;
    }
};

// The rows that no closed item hides.
class CTreeRows : public TControlItems<CTreeCtrl> {
public:
    explicit CTreeRows(const CNode &node) : TControlItems(node) { AddRows(m_control.GetRootItem()); }
    int GetSpokenCount() const override { return int(m_rows.size()); }
    int GetSpokenCurrent() const override {
        const auto found = std::ranges::find(m_rows, m_control.GetSelectedItem());
        // A selected item inside a closed one is not among the rows, which gives -1.
        return found == m_rows.end() ? -1 : int(found - m_rows.begin());
    }
    CSpokenItem GetSpokenItem(int index) const override {
        // Looked up directly, so the index must be at least 0 and below GetSpokenCount().
        const HTREEITEM row = m_rows[index];
        CSpokenItem item{m_control.GetItemText(row)};
        m_control.GetItemRect(row, &item.rect, FALSE);
        item.selected = row == m_control.GetSelectedItem();
        item.canOpen = m_control.ItemHasChildren(row);
        item.open = IsOpen(row);
        return item;
    }

private:
    bool IsOpen(HTREEITEM row) const { return m_control.GetItemState(row, TVIS_EXPANDED); }
    // Siblings are taken by the loop and children by recursion, which gives the order from top to
    // bottom. If A holds B and C and is followed by D, the rows are A, B, C, D while A is open,
    // and A, D while it is closed.
    void AddRows(HTREEITEM row) {
        for (; row; row = m_control.GetNextSiblingItem(row)) {
            m_rows.push_back(row);
            if (IsOpen(row))
                AddRows(m_control.GetChildItem(row));
        }
    }

    std::vector<HTREEITEM> m_rows;
};

// An open menu, or the bar of a window, open or not.
class CMenuItems : public CSpokenItems {
public:
    explicit CMenuItems(const CNode &node)
        : m_window(node.rect.TopLeft() + node.GetClientInWindow().TopLeft()),
          m_bar(node.menu, node.handle, node.handle, true), m_view(FindOpenMenu(node.handle)) {
        // An open menu is used as it stands; only the bar built here has to be laid out before it
        // can tell places.
        if (m_view)
            return;
        m_bar.Layout();
        m_view = &m_bar;
    }
    int GetSpokenCount() const override { return m_view->GetCount(); }
    int GetSpokenCurrent() const override { return m_view->GetSelected(); }
    CSpokenItem GetSpokenItem(int index) const override {
        const CMenuItem *line = m_view->GetItem(index);
        if (!line)
            return {};
        // Screen places become client ones: with the client area at (104, 74), a line at (110, 80)
        // comes out at (6, 6).
        CSpokenItem item{line->text, m_view->GetScreenRect(index) - m_window};
        item.selected = index == GetSpokenCurrent();
        item.disabled = line->Is(MF_GRAYED | MF_DISABLED);
        item.checked = line->Is(MF_CHECKED);
        item.canOpen = line->Is(MF_POPUP);
        return item;
    }

private:
    CPoint m_window; // its client area, on the screen
    CMenuView m_bar;
    // May point to m_bar of this same object, so a copy would point into the object it was made
    // from.
    const CMenuView *m_view;
};

// Gives every class a maker of the same signature, which the table can hold as a plain function
// pointer.
template <class Items> std::shared_ptr<const CSpokenItems> Make(const CNode &node) {
    return std::make_shared<Items>(node);
}

constexpr struct {
    const char *className;
    std::shared_ptr<const CSpokenItems> (*make)(const CNode &node);
} kControls[] = {
    {"ListBox", &Make<CListBoxItems>}, {"ComboBox", &Make<CComboItems>}, {"TabControl", &Make<CTabItems>},
    {"TreeView", &Make<CTreeRows>},    {"Menu", &Make<CMenuItems>},
};

} // namespace

std::shared_ptr<const CSpokenItems> FindSpokenItems(const CNode &node) {
    // Tried before the class name, so a window can replace what its control would say. The result
    // shares no ownership and is valid only while that object lives.
    if (const auto *own = dynamic_cast<const CSpokenItems *>(node.object))
        return {std::shared_ptr<void>(), own}; // not owned
    for (const auto &control : kControls)
        if (node.className.CompareNoCase(control.className) == 0)
            return control.make(node);
    return node.menuHeight > 0 ? Make<CMenuItems>(node) : Make<CNoItems>(node);
}
