#pragma once

#include "platform/data/string.h"

// A text as element content of an exchange file, in ISO-8859-15. Line ends become references to a carriage return.
CString EscapeXmlText(std::string_view text);
