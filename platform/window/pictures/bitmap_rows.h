#pragma once

// Bitmaps as files hold them: rows of 1, 4 or 8 bits a pixel with a colour table, the leftmost pixel in the highest
// bits, or of 24 bits as blue, green, red. Rows are counted from the top. Any bitmap can be read so; one that is made
// so can be drawn, but not drawn on.

#include "platform/window/drawing/tools.h"

struct CPixelFormat {
    int width = 0, height = 0; // in the pixels of the device
    int bitsPerPixel = 24;
    std::vector<COLORREF> colours = {}; // those that are missing are black

    std::size_t GetRowSize() const { return (std::size_t(width) * bitsPerPixel + 31) / 32 * 4; }
    bool IsPossible() const; // 1 to 65,535 a side, at most 2^28 in all
};

CBitmap CreateBitmapOfRows(const CPixelFormat &format); // each row is still to be set; not created when impossible
CPixelFormat GetPixelFormat(const CBitmap &bitmap);     // with a full colour table
void SetColourTable(CBitmap &bitmap, const std::vector<COLORREF> &colours);
void SetRow(CBitmap &bitmap, int y, const BYTE *pixels);
void GetRow(const CBitmap &bitmap, int y, BYTE *pixels);

// As the camera saw it: 2 to 8 are the other ways to hold one, as photographs number them.
void TurnUpright(CBitmap &bitmap, int orientation);
