#pragma once

#include "core/containers/vectors.h"

#include <algorithm>
#include <span>

// Reading refuses numbers below 0 or above the highest.
//
//   WORD FD09 | WORD 0 | item vector of the numbers (core/containers/vectors.h)
void SerializeEntryNoArray(CArchive &archive, CSignedDWordVector &numbers, int highest);

// Record numbers in an order of their owner, stored as above. They lie in pages, so that a change costs among a million
// as little as among thousands.
class CEntryNoArray {
public:
    int GetSize() const { return m_size; }
    bool IsEmpty() const { return m_size == 0; }
    int operator[](int position) const {
        const std::size_t page = FindPage(position);
        return m_pages[page][position - m_starts[page]];
    }
    int Find(int recordNo) const; // the first place, -1 when absent
    // The first position from first to before last whose record does not stand in front; last when all do.
    template <class StandsInFront> int FindPlace(int first, int last, StandsInFront standsInFront) const {
        if (first >= last)
            return first;
        std::size_t page = FindPage(first);
        for (std::size_t end = FindPage(last - 1); page < end;) {
            const std::size_t middle = end - (end - page) / 2;
            if (standsInFront(m_pages[middle].front()))
                page = middle;
            else
                end = middle - 1;
        }
        const int start = m_starts[page], *const entries = m_pages[page].data();
        const int *const from = entries + std::max(first - start, 0);
        const int *const to = entries + std::min(last - start, int(m_pages[page].size()));
        return start + int(std::partition_point(from, to, standsInFront) - entries);
    }
    std::vector<int> GetNumbers() const;

    void Assign(std::span<const int> recordNos);
    void Add(int recordNo) { InsertAt(m_size, recordNo); }
    void InsertAt(int position, int recordNo);
    void RemoveAt(int position);
    void RemoveAll() { *this = CEntryNoArray(); }
    void Serialize(CArchive &archive); // refuses what is no record number

    class Iterator {
    public:
        Iterator(const std::vector<std::vector<int>> &pages, std::size_t page) : m_pages(pages), m_page(page) {}
        int operator*() const { return m_pages[m_page][m_entry]; }
        Iterator &operator++() {
            if (++m_entry == m_pages[m_page].size())
                ++m_page, m_entry = 0;
            return *this;
        }
        bool operator==(const Iterator &other) const { return m_page == other.m_page && m_entry == other.m_entry; }

    private:
        const std::vector<std::vector<int>> &m_pages;
        std::size_t m_page, m_entry = 0;
    };
    Iterator begin() const { return {m_pages, 0}; }
    Iterator end() const { return {m_pages, m_pages.size()}; }

private:
    static constexpr int kPageSize = 1024;

    std::size_t FindPage(int position) const {
        return std::upper_bound(m_starts.begin(), m_starts.end(), position) - m_starts.begin() - 1;
    }
    void SplitPage(std::size_t page);

    std::vector<std::vector<int>> m_pages; // none is empty
    std::vector<int> m_starts;             // position of the first number of each page
    int m_size = 0;
};
