#pragma once

#include "platform/data/files/byte_reader.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/drawing/tools.h"

struct CColourMapEntry {
    COLORREF colour;
    int systemColour; // takes its place
};

inline constexpr CColourMapEntry kButtonColourMap[] = {{RGB(0, 0, 0), COLOR_BTNTEXT},
                                                       {RGB(128, 128, 128), COLOR_BTNSHADOW},
                                                       {RGB(192, 192, 192), COLOR_BTNFACE},
                                                       {RGB(255, 255, 255), COLOR_BTNHIGHLIGHT}};

// A BMP file of at most 16 colours, in those of the desktop. Not created when it can't be read.
CBitmap LoadRemappedBitmap(CBytes file, std::span<const CColourMapEntry> map);
// One of resources/, by its name there; by its id it is "bitmap_104.bmp".
CBitmap LoadRemappedBitmapByName(std::string_view name, std::span<const CColourMapEntry> map);
CBitmap LoadRemappedBitmapById(UINT id, std::span<const CColourMapEntry> map);
