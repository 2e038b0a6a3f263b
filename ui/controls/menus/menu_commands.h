#pragma once

#include "persist/recent_list.h"
#include "ui/controls/menus/icon_menu.h"

class CMyTreeCtrl;

// Menus that are built from data: a tree of commands and lists, put into menus and tree controls.
class CMenuCommandSet {
public:
    virtual ~CMenuCommandSet() = default;

    virtual BOOL IsCommand() const = 0; // an item of its own, not a sub-menu
    virtual int InsertIntoTree(CMyTreeCtrl &tree, HTREEITEM parent) = 0;
    virtual CMenuCommandSet *FindFirstCommand() { return IsCommand() ? this : nullptr; }
    virtual CString GetName() const { return {}; }
    virtual int GetCommandId() const { return -1; }
    virtual CMenuCommandSet *FindByName(const char *name) { return GetName() == name ? this : nullptr; }
    virtual CMenuCommandSet *FindById(int id) { return GetCommandId() == id ? this : nullptr; }
    // How many were inserted; -1 when the command that names the position is absent.
    virtual int InsertIntoMenu(CIconMenu &menu, int item, UINT flags) = 0;

    HTREEITEM m_treeItem;                     // of the tree it was inserted into last
    int m_openImage = 13, m_closedImage = 12; // there
};

// A named list.
class CMenuCommandList : public CMenuCommandSet {
public:
    CMenuCommandList(const char *name, int picture) : m_picture(picture), m_name(name) {}

    CString GetName() const override { return m_name; }
    void SetName(const CString &name) { m_name = name; }
    CString GetMenuText() const; // its "&" doubled
    // Sorts; "Chart - 5 Generation" and "Chart - 9 Generation" go into a list "Chart".
    void GroupByPrefix();

    BOOL IsCommand() const override { return FALSE; }
    int InsertIntoTree(CMyTreeCtrl &tree, HTREEITEM parent) override;
    CMenuCommandSet *FindFirstCommand() override;
    CMenuCommandSet *FindByName(const char *name) override;
    CMenuCommandSet *FindById(int id) override;
    int InsertIntoMenu(CIconMenu &menu, int item, UINT flags) override;

    int m_picture; // cell of the shared strip, -1 = none
    std::vector<std::unique_ptr<CMenuCommandList>> m_children;

protected:
    int GetImageCommand() const;
    HTREEITEM InsertTreeItem(CMyTreeCtrl &tree, HTREEITEM parent, int image);

private:
    bool HasPrefix() const;
    CString GetPrefix() const;

    CString m_name;
};

// One command.
class CMenuCommandGroup : public CMenuCommandList {
public:
    CMenuCommandGroup(const char *name, int picture, UINT id) : CMenuCommandList(name, picture), m_id(id) {}

    BOOL IsCommand() const override { return TRUE; }
    CMenuCommandSet *FindFirstCommand() override { return this; }
    int GetCommandId() const override { return int(m_id); }
    int InsertIntoTree(CMyTreeCtrl &tree, HTREEITEM parent) override;
    int InsertIntoMenu(CIconMenu &menu, int item, UINT flags) override;

    UINT m_id;
    BOOL m_checked = FALSE;
};

// Owns a tree of them and finds its sets by number: the one added n-th has the id first + n.
class CMenuCommandTree {
public:
    explicit CMenuCommandTree(UINT firstId) : m_firstId(firstId) {}

    void Clear();
    UINT GetNextId() const { return m_firstId + UINT(m_commands.size()); }
    CMenuCommandList *Add(std::unique_ptr<CMenuCommandList> set, CMenuCommandList *parent = nullptr); // null: the top
    CMenuCommandSet *CommandById(UINT id) const;
    void Group(); // once
    int InsertIntoMenu(CIconMenu &menu, UINT flags) const { return InsertIntoMenuAt(menu, -1, flags | MF_BYPOSITION); }
    int InsertIntoMenuAt(CIconMenu &menu, int item, UINT flags) const;
    int FillTree(CMyTreeCtrl &tree) const;

protected:
    CMenuCommandList *GetRoot() const { return m_root.get(); } // null while it is empty

private:
    UINT m_firstId;
    std::unique_ptr<CMenuCommandList> m_root;
    std::vector<CMenuCommandSet *> m_commands;
    bool m_grouped = false;
};

// Numbers at the beginning by value, letters without case.
int NaturalCompare(const char *a, const char *b);

// What an update handler says about a menu item.
class CMenuItemCmdUI : public CCmdUI {
public:
    CMenuItemCmdUI(UINT id, CCmdTarget *target); // asks at once
    void Enable(BOOL on = TRUE) override { m_enabled = on, m_bEnableChanged = true; }
    void SetCheck(int check = 1) override { m_check = check; }
    void SetRadio(BOOL on = TRUE) override { m_check = on, m_radio = TRUE; }
    void SetText(const CString &text) override { m_text = text; }

    CString m_text; // empty: the item keeps its own
    BOOL m_enabled = FALSE;
    int m_check = 0;
    BOOL m_radio = FALSE;
};
// Texts and greying of a context menu and all below it. What has no handler is greyed; ticks stay as they are.
void UpdateMenuCommandStates(CIconMenu &menu, CCmdTarget *target);

// The entries become the first items, with ids from that one on.
void InsertRecentList(CIconMenu &menu, const CRecentList &list, UINT firstId);
