#pragma once

// Private to the layer.

#include "platform/data/string.h"

int ShowPlainMessageBox(const CString &text, const CString &caption, UINT type);
