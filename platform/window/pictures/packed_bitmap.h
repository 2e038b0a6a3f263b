#pragma once

// A bitmap as BMP files and metafiles hold it:
//
//   DWORD size of the header, 40 or more | LONG width, height | WORD planes, bits of a pixel | DWORD compression |
//   DWORD | LONG, LONG | DWORD colours used | DWORD | the masks of red, green and blue, with compression 3 | ...
//   the colour table: blue, green, red, 0 for each
//   the rows, from the bottom, each filled up to whole DWORDs
//
// Compressed rows and rows from the top are refused. Up to half of the rows' bytes may be missing; they count as 0.

#include "platform/data/files/byte_reader.h"
#include "platform/window/pictures/bitmap_rows.h"

#include <optional>

struct CPackedBitmap {
    CBitmap bitmap;      // not created when it was refused; 16 and 32 bits have become 24
    int storedBits = 0;  // of a pixel
    int colourCount = 0; // of its table, before it was filled up
};
// Without rows of its own, they follow the colour table.
CPackedBitmap ReadPackedBitmap(CBytes header, std::optional<CBytes> rows = {});
//   "BM" | DWORD | DWORD | DWORD offset of the rows | the above
CPackedBitmap ReadBmpFile(CBytes file);
CPackedBitmap ReadBmpFile(const CString &path); // row by row, since such files are large

DWORD GetDibColourCount(DWORD coloursUsed, int bitsPerPixel);
