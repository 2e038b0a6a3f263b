#pragma once

// Private to the layer: how the keyboard moves through the controls of a dialog.

#include "platform/window/core/window_tree.h"

inline constexpr const char *kDialogClass = "Dialog";

void CancelDialog(const CNode &dialog); // as Escape and the close box do
// The dialog whose keyboard rules a window follows: the outermost one that its pages belong to.
CNode *FindDialog(CNode &node);
bool IsPage(const CNode &node); // a dialog whose controls join those of the one around it
// The controls in the order of the tab key, those of pages in their place.
std::vector<CNode *> ListControls(const CNode &dialog);
CNode *FindTabStop(CNode &dialog, CNode *from, bool back); // null when there is none
CNode *FindInGroup(CNode &dialog, CNode &from, bool back);
void FocusControl(CNode &control); // with all its text selected
// The push button that has the focus looks like the default one; without it, the default one does.
void ShowDefaultButton(HWND before, HWND now);
