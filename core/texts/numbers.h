#pragma once

#include "platform/data/base/collections.h"

#include <cstdint>
#include <span>
#include <string_view>

// Whatever parses returns FALSE for a text that it cannot read, and then leaves the variable alone.

// --- Whole numbers. Zeros fill up to a width, sign included; a width above 39 gives an empty text.
CString FormatIntText(int value, int width = -1);
CString FormatUIntText(UINT value, int width = -1);
// White space may surround the digits, and whatever follows it is ignored: "4 2x" is 4. Blanks alone or a lone "-" are
// 0. A signed number above 2,147,483,647 is taken as its bit pattern.
BOOL ParseIntText(std::string_view text, int &value);
BOOL ParseUIntText(std::string_view text, UINT &value);
BOOL ParseUIntText(std::string_view text, int &value);

// --- Decimals, always with "."
// N decimals without the zeros at their end, or -N with all of them; 0 stands for 6. Exact halves go away from zero.
CString FormatFixed(double value, int decimals);
BOOL ParseDouble(std::string_view text, double &value); // whatever follows the number is ignored

CString Hex64ToString(std::uint64_t value); // "1FA0"
BOOL ParseHex64(std::string_view text, std::uint64_t &value);

// --- Codes of stored texts
CString TriStateName(int value); // "f", "t", "i"
BOOL ParseTriState(std::string_view text, int &value);
CString CompassPositionName(int position); // "c", "n", "s", "e", "w", "ne", "nw", "se", "sw"
BOOL ParseCompassPosition(std::string_view text, int &position);
CString NwtName(int value); // "n", "w", "t"
BOOL ParseNwt(std::string_view text, int &value);
CString ColourToText(COLORREF colour); // "#rrggbb" or "Default"
BOOL ParseColour(std::string_view text, COLORREF &colour);

// --- Arrays
int CommonArrayValue(std::span<const int> values); // the one value that all have, or 0
int FillArithmeticSequence(std::span<int> values, int start, int step);
