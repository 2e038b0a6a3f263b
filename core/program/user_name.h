#pragma once

#include "platform/data/base/string.h"

// Of the account that runs the program; its login name when it has no other.
CString GetUserFullName();
