#pragma once

#include "forms/frames/frame_style.h"

// The frames and separators that users choose by name.

enum : int { kNoFrame, kSingleLineFrame }; // the first two

int GetStandardFrameStyleCount();
const CFrameStyle &GetStandardFrameStyle(int index);
const CString &GetStandardFrameStyleName(int index);
const CFrameStyle *FindStandardFrameStyle(const CString &name); // whatever its case; null when there is none
