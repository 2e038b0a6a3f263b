#pragma once

#include "core/containers/string_maps.h"

// Long texts of the database, compressed where that makes them shorter.
//
//   u<text>                     as it is
//   c<size>,<plain size>,<...>  a zlib stream of the text and its closing 0, six bits a character, from "!" on
CString PackStoredText(const CString &text);
CString UnpackStoredText(const CString &packed); // empty for a damaged one
// The same for all texts of a map, where they stand.
void UnpackStoredTexts(CNamedStringMap &texts);
