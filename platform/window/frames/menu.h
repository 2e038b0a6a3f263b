#pragma once

#include "platform/data/objects/command.h"
#include "platform/window/core/messages.h"

#include <memory>
#include <vector>

enum : UINT { // of an item, and how it is found
    MF_STRING = 0,
    MF_GRAYED = 1,
    MF_DISABLED = 2,
    MF_CHECKED = 8,
    MF_POPUP = 0x10,
    MF_OWNERDRAW = 0x100,
    MF_RADIOMARK = 0x200, // what is checked has a dot, not a tick
    MF_BYCOMMAND = 0,
    MF_BYPOSITION = 0x400,
    MF_SEPARATOR = 0x800,
};
enum : UINT {
    TPM_LEFTALIGN = 0,
    TPM_RIGHTBUTTON = 2, // chooses like the left one
    TPM_CENTERALIGN = 4,
    TPM_RIGHTALIGN = 8,
    TPM_BOTTOMALIGN = 0x20,
    TPM_VERTICAL = 0x40, // rather above or below what is kept clear than beside it
    TPM_RETURNCMD = 0x100,
};

// A menu, which is data until it is tracked. An item is named by its command, or by its position with MF_BYPOSITION.
// Operations on what does not exist do nothing and say so. Sub-menus are destroyed with the menu.
class CMenu : public CObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CMenu() = default;
    ~CMenu() override; // destroys the menu
    CMenu(const CMenu &) = delete;
    CMenu &operator=(const CMenu &) = delete;

    HMENU m_hMenu;

    BOOL CreateMenu();
    BOOL CreatePopupMenu() { return CreateMenu(); }
    BOOL LoadMenu(UINT id); // from the resources
    BOOL DestroyMenu();
    BOOL Attach(HMENU menu);
    HMENU Detach();
    static CMenu *FromHandle(HMENU menu); // where none is attached, an object that lives as long as the menu

    // With MF_POPUP the id is the handle of the sub-menu. The text may hold "&" and, after a tab, the name of its key.
    // The data come back when the program draws the item (MF_OWNERDRAW). Position -1 is the end.
    BOOL AppendMenu(UINT flags, UINT idOrMenu = 0, const char *text = nullptr, std::uintptr_t data = 0);
    virtual BOOL InsertMenu(int item, UINT flags, UINT idOrMenu = 0, const char *text = nullptr,
                            std::uintptr_t data = 0);
    BOOL ModifyMenu(int item, UINT flags, UINT idOrMenu = 0, const char *text = nullptr, std::uintptr_t data = 0);
    BOOL RemoveMenu(int item, UINT flags);     // a sub-menu lives on
    BOOL DeleteMenu(int item, UINT flags);     // with its sub-menu
    BOOL EnableMenuItem(int item, UINT flags); // MF_GRAYED or not
    BOOL CheckMenuItem(int item, UINT flags);  // MF_CHECKED, with MF_RADIOMARK, or not

    int GetMenuItemCount() const;                  // -1 without a menu
    UINT GetMenuItemID(int position) const;        // 0 for a separator, -1 for a sub-menu
    UINT GetMenuState(int item, UINT flags) const; // -1 when there is none
    CString GetMenuString(int item, UINT flags) const;
    std::uintptr_t GetItemData(int item, UINT flags) const;
    CMenu *GetSubMenu(int position) const;

    // At a point of the screen; a rectangle of it may be kept clear. Commands are posted to the window; with
    // TPM_RETURNCMD the chosen one is returned, 0 when there is none.
    int TrackPopupMenu(UINT flags, int x, int y, CWnd *owner, const RECT *keepClear = nullptr);

    // A letter that no item takes: a position with MNC_EXECUTE, 0 for none. Asked when no window has answered.
    virtual LRESULT MenuChar(char /*letter*/) const { return 0; }
    // Owner-drawn items of this menu, which no window has drawn.
    virtual void MeasureItem(MEASUREITEMSTRUCT * /*item*/) {}
    virtual void DrawItem(DRAWITEMSTRUCT * /*item*/) {}
};

// The items of a menu in order, each once, while the handlers that are asked for their state insert and delete items.
// What is new is visited too, but never an id again that has changed the menu.
class CMenuWalk {
public:
    explicit CMenuWalk(const CMenu &menu);
    int Next(); // its position, -1 after the last one

private:
    HMENU m_menu;
    int m_position = -1;
    int m_changes;
    UINT m_lastId = 0;
    std::vector<UINT> m_changers;
};

// The state of one menu item while it is asked for. An entry that opens a sub-menu stands for the first command in it,
// and shows m_pSubMenu to the handler; its own state does not change.
class CMenuItemUI : public CCmdUI {
public:
    void Enable(BOOL on = TRUE) override;
    void SetCheck(int check = 1) override;
    void SetRadio(BOOL on = TRUE) override;
    void SetText(const CString &text) override;
};

// Asks the target for the state of every item.
void UpdateMenu(CMenu &menu, CCmdTarget &target, BOOL disableIfNoHandler);
