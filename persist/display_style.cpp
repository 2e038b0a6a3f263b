/*
 * Holds display options as bits in four 64-bit words, with extra choices for single options, and
 * converts both to and from list texts. CDisplayStyleOptions describes the available options in
 * order, grouped into pages and groups by flags. An option's number is its bit position across the
 * words, and it links a CStyleChoice text to its option. Readers of styles and choices reset their
 * object first, so a FALSE can leave it partly filled, not with its former state.
 */
#include "persist/display_style.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "persist/list_text.h"

#include <bit>

namespace {

constexpr char kVersion[] = "a";

// Count and version are checked together, so callers may index the items up to count - 1 without
// further tests.
BOOL DecodeItems(const CString &text, int count, CStringArray &items) {
    return DecodeStringList(text.View(), items) && items.GetSize() == count && items[0] == kVersion;
}

} // namespace

void CDisplayStyle::SetOption(int option, bool on) {
    // The option must be from 0 to 255; option 70 is bit 6 of word 1. The 1 is widened before the
    // shift because bits above 31 would not fit an int.
    const std::uint64_t bit = std::uint64_t(1) << option % 64;
    std::uint64_t &word = m_words[option / 64];
    word = on ? word | bit : word & ~bit;
}

void CDisplayStyle::Reset() {
    m_words = {};
    m_choices.RemoveAll();
}

CString CDisplayStyle::ToText() const {
    CStringArray items{kVersion};
    for (std::uint64_t word : m_words)
        items.Add(Hex64ToString(word));
    // The choices are encoded as a list of their own and nested as one item, so the outer list
    // keeps its seven items however many choices there are.
    items.Add(EncodeStringList(m_choices));
    items.Add(CompassPositionName(m_alignment));
    return EncodeStringList(items);
}

BOOL CDisplayStyle::FromText(const CString &text) {
    Reset();
    CStringArray items;
    if (!DecodeItems(text, 7, items))
        return FALSE;
    for (int i = 0; i < 4; ++i)
        if (!ParseHex64(items[i + 1].View(), m_words[i]))
            return FALSE;
    return DecodeStringList(items[5].View(), m_choices) && ParseCompassPosition(items[6].View(), m_alignment);
}

// Reads a plain unsigned number, so it can set just the options held in the first word; the other
// words stay 0 after the Reset.
BOOL CDisplayStyle::SetFromInt(const CString &text) {
    Reset();
    UINT bits;
    if (!ParseUIntText(text.View(), bits))
        return FALSE;
    m_words[0] = bits;
    return TRUE;
}

BOOL CDisplayStyle::SetFromPair(const CString &text) {
    Reset();
    return ParseHex64(text.View(), m_words[0]);
}

BOOL CDisplayStyle::SetFromPairs(const CString &text0, const CString &text1, const CString &text2,
                                 const CString &text3) {
    Reset();
    // Reading stops at the first bad text, and the words after it stay 0.
    return ParseHex64(text0.View(), m_words[0]) && ParseHex64(text1.View(), m_words[1]) &&
           ParseHex64(text2.View(), m_words[2]) && ParseHex64(text3.View(), m_words[3]);
}

CString CStyleChoice::ToText() const {
    return EncodeStringList({kVersion, FormatIntText(number), name, CompassPositionName(alignment),
                             TriStateName(useCustomLabel), TriStateName(showLabelWhenEmpty)});
}

BOOL CStyleChoice::FromText(const CString &text) {
    *this = CStyleChoice();
    CStringArray items;
    int parsed;
    // The range 0 to 255 matches the 4 * 64 option bits that a choice can refer to.
    if (!DecodeItems(text, 6, items) || !ParseIntText(items[1].View(), parsed) || parsed < 0 || parsed > 255)
        return FALSE;
    number = parsed;
    name = items[2];
    return ParseCompassPosition(items[3].View(), alignment) && ParseTriState(items[4].View(), useCustomLabel) &&
           ParseTriState(items[5].View(), showLabelWhenEmpty);
}

void CDisplayStyleOptions::AddOption(CDisplayOption option) {
    for (CString *text : {&option.pageTitle, &option.groupTitle, &option.hint})
        *text = ExpandTerms(text->View());
    // The first option must open a page, because GetPages counts options into the last page and
    // would otherwise have none to count into.
    if (m_options.empty())
        option.flags |= kStartsPage;
    m_options.push_back(std::move(option));
}

// Finds the lowest set bit of the mask: with word 0 empty and 0x40 in word 1 the number is 64 + 6
// = 70. An empty mask gives 192 + 64 = 256, which no stored choice can carry.
int CDisplayStyleOptions::GetOptionNumber(int index) const {
    const CDisplayOptionBits &mask = m_options[index].mask;
    int word = 0;
    while (word < 3 && mask[word] == 0)
        ++word;
    return 64 * word + std::countr_zero(mask[word]);
}

BOOL CDisplayStyleOptions::IsOptionEnabled(int index, BOOL allowRestricted) const {
    return allowRestricted || !(m_options[index].flags & kRestricted);
}

BOOL CDisplayStyleOptions::IsPageStart(int index, CString &pageTitle) const {
    // The title is handed out whether or not a page starts here; the return value tells which.
    // IsGroupStart works the same way.
    pageTitle = m_options[index].pageTitle;
    return (m_options[index].flags & kStartsPage) != 0;
}

BOOL CDisplayStyleOptions::IsGroupStart(int index, CString &groupTitle) const {
    groupTitle = m_options[index].groupTitle;
    return (m_options[index].flags & kStartsGroup) != 0;
}

void CDisplayStyleOptions::GetPages(CUIntArray &sizes, CStringArray &titles) const {
    sizes.RemoveAll();
    titles.RemoveAll();
    for (const CDisplayOption &option : m_options) {
        if (option.flags & kStartsPage) {
            sizes.Add(0);
            titles.Add(option.pageTitle);
        }
        // Counts the option into the page opened last. Five options with page starts at the first
        // and fourth give the sizes 3 and 2.
        ++sizes[sizes.GetUpperBound()];
    }
}

CString CDisplayStyleOptions::Describe(const CDisplayStyle &style) const {
    CString text;
    for (const CDisplayOption &option : m_options)
        for (int word = 0; word < 4; ++word)
            if (option.mask[word] & style.m_words[word]) {
                AppendWithComma(text, ExpandTerms(option.label.View()).View());
                // One shared bit is enough, and leaving the loop keeps an option whose mask spans
                // several words from being listed twice.
                break;
            }
    return text;
}

void CDisplayStyleOptions::FindChoice(int index, const CStringArray &choices, CStyleChoice &choice) const {
    const int number = GetOptionNumber(index);
    for (const CString &text : choices) {
        CStyleChoice read;
        // Texts that don't parse are skipped, and the first one with the right number wins.
        if (read.FromText(text) && read.number == number) {
            choice = read;
            return;
        }
    }
    // Without a stored choice the result is a default one for this option, but the alignment that
    // the caller passed in survives, so it must be saved before the reset.
    const int alignment = choice.alignment;
    choice = CStyleChoice();
    choice.number = number;
    choice.alignment = alignment;
}
