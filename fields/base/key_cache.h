#pragma once

#include "platform/data/types.h"

#include <vector>

// The sort keys of one field by record number: whole numbers in the ascending order of the values. They take two bytes
// each as long as all lie within 65,536 of the lowest one expected, then four.
class CKeyCache {
public:
    enum Width { OneBit, TwoBytes, FourBytes };
    static constexpr int kLast = 0x7FFFFFFF; // after every other key, in both directions

    CKeyCache(int recordCount, Width width, int lowest = 0);
    virtual ~CKeyCache() = default;

    int GetCount() const { return m_count; }
    int Get(int recordNo) const {
        if (m_width == FourBytes)
            return m_numbers[recordNo];
        return m_width == TwoBytes ? m_lowest + m_words[recordNo] : int(m_bits[recordNo]);
    }
    void Set(int recordNo, int key);

private:
    void Widen();

    int m_count;
    Width m_width;
    int m_lowest;
    std::vector<bool> m_bits;
    std::vector<WORD> m_words;
    std::vector<int> m_numbers;
};
