#pragma once

#include "platform/window/core/wnd.h"

#include <string>
#include <vector>

// Of the controls in a dialog and in its pages, a line for each: a text that is cut, a mnemonic that stands twice.
std::vector<std::string> ListDialogFaults(const CWnd &dialog);
// Those that a screen reader could only call "button" or "text".
std::vector<std::string> ListNamelessControls(const CWnd &dialog);
