#pragma once

#include "platform/data/base/string.h"

// What menus show besides the pictures of their commands, which stand in resources/pictures.txt.

constexpr int kNoCommand = -1;

// Whose picture the sub-menu shows that holds this command; kNoCommand when it decides nothing.
int FindSubMenuImage(UINT commandInside);

// The texts of a menu, with "&" and key, become those of its commands.
void RegisterMenuCommandTexts(UINT menu);
BOOL GetCommandMenuText(UINT id, CString &text); // FALSE leaves the text alone
CString GetCommandText(UINT id);                 // that of its menu item; without one, its tooltip
