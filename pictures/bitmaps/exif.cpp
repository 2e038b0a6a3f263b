/*
 * Walks the first directory of an Exif block for the orientation entry; a read beyond the end
 * throws, and the handler turns that into 1.
 */
#include "pictures/bitmaps/exif.h"

#include <cstring>

int ReadExifOrientation(CBytes block) try {
    // Six bytes with the closing zero; the offsets in the block count from behind them.
    constexpr char kMark[] = "Exif\0";
    constexpr DWORD kOrientation = 0x112, kEntrySize = 12;
    if (block.size() < sizeof kMark || std::memcmp(block.data(), kMark, sizeof kMark) != 0)
        return 1;
    const CByteReader file(block.subspan(sizeof kMark));
    const bool isBigEndian = file.GetPart(0, 1)[0] == 'M';
    const auto read = [&](std::uint64_t offset, int size) {
        DWORD number = 0;
        const CBytes bytes = file.GetPart(offset, size);
        // With the lowest byte first, 12 01 is read from its end: 0x01, then 0x0112.
        for (int i = 0; i < size; ++i)
            number = number << 8 | bytes[isBigEndian ? i : size - 1 - i];
        return number;
    };
    const std::uint64_t directory = read(4, 4);
    for (DWORD i = 0, count = read(directory, 2); i < count; ++i) {
        // Entries follow the two-byte count; 64 bits keep a large offset from wrapping.
        const std::uint64_t entry = directory + 2 + i * kEntrySize;
        if (const DWORD value = read(entry + 8, 2); read(entry, 2) == kOrientation)
            return value >= 1 && value <= 8 ? int(value) : 1;
    }
    return 1;
} catch (const CByteReader::CBeyondEnd &) {
    return 1;
}
