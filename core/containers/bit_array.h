#pragma once

#include "platform/data/base/types.h"

#include <vector>

// Bits that know how many of them are set.
class CBitArray {
public:
    int GetSize() const { return int(m_bits.size()); }
    int GetSetCount() const { return m_setCount; }
    bool operator[](int bit) const { return m_bits[bit]; }

    void SetSize(int size); // new bits are clear
    void SetBit(int bit, bool value = true) {
        m_setCount += int(value) - int(m_bits[bit]);
        m_bits[bit] = value;
    }
    void ClearBit(int bit) { SetBit(bit, false); }
    void Add(bool value);
    void ClearAll();

    friend bool operator==(const CBitArray &, const CBitArray &) = default;

private:
    std::vector<bool> m_bits;
    int m_setCount = 0;
};
