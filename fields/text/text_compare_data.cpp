/*
 * Orders records by text, either by comparing two texts directly or through a cache that gives
 * each record an integer key. AllocKeyCache makes the cache, FillKeyCache adds one record's text
 * at a time, and FinishKeyCache turns the collected texts into order numbers and frees them.
 * Filling must be over before finishing, because the keys change their meaning there from a place
 * in memory to a rank.
 */
#include "fields/text/text_compare_data.h"

#include "core/texts/compare.h"
#include "fields/base/field_value.h"
#include "fields/base/stored_block.h"

#include <algorithm>
#include <cstring>

static constexpr CStoredBlock kBlock{0x84, 0, 8063, 8107};

BOOL CTextFieldCompareData::IsEqual(const CPersistentObject &other) const {
    return CFieldCompareData::IsEqual(other) &&
           checked_cast<const CTextFieldCompareData &>(other).m_options == m_options;
}

void CTextFieldCompareData::Serialize(CArchive &archive) {
    if (archive.IsLoading())
        m_options = 0;
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kBlock);
    if (archive.IsStoring()) {
        archive << DWORD(m_options);
        return;
    }
    DWORD options;
    archive >> options;
    m_options = int(options);
}

// The exclusive or leaves the bits that differ, and only kFromEnd counts among them. Orders that
// differ just in kSecondLengthOnly pass as the same, as the sort keys don't depend on that bit.
BOOL CTextFieldCompareData::HasSameOptions(const CFieldCompareData &other) const {
    return CFieldCompareData::HasSameOptions(other) &&
           ((checked_cast<const CTextFieldCompareData &>(other).m_options ^ m_options) & kFromEnd) == 0;
}

int CTextFieldCompareData::CompareTexts(const CString &first, const CString &second) const {
    // Serialize loads the options unfiltered, so other bits are dropped here before the fixed ones
    // are added.
    const int options = m_options & (kSecondLengthOnly | kFromEnd);
    return ::CompareTexts(first.View(), second.View(), options | kIgnoreCase | kEmptyLast);
}

// --- Sort keys: every text is kept as the places of its letters, so that bytes compare like texts, until all are there
// and can be numbered in their order. Until then the key tells where the text stands.

namespace {

class CTextKeyCache : public CKeyCache {
public:
    explicit CTextKeyCache(int recordCount) : CKeyCache(recordCount, FourBytes, kNoText) {}

    void Add(int recordNo, std::string_view text, bool fromEnd) {
        // A block never moves, so that the texts need no second room while they grow.
        const std::size_t size = std::max<std::size_t>(text.size(), 1) + 1;
        if (m_blocks.empty() || m_blocks.back().capacity() - m_blocks.back().size() < size) {
            m_blocks.emplace_back();
            m_blocks.back().reserve(std::max(kBlockSize, size));
        }
        std::string &block = m_blocks.back();
        const std::size_t start = block.size();
        // The key joins block and offset: offset 10 in the second block gives 1048576 + 10 =
        // 1048586, which GetText divides back into 1 and 10.
        Set(recordNo, int((m_blocks.size() - 1) * kBlockSize + start));
        // The added 1 keeps a sort place of 0 from looking like the end of the text.
        for (char character : text)
            block += char(GetSortPlace(character) + 1);
        if (fromEnd)
            std::reverse(block.begin() + start, block.end());
        // The highest byte puts an empty text after the others; size has counted one byte for it.
        if (text.empty())
            block += '\xFF';
        block += '\0';
    }

    void NumberInOrder() {
        std::vector<CItem> items;
        for (int recordNo = 0; recordNo < GetCount(); ++recordNo)
            if (Get(recordNo) != kNoText)
                items.emplace_back(GetText(DWORD(Get(recordNo))), recordNo);
        std::sort(items.begin(), items.end(), [](const CItem &a, const CItem &b) { return a.Compare(b) < 0; });
        int number = 0;
        // Equal texts share a number, so that they tie: "a", "a", "b" get 0, 0, 1. Records that
        // were not added keep kNoText.
        for (std::size_t i = 0; i < items.size(); ++i) {
            if (i > 0 && items[i - 1].Compare(items[i]) != 0)
                ++number;
            Set(items[i].recordNo, number);
        }
        m_blocks = {};
    }

private:
    static constexpr std::size_t kBlockSize = 1 << 20;
    static constexpr int kNoText = -1;

    // The first letters beside the record number decide most comparisons without a look at the text.
    struct CItem {
        CItem(const char *text, int recordNo) : text(text), recordNo(recordNo) {
            // The first letter goes into the highest byte, so that comparing the integers compares
            // the letters in order. The loop stops once the closing 0 is taken: bytes 05 03 00
            // give 0x0503000000000000.
            for (int i = 0; i < kFirstLetters && (i == 0 || text[i - 1]); ++i)
                first |= std::uint64_t(BYTE(text[i])) << 8 * (kFirstLetters - 1 - i);
        }
        int Compare(const CItem &other) const {
            if (first != other.first)
                return first < other.first ? -1 : 1;
            // A lowest byte of 0 means that the text ended within these eight bytes. Equal
            // integers are then equal texts, and reading on at text + 8 could pass the end.
            return (first & 0xFF) == 0 ? 0 : std::strcmp(text + kFirstLetters, other.text + kFirstLetters);
        }
        static constexpr int kFirstLetters = 8;
        std::uint64_t first = 0;
        const char *text;
        int recordNo;
    };

    const char *GetText(DWORD start) const { return m_blocks[start / kBlockSize].data() + start % kBlockSize; }

    std::vector<std::string> m_blocks;
};

} // namespace

std::unique_ptr<CKeyCache> CTextFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CTextKeyCache>(recordCount);
}

void CTextFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    checked_cast<CTextKeyCache &>(cache).Add(recordNo, value.GetText().View(), m_options & kFromEnd);
}

void CTextFieldCompareData::FinishKeyCache(CKeyCache &cache, CFieldRegister &, ValueVersion) const {
    checked_cast<CTextKeyCache &>(cache).NumberInOrder();
}
