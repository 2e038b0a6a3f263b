/*
 * Reads and writes lists of record numbers and keeps such a list in pages of at most 1024 entries.
 * Each page has its first position in m_starts, by which FindPage finds the page of a position, so
 * a change moves numbers within one page and then shifts the starts of the later pages. Pages are
 * split when full and dropped when empty, as the searches rely on none being empty.
 */
#include "db/storage/entry_no_array.h"

#include "core/program/errors.h"
#include "db/record_numbers.h"

void SerializeEntryNoArray(CArchive &archive, CSignedDWordVector &numbers, int highest) {
    constexpr WORD kMark = 0xFD09, kVersion = 0;
    if (archive.IsStoring()) {
        archive << kMark << kVersion;
        return numbers.Serialize(archive);
    }
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8041, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8084, 2);
    numbers.Serialize(archive);
    // The cast makes one comparison serve both ends: -1 becomes 4294967295 and is refused as too
    // high. The highest itself passes.
    for (int recordNo : numbers)
        if (unsigned(recordNo) > unsigned(highest))
            ThrowFileFormatError(8000, 3);
}

int CEntryNoArray::Find(int recordNo) const {
    for (std::size_t page = 0; page < m_pages.size(); ++page) {
        const auto found = std::find(m_pages[page].begin(), m_pages[page].end(), recordNo);
        if (found != m_pages[page].end())
            return m_starts[page] + int(found - m_pages[page].begin());
    }
    return -1;
}

std::vector<int> CEntryNoArray::GetNumbers() const {
    std::vector<int> numbers;
    numbers.reserve(m_size);
    for (const std::vector<int> &page : m_pages)
        numbers.insert(numbers.end(), page.begin(), page.end());
    return numbers;
}

void CEntryNoArray::Assign(std::span<const int> recordNos) {
    // The span must not lie in this array's own pages, which are freed here before it is copied.
    // 2500 numbers give pages of 1024, 1024 and 452 with the starts 0, 1024 and 2048.
    RemoveAll();
    m_size = int(recordNos.size());
    for (int start = 0; start < m_size; start += kPageSize) {
        const std::span<const int> page = recordNos.subspan(start, std::min(kPageSize, m_size - start));
        m_pages.emplace_back(page.begin(), page.end());
        m_starts.push_back(start);
    }
}

void CEntryNoArray::InsertAt(int position, int recordNo) {
    if (m_pages.empty())
        return Assign({&recordNo, 1});
    std::size_t page = FindPage(position);
    if (m_pages[page].size() == kPageSize) {
        // Inserting at 700 into a single full page leaves 0 to 511 in it and starts another at
        // 512, so the page must be looked up again: the number goes to place 188 of the second.
        SplitPage(page);
        page = FindPage(position);
    }
    m_pages[page].insert(m_pages[page].begin() + (position - m_starts[page]), recordNo);
    while (++page < m_pages.size())
        ++m_starts[page];
    ++m_size;
}

void CEntryNoArray::SplitPage(std::size_t page) {
    constexpr int kKept = kPageSize / 2;
    std::vector<int> &full = m_pages[page];
    std::vector<int> rest(full.begin() + kKept, full.end());
    full.resize(kKept);
    m_starts.insert(m_starts.begin() + page + 1, m_starts[page] + kKept);
    // This may move the pages and leave full dangling, so it comes last.
    m_pages.insert(m_pages.begin() + page + 1, std::move(rest));
}

void CEntryNoArray::RemoveAt(int position) {
    std::size_t page = FindPage(position);
    m_pages[page].erase(m_pages[page].begin() + (position - m_starts[page]));
    --m_size;
    if (m_pages[page].empty()) {
        // The next page slides into this index, so the loop below starts with it; otherwise it
        // starts one further.
        m_pages.erase(m_pages.begin() + page);
        m_starts.erase(m_starts.begin() + page);
    } else {
        ++page;
    }
    for (; page < m_pages.size(); ++page)
        --m_starts[page];
}

void CEntryNoArray::Serialize(CArchive &archive) {
    CSignedDWordVector numbers;
    if (archive.IsStoring()) {
        numbers.SetSize(m_size);
        auto next = numbers.begin();
        for (const std::vector<int> &page : m_pages)
            next = std::copy(page.begin(), page.end(), next);
        return SerializeEntryNoArray(archive, numbers, kRecordLimit - 1);
    }
    RemoveAll();
    SerializeEntryNoArray(archive, numbers, kRecordLimit - 1);
    Assign({numbers.GetData(), std::size_t(numbers.GetSize())});
}
