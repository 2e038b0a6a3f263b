#pragma once

#include "db/record_numbers.h"
#include "platform/data/files/archive.h"

// Which record numbers are used. New ones are looked for from the place where the last one was given out or freed.
//
//   BYTE 8E | BYTE 0 | section { DWORD used numbers | DWORD next place to look | DWORD last word, -1 for none
//                              | DWORD highest number ever used, -1 for none | the words, a bit for each number }
class CRegisterAllocationMap {
public:
    int GetCount() const { return m_count; }
    bool IsUsed(int recordNo) const {
        return unsigned(recordNo) <= unsigned(m_highest) && m_highest >= 0 &&
               m_words[recordNo / 32] >> recordNo % 32 & 1;
    }
    int FindNextUsed(int recordNo) const;        // it or the next one; kNoRecord after the last
    int GetHighest() const { return m_highest; } // no number above it is used; -1 for none
    DWORD GetWord(int cluster) const { return cluster < int(m_words.size()) ? m_words[cluster] : 0; }

    int AllocateEntryNo(); // -1 when all are used
    void SetUsed(int recordNo);
    void Free(int recordNo); // which becomes the next one given out
    void Reset() { *this = CRegisterAllocationMap(); }
    void Serialize(CArchive &archive);

private:
    std::vector<DWORD> m_words;
    int m_next = 0;
    int m_count = 0;
    int m_highest = -1;
};
