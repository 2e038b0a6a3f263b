#pragma once

#include "platform/data/base/collections.h"

#include <string_view>

// The program's own order of texts, on which stored indexes depend. Accents fall away. What is no letter comes first,
// by byte value, then a æ b c ... o œ p q r s ß t þ u ... z, each capital before its small letter.
enum : int {
    kIgnoreCase = 1,
    kEmptyLast = 2,
    kFirstLengthOnly = 4,  // a second text that begins with the first is equal
    kSecondLengthOnly = 8, // a first text that begins with the second is equal
    kFromEnd = 0x10,
};
int CompareTexts(std::string_view first, std::string_view second, int flags = 0); // -1, 0 or 1
inline int FoldCompare(std::string_view first, std::string_view second) { return CompareTexts(first, second); }
inline int FoldCompareNoCase(std::string_view first, std::string_view second) {
    return CompareTexts(first, second, kIgnoreCase);
}

// The place of a letter in that order, ignoring case. Texts turned into places sort like texts.
BYTE GetSortPlace(char character);

// Only case is ignored, accents count.
bool EqualNoCase(std::string_view first, std::string_view second);

// Accented letters become plain ones; when asked, Æ, Œ and ß become two letters.
void FoldString(CString &text, bool expandLigatures);
// Accents ignored, and case when asked. -1 when absent; an empty pattern is found at 0.
int FoldFind(std::string_view text, std::string_view pattern, bool ignoreCase = false);

enum : int { kMatchWhole, kMatchStart, kMatchEnd, kMatchAnywhere, kMatchIgnoreCase = 4 };
// Accents ignored. An empty pattern matches only an empty text.
bool MatchText(std::string_view text, std::string_view pattern, int mode);

// --- Arrays of texts. Exact means byte by byte; otherwise sorted arrays ignore case and accents.
int FindInStringArray(const CStringArray &texts, std::string_view text, bool exact); // -1; inexact ignores only case
void SortStringArray(CStringArray &texts, bool exact);
void SortStringsByLength(CStringArray &texts); // shortest first
void RemoveAdjacentDuplicates(CStringArray &texts, bool exact);
// The first equal item, or -(place to insert) - 1.
int BinarySearchFirst(const CStringArray &sorted, std::string_view text, bool exact);
