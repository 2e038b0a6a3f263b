#pragma once

#include "platform/data/string.h"

// Of the account that runs the program; its login name when it has no other.
CString GetUserFullName();
