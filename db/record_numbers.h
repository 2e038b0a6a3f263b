#pragma once

// A record is known by its number in its register, a register by its place in the document.
inline constexpr int kRecordLimit = 0x100000;
inline constexpr int kNoRecord = kRecordLimit;

enum : int { kContactRegister, kAnimalRegister };
