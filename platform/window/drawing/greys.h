#pragma once

// While this is set, by a CValueScope, everything is drawn in shades of grey: a PDF file can't be told to be without
// colours.
inline bool g_drawsInGrey = false;
