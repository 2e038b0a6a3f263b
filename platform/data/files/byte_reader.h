/*
 * Hands out parts of a byte span it does not own, so the bytes have to outlive the reader and its
 * parts. The reading methods all go through Take to GetPart, the one place where bounds are
 * checked.
 */
#pragma once

#include "platform/data/base/types.h"

#include <bit>
#include <span>

using CBytes = std::span<const BYTE>;

// Reads little-endian numbers from bytes that anybody may have written. Whatever lies beyond them throws CBeyondEnd.
class CByteReader {
public:
    struct CBeyondEnd {};

    explicit CByteReader(CBytes bytes) : m_bytes(bytes) {}

    std::size_t GetSize() const { return m_bytes.size(); }
    std::size_t GetLeft() const { return m_bytes.size() - m_position; }
    // Counted from the first byte, wherever the reading stands.
    CBytes GetPart(std::uint64_t offset, std::uint64_t count) const {
        // Written as a subtraction because offset + count could wrap: 8 plus 2^64 - 1 gives 7,
        // which would pass.
        if (offset > GetSize() || count > GetSize() - offset)
            throw CBeyondEnd();
        return m_bytes.subspan(offset, count);
    }
    CByteReader From(std::uint64_t offset) const { return CByteReader(GetPart(offset, GetSize() - offset)); }

    CBytes Take(std::uint64_t count) {
        const CBytes part = GetPart(m_position, count);
        m_position += count;
        return part;
    }
    CBytes TakeRest() { return Take(GetLeft()); }
    void Skip(std::uint64_t count) { Take(count); }

    BYTE Byte() { return Take(1)[0]; }
    WORD Word() {
        const BYTE *bytes = Take(2).data();
        return WORD(bytes[0] | bytes[1] << 8);
    }
    DWORD Dword() {
        // Two statements fix the order of the halves. With 3 bytes left, the first Word is already
        // consumed when the second throws.
        const DWORD low = Word();
        return low | DWORD(Word()) << 16;
    }
    int Short() { return std::int16_t(Word()); }
    int Long() { return LONG(Dword()); }
    float Float() { return std::bit_cast<float>(Dword()); }

private:
    CBytes m_bytes;
    std::size_t m_position = 0;
};
