#pragma once

#include "platform/data/base/geometry.h"

// Sizes of controls as dialogs show them, for code that lays out controls itself. In pixels.
CSize GetCheckBoxSize();
int GetCheckBoxSpacing(); // between two, one above the other
CSize GetOkTextSize();    // of "OK" on a button; also the room that a button needs around its text
int GetGroupBoxLeftMargin();
int GetGroupBoxTopMargin();
int GetGroupBoxRightMargin();
int GetGroupBoxBottomMargin();
CSize GetTabBorderTotal(); // what a tab control adds to its display area
int GetTabBorderLeft();
int GetTabBorderTop();
