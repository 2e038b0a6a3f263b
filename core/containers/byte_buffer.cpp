/*
 * Moves a block of bytes between memory, an archive and files. LoadProtectedFile reads the whole
 * file into m_bytes through LoadFile, then lets Unprotect turn it into plain bytes that take its
 * place. Serialize reports a bad version or size by throwing.
 */
#include "core/containers/byte_buffer.h"

#include "platform/data/base/exceptions.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <limits>

namespace {

constexpr BYTE kVersion = 1;
constexpr char kProtectedMark[4] = {'S', 'D', 'P', 'G'};
constexpr std::size_t kProtectedHeader = 12;
constexpr std::uint64_t kMostInflation = 1032; // what deflate can reach
constexpr std::uint64_t kMostPlainSize = 1 << 28;

DWORD DwordAt(const BYTE *bytes) {
    // Lowest byte first, whatever the machine: 01 02 00 00 gives 513.
    return DWORD(bytes[0]) | DWORD(bytes[1]) << 8 | DWORD(bytes[2]) << 16 | DWORD(bytes[3]) << 24;
}

bool Unprotect(const std::vector<BYTE> &file, std::vector<BYTE> &plain) {
    if (file.size() <= kProtectedHeader || std::memcmp(file.data(), kProtectedMark, sizeof kProtectedMark) != 0)
        return false;
    const DWORD size = DwordAt(&file[4]), check = DwordAt(&file[8]);
    const std::size_t packedSize = file.size() - kProtectedHeader;
    // The size comes from the file, so it is bounded before memory is taken: 100 packed bytes
    // allow at most 103,200 plain ones.
    if (size > std::min(kMostInflation * packedSize, kMostPlainSize))
        return false;
    plain.resize(size);
    uLongf unpackedSize = size;
    // uncompress sets unpackedSize to what it wrote, so a stream that ends before the stated size
    // is refused too.
    return uncompress(plain.data(), &unpackedSize, &file[kProtectedHeader], packedSize) == Z_OK &&
           unpackedSize == size && crc32_z(0, plain.data(), size) == check;
}

} // namespace

void CByteBuffer::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kVersion << GetSize();
        archive.Write(GetData(), GetSize());
        return;
    }
    Free();
    BYTE version;
    DWORD size;
    archive >> version;
    if (version != kVersion)
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
    archive >> size;
    if (size > archive.GetBytesLeft())
        ThrowArchiveException(CArchiveException::endOfFile, archive.GetFileName());
    // Read into a local vector, so that a throw leaves the buffer empty.
    std::vector<BYTE> bytes(size);
    archive.ReadExactly(bytes.data(), size);
    m_bytes = std::move(bytes);
}

BOOL CByteBuffer::LoadFile(const CString &path) {
    Free();
    try {
        CFile file(path, CFile::modeRead);
        const std::int64_t size = file.GetLength();
        // GetSize returns a DWORD, which could not express a larger file.
        if (size > std::numeric_limits<DWORD>::max())
            return FALSE;
        m_bytes.resize(size);
        if (file.Read(m_bytes.data(), UINT(size)) == size)
            return TRUE;
    } catch (const CException &) {
    }
    Free();
    return FALSE;
}

BOOL CByteBuffer::LoadProtectedFile(const CString &path) {
    if (!LoadFile(path))
        return FALSE;
    std::vector<BYTE> plain;
    const bool good = Unprotect(m_bytes, plain);
    m_bytes = good ? std::move(plain) : std::vector<BYTE>();
    return good;
}
