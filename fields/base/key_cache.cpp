#include "fields/base/key_cache.h"

CKeyCache::CKeyCache(int recordCount, Width width, int first) : m_count(recordCount), m_width(width), m_first(first) {
    if (width == OneBit)
        m_bits.resize(recordCount);
    else if (width == TwoBytes)
        m_words.resize(recordCount);
    else
        m_numbers.assign(recordCount, first);
}

void CKeyCache::Set(int recordNo, int key) {
    if (m_width == OneBit) {
        m_bits[recordNo] = key != 0;
        return;
    }
    if (m_width == TwoBytes && (key < m_first || key > m_first + 0xFFFF))
        Widen();
    if (m_width == TwoBytes)
        m_words[recordNo] = WORD(key - m_first);
    else
        m_numbers[recordNo] = key;
}

void CKeyCache::Widen() {
    m_numbers.reserve(m_words.size());
    for (WORD key : m_words)
        m_numbers.push_back(m_first + key);
    std::vector<WORD>().swap(m_words);
    m_width = FourBytes;
}
