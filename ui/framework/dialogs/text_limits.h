#pragma once

// What an edit box may hold where nothing else limits it.
inline constexpr int kMostTextLength = 32767;
