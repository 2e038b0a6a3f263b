/*
 * Compares, searches and sorts texts in one fixed order of single bytes, built at compile time.
 * kFold takes the accents from letters, and MakeOrder uses it for two tables that give each byte
 * its place, with and without regard to case. CompareTexts cuts its texts as the flags ask and
 * compares them from the end or from the front, where SkipEqual passes equal stretches eight bytes
 * at a time. Sorting, removing duplicates and binary search share CompareItems, so an array must
 * be sorted and searched with the same value of exact.
 */
#include "core/texts/compare.h"

#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstring>

namespace {

// Letters without their accents, from 0xC0 on, and the seven that stand below.
constexpr std::string_view kPlainLetters = "AAAAAA\xC6"
                                           "CEEEEIIIIDNOOOOO\xD7"
                                           "OUUUUY\xDE\xDF"
                                           "aaaaaa\xE6"
                                           "ceeeeiiiidnooooo\xF7"
                                           "ouuuuy\xFEy";
using CByteTable = std::array<BYTE, 256>;

constexpr CByteTable MakeFoldTable() {
    CByteTable table{};
    for (int i = 0; i < 256; ++i)
        table[i] = BYTE(i < 0xC0 ? i : kPlainLetters[i - 0xC0]);
    table[0x8A] = 'S';
    table[0x8E] = 'Z';
    table[0x9A] = 's';
    table[0x9E] = 'z';
    table[0x9F] = 'Y';
    return table;
}
constexpr CByteTable kFold = MakeFoldTable();

constexpr std::string_view kCapitals = "A\xC6"
                                       "BCDEFGHIJKLMNO\x8CPQRS\xDFT\xDEUVWXYZ";
constexpr std::string_view kSmallLetters = "a\xE6"
                                           "bcdefghijklmno\x9Cpqrs\xDFt\xFEuvwxyz";

// The place of each byte in the order, with and without regard to case.
constexpr CByteTable MakeOrder(bool ignoreCase) {
    CByteTable order{};
    int place = 0;
    const auto isLetter = [](int byte) {
        return kCapitals.find(char(byte)) != kCapitals.npos || kSmallLetters.find(char(byte)) != kSmallLetters.npos;
    };
    // Accented letters are passed over here as well, since they fold to a letter; the last loop
    // gives them the place of that letter.
    for (int i = 0; i < 256; ++i)
        if (!isLetter(kFold[i]))
            order[i] = BYTE(place++);
    for (std::size_t letter = 0; letter < kCapitals.size(); ++letter) {
        order[BYTE(kCapitals[letter])] = BYTE(place++);
        // ß stands in both lists, so with regard to case it ends up with the second of its two
        // places.
        order[BYTE(kSmallLetters[letter])] = ignoreCase ? order[BYTE(kCapitals[letter])] : BYTE(place++);
    }
    // This works in place because a folded byte folds to itself, so the entries read here keep
    // their values.
    for (int i = 0; i < 256; ++i)
        order[i] = order[kFold[i]];
    return order;
}
constexpr CByteTable kOrder = MakeOrder(false);
constexpr CByteTable kOrderNoCase = MakeOrder(true);

const CByteTable &OrderOf(bool ignoreCase) { return ignoreCase ? kOrderNoCase : kOrder; }

// Eight letters at once, A to Z made small.
template <bool ignoreCase> std::uint64_t LoadLetters(const char *text) {
    constexpr std::uint64_t kEach = 0x0101010101010101;
    std::uint64_t letters;
    std::memcpy(&letters, text, sizeof letters);
    if constexpr (!ignoreCase)
        return letters;
    // Each byte is tested by its top bit, which is cleared in low so that no sum carries into the
    // next byte. For "M", 0x4D + 0x3F = 0x8C has the bit and 0x4D + 0x25 = 0x72 has not, so 0x80
    // >> 2 = 0x20 is set and gives "m". Bytes from 0x80 on are left alone through ~letters.
    const std::uint64_t low = letters & 0x7F * kEach;
    const std::uint64_t fromA = low + (0x80 - 'A') * kEach, aboveZ = low + (0x7F - 'Z') * kEach;
    return letters | (fromA & ~aboveZ & ~letters & 0x80 * kEach) >> 2;
}

// The next place where two texts may differ in the order.
template <bool ignoreCase>
std::size_t SkipEqual(const char *first, const char *second, std::size_t at, std::size_t end) {
    constexpr std::size_t kStep = sizeof(std::uint64_t);
    static_assert(std::endian::native == std::endian::little);
    while (at + kStep <= end) {
        // A difference here may be none in the order, as between "e" and an accented one;
        // CompareForward then decides by its table and goes on. In a little-endian number the
        // lowest set bit lies in the first byte that differs.
        const std::uint64_t difference = LoadLetters<ignoreCase>(first + at) ^ LoadLetters<ignoreCase>(second + at);
        if (difference)
            return at + std::countr_zero(difference) / 8;
        at += kStep;
    }
    // Texts shorter than a step can't be loaded whole, so their bytes are left to the caller's
    // table one by one.
    if (at == end || end < kStep)
        return at;
    // The rest is shorter than a step, which therefore begins with letters that are done.
    const std::size_t last = end - kStep;
    // With end 11 and at 8, the load starts at 3 and the shift by 40 bits drops the five bytes
    // already done, which may differ by their accents.
    const std::uint64_t difference =
        (LoadLetters<ignoreCase>(first + last) ^ LoadLetters<ignoreCase>(second + last)) >> 8 * (at - last);
    return difference ? at + std::countr_zero(difference) / 8 : end;
}

template <bool ignoreCase> int CompareForward(std::string_view first, std::string_view second) {
    constexpr const CByteTable &order = ignoreCase ? kOrderNoCase : kOrder;
    const std::size_t common = std::min(first.size(), second.size());
    for (std::size_t at = 0; (at = SkipEqual<ignoreCase>(first.data(), second.data(), at, common)) < common; ++at)
        if (const int difference = order[BYTE(first[at])] - order[BYTE(second[at])])
            return difference < 0 ? -1 : 1;
    return (first.size() > common) - (second.size() > common);
}

int CompareBackward(std::string_view first, std::string_view second, bool ignoreCase) {
    const CByteTable &order = OrderOf(ignoreCase);
    const auto [a, b] = std::mismatch(first.rbegin(), first.rend(), second.rbegin(), second.rend(),
                                      [&order](char x, char y) { return order[BYTE(x)] == order[BYTE(y)]; });
    if (a == first.rend() || b == second.rend())
        return (a != first.rend()) - (b != second.rend());
    return order[BYTE(*a)] < order[BYTE(*b)] ? -1 : 1;
}

// For sorted arrays.
int CompareItems(std::string_view first, std::string_view second, bool exact) {
    return exact ? first.compare(second) : FoldCompareNoCase(first, second);
}

} // namespace

