/*
 * Builds bitmaps and both kinds of metafile as bytes, and renders pictures so that tests can look
 * at single pixels. The builders rest on PutWords and PutLongs, which write the low byte first;
 * Pen, Brush, Select and Square give the records that MakeMetafile wraps with sizes and headers.
 * Render goes through DrawOnPaper, which lays a green ground first, so that whatever a picture
 * leaves free can be recognised.
 */
#pragma once

// Small picture files, byte by byte, and what they look like.

#include "pictures/picture.h"
#include "platform/data/base/code_page.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/printing/printer_dc.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <vector>

using CFileBytes = std::vector<BYTE>;
constexpr COLORREF kBlack = RGB(0, 0, 0), kWhite = RGB(255, 255, 255), kRed = RGB(255, 0, 0), kBlue = RGB(0, 0, 255),
                   kPaper = RGB(0, 255, 0); // behind what is drawn

// Only the low 16 bits are written, so negative values work too: -200 becomes the bytes 0x38,
// 0xFF.
inline void PutWords(CFileBytes &out, const std::vector<int> &words) {
    for (int word : words)
        out.insert(out.end(), {BYTE(word), BYTE(word >> 8)});
}
inline void PutLongs(CFileBytes &out, const std::vector<int> &numbers) {
    for (int number : numbers)
        PutWords(out, {number & 0xFFFF, number >> 16});
}

// The rows must come as the file stores them: the lowest first, each filled up to a multiple of
// four bytes. Two headers of 14 and 40 bytes precede the table, so with two colours the rows start
// at 54 + 8 = 62.
inline CFileBytes MakeBmp(int width, int height, int bits, const std::vector<int> &table, const CFileBytes &rows) {
    const int start = 54 + 4 * int(table.size());
    CFileBytes out{'B', 'M'};
    PutLongs(out,
             {start + int(rows.size()), 0, start, 40, width, height, 1 | bits << 16, 0, 0, 0, 0, int(table.size()), 0});
    PutLongs(out, table);
    out.insert(out.end(), rows.begin(), rows.end());
    return out;
}
// 8 x 1: black at the left, white at the right.
inline CFileBytes MakeBlackAndWhiteBmp() { return MakeBmp(8, 1, 1, {0, 0xFFFFFF}, {0x0F, 0, 0, 0}); }

// 100 x 100 units, an inch. A record is its function and its words; an empty one has the size 0.
inline CFileBytes MakeMetafile(const std::vector<std::vector<int>> &records) {
    CFileBytes body, out;
    for (const std::vector<int> &record : records) {
        // The size is in words and includes the two it takes up itself: Select(0) has two words
        // and gets the size 4.
        PutLongs(body, {record.empty() ? 0 : int(record.size()) + 2});
        PutWords(body, record.empty() ? std::vector<int>{0} : record);
    }
    PutWords(body, {3, 0, 0});
    // The last word is the exclusive or of those before it. The three 100s leave a single 100, and
    // zeros change nothing.
    PutWords(out, {0xCDD7, 0x9AC6, 0, 0, 0, 100, 100, 100, 0, 0, 0xCDD7 ^ 0x9AC6 ^ 100});
    PutWords(out, {1, 9, 0x300});
    PutLongs(out, {9 + int(body.size()) / 2});
    PutWords(out, {4, 20, 0, 0});
    out.insert(out.end(), body.begin(), body.end());
    return out;
}
inline std::vector<int> Pen(COLORREF colour, int width) {
    return {0x02FA, 0, width, 0, LOWORD(colour), HIWORD(colour)};
}
inline std::vector<int> Brush(COLORREF colour) { return {0x02FC, 0, LOWORD(colour), HIWORD(colour), 0}; }
// The object is the number of its place, given in the order of creation, not a handle.
inline std::vector<int> Select(int object) { return {0x012D, object}; }
// A polygon, whose points are stored with x first, unlike the arguments of most other records.
inline std::vector<int> Square(int x, int y, int side) {
    return {0x0324, 4, x, y, x + side, y, x + side, y + side, x, y + side};
}

// A red disc in a frame of an inch.
inline CFileBytes MakeEnhancedMetafile() {
    CFileBytes out;
    PutLongs(out,
             {1, 88, 0, 0, 99, 99, 0, 0, 2540, 2540, 0x464D4520, 0x10000, 168, 5, 2, 0, 0, 0, 1000, 1000, 254, 254});
    // Four records of 24, 12, 24 and 20 bytes; with the header of 88 they make the 168 stated
    // above, which must follow any change here.
    PutLongs(out, {39, 24, 1, 0, int(kRed), 0, 37, 12, 1, 42, 24, 0, 0, 100, 100, 14, 20, 0, 16, 20});
    return out;
}

// The name may contain folders, which are created. Empty bytes give an empty file, which is a way
// to get a path for something else to write to.
inline CString WriteTestFile(const CString &name, const CFileBytes &bytes) {
    const std::filesystem::path path = testing::TempDir() + PathToDisk(name);
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char *>(bytes.data()), std::streamsize(bytes.size()));
    return PathFromDisk(path.native());
}
// A file that cannot be opened gives no bytes rather than an error.
inline CFileBytes ReadTestFile(const CString &path) {
    std::ifstream file(PathToDisk(path), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

template <class Draw> CBitmap DrawOnPaper(CSize size, Draw draw) {
    CBitmap bitmap;
    bitmap.CreateBitmap(size.cx, size.cy);
    CPrinterDC dc(size, {100, 100});
    dc.SelectObject(&bitmap);
    const CRect all({}, size);
    dc.FillSolidRect(all, kPaper);
    draw(dc, all);
    return bitmap;
}
// At the default size one pixel is one unit of the metafiles above, so places can be read off
// their records.
inline CBitmap Render(const CPicture &picture, CSize size = {100, 100}) {
    return DrawOnPaper(size, [&](CDC &dc, const CRect &all) { picture.Draw(&dc, all, all); });
}

// Each channel is compared by itself, and a difference equal to the tolerance still passes.
inline bool IsNear(COLORREF a, COLORREF b, int tolerance) {
    return std::abs(GetRValue(a) - GetRValue(b)) <= tolerance && std::abs(GetGValue(a) - GetGValue(b)) <= tolerance &&
           std::abs(GetBValue(a) - GetBValue(b)) <= tolerance;
}
