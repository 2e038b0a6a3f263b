#pragma once

#include <source_location>

// What must hold for the next line to make sense: `Require(slot >= 0);`. If it doesn't, the program has a mistake.
// Going on would harm the herd, so place and condition go to the error log, and an exception ends the command and rolls
// its transaction back. A program without that log, such as a test, stops there.
#define Require(condition) ((condition) ? void() : FailRequirement(#condition))

[[noreturn]] void FailRequirement(const char *condition, std::source_location place = std::source_location::current());
