#pragma once

#include "platform/data/base/string.h"

// Long texts of the database, compressed where that makes them shorter.
//
//   u<text>                     as it is
//   c<size>,<plain size>,<...>  a zlib stream of the text and its closing 0, six bits a character, from "!" on
CString PackStoredText(const CString &text);
CString UnpackStoredText(const CString &packed); // empty for a damaged one
