/*
 * Packs texts into short byte codes by replacing words with their numbers in a shared store.
 * Encode cuts a text into words and separators, adds new words to the store and picks the
 * narrowest layout that fits; where words can't be numbered, it keeps the text plain. Unpack
 * checks the length with SkipPacked, measures, and then writes the text. Codes can be read only
 * with a store that gives the words the same numbers, so the store is saved in number order.
 */
#include "core/token_store.h"

#include "core/errors.h"
#include "platform/data/code_page.h"

#include <algorithm>
#include <utility>

namespace {

constexpr WORD kStoreMark = 0xFD02;
constexpr WORD kStoreVersion = 1;

// The first byte of a code holds the kind in its upper three bits and the number of words in the
// lower five, which reach 31.
constexpr std::size_t kMaxTokens = 31;
constexpr std::size_t kMaxWordLength = 254;
// A plain length has 21 bits, five in the first byte and sixteen in the two after it.
// CodePlainText keeps no more than this many bytes.
constexpr std::size_t kMaxPlainLength = 0x1FFFFF;

enum Kind : BYTE {
    kBytes = 0x00,
    kBytesAndSeparators = 0x20,
    kWords = 0x40,
    kWordsAndSeparators = 0x60,
    kTwelveBits = 0x80,
    kPlain = 0xA0,
};

bool IsWordByte(char byte) { return BYTE(byte) > 0x7F || IsDigitChar(byte) || IsLetterChar(byte); }

struct Tokens {
    // These are views into the text that was cut, which must outlive them.
    std::vector<std::string_view> words;
    std::string separators; // one less
};

// Neighbouring separators have an empty word between them: "a, b" gives "a", "" and "b", with a
// comma and a blank as separators. There is always at least one word, which ChooseKind relies on.
Tokens Cut(std::string_view text) {
    Tokens tokens;
    std::size_t start = 0;
    for (std::size_t i = 0; i < text.size(); ++i)
        if (!IsWordByte(text[i])) {
            tokens.words.push_back(text.substr(start, i - start));
            tokens.separators += text[i];
            start = i + 1;
        }
    tokens.words.push_back(text.substr(start));
    return tokens;
}

// False, and no new words, when the store can't hold them all.
bool NumberWords(const std::vector<std::string_view> &words, CTokenStore &store, std::vector<int> &numbers) {
    if (words.size() > kMaxTokens)
        return false;
    const int before = store.GetCount();
    for (std::string_view word : words) {
        numbers.push_back(word.size() > kMaxWordLength ? -1 : store.Add(word));
        if (numbers.back() < 0) {
            // Numbers rise in the order of adding, so cutting back to the old count removes just
            // the words that this call added.
            store.Truncate(before);
            return false;
        }
    }
    return true;
}

Kind ChooseKind(const std::vector<int> &numbers, const std::string &separators) {
    const int most = *std::max_element(numbers.begin(), numbers.end());
    // Separators that are all blanks need not be stored, since ForEachWord supplies them. The
    // highest number sets the width: 300 takes twelve bits with blanks alone, but two bytes as
    // soon as there is a comma.
    if (separators.find_first_not_of(' ') != std::string::npos)
        return most < 0x100 ? kBytesAndSeparators : kWordsAndSeparators;
    return most < 0x100 ? kBytes : most < 0x1000 ? kTwelveBits : kWords;
}

std::string CodePlainText(std::string_view text) {
    text = text.substr(0, kMaxPlainLength);
    std::string code;
    // A length of 70000, or 0x11170, gives the bytes A1 70 11: the top bits join the kind, then
    // the low byte comes before the high one.
    code += char(kPlain | text.size() >> 16);
    code += char(text.size());
    code += char(text.size() >> 8);
    return code += text;
}

std::size_t PayloadSize(BYTE head) {
    // The size follows from the first byte alone. Without words there are no separators either; 0
    // less one would wrap round.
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
    // Plain text must not get here, as its first byte holds part of a length instead of a count;
    // SkipPacked handles it separately.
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
    // A full store still finds the words it has; only new ones are refused.
    if (GetCount() == kMaxWords)
        return -1;
    const auto entry = m_numbers.emplace(word, GetCount()).first;
    // The pointer refers to the key inside m_numbers, so that container must keep its keys in
    // place when it grows, as std::map does.
    m_words.push_back(&entry->first);
    return entry->second;
}

void CTokenStore::Truncate(int count) {
    while (GetCount() > count) {
        // The key is reached through the last pointer, so the entry must go before the pointer
        // does.
        m_numbers.erase(m_numbers.find(*m_words.back()));
        m_words.pop_back();
    }
}

void CTokenStore::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kStoreMark << kStoreVersion;
        archive.BeginCrcSection();
        archive << DWORD(GetCount());
        // The order of writing is the numbering: loading adds the words one by one and must arrive
        // at the same numbers.
        for (const std::string *word : m_words)
            archive << CString(std::string_view(*word));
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
    // A count above the remaining bytes can't be right if a word takes at least one byte, so it is
    // refused before the loop.
    if (count > kMaxWords || count > archive.GetBytesLeft())
        ThrowFileFormatError(8003, 3);
    for (DWORD i = 0; i < count; ++i) {
        CString word;
        archive >> word;
        // A repeated word would get its earlier number instead of the next one, which shifts all
        // that follow; the file is refused.
        if (Add(word.View()) != int(i))
            ThrowFileFormatError(8024, 4);
    }
    if (!archive.EndCrcSection())
        ThrowFileFormatError(8024, 5);
}

