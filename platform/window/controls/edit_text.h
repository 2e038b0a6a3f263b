#pragma once

// Private to the layer: between the bytes of an edit's text and the letters that its widget shows. They differ in
// length: a line break has two bytes, a letter beyond the code page up to twelve.

#include "platform/data/base/string.h"

class QString;

QString ShowEditText(std::string_view text, bool multiLine);
CString ReadEditText(QString shown, bool multiLine);
int GetShownPosition(std::string_view text, int byte, bool multiLine);
int GetBytePosition(std::string_view text, int shown, bool multiLine);
