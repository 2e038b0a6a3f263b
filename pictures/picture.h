#pragma once

#include "pictures/bitmaps/dib.h"
#include "pictures/metafiles/meta_file_picture.h"
#include "ui/framework/drawing/background_picture.h"

class CWndBackground;

// A picture of any kind: JPEG, BMP, a page of a PDF file, a placeable or an enhanced metafile, or one of them in a
// protected file. Kinds are told by content. A load that fails leaves it empty and says nothing. What is drawn again
// and again comes from CCachedPicture.
class CPicture : public CBackgroundPicture {
public:
    BOOL LoadFile(const CString &name, const CPictureOptions &options = {}); // along the search path
    BOOL LoadFromMemory(CBytes bytes, const CPictureOptions &options = {});
    BOOL LoadDefaultPicture();
    void Clear();

    BOOL IsLoaded() const { return GetKind() != nullptr; }
    BOOL IsBitmap() const { return m_dib.IsLoaded(); }
    BOOL IsMonochrome() const { return m_dib.IsMonochrome() || m_metafile.IsMonochrome(); }
    BOOL CanRecolour() const { return m_dib.IsLoaded() || m_metafile.IsLoaded(); }
    std::int64_t GetMemorySize() const;
    CString GetDescription() const; // "full colour bitmap"

    // Width and height in inches, without the scale; 1 for a bitmap without a resolution and when empty.
    double GetScaleX() const;
    double GetScaleY() const;
    // In dots of a device; a bitmap without a resolution has its own pixels.
    CSize GetScaledSize(double dotsPerInchX, double dotsPerInchY) const;
    CSize GetSize(CSize dotsPerInch) const override { return GetScaledSize(dotsPerInch.cx, dotsPerInch.cy); }

    // What lies inside the clip is drawn, less the offset. A placeable metafile keeps its proportions, in the middle of
    // the rectangle; the other kinds fill it.
    BOOL Draw(CDC *dc, const RECT &rect, const RECT &clip, POINT offset = {}) const;
    void DrawTiled(CDC *dc, const RECT &rect, const RECT &clip, POINT offset, SIZE tile,
                   const CTiling &tiling) const override;

private:
    const CPictureKind *GetKind() const; // the one that is loaded

    CDib m_dib;
    CMetaFilePicture m_metafile;
    CEnhMetaFilePicture m_enhancedMetafile;
};

CString GetPictureSearchPath(); // the user's folder of pictures, ";", the program's folder

// The illustration of progress windows. Left out on a dark desktop, whose light text could not be read on it.
void AddDefaultPicture(CWndBackground &background);
