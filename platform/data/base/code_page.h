#pragma once

#include "platform/data/base/string.h"

class QString;

// Windows-1252, by fixed tables.
char UpperChar(char character);
char LowerChar(char character);
bool IsLetterChar(char character); // letters with accents too
inline bool IsSpaceChar(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
inline bool IsDigitChar(char c) { return c >= '0' && c <= '9'; }

// The edge between the program's texts and Unicode. Bytes without a letter keep their value.
char32_t CharToUnicode(char character);
// What is drawn and edited. A letter that a file name holds beyond the code page (see below) shows as itself.
QString TextToUnicode(std::string_view text);
// Its exact inverse, for an edit that gives back what it was given.
CString TextFromShown(const QString &shown);
std::string_view GetFirstLetter(std::string_view text); // one beyond the code page takes several bytes
// A letter that the code page lacks becomes its nearest letter; what has none is left out and reported by FALSE.
BOOL TextFromUnicode(const QString &unicode, CString &text);
// -1 when neither the letter nor a near one exists. May give up to four bytes ("ffi", "..."), first in the lowest.
int CharFromUnicode(char32_t character);
std::string TextToUtf8(std::string_view text);
CString TextFromUtf8(std::string_view utf8);

// File names, to and from the bytes on the disk. A letter that the code page lacks, a control character, "\", a
// blank at either end of a component and the colon of "c:name" are written as byte 0x81 and two hexadecimal digits for
// each raw byte, so that every name survives being stored and normalised.
CString PathFromDisk(std::string_view diskName);
std::string PathToDisk(std::string_view path);
