#pragma once

#include "platform/data/base/string.h"

// What menus show for a command besides its own item: the picture that its toolbar button has, and its text.

constexpr int kNoCommand = -1;

// The commands of a toolbar show their pictures in menus.
void RegisterToolbarImages(UINT toolBar);
// The cell of the shared strip for a command, -1 for none: only where a registered toolbar has that command, or the one
// that it borrows its picture from. With a toolbar, only that one is searched.
int FindMenuPicture(UINT command, int toolBar = kNoCommand);
// Whose picture the sub-menu shows that holds this command; kNoCommand when it decides nothing.
int FindSubMenuImage(UINT commandInside);

// The texts of a menu, with "&" and key, become those of its commands.
void RegisterMenuCommandTexts(UINT menu);
BOOL GetCommandMenuText(UINT id, CString &text); // FALSE leaves the text alone
