#pragma once

#include <string_view>

// Does the text name the program's web site or mail address, and the build has none?
bool NamesMissingAddress(std::string_view text);
