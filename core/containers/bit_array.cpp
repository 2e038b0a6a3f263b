/*
 * Resizes, extends and clears the bits while keeping m_setCount equal to the number of true ones.
 */
#include "core/containers/bit_array.h"

#include <algorithm>

void CBitArray::SetSize(int size) {
    // Bits about to be cut off are counted while they still exist.
    if (size < GetSize())
        m_setCount -= int(std::count(m_bits.begin() + size, m_bits.end(), true));
    m_bits.resize(size);
}

void CBitArray::Add(bool value) {
    m_bits.push_back(value);
    m_setCount += value;
}

void CBitArray::ClearAll() {
    std::fill(m_bits.begin(), m_bits.end(), false);
    m_setCount = 0;
}
