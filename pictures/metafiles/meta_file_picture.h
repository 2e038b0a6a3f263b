#pragma once

#include "pictures/picture_kind.h"

struct CMetafile;

// What the two kinds of metafile have in common: a size on paper.
class CVectorPicture : public CPictureKind {
public:
    CString GetDescription() const override { return "vector graphics"; }
    double GetScaleX() const override { return m_width; }
    double GetScaleY() const override { return m_height; }
    CSize GetScaledSize(double dotsPerInchX, double dotsPerInchY) const override;

protected:
    BOOL Take(const CMetafile &metafile, double scale);

private:
    double m_width = 0, m_height = 0; // inches
    double m_scale = 1;
};

// A metafile of 16-bit records behind a header that tells its size:
//
//   DWORD 0x9AC6CDD7 | WORD | short left, top, right, bottom | WORD units per inch | DWORD | WORD | the metafile
class CMetaFilePicture : public CVectorPicture {
public:
    BOOL LoadFile(const CString &path, const CPictureOptions &options = {});
    BOOL LoadFromMemory(CBytes bytes, const CPictureOptions &options = {});
    void Clear() { *this = CMetaFilePicture(); }
    BOOL IsMonochrome() const { return m_blackAndWhite; }

private:
    CRect Place(const CDC *dc, const CRect &rect) const override;

    CSize m_box;
    bool m_blackAndWhite = false;
};

class CEnhMetaFilePicture : public CVectorPicture {
public:
    BOOL LoadFile(const CString &path, double scale = 1);
    BOOL LoadFromMemory(CBytes bytes, double scale = 1);
    void Clear() { *this = CEnhMetaFilePicture(); }
};

// Lightens the colours of 16-bit records. Where all are black or white, and one is black, black becomes the colour of
// the options first, and the result is true. Records that hold a bitmap leave all as they are.
bool RecolourMetaFileRecords(std::span<BYTE> records, const CPictureOptions &options);

void ChangeExtensionToMgf(CString &path); // that of a JPEG, BMP or metafile
