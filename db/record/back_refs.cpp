#include "db/record/back_refs.h"

#include "persist/flex_buffer.h"

#include <algorithm>
#include <cstring>

namespace {

// The words of packed links; FALSE when their number is not the one in front of them.
BOOL ReadWords(std::span<const BYTE> packed, std::vector<DWORD> &words) {
    DWORD count;
    if (packed.size() < sizeof count || packed.size() % sizeof count != 0)
        return FALSE;
    std::memcpy(&count, packed.data(), sizeof count);
    words.resize(packed.size() / sizeof count - 1);
    if (!words.empty())
        std::memcpy(words.data(), packed.data() + sizeof count, packed.size() - sizeof count);
    return count == words.size() - std::count(words.begin(), words.end(), 0u);
}

int CountWords(std::span<const DWORD> words, LinkRoles roles) {
    return int(std::count_if(words.begin(), words.end(), [roles](DWORD word) {
        return word != 0 && HasRole(roles, CBackRef::FromWord(word).role);
    }));
}

} // namespace

// Records mostly come and go in the order of their numbers or against it, and so do their links. So the search begins
// at the last place and goes on to both sides.
int CBackRefs::FindWord(DWORD word) {
    const int size = int(m_words.size());
    for (int up = m_lastPlace, down = m_lastPlace - 1; up < size || down >= 0; ++up, --down) {
        if (up < size && m_words[up] == word)
            return m_lastPlace = up;
        if (down >= 0 && m_words[down] == word)
            return m_lastPlace = down;
    }
    return -1;
}

void CBackRefs::Add(const CBackRef &link) {
    if (m_count++ < int(m_words.size()))
        m_words[FindWord(0)] = link.GetWord();
    else
        m_words.push_back(link.GetWord());
}

void CBackRefs::Remove(const CBackRef &link) {
    const int place = FindWord(link.GetWord());
    if (place < 0)
        return;
    m_words[place] = 0;
    --m_count;
}

int CBackRefs::CountRoles(LinkRoles roles) const { return CountWords(m_words, roles); }

std::vector<int> CBackRefs::CollectReferrers(LinkRoles roles) const {
    std::vector<int> referrers;
    for (DWORD word : m_words)
        if (const CBackRef link = CBackRef::FromWord(word); word != 0 && HasRole(roles, link.role))
            referrers.push_back(link.recordNo);
    return referrers;
}

void CBackRefs::Pack(CFlexBuffer &packed) const {
    const DWORD count = m_count;
    packed.Append(&count, sizeof count);
    packed.Append(m_words.data(), DWORD(m_words.size() * sizeof(DWORD)));
}

BOOL CBackRefs::Unpack(std::span<const BYTE> packed) {
    Clear();
    if (!ReadWords(packed, m_words))
        return Clear(), FALSE;
    m_count = int(m_words.size() - std::count(m_words.begin(), m_words.end(), 0u));
    return TRUE;
}

int CBackRefs::CountRoles(std::span<const BYTE> packed, LinkRoles roles) {
    std::vector<DWORD> words;
    return ReadWords(packed, words) ? CountWords(words, roles) : -1;
}
