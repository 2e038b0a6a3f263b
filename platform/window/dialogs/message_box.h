#pragma once

// Private to the layer.

#include "platform/data/base/string.h"

int ShowPlainMessageBox(const CString &text, const CString &caption, UINT type);
