/*
 * Keeps one bit per record number, 32 to a word, to find used numbers and give out free ones.
 * Allocation searches from m_next, which follows the last number given out or returns to the last
 * one freed, and wraps round at the limit. The count and the highest number are kept alongside the
 * bits, and loading checks them against each other.
 */
#include "db/storage/allocation_map.h"

#include "core/program/errors.h"

#include <bit>

namespace {

constexpr BYTE kTag = 0x8E;
constexpr BYTE kVersion = 0;
constexpr int kNotCounted = -1;
constexpr int kWordLimit = kRecordLimit / 32;

// A number of the block's head, from -1 or 0 up to a limit.
int LoadNumber(CArchive &archive, int least, int limit, UINT tooLowText, int tooLowCode, int tooHighCode) {
    LONG number;
    archive >> number;
    if (number < least)
        ThrowFileFormatError(tooLowText, tooLowCode);
    if (number >= limit)
        ThrowFileFormatError(8001, tooHighCode);
    return number;
}

} // namespace

int CRegisterAllocationMap::FindNextUsed(int recordNo) const {
    if (recordNo > m_highest)
        return kNoRecord;
    std::size_t word = recordNo / 32;
    // Shifting down and up again clears the bits below the start. For number 37 this is word 1
    // with bits 0 to 4 cleared, so 32 to 36 are passed over.
    DWORD bits = m_words[word] >> recordNo % 32 << recordNo % 32;
    while (bits == 0) {
        if (++word == m_words.size())
            return kNoRecord;
        bits = m_words[word];
    }
    return int(word) * 32 + std::countr_zero(bits);
}

int CRegisterAllocationMap::AllocateEntryNo() {
    // Also makes sure that the search below ends, as at least one bit is free.
    if (m_count == kRecordLimit)
        return -1;
    int word = m_next / 32;
    // Treats numbers before m_next as used in the first word only: for 35 the mask is 7, which
    // hides 32 to 34. If the search wraps round to this word, it reads it unmasked. Words beyond
    // the vector read as 0, that is, free.
    DWORD used = GetWord(word) | ((1u << m_next % 32) - 1);
    while (used == 0xFFFFFFFF) {
        word = (word + 1) % kWordLimit;
        used = GetWord(word);
    }
    const int recordNo = word * 32 + std::countr_one(used);
    SetUsed(recordNo);
    m_next = (recordNo + 1) % kRecordLimit;
    return recordNo;
}

// The number must be free, since the count rises in any case.
void CRegisterAllocationMap::SetUsed(int recordNo) {
    if (recordNo / 32 >= int(m_words.size()))
        m_words.resize(recordNo / 32 + 1);
    m_words[recordNo / 32] |= 1u << recordNo % 32;
    m_highest = std::max(m_highest, recordNo);
    ++m_count;
}

// The number must be in use. m_highest stays as it is, so it may exceed the highest number still
// used.
void CRegisterAllocationMap::Free(int recordNo) {
    m_words[recordNo / 32] &= ~(1u << recordNo % 32);
    m_next = recordNo;
    --m_count;
}

void CRegisterAllocationMap::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kTag << kVersion;
        archive.BeginCrcSection();
        archive << DWORD(m_count) << DWORD(m_next) << LONG(m_words.size()) - 1 << LONG(m_highest);
        for (DWORD word : m_words)
            archive << word;
        archive.EndCrcSection();
        return;
    }
    Reset();
    BYTE tag, version;
    archive >> tag;
    if (tag != kTag)
        ThrowFileFormatError(8060, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8103, 2);
    archive.BeginCrcSection();
    // A stored count of -1 is accepted and means that the count is taken from the bits alone. The
    // limit is one higher here because all numbers may be used.
    const int count = LoadNumber(archive, kNotCounted, kRecordLimit + 1, 8018, 10, 3);
    // Filled apart and moved over at the end, so an error leaves this map empty instead of half
    // loaded.
    CRegisterAllocationMap loaded;
    loaded.m_next = LoadNumber(archive, 0, kRecordLimit, 8018, 10, 4);
    const int lastWord = LoadNumber(archive, -1, kWordLimit, 8018, 5, 6);
    loaded.m_highest = LoadNumber(archive, -1, kRecordLimit, 8018, 7, 8);
    int lastUsed = -1;
    for (int i = 0; i <= lastWord; ++i) {
        DWORD word;
        archive >> word;
        loaded.m_words.push_back(word);
        loaded.m_count += std::popcount(word);
        // The highest bit set in the word: for word 1 with the value 0x10 it is 32 + 31 - 27 = 36.
        if (word != 0)
            lastUsed = i * 32 + 31 - std::countl_zero(word);
    }
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8018, 9);
    // The highest number may exceed the last used one after a Free, but must lie within the words.
    // An empty map passes with -1 for all three.
    const bool fits = lastUsed <= loaded.m_highest && loaded.m_highest < (lastWord + 1) * 32;
    if (!fits || (count != kNotCounted && count != loaded.m_count))
        ThrowFileFormatError(8018, 10);
    *this = std::move(loaded);
}