int CompareTexts(std::string_view first, std::string_view second, int flags) {
    const bool fromEnd = flags & kFromEnd;
    const auto cut = [fromEnd](std::string_view text, std::size_t length) {
        return text.substr(fromEnd && text.size() > length ? text.size() - length : 0, length);
    };
    // "Ann" against "Annabel" becomes "Ann" against "Ann"; with kFromEnd, "bel" would meet the
    // last three letters instead.
    if (flags & kFirstLengthOnly)
        second = cut(second, first.size());
    if (flags & kSecondLengthOnly)
        first = cut(first, second.size());
    // Tested after the cuts: with kFirstLengthOnly an empty first text has emptied the second too,
    // and the two count as equal.
    if ((flags & kEmptyLast) && first.empty() != second.empty())
        return first.empty() ? 1 : -1;

    const bool ignoreCase = flags & kIgnoreCase;
    if (fromEnd)
        return CompareBackward(first, second, ignoreCase);
    return ignoreCase ? CompareForward<true>(first, second) : CompareForward<false>(first, second);
}

BYTE GetSortPlace(char character) { return kOrderNoCase[BYTE(character)]; }

bool EqualNoCase(std::string_view first, std::string_view second) {
    return std::equal(first.begin(), first.end(), second.begin(), second.end(),
                      [](char a, char b) { return a == b || LowerChar(a) == LowerChar(b); });
}

