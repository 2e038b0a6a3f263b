#pragma once

#include "platform/data/files/byte_reader.h"
#include "platform/window/pictures/bitmap_rows.h"

class CImageStream;

// A grey picture has 8 bits and a ramp of greys, any other 24 bits. It stands as it was taken, however the camera was
// held. Not created when it is refused; one that is cut short is filled up.
CBitmap LoadJpegFromMemory(CBytes bytes);

// The bitmap has one of those two forms. Returns the words of the library; empty when all is written.
CString WriteJpegStream(const CBitmap &bitmap, int quality, CImageStream &stream);

std::vector<COLORREF> MakeGreyRamp();
