#pragma once

// Private to the layer: what a screen reader calls a window.

#include "platform/window/core/window_tree.h"

class QString;

enum : UINT { TTM_GETTEXT = TTM_POP + 1 }; // what a tool tip says of that window; lParam: CString *

// As it is seen: without the marks of mnemonics, and with commas between its columns.
QString ToSpoken(const CString &text, bool hasMnemonic = true);
QString GetSpokenName(const CNode &node);
QString GetSpokenHint(const CNode &node); // the first line

// What names a window without a text of its own: the label before it, the check box that rules it, or the title of the
// box around it. Null when there is none, or no need of it.
const CNode *FindLabel(const CNode &node);
const CNode *FindLabelled(const CNode &label); // the other way
