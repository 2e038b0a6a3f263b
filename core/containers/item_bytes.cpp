/*
 * Stores and loads items of one size as a block with mark, version and a CRC section. LoadItems
 * makes the checks and has the caller supply the memory; LoadItemBytes wraps it with a byte
 * vector.
 */
#include "core/containers/item_bytes.h"

#include "core/program/errors.h"

static constexpr WORD kMark = 0xFD03;
static constexpr WORD kVersion = 0;

void StoreItemBytes(CArchive &archive, UINT itemSize, std::span<const BYTE> bytes) {
    archive << kMark << kVersion;
    archive.BeginCrcSection();
    archive << DWORD(itemSize) << DWORD(bytes.size() / itemSize);
    archive.Write(bytes.data(), UINT(bytes.size()));
    archive.EndCrcSection();
}

void LoadItems(CArchive &archive, UINT itemSize, const std::function<void *(DWORD count)> &makeRoom) {
    WORD mark, version;
    DWORD storedSize, count;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8051, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8094, 2);
    archive.BeginCrcSection();
    archive >> storedSize >> count;
    if (storedSize != itemSize)
        ThrowFileFormatError(8021, 4);
    // Checked before makeRoom takes memory: with 10 bytes left and items of 4, a count of 3 is
    // refused.
    if (count > archive.GetBytesLeft() / std::int64_t(itemSize))
        ThrowArchiveException(CArchiveException::endOfFile, archive.GetFileName());
    archive.ReadExactly(makeRoom(count), count * itemSize);
    // The CRC is known only now, so after this throw the caller's memory holds items that failed
    // the check.
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8014, 3);
}

std::vector<BYTE> LoadItemBytes(CArchive &archive, UINT itemSize) {
    std::vector<BYTE> bytes;
    LoadItems(archive, itemSize, [&](DWORD count) {
        bytes.resize(std::size_t(count) * itemSize);
        return bytes.data();
    });
    return bytes;
}
