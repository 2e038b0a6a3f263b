#pragma once

#include "platform/data/base/string.h"

// The text of a menu item, a button or a label: "&" marks the letter after it, "&&" is one "&".

int TakePrefix(std::string &text);        // leaves what is read; the place of the marked letter, -1 without one
CString RemoveMarks(const CString &text); // as it is read
char GetMnemonic(std::string_view text);  // the marked letter as a small one, 0 without it
// The text with its terms; an "&" in what they bring in is an ordinary letter.
CString ExpandMarkedText(const CString &text);
