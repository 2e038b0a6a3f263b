#pragma once

#include "platform/window/frames/menu.h"
#include "ui/controls/menus/command_pictures.h"

#include <memory>
#include <optional>

class CIconMenu;

// What an icon menu knows of an item besides its id, text and state.
struct CIconMenuItem {
    CIconMenu *owner = nullptr;
    int imageCommand = kNoCommand;      // whose picture it shows; none: its own
    std::optional<int> picture = {};    // once looked up; -1 = none
    std::unique_ptr<CIconMenu> subMenu; // an item that opens one
};

// A menu whose items show the pictures of their commands. Every menu of the program is one. An
// item is named by its command in this menu, or by its position with MF_BYPOSITION; -1 is the end. Terms in texts are
// expanded; "&" is doubled by whoever brings a name. Update handlers, which know only CMenu, may change it too; what
// they insert has no picture.
class CIconMenu : public CMenu {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    ~CIconMenu() override;

    BOOL LoadMenu(UINT id); // into an empty one
    void DestroyItems();    // and the menu itself

    // An id of 0 makes a separator.
    BOOL InsertItem(int item, UINT flags, UINT id, const char *text, int imageCommand = kNoCommand);
    BOOL AppendItem(UINT flags, UINT id, const char *text, int imageCommand = kNoCommand) {
        return InsertItem(-1, flags | MF_BYPOSITION, id, text, imageCommand);
    }
    BOOL InsertSeparator(int item, UINT flags) { return InsertItem(item, flags, 0, nullptr); }
    BOOL AppendSeparator() { return AppendItem(0, 0, nullptr); }
    // The item becomes a command, or opens another sub-menu. The sub-menu that it had is handed over, if anybody asks.
    BOOL ModifyItem(int item, UINT flags, UINT id, const char *text, int imageCommand = kNoCommand,
                    std::unique_ptr<CIconMenu> *oldSubMenu = nullptr);
    BOOL ModifyItem(int item, UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                    int imageCommand = kNoCommand, std::unique_ptr<CIconMenu> *oldSubMenu = nullptr);

    // Without a text the item shows the registered one of its text command (0: of its own), and that one's picture
    // unless another is named.
    BOOL InsertCommand(int item, UINT flags, UINT id, UINT textCommand = 0, const char *text = nullptr,
                       int imageCommand = kNoCommand);
    BOOL AppendCommand(UINT flags, UINT id, UINT textCommand = 0, const char *text = nullptr,
                       int imageCommand = kNoCommand) {
        return InsertCommand(-1, flags | MF_BYPOSITION, id, textCommand, text, imageCommand);
    }

    // A new menu of the same kind, to be filled and inserted. One that is still empty then is greyed.
    virtual std::unique_ptr<CIconMenu> CreateSubMenu() const;
    BOOL InsertSubMenu(int item, UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                       int imageCommand = kNoCommand);
    BOOL AppendSubMenu(UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                       int imageCommand = kNoCommand) {
        return InsertSubMenu(-1, flags | MF_BYPOSITION, std::move(subMenu), text, imageCommand);
    }
    // Fills the sub-menu with commands first; 0 is a separator.
    BOOL AppendSubMenuCommands(UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text, int imageCommand,
                               std::initializer_list<UINT> ids);

    BOOL DeleteItem(int item, UINT flags) { return RemoveItem(item, flags, nullptr); }
    // Hands over the sub-menu, to be put into another menu.
    BOOL RemoveItem(int item, UINT flags, std::unique_ptr<CIconMenu> *subMenu);

    int FindCommand(UINT id) const;       // its position, -1 when absent
    int FindText(const char *text) const; // the same; "&" and the name of the key don't count
    CString GetItemText(int item, UINT flags) const;
    CIconMenu *GetSubMenu(int position) const;
    BOOL SetItemImageCommand(int item, UINT flags, int imageCommand); // before the item is first drawn

    // Measuring, drawing and letters reach the menu by themselves; no window needs a handler for them.
    void MeasureItem(MEASUREITEMSTRUCT *item) override;
    void DrawItem(DRAWITEMSTRUCT *item) override;
    LRESULT MenuChar(char letter) const override; // the first item with "&" before it

    BOOL m_expandsTerms = TRUE; // cleared while texts with names in them are added
    bool m_isMenuBar = false;   // set by its window

private:
    int FindPosition(int item, UINT flags) const; // -1 when absent
    CIconMenuItem *GetItem(int position) const;
    int GetPosition(const CIconMenuItem &item) const;
    BOOL Insert(int item, UINT flags, UINT id, const char *text, std::unique_ptr<CIconMenuItem> added);
    BOOL Modify(int item, UINT flags, UINT id, const char *text, std::unique_ptr<CIconMenuItem> changed,
                std::unique_ptr<CIconMenu> *oldSubMenu);
    CString Adopt(CIconMenuItem &item, UINT &flags, UINT &id, const char *text); // the text to show
    void Forget(CIconMenuItem *item, std::unique_ptr<CIconMenu> *subMenu);
    void Fill(const std::vector<struct CMenuItemSource> &sources, int depth);

    std::vector<std::unique_ptr<CIconMenuItem>> m_items; // in any order: the data of the menu's items
};

// A context menu or one below a button: made, tracked and gone.
class CIconPopupMenu : public CIconMenu {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CIconPopupMenu() { CreatePopupMenu(); }

    // Relative to the window's top left corner, or on the screen when m_relativePosition is cleared first. The first
    // window given owns the menu.
    void SetTrackPosition(CWnd *window, int x, int y);
    // The chosen command; 0 for none, and without items. Nothing is sent.
    int Track(UINT flags) { return TrackEx(flags, nullptr); }
    int TrackEx(UINT flags, const RECT *keepClear);

    std::unique_ptr<CIconMenu> CreateSubMenu() const override { return std::make_unique<CIconPopupMenu>(); }

    BOOL m_relativePosition = TRUE;

private:
    CWnd *m_owner = nullptr;
    CPoint m_position;
};

inline BOOL IsIconMenu(const CMenu *menu) { return menu && menu->IsKindOf(CIconMenu::kClass); }
