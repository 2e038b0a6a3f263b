#pragma once

#include "platform/data/base/string.h"

// The second stage of a field template: the functions between square brackets, after the fields have been put in.
// "[e,{b+}Sex:{b-} ,M]" is "{b+}Sex:{b-} M"; without the "M" it is nothing. template_functions.cpp lists them all.
CString EvaluateTemplateFunctions(const CString &text);
// For the markup engine, the third stage: what it must take for plain text stays protected.
CString EvaluateMarkupFunctions(const CString &text);

// Stand for characters that mean nothing to a later stage.
inline constexpr char kProtectedUnderscore = 1, kProtectedComma = 2, kProtectedOpen = 3, kProtectedClose = 4,
                      kProtectedBackslash = 5, kTypedBrace = 6, kTypedBraceEnd = 7;
char UnprotectChar(char character);
CString UnprotectText(std::string_view text);
// Text that comes from elsewhere into a template, such as the value of a field. Its tags stay tags, but other braces
// are printed as they were typed.
void ProtectValue(CString &value);