void CTokenCodedText::Encode(const CString &text, CTokenStore &store) {
    // An empty text is the single byte 0, which reads as kBytes with no words.
    m_code.assign(1, '\0');
    if (text.IsEmpty())
        return;
    const Tokens tokens = Cut(text.View());
    std::vector<int> numbers;
    if (!NumberWords(tokens.words, store, numbers)) {
        m_code = CodePlainText(text.View());
        return;
    }
    const Kind kind = ChooseKind(numbers, tokens.separators);
    m_code[0] = char(kind | numbers.size());
    if (kind == kTwelveBits) {
        // Two numbers share three bytes: 0x123 and 0x456 become 12 34 56. Resizing fills with
        // zeros, and an even place is written before the odd one adds its upper bits to the middle
        // byte. A last number without a partner takes two bytes.
        m_code.resize(1 + PayloadSize(BYTE(m_code[0])));
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            char *place = &m_code[1 + i / 2 * 3];
            if (i % 2 == 0) {
                place[0] = char(numbers[i] >> 4);
                place[1] = char(numbers[i] << 4);
            } else {
                place[1] = char(place[1] | numbers[i] >> 8);
                place[2] = char(numbers[i]);
            }
        }
        return;
    }
    const bool wide = kind == kWords || kind == kWordsAndSeparators;
    const bool separated = kind == kBytesAndSeparators || kind == kWordsAndSeparators;
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        // Each separator stands before its word, from the second on. For "a-b" with the numbers 5
        // and 6 the code is 22 05 2D 06 in hexadecimal.
        if (separated && i > 0)
            m_code += tokens.separators[i - 1];
        m_code += char(numbers[i]);
        if (wide)
            m_code += char(numbers[i] >> 8);
    }
}

// The use gets each word of a code that has not been cut short, and the separator in front of it. FALSE when no text
// has this code.
template <class Use> static BOOL ForEachWord(const BYTE *packed, const CTokenStore &store, Use use) {
    const BYTE kind = packed[0] & 0xE0;
    const int count = packed[0] & 0x1F;
    // Only kBytes may have no words, as the empty text. Plain codes must be handled before this
    // call.
    if (kind > kPlain || (count == 0 && kind != kBytes))
        return FALSE;
    const bool wide = kind == kWords || kind == kWordsAndSeparators;
    const bool separated = kind == kBytesAndSeparators || kind == kWordsAndSeparators;
    const BYTE *next = packed + 1;
    for (int i = 0; i < count; ++i) {
        const char separator = separated && i > 0 ? char(*next++) : ' ';
        int number;
        if (kind == kTwelveBits) {
            number = i % 2 == 0 ? next[0] << 4 | next[1] >> 4 : (next[1] & 0xF) << 8 | next[2];
            // Both numbers of a pair are read from the same three bytes, so the position moves on
            // only after the second.
            next += i % 2 == 0 ? 0 : 3;
        } else {
            number = *next++;
            if (wide)
                number |= *next++ << 8;
        }
        // By now the use may have had earlier words of the code, so a caller must not rely on them
        // before the result is TRUE.
        if (number >= store.GetCount())
            return FALSE;
        use(separator, store.GetWord(number));
    }
    return TRUE;
}

int CTokenCodedText::Unpack(const BYTE *packed, int available, const CTokenStore &store, CString *text) {
    // This makes sure that the whole code lies within the available bytes; ForEachWord reads
    // without checking. Since a code has at least one byte, 0 is free to mean failure.
    const int length = SkipPacked(packed, available);
    if (length == 0)
        return 0;
    if ((packed[0] & 0xE0) == kPlain) {
        if (text)
            *text = CString(reinterpret_cast<const char *>(packed) + 3, length - 3);
        return length;
    }
    std::size_t size = 0; // with a separator in front of the first word
    // The first pass measures and also checks every number, so the second can't fail halfway and a
    // bad code leaves the text untouched.
    if (!ForEachWord(packed, store, [&size](char, std::string_view word) { size += 1 + word.size(); }))
        return 0;
    if (!text)
        return length;
    // Written into the text's own memory: whoever reads one field of many records passes the same text again.
    char *end = text->GetBufferSetLength(size > 0 ? int(size) - 1 : 0);
    // The size counted one separator too many, which is skipped here: "to be" measures 6 and fills
    // 5.
    ForEachWord(packed, store, [&end, isFirst = true](char separator, std::string_view word) mutable {
        if (!std::exchange(isFirst, false))
            *end++ = separator;
        end = std::copy(word.begin(), word.end(), end);
    });
    return length;
}

int CTokenCodedText::SkipPacked(const BYTE *packed, int available) {
    if (available < 1)
        return 0;
    std::size_t length = 1;
    // The store is not needed to step over a code. A plain one needs its three leading bytes
    // before its length can be read.
    if ((packed[0] & 0xE0) != kPlain)
        length += PayloadSize(packed[0]);
    else if (available >= 3)
        length = 3 + (std::size_t(packed[0] & 0x1F) << 16 | packed[2] << 8 | packed[1]);
    else
        return 0;
    // A code that is cut short counts as none.
    return length <= std::size_t(available) ? int(length) : 0;
}
