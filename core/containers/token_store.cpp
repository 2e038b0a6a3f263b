/*
 * Packs texts into short codes that hold word numbers in place of words. Encode cuts a text with
 * NumberWords, which adds new words to the store, takes a form from ChooseKind and writes head and
 * payload; CodePlainText serves where numbering fails. Unpack and MayHoldWord let SkipPacked check
 * the length before ReadTokens walks the numbers. A code can be read only with the store that
 * numbered it, or one loaded with the same numbers.
 */
#include "core/containers/token_store.h"

#include "core/program/errors.h"
#include "core/texts/compare.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <span>

namespace {

constexpr WORD kStoreMark = 0xFD02;
constexpr WORD kStoreVersion = 1;

// The most that the lower five bits of the head can count.
constexpr std::size_t kMaxTokens = 31;
constexpr std::size_t kMaxWordLength = 254;
// 21 bits: five in the head and 16 in the WORD after it.
constexpr std::size_t kMaxPlainLength = 0x1FFFFF;

enum Kind : BYTE {
    kBytes = 0x00,
    kBytesAndSeparators = 0x20,
    kWords = 0x40,
    kWordsAndSeparators = 0x60,
    kTwelveBits = 0x80,
    kPlain = 0xA0,
};

// The cast matters where char is signed: bytes above 0x7F would be negative there.
bool IsWordByte(char byte) { return BYTE(byte) > 0x7F || IsDigitChar(byte) || IsLetterChar(byte); }

struct CToken {
    char separator; // in front of the word; a blank for the first
    int number;
};
// Room for one text's tokens without heap memory. Add does not check for space: NumberWords asks
// IsFull first, and the five-bit count in a head cannot exceed 31.
class CTokens {
public:
    bool IsFull() const { return m_count == kMaxTokens; }
    void Add(CToken token) { m_tokens[m_count++] = token; }
    std::span<const CToken> Get() const { return {m_tokens.data(), m_count}; }

private:
    std::array<CToken, kMaxTokens> m_tokens;
    std::size_t m_count = 0;
};

// False, and no new words, when the store can't hold them all.
bool NumberWords(std::string_view text, CTokenStore &store, CTokens &tokens) {
    // Kept so that a failure can take back the words this text added.
    const int before = store.GetCount();
    // Two separators in a row have an empty word between them: "a, b" gives "a", an empty word
    // after the comma and "b" after the blank. A separator at the end is followed by an empty word
    // too.
    for (auto start = text.begin();;) {
        const auto end = std::find_if_not(start, text.end(), IsWordByte);
        const std::string_view word(start, end);
        const int number = tokens.IsFull() || word.size() > kMaxWordLength ? -1 : store.Add(word);
        if (number < 0) {
            store.Truncate(before);
            return false;
        }
        tokens.Add({start == text.begin() ? ' ' : start[-1], number});
        if (end == text.end())
            return true;
        start = end + 1;
    }
}

Kind ChooseKind(std::span<const CToken> tokens) {
    // The tokens must not be empty, which holds because NumberWords adds at least one, even if its
    // word is empty.
    const int most = std::ranges::max(tokens, {}, &CToken::number).number;
    if (std::ranges::any_of(tokens, [](CToken token) { return token.separator != ' '; }))
        return most < 0x100 ? kBytesAndSeparators : kWordsAndSeparators;
    return most < 0x100 ? kBytes : most < 0x1000 ? kTwelveBits : kWords;
}

std::string CodePlainText(std::string_view text) {
    // Anything beyond what 21 bits can count is cut off. A length of 70,000, or 0x11170, is
    // written as A1 70 11.
    text = text.substr(0, kMaxPlainLength);
    std::string code;
    code += char(kPlain | text.size() >> 16);
    code += char(text.size());
    code += char(text.size() >> 8);
    return code += text;
}

std::size_t PayloadSize(BYTE head) {
    // The test for 0 keeps the unsigned subtraction from wrapping.
    const std::size_t count = head & 0x1F, separators = count ? count - 1 : 0;
    switch (head & 0xE0) {
    case kBytes:
        return count;
    case kWords:
        return 2 * count;
    case kWordsAndSeparators:
        return 2 * count + separators;
    case kTwelveBits:
        // Rounded up to whole bytes: three words take 36 bits, so 5 bytes.
        return (12 * count + 7) / 8;
    default:
        return count + separators;
    }
}

} // namespace

