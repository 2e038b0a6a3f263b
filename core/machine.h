#pragma once

// 0 to 4, by the memory that the machine has. Caches and the colours of pictures follow it.
int GetMachineClass();

// Bytes that an edit control for long texts takes.
constexpr int GetMaxEditTextLength() { return 4 << 20; }
