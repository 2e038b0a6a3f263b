#pragma once

#include "platform/data/base/string.h"

// The second stage of a field template: the functions between square brackets, after the fields have been put in.
// "[e,{b+}Sex:{b-} ,M]" is "{b+}Sex:{b-} M"; without the "M" it is nothing. template_functions.cpp lists them all.
CString EvaluateTemplateFunctions(const CString &text);

// Characters that a later stage must take for plain text.
inline constexpr char kProtectedUnderscore = 1, kProtectedComma = 2;
// Brackets in the value of a field, which begin no function. What is evaluated has them as they were.
inline constexpr char kProtectedOpen = 3, kProtectedClose = 4;
