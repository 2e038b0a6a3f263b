#pragma once

#include <algorithm>
#include <vector>

// Record numbers in the order in which they came, each once. What it costs depends on those that it holds, not on the
// size of the register.
class CEntryNoSet {
public:
    int GetSize() const { return int(m_numbers.size()); }
    bool IsEmpty() const { return m_numbers.empty(); }
    bool Contains(int recordNo) const { return recordNo < int(m_isMember.size()) && m_isMember[recordNo]; }
    auto begin() const { return m_numbers.begin(); }
    auto end() const { return m_numbers.end(); }
    std::vector<int> GetSorted() const {
        std::vector<int> sorted = m_numbers;
        std::sort(sorted.begin(), sorted.end());
        return sorted;
    }

    bool Add(int recordNo) { // false when it is there already
        if (Contains(recordNo))
            return false;
        if (recordNo >= int(m_isMember.size()))
            m_isMember.resize(recordNo + 1);
        m_isMember[recordNo] = true;
        m_numbers.push_back(recordNo);
        return true;
    }
    bool Remove(int recordNo) { // false when it is absent; quick for those that came last
        if (!Contains(recordNo))
            return false;
        m_isMember[recordNo] = false;
        m_numbers.erase(std::find(m_numbers.rbegin(), m_numbers.rend(), recordNo).base() - 1);
        return true;
    }
    void Clear() {
        for (int recordNo : m_numbers)
            m_isMember[recordNo] = false;
        m_numbers.clear();
    }

private:
    std::vector<int> m_numbers;
    std::vector<bool> m_isMember;
};
