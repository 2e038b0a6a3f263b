#pragma once

#include "platform/data/base/string.h"

#include <functional>

class CWnd;

// Files that the user drags from his desktop onto a top-level window, one call for each. It comes from Qt: note the
// path, and open it when the program is free.
void AcceptDroppedFiles(const CWnd &window, std::function<void(const CString &path)> drop);
