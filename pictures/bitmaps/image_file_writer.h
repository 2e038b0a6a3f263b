#pragma once

#include "platform/window/pictures/bitmap_rows.h"

#include <cstdio>

// What the encoders write to. It does not own its file.
class CImageStream {
public:
    explicit CImageStream(FILE *file) : m_file(file) {}
    bool Write(const void *bytes, std::size_t count) { return count == 0 || fwrite(bytes, 1, count, m_file) == count; }
    bool Flush() { return fflush(m_file) == 0 && !ferror(m_file); } // false too when any write has failed

private:
    FILE *m_file;
};

// Saves a bitmap as a file, with 1, 4, 8 or 24 bits a pixel. Nothing is thrown or shown.
class CImageFileWriter {
public:
    enum EFormat : int { kNoFormat = -1, kBmp, kJpeg, kPng, kIcon };
    static EFormat GetFormatOfKind(int fileKind); // kBitmapFile, kJpegFile, kPngFile

    void CreateFromBitmap(const CBitmap &bitmap); // shares its pixels
    // TRUE when all of it is in the file. A failure leaves what has been written.
    BOOL SaveToFile(const CString &path, int format);
    BOOL WriteFormat(CImageStream &stream, int format);
    const CString &GetLastError() const { return m_lastError; }

private:
    BOOL WriteBmp(CImageStream &stream);
    BOOL WriteIcon(CImageStream &stream);
    BOOL WriteJpeg(CImageStream &stream);
    BOOL WritePng(CImageStream &stream);
    void WriteColoursAndRows(CImageStream &stream) const;
    BOOL Fail(const char *text) { return m_lastError = text, FALSE; }

    CBitmap m_bitmap;
    CPixelFormat m_format;
    CString m_lastError;
};