int CTokenStore::Find(std::string_view word) const {
    const auto found = m_numbers.find(word);
    return found == m_numbers.end() ? -1 : found->second;
}

int CTokenStore::Add(std::string_view word) {
    if (const int number = Find(word); number >= 0)
        return number;
    if (GetCount() == kMaxWords)
        return -1;
    // The number is the count before the word is added. m_starts has one entry more than there are
    // words, the last being the end of m_letters: "ab" and "c" in an empty store give 0, 2, 3.
    m_numbers.emplace(word, GetCount());
    m_letters += word;
    m_starts.push_back(DWORD(m_letters.size()));
    return GetCount() - 1;
}

std::vector<bool> CTokenStore::MarkWords(std::string_view pattern, bool ignoreCase) const {
    std::string_view longest;
    for (auto start = pattern.begin(); start != pattern.end();) {
        const auto end = std::find_if_not(start, pattern.end(), IsWordByte);
        if (std::size_t(end - start) > longest.size())
            longest = {start, end};
        start = std::find_if(end, pattern.end(), IsWordByte);
    }
    std::vector<bool> marked(GetCount());
    // Looks inside the words, not for equal ones, because a pattern may begin or end within a
    // word: "old re" occurs in "bold red".
    for (int number = 0; number < GetCount(); ++number)
        marked[number] = FoldFind(GetWord(number), longest, ignoreCase) >= 0;
    return marked;
}

void CTokenStore::Truncate(int count) {
    while (GetCount() > count) {
        // The word must leave the map before its end leaves m_starts, since GetWord needs both of
        // its bounds. The letters are cut after the loop for the same reason.
        m_numbers.erase(m_numbers.find(GetWord(GetCount() - 1)));
        m_starts.pop_back();
    }
    m_letters.resize(m_starts.back());
}

void CTokenStore::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kStoreMark << kStoreVersion;
        archive.BeginCrcSection();
        archive << DWORD(GetCount());
        // Written in order of number, so that adding them again on loading gives each word its old
        // number.
        for (int number = 0; number < GetCount(); ++number)
            archive << CString(GetWord(number));
        archive.EndCrcSection();
        return;
    }
    Reset();
    WORD mark, version;
    DWORD count;
    archive >> mark;
    if (mark != kStoreMark)
        ThrowFileFormatError(8067, 1);
    archive >> version;
    if (version != kStoreVersion)
        ThrowFileFormatError(8111, 2);
    archive.BeginCrcSection();
    archive >> count;
    if (count > kMaxWords || count > archive.GetBytesLeft())
        ThrowFileFormatError(8003, 3);
    for (DWORD i = 0; i < count; ++i) {
        CString word;
        archive >> word;
        // A repeated word would get its earlier number back and shift all later ones, so it is
        // refused.
        if (Add(word.View()) != int(i))
            ThrowFileFormatError(8024, 4);
    }
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8024, 5);
}

void CTokenCodedText::Encode(const CString &text, CTokenStore &store) {
    // The empty text is a single 0 byte: form 00 with no words.
    m_code.assign(1, '\0');
    if (text.IsEmpty())
        return;
    CTokens numbered;
    if (!NumberWords(text.View(), store, numbered)) {
        m_code = CodePlainText(text.View());
        return;
    }
    const std::span<const CToken> tokens = numbered.Get();
    const Kind kind = ChooseKind(tokens);
    m_code[0] = char(kind | tokens.size());
    if (kind == kTwelveBits) {
        m_code.resize(1 + PayloadSize(BYTE(m_code[0])));
        for (std::size_t i = 0; i < tokens.size(); ++i) {
            // Two words share three bytes: 0xABC and 0x123 become AB C1 23. An odd last word takes
            // two bytes and leaves the low four bits 0.
            char *place = &m_code[1 + i / 2 * 3];
            if (i % 2 == 0) {
                place[0] = char(tokens[i].number >> 4);
                place[1] = char(tokens[i].number << 4);
            } else {
                place[1] = char(place[1] | tokens[i].number >> 8);
                place[2] = char(tokens[i].number);
            }
        }
        return;
    }
    const bool wide = kind == kWords || kind == kWordsAndSeparators;
    const bool separated = kind == kBytesAndSeparators || kind == kWordsAndSeparators;
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        if (separated && i > 0)
            m_code += tokens[i].separator;
        // The low byte comes first.
        m_code += char(tokens[i].number);
        if (wide)
            m_code += char(tokens[i].number >> 8);
    }
}

