#pragma once

#include "platform/data/files/archive.h"

// A block of bytes that grows.
//
//   BYTE 1 | DWORD size | the bytes
class CByteBuffer {
public:
    BYTE *GetData() { return m_bytes.data(); }
    const BYTE *GetData() const { return m_bytes.data(); }
    DWORD GetSize() const { return DWORD(m_bytes.size()); }
    void SetSize(DWORD size) { m_bytes.resize(size); }
    void Free() { std::vector<BYTE>().swap(m_bytes); }

    void Serialize(CArchive &archive);
    // FALSE leaves it empty.
    BOOL LoadFile(const CString &path);
    // The plain content of a protected graphics file:
    //
    //   "SDPG" | DWORD plain size | DWORD CRC-32 of the plain bytes | zlib stream
    BOOL LoadProtectedFile(const CString &path);

    friend bool operator==(const CByteBuffer &, const CByteBuffer &) = default;

private:
    std::vector<BYTE> m_bytes;
};
