#pragma once

#include "platform/data/base/string.h"

// What a contact has stored, as the desktop may be given it. Addresses are often imported, so nothing in them may mean
// more than an address. Both are empty when there is nothing to open.

CString PrepareMailAddress(CString address); // without its scheme
CString PrepareWebAddress(CString address);  // with one; the user is told of one that is refused