void FoldString(CString &text, bool expandLigatures) {
    constexpr const char *kLigatures[][2] = {
        {"\xC6", "AE"}, {"\xE6", "ae"}, {"\x8C", "OE"}, {"\x9C", "oe"}, {"\xDF", "ss"}};
    for (int i = 0; i < text.GetLength(); ++i)
        text.SetAt(i, char(kFold[BYTE(text[i])]));
    // Folding leaves the ligatures as single bytes, so they are still there to be replaced. From
    // here on the text may grow.
    if (expandLigatures)
        for (const auto &[ligature, letters] : kLigatures)
            text.Replace(ligature, letters);
}

int FoldFind(std::string_view text, std::string_view pattern, bool ignoreCase) {
    if (pattern.empty())
        return 0;
    const CByteTable &order = OrderOf(ignoreCase);
    const auto isSame = [&order](char a, char b) { return order[BYTE(a)] == order[BYTE(b)]; };
    const BYTE first = order[BYTE(pattern[0])];
    for (std::size_t at = 0; at + pattern.size() <= text.size(); ++at)
        if (order[BYTE(text[at])] == first && std::equal(pattern.begin(), pattern.end(), text.begin() + at, isSame))
            return int(at);
    return -1;
}

bool MatchText(std::string_view text, std::string_view pattern, int mode) {
    // After this test text is at least as long as pattern, which the subtraction under kMatchEnd
    // needs.
    if (pattern.empty() || text.size() < pattern.size())
        return text.empty() && pattern.empty();
    const bool ignoreCase = mode & kMatchIgnoreCase;
    switch (mode & 3) {
    case kMatchStart:
        text = text.substr(0, pattern.size());
        break;
    case kMatchEnd:
        text = text.substr(text.size() - pattern.size());
        break;
    case kMatchAnywhere:
        return FoldFind(text, pattern, ignoreCase) >= 0;
    }
    return CompareTexts(text, pattern, ignoreCase ? kIgnoreCase : 0) == 0;
}

// Goes through the items one by one, so the array need not be sorted. Inexact, it tells accented
// letters from plain ones, unlike BinarySearchFirst.
int FindInStringArray(const CStringArray &texts, std::string_view text, bool exact) {
    for (int i = 0; i < texts.GetSize(); ++i)
        if (exact ? texts[i].View() == text : EqualNoCase(texts[i], text))
            return i;
    return -1;
}

// Items that compare equal keep their order, so the one that RemoveAdjacentDuplicates then leaves
// of each run is the one that came first.
void SortStringArray(CStringArray &texts, bool exact) {
    std::stable_sort(texts.begin(), texts.end(),
                     [exact](const CString &a, const CString &b) { return CompareItems(a, b, exact) < 0; });
}

void SortStringsByLength(CStringArray &texts) {
    std::stable_sort(texts.begin(), texts.end(),
                     [](const CString &a, const CString &b) { return a.GetLength() < b.GetLength(); });
}

// Only neighbours are compared, so equal items must stand together, as after SortStringArray with
// the same exact. SetSize cuts off the leftovers that std::unique leaves behind the new end.
void RemoveAdjacentDuplicates(CStringArray &texts, bool exact) {
    const auto end = std::unique(texts.begin(), texts.end(), [exact](const CString &a, const CString &b) {
        return CompareItems(a, b, exact) == 0;
    });
    texts.SetSize(int(end - texts.begin()));
}

int BinarySearchFirst(const CStringArray &sorted, std::string_view text, bool exact) {
    const auto found =
        std::lower_bound(sorted.begin(), sorted.end(), text, [exact](const CString &item, std::string_view wanted) {
            return CompareItems(item, wanted, exact) < 0;
        });
    const int position = int(found - sorted.begin());
    // The 1 taken off keeps "insert at 0" apart from "found at 0". In "Ant", "Cat" the text "Bee"
    // would go to 1, so the result is -2.
    return found != sorted.end() && CompareItems(*found, text, exact) == 0 ? position : -position - 1;
}
