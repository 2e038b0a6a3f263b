#pragma once

// Private to the layer: what a menu handle stands for.

#include "platform/window/frames/menu.h"

struct CMenuItem {
    UINT flags = 0;
    UINT id = 0; // or the handle of its sub-menu
    CString text;
    std::uintptr_t data = 0;
    bool visited = false; // by the walk that runs

    bool Is(UINT flag) const { return flags & flag; }
    HMENU GetSubMenu() const { return Is(MF_POPUP) ? HMENU(id) : HMENU(); }
};

struct CMenuData {
    std::vector<CMenuItem> items;
    CMenu *object = nullptr;
    std::unique_ptr<CMenu> temporary; // stands in for a missing object
    int changes = 0;                  // items inserted and removed so far
};

std::shared_ptr<CMenuData> FindMenu(HMENU menu); // null when it is gone
