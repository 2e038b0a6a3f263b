#pragma once

// A page of a PDF file, rendered by the utility in a process of its own. It is kept beside the file as
//
//   _page_cache_Show_300_300_25_1.bmp    the name up to its first dot, resolutions, bits + 1, page from 1
//   _page_cache_Show_300_300_25_1.sig    one line, which must be that of the request:
//       path,x,y,bits,colour flag,page,colour,1000 * lighten factor,mask flag,size of the file,its time

#include "pictures/picture_options.h"
#include "platform/window/drawing/tools.h"

#include <utility>

class CPdfPageBitmap {
public:
    // The options have the resolution and the depth to render at. Returns what has failed; empty when the page is here.
    CString RenderPdfPage(const CString &path, const CPictureOptions &options);
    static constexpr const char *kTooLarge = "PDF page too large for this resolution";
    CBitmap TakeBitmap() { return std::exchange(m_bitmap, {}); }

private:
    CBitmap m_bitmap;
};
