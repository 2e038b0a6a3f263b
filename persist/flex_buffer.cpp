#include "persist/flex_buffer.h"

#include "core/program/errors.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr WORD kMark = 0xFD04;
constexpr WORD kVersion = 0;
constexpr DWORD kMostGrowth = 65536, kLeastGrowth = 128;

} // namespace

void CFlexBuffer::Reserve(DWORD more) {
    const DWORD size = GetSize(), capacity = GetCapacity();
    if (capacity - size >= more)
        return;
    DWORD growth = std::min(capacity, kMostGrowth);
    if (growth < more)
        growth = size + more - capacity;
    m_bytes.reserve(std::size_t(capacity) + std::max(growth, kLeastGrowth));
}

void CFlexBuffer::Append(const void *bytes, DWORD count) {
    Reserve(count);
    const auto *first = static_cast<const BYTE *>(bytes);
    m_bytes.insert(m_bytes.end(), first, first + count);
}

void CFlexBuffer::SetSize(DWORD size) {
    if (size > GetSize())
        Reserve(size - GetSize());
    m_bytes.resize(size);
}

void CFlexBuffer::CopyRangeTo(CFlexBuffer &target, DWORD offset, DWORD length) const {
    target.m_bytes = std::vector<BYTE>(m_bytes.begin() + offset, m_bytes.begin() + offset + length);
}

void CFlexBuffer::TakeFrom(CFlexBuffer &other) {
    m_bytes = std::move(other.m_bytes);
    other.Free();
}

BOOL CFlexBuffer::ReplaceDWord(DWORD key, DWORD value) {
    for (DWORD offset = 0; offset + sizeof key <= GetSize(); offset += sizeof key)
        if (std::memcmp(&m_bytes[offset], &key, sizeof key) == 0) {
            std::memcpy(&m_bytes[offset], &value, sizeof value);
            return TRUE;
        }
    return FALSE;
}

void CFlexBuffer::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kMark << kVersion;
        archive.BeginCrcSection();
        archive << GetSize();
        archive.Write(GetData(), GetSize());
        archive.EndCrcSection();
        return;
    }
    Free();
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8048, 15);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8091, 16);
    archive.BeginCrcSection();
    DWORD size;
    archive >> size;
    if (size > archive.GetBytesLeft())
        ThrowArchiveException(CArchiveException::endOfFile, archive.GetFileName());
    std::vector<BYTE> bytes(size);
    archive.ReadExactly(bytes.data(), size);
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8013, 19);
    m_bytes = std::move(bytes);
}
