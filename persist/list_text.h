#pragma once

#include "platform/data/base/collections.h"

#include <string_view>

// A list of texts as one text, in which an item may be such a list again. Items may hold any bytes.
//
//   a3,2:2,1,abcde   3 items: two of length 2, one of length 1; then "ab", "cd" and "e"
//   r6,2,5:1,1,xy    6 items in 2 runs of equal ones: 5 times a text of length 1, one of length 1; then "x" and "y"
//   a0,              nothing
CString EncodeStringList(const CStringArray &items);
// FALSE for a damaged text; the items are then empty, except that one whose runs don't give its number of items leaves
// those it has.
BOOL DecodeStringList(std::string_view text, CStringArray &items);

// Numbers as their count and themselves: "2,5,12".
CString EncodeIntList(const CUIntArray &values);
BOOL DecodeIntList(std::string_view text, CUIntArray &values); // FALSE and empty for a damaged text
