#pragma once

#include "platform/data/base/string.h"

class QString;

// Letters that the code page lacks, in a text from elsewhere. They travel as those of file names do (code_page.h), so
// that nothing is lost before a record takes the text. A sign is no such letter if another stands for it, such as a
// plain blank for a narrow one.
CString TextWithForeignLetters(const QString &unicode);
CString TextWithForeignLetters(std::string_view utf8);
bool IsForeignLetter(char32_t letter);
// The first word that has one; empty without any.
CString FindForeignWord(const QString &unicode);
CString FindForeignWord(std::string_view utf8);

CString ReplaceForeignLetters(const CString &text); // by near ones; those that have none are left out
// As CString::Mid and GetLength, but such a letter counts as one.
CString MidLetters(const CString &text, int first, int count);
int CountLetters(const CString &text);
