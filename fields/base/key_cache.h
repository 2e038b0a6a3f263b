#pragma once

#include "platform/data/base/types.h"

#include <vector>

// The sort keys of one field by record number: whole numbers in the ascending order of the values. All begin as the
// first one. Keys of two bytes reach 65,535 further; when one lies outside, all become wider.
class CKeyCache {
public:
    enum Width { OneBit, TwoBytes, FourBytes };
    static constexpr int kLast = 0x7FFFFFFE; // after every other key, in both directions

    CKeyCache(int recordCount, Width width, int first = 0);
    virtual ~CKeyCache() = default;

    int GetCount() const { return m_count; }
    int Get(int recordNo) const {
        if (m_width == FourBytes)
            return m_numbers[recordNo];
        return m_width == TwoBytes ? m_first + m_words[recordNo] : int(m_bits[recordNo]);
    }
    void Set(int recordNo, int key);

private:
    void Widen();

    int m_count;
    Width m_width;
    int m_first;
    std::vector<bool> m_bits;
    std::vector<WORD> m_words;
    std::vector<int> m_numbers;
};
