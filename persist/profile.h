#pragma once

#include "core/containers/string_maps.h"

// Values of a section below the program's key. Reading never fails: what is missing or damaged gives the default.
// Writing answers FALSE when the store refuses.

int GetProfileInt(const CString &section, const CString &entry, int initial);
BOOL WriteProfileInt(const CString &section, const CString &entry, int value);
CString GetProfileString(const CString &section, const CString &entry, const CString &initial = {});
BOOL WriteProfileString(const CString &section, const CString &entry, const CString &text);

// A number as the text of its 32 bits, unsigned.
int GetProfileIntText(const CString &section, const CString &entry, int initial);
BOOL WriteProfileIntText(const CString &section, const CString &entry, int value);

// Texts of any length, lists and maps. A transform changes the whole text after reading or before writing.
//
//   0                  the empty text
//   <length>,b,<text>  up to 80 bytes
//   <length>,a,2000    longer: 2000 bytes each under "value" of the keys <section>_<entry>_0, _1 ...
CString GetProfileLongString(const CString &section, const CString &entry, const CString &initial = {},
                             TextTransform transform = nullptr);
BOOL WriteProfileLongString(const CString &section, const CString &entry, const CString &text,
                            TextTransform transform = nullptr);

void GetProfileStringList(const CString &section, const CString &entry, const CStringArray *initial,
                          CStringArray &items, TextTransform transform = nullptr);
BOOL WriteProfileStringList(const CString &section, const CString &entry, const CStringArray &items,
                            TextTransform transform = nullptr);

// "2,Width=120,Height=-1"; keys hold no comma and no equals sign.
void GetProfileStringMap(const CString &section, const CString &entry, const CStringIntMap *initial, CStringIntMap &map,
                         TextTransform transform = nullptr);
BOOL WriteProfileStringMap(const CString &section, const CString &entry, const CStringIntMap &map,
                           TextTransform transform = nullptr);
