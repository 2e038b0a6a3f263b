#pragma once

#include "platform/window/core/wnd.h"

#include <string>
#include <vector>

struct CMenuLine {
    UINT command;
    std::string path;           // "Import > XML..."
    std::vector<int> positions; // in each menu on the way
    bool isEnabled;
};

// The commands of a menu and its sub-menus, as their owner offers them now. The position is the menu's in its parent.
std::vector<CMenuLine> ListMenuLines(const CWnd &owner, const CMenu &menu, int position = 0);

// --- Of the popup that is open
bool IsMenuOpen();
std::vector<CMenuLine> ListOpenMenuLines();
void ChooseInOpenMenu(const CMenuLine &line); // by keys
