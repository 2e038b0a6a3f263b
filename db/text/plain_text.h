#pragma once

#include "platform/data/base/string.h"

// Between markup text (text/markup/markup_reader.h has the tags) and what a person reads.

char GetShownCharacter(char character); // of plain text: "_" is a blank, a protected character itself
CString StripMarkup(std::string_view text);
