#pragma once

#include "platform/window/menu.h"

#include <memory>
#include <optional>

class CIconMenu;

constexpr int kNoCommand = -1; // "the item's own", "any toolbar"

// One item of an icon menu.
struct CIconMenuItem {
    CIconMenu *owner = nullptr;
    UINT id = 0; // 0 = separator, unless it has a sub-menu
    CString text;
    int imageToolBar = kNoCommand; // whose pictures are searched; none: all registered ones
    int imageCommand = kNoCommand; // whose picture it shows; none: its own
    std::unique_ptr<CIconMenu> subMenu;
    std::optional<int> picture; // once looked up; -1 = none

    bool IsSeparator() const { return id == 0 && !subMenu; }
};

// A menu whose items show the picture that the toolbar has for the same command. Every menu of the program is one. An
// item is named by its command, or by its position with MF_BYPOSITION; -1 is the end. Texts have their terms expanded;
// an "&" that comes from data must be doubled by the caller. Checking, enabling and counting are those of CMenu.
class CIconMenu : public CMenu {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CIconMenu();
    ~CIconMenu() override;

    BOOL LoadMenu(UINT id);
    void DestroyItems(); // and the menu itself

    // An id of 0 makes a separator.
    BOOL InsertItem(int item, UINT flags, UINT id, const char *text, int imageToolBar = kNoCommand,
                    int imageCommand = kNoCommand);
    BOOL AppendItem(UINT flags, UINT id, const char *text, int imageToolBar = kNoCommand,
                    int imageCommand = kNoCommand) {
        return InsertItem(-1, flags | MF_BYPOSITION, id, text, imageToolBar, imageCommand);
    }
    BOOL InsertSeparator(int item, UINT flags) { return InsertItem(item, flags, 0, nullptr); }
    BOOL AppendSeparator() { return AppendItem(0, 0, nullptr); }
    BOOL ModifyItem(int item, UINT flags, UINT id, const char *text, int imageToolBar = kNoCommand,
                    int imageCommand = kNoCommand);

    // Without a text the item shows the registered text of its text command (0: of its own), and that one's picture
    // unless another is named.
    BOOL InsertCommand(int item, UINT flags, UINT id, UINT textCommand = 0, const char *text = nullptr,
                       int imageToolBar = kNoCommand, int imageCommand = kNoCommand);
    BOOL AppendCommand(UINT flags, UINT id, UINT textCommand = 0, const char *text = nullptr,
                       int imageToolBar = kNoCommand, int imageCommand = kNoCommand) {
        return InsertCommand(-1, flags | MF_BYPOSITION, id, textCommand, text, imageToolBar, imageCommand);
    }

    // A new menu of the same kind, to be filled and inserted. An empty one is greyed.
    virtual std::unique_ptr<CIconMenu> CreateSubMenu() const;
    BOOL InsertSubMenu(int item, UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text,
                       int imageToolBar = kNoCommand, int imageCommand = kNoCommand);
    BOOL AppendSubMenu(UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text, int imageToolBar = kNoCommand,
                       int imageCommand = kNoCommand) {
        return InsertSubMenu(-1, flags | MF_BYPOSITION, std::move(subMenu), text, imageToolBar, imageCommand);
    }
    // Fills the sub-menu with commands first; 0 is a separator.
    BOOL AppendSubMenuCommands(UINT flags, std::unique_ptr<CIconMenu> subMenu, const char *text, int imageToolBar,
                               int imageCommand, std::initializer_list<UINT> ids);

    BOOL DeleteItem(int item, UINT flags);
    // Gives back the sub-menu, to be put into another menu.
    BOOL RemoveItem(int item, UINT flags, std::unique_ptr<CIconMenu> *subMenu = nullptr);

    int FindCommand(UINT id) const;       // its position, -1 when absent
    int FindText(const char *text) const; // without "&" and key; -1 when absent
    CString GetItemText(int item, UINT flags) const;
    CIconMenu *GetSubMenu(int position) const;
    BOOL SetItemImageCommand(int item, UINT flags, int imageCommand);

    void MeasureItem(MEASUREITEMSTRUCT *item) override;
    void DrawItem(DRAWITEMSTRUCT *item) override;

    bool m_isMenuBar = false; // set before it is loaded

private:
    int FindPosition(int item, UINT flags) const;
    BOOL Insert(int item, UINT flags, std::unique_ptr<CIconMenuItem> added);

    std::vector<std::unique_ptr<CIconMenuItem>> m_items; // as they stand in the menu
};

// A context menu or a menu below a button: made, tracked and gone.
class CIconPopupMenu : public CIconMenu {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CIconPopupMenu() { CreatePopupMenu(); }

    // Relative to the window's top left corner, or on the screen when m_relativePosition is cleared first. The first
    // window given owns the menu.
    void SetTrackPosition(CWnd *window, int x, int y);
    // The chosen command; 0 for none, or without items. Nothing is sent.
    int Track(UINT flags) { return TrackEx(flags, nullptr); }
    int TrackEx(UINT flags, const RECT *keepClear);

    std::unique_ptr<CIconMenu> CreateSubMenu() const override;

    BOOL m_relativePosition = TRUE;

private:
    CWnd *m_owner = nullptr;
    CPoint m_position;
};

// --- Which picture a command has
void RegisterToolbarImages(UINT toolBar); // its commands show their pictures in menus
void SetCommandImageAlias(UINT command, UINT imageCommand);
void SetSubMenuImageAlias(UINT commandInside, UINT imageCommand);
void RegisterStandardImageAliases();

// --- Which text. Of the menu, with its "&" and its key.
void RegisterMenuCommandTexts(UINT menu);
BOOL GetCommandMenuText(UINT id, CString &text); // FALSE leaves the text alone

// Position and MNC_EXECUTE for the first item with "&" before that letter; 0 when there is none or it is another menu.
LRESULT IconMenuChar(UINT character, UINT flags, CMenu *menu);
BOOL IsIconMenu(const CMenu *menu);
BOOL IsIconMenuHandle(HMENU menu);
