#pragma once

#include "platform/data/base/types.h"

#include <array>
#include <cstddef>

// The 16-bit check value of stored sections. Its table is part of the file format and looks like a common one without
// being it. An entry is the XOR of the entries of its bits, so several bytes can be taken in one step: row n of the
// tables is the effect of a byte that n others follow.
class CCheckValue {
public:
    CCheckValue() = default;
    explicit CCheckValue(WORD value) : m_value(value) {}
    operator WORD() const { return m_value; }

    void FeedByte(BYTE value) { m_value = WORD(m_value >> 8 ^ kTables[0][(m_value ^ value) & 0xFF]); }
    // Numbers are fed with their high byte first.
    void FeedWord(WORD value) {
        m_value = kTables[1][(m_value & 0xFF) ^ value >> 8] ^ kTables[0][m_value >> 8 ^ (value & 0xFF)];
    }
    void FeedDword(DWORD value) {
        m_value = kTables[3][(m_value & 0xFF) ^ value >> 24] ^ kTables[2][m_value >> 8 ^ (value >> 16 & 0xFF)] ^
                  kTables[1][value >> 8 & 0xFF] ^ kTables[0][value & 0xFF];
    }
    void FeedBytes(const BYTE *bytes, std::size_t count);

private:
    using Table = std::array<WORD, 256>;
    static constexpr int kStep = 16;
    static const std::array<Table, kStep> kTables;
    static constexpr std::array<Table, kStep> MakeTables();

    WORD m_value = 0;
};

constexpr std::array<CCheckValue::Table, CCheckValue::kStep> CCheckValue::MakeTables() {
    constexpr WORD bits[] = {0x1189, 0x2312, 0x4624, 0x8C48, 0x1891, 0x3122, 0x6244, 0xC488};
    std::array<Table, kStep> tables{};
    for (int byte = 0; byte < 256; ++byte)
        for (int bit = 0; bit < 8; ++bit)
            if (byte >> bit & 1)
                tables[0][byte] ^= bits[bit];
    for (int row = 1; row < kStep; ++row)
        for (int byte = 0; byte < 256; ++byte) {
            const WORD before = tables[row - 1][byte];
            tables[row][byte] = WORD(before >> 8 ^ tables[0][before & 0xFF]);
        }
    return tables;
}

inline constexpr std::array<CCheckValue::Table, CCheckValue::kStep> CCheckValue::kTables = CCheckValue::MakeTables();
