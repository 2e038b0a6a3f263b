#pragma once

#include "pictures/picture_kind.h"
#include "platform/window/drawing/tools.h"

struct CPackedBitmap;

// A picture of pixels: from a JPEG or BMP file, a page of a PDF file, or a bitmap that the program has drawn.
class CDib : public CPictureKind {
public:
    BOOL LoadFile(const CString &path, const CPictureOptions &options = {});
    BOOL LoadFromMemory(CBytes bytes, const CPictureOptions &options = {});
    // Takes it over, and gives it the colour and the lightening of the options.
    BOOL AttachBitmap(CBitmap bitmap, const CPictureOptions &options = {});
    void Clear() { *this = CDib(); }
    BOOL SaveAs(const CString &path, int fileKind) const; // kJpegFile, kPngFile or kBitmapFile

    const CBitmap &GetBitmap() const { return m_bitmap; }
    std::vector<COLORREF> GetColourTable() const;
    BOOL IsMonochrome() const { return m_colourCount == 2; }
    CString GetDescription() const override;

    double GetScaleX() const override;
    double GetScaleY() const override;
    CSize GetScaledSize(double dotsPerInchX, double dotsPerInchY) const override;

private:
    static CBitmap LoadJpegFile(const CString &path);
    BOOL Attach(const CPackedBitmap &read, const CPictureOptions &options);
    BOOL LoadPdfPage(const CString &path, CPictureOptions options);

    CBitmap m_bitmap;
    CSize m_resolution;
    int m_storedBits = 0; // of a pixel, in its file
    int m_colourCount = 0;
    bool m_fromPdf = false;
};
