#pragma once

#include "platform/data/base/string.h"

// A text as element content of an exchange file, in ISO-8859-15. Line ends become references to a carriage return.
CString EscapeXmlText(std::string_view text);

// The way back: the letter that a byte of such a file stands for, and the text of what a parser hands out in UTF-8.
// Line ends become CR LF, letters that the code page lacks the inverted exclamation mark.
char32_t Latin9ToUnicode(char byte);
CString TextFromXml(std::string_view utf8);
