#pragma once

// Private to the layer: how an open menu looks.

#include "platform/window/core/window_tree.h"
#include "platform/window/frames/menu_data.h"

// A menu bar, or an open popup: its items in a window, which are measured anew by Layout.
class CMenuView {
public:
    CMenuView(HMENU menu, HWND window, HWND owner, bool isBar)
        : m_menu(menu), m_window(window), m_owner(owner), m_isBar(isBar) {}

    HMENU GetMenu() const { return m_menu; }
    HWND GetWindow() const { return m_window; }
    HWND GetOwner() const { return m_owner; }
    bool IsBar() const { return m_isBar; }
    int GetCount() const { return int(m_rects.size()); }
    const CMenuItem *GetItem(int position) const; // null when there is none any more
    int GetSelected() const { return m_selected; }

    CSize Layout();                   // the size of all items, in the window of a popup with its border
    int HitTest(CPoint screen) const; // -1 outside; separators too
    bool Contains(CPoint screen) const;
    CRect GetScreenRect(int position) const;
    void Select(int position); // -1 = none; reports it to the owner
    void ScrollTo(int offset); // a popup that is higher than the screen
    int GetScroll() const { return m_scroll; }
    void Draw(CDC &dc) const;

private:
    CSize MeasureItem(const CMenuItem &item) const;
    void DrawItem(CDC &dc, int position) const;
    void DrawOwnerItem(CDC &dc, const CMenuItem &item, const CRect &rect, bool selected) const;
    CRect GetArea() const; // of the items, in the window
    void Redraw() const;

    HMENU m_menu;
    HWND m_window, m_owner;
    bool m_isBar;
    std::vector<CRect> m_rects; // from the first item on
    int m_selected = -1, m_scroll = 0, m_height = 0;
};

// Bars of windows. A bar that is being tracked shows its selection.
void UpdateMenuBar(CNode &top); // its menu was set or changed
void DrawMenuBar(CNode &top);
// Mouse and keys that concern a menu bar; false leaves the message to the window.
bool HandleMenuBarInput(CNode &node, UINT message, WPARAM wParam, LPARAM lParam);
// Tracks the bar of a window, opening the menu at that position unless it is -1. By key, its first line is
// selected.
void TrackMenuBar(CNode &top, int position, bool byKey);
const CMenuView *FindOpenMenu(HWND window); // a popup, or the bar of a window while it is tracked; else null
const CMenuView *GetInnermostOpenMenu();    // null when none is open
// Mouse and keys belong to an open menu before anyone else.
bool HandleOpenMenu(const MSG &message);
bool IsAltAlone();     // pressed, and no other key or button since
void ForgetAltAlone(); // it served the desktop, to move a window perhaps
void CancelMenus();    // nobody sees them any more

// What no window has done for an item that the program draws itself.
bool HandleMenuItem(UINT message, LPARAM lParam);
