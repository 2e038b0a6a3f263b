#pragma once

#include "platform/window/drawing/system_colours.h"
#include "platform/window/drawing/tools.h"

// Drawing tools that the whole program shares.

// Solid, one pixel wide, in a colour of the desktop (COLOR_...). They follow its palette.
const CPen *GetSharedPen(int colour);
const CBrush *GetSharedBrush(int colour);

// The program's small pictures of 16 x 15: the strip of resources/pictures.txt. Drawn greyed where a control is
// disabled. Never replaced, so that controls may keep a pointer to it.
CImageList &SharedImageList();
// Draws the pictures anew when the desktop's colours have changed.
void RefreshSystemColours();

// --- Fonts. That of controls is GetDefaultGuiFont, that of menus GetMenuFont.
CFont &BoldGuiFont();
CFont &SmallInterfaceFont(); // nine tenths
CFont &LargeBoldFont();      // progress windows
CFont &FixedPitchFont();

// The font of list windows, as large as the preference "ListFontPtSize" says when it is first asked for.
CFont &GetDialogFont();
CFont &GetDialogFontBold();
const TEXTMETRIC &GetDialogFontMetrics();
const TEXTMETRIC &GetDialogFontBoldMetrics();

// --- The screen
CSize ScreenPixelsPerInch();
int ScreenColourDepth(); // bits of a pixel, at most 24
