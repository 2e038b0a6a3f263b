#pragma once

#include <string_view>

// Text files hold bytes of the code page, unless all of a file is valid UTF-8.
bool IsValidUtf8(std::string_view bytes);

inline constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
