#pragma once

#include "platform/data/base/types.h"

// What EnumFonts tells of a font in lfCharSet: it has Latin letters, or only others.
enum : BYTE { ANSI_CHARSET = 0, SYMBOL_CHARSET = 2 };
