#pragma once

int GetPhysicalMemoryMB(); // rounded up

// 0 to 4, by the memory that the machine has. Caches and the colours of pictures follow it.
int GetMachineClass();

// 0 to 7: how old a system the program takes itself to run on. Some forms and turned text are left out on old ones.
inline int OsClass = 7;
inline bool CanTurnText() { return OsClass >= 5; }

// Bytes that an edit control for long texts takes.
constexpr int GetMaxEditTextLength() { return 4 << 20; }
