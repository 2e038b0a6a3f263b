#pragma once

#include "platform/data/base/string.h"

// Between markup text (text/markup/markup_reader.h has the tags) and what a person reads.

char GetShownCharacter(char character); // of plain text: "_" is a blank, a protected character itself
CString StripMarkup(std::string_view text);

// Where the tag ends that begins at this brace; npos without an end. What a person has typed into a record is only a
// tag if it reads like one: "{b+}", but not "{Smith}".
std::size_t FindTagEnd(std::string_view text, std::size_t begin);