// Of a code that has not been cut short. FALSE when it is the text itself, or one that no text has.
template <class Use> static BOOL ReadTokens(const BYTE *packed, int wordCount, Use use) {
    const BYTE kind = packed[0] & 0xE0;
    const int count = packed[0] & 0x1F;
    // Only form 00 may have no words, which is how Encode writes an empty text.
    if (kind >= kPlain || (count == 0 && kind != kBytes))
        return FALSE;
    const bool wide = kind == kWords || kind == kWordsAndSeparators;
    const bool separated = kind == kBytesAndSeparators || kind == kWordsAndSeparators;
    const BYTE *next = packed + 1;
    for (int i = 0; i < count; ++i) {
        const char separator = separated && i > 0 ? char(*next++) : ' ';
        int number;
        if (kind == kTwelveBits) {
            // An even word leaves the pointer on its group of three bytes, because the odd one
            // still needs the middle byte: AB C1 23 gives 0xABC, then 0x123.
            number = i % 2 == 0 ? next[0] << 4 | next[1] >> 4 : (next[1] & 0xF) << 8 | next[2];
            next += i % 2 == 0 ? 0 : 3;
        } else {
            number = *next++;
            if (wide)
                number |= *next++ << 8;
        }
        // Checked before the token is passed on, so callers can index by its number. Earlier
        // tokens have been passed on by then.
        if (number >= wordCount)
            return FALSE;
        use(CToken{separator, number});
    }
    return TRUE;
}

int CTokenCodedText::Unpack(const BYTE *packed, int available, const CTokenStore &store, CString *text) {
    // Ensures that the whole code is there, since ReadTokens does not look at the available
    // length.
    const int length = SkipPacked(packed, available);
    if (length == 0)
        return 0;
    if ((packed[0] & 0xE0) == kPlain) {
        if (text)
            *text = CString(reinterpret_cast<const char *>(packed) + 3, length - 3);
        return length;
    }
    CTokens tokens;
    // The tokens are collected before the text is touched, so a refused code leaves it as it was.
    if (!ReadTokens(packed, store.GetCount(), [&](CToken token) { tokens.Add(token); }))
        return 0;
    if (!text)
        return length;
    std::size_t size = 0; // with a separator in front of the first word
    for (const CToken &token : tokens.Get())
        size += 1 + store.GetWord(token.number).size();
    // Written into the text's own memory: whoever reads one field of many records passes the same text again. A short
    // word is copied in one step, with some of what follows it in the store.
    constexpr std::size_t kStep = 16;
    // The spare 16 bytes take what a full step writes beyond the last word.
    char *const start = text->GetBufferSetLength(int(size + kStep)), *end = start;
    const char *const storeEnd =
        store.GetCount() > 0 ? std::to_address(store.GetWord(store.GetCount() - 1).end()) : nullptr;
    for (const CToken &token : tokens.Get()) {
        if (&token != tokens.Get().data())
            *end++ = token.separator;
        const std::string_view word = store.GetWord(token.number);
        // A full step needs 16 readable bytes in the store, which words near its end may lack. For
        // "cat" 16 bytes are copied but end moves by 3; the next token overwrites the rest or
        // ReleaseBuffer cuts it off.
        if (word.size() <= kStep && storeEnd - word.data() >= std::ptrdiff_t(kStep))
            std::memcpy(end, word.data(), kStep);
        else
            std::ranges::copy(word, end);
        end += word.size();
    }
    text->ReleaseBuffer(int(end - start));
    return length;
}

int CTokenCodedText::SkipPacked(const BYTE *packed, int available) {
    if (available < 1)
        return 0;
    std::size_t length = 1;
    if ((packed[0] & 0xE0) != kPlain)
        length += PayloadSize(packed[0]);
    else if (available >= 3)
        length = 3 + (std::size_t(packed[0] & 0x1F) << 16 | packed[2] << 8 | packed[1]);
    else
        return 0;
    // A whole code has at least one byte, so 0 can stand for failure.
    return length <= std::size_t(available) ? int(length) : 0;
}

BOOL CTokenCodedText::MayHoldWord(const BYTE *packed, int available, const std::vector<bool> &marked) {
    bool isFound = false;
    const auto look = [&](CToken token) { isFound |= marked[token.number]; };
    // The order counts: SkipPacked guards the reading, and isFound is known only after ReadTokens.
    // A word numbered after the marks were made makes the answer TRUE.
    return SkipPacked(packed, available) == 0 || !ReadTokens(packed, int(marked.size()), look) || isFound;
}
