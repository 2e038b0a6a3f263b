#pragma once

#include "platform/data/files/archive.h"

#include <unordered_map>

// The words of one text field of all records, numbered from 0 as they come. Numbers stay until the store is reset.
//
//   WORD FD02 | WORD 1 | section { DWORD count | each word as text, in order of their numbers }
class CTokenStore : public CObject {
public:
    static constexpr int kMaxWords = 0x10000;

    CTokenStore() = default;
    CTokenStore(const CTokenStore &) = delete;
    CTokenStore &operator=(const CTokenStore &) = delete;

    int GetCount() const { return int(m_starts.size()) - 1; }
    int Find(std::string_view word) const;       // -1 when absent
    int Add(std::string_view word);              // its number, old or new; -1 when the store is full
    std::string_view GetWord(int number) const { // until the next is added
        return {m_letters.data() + m_starts[number], m_letters.data() + m_starts[number + 1]};
    }
    // By number, which words hold the longest one of a pattern, accents ignored. A text without any of them lacks the
    // pattern.
    std::vector<bool> MarkWords(std::string_view pattern, bool ignoreCase) const;
    void Truncate(int count); // forgets the newest words
    void Reset() { Truncate(0); }
    void Serialize(CArchive &archive) override;

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    std::unordered_map<std::string, int, Hash, std::equal_to<>> m_numbers;
    std::string m_letters; // of all words, close together for quick reading
    std::vector<DWORD> m_starts{0};
};

// A text as numbers of a token store's words. Cut at every byte that is no letter, digit or above 0x7F, a text of n
// words, some perhaps empty, has n - 1 separators. The head has the kind in its upper three bits, n in the lower five.
//
//   00  n bytes: words below 256, all separators blank
//   80  12 bits a word, the first one highest: words below 4096, all separators blank
//   40  n WORDs, all separators blank
//   20  byte and separator in turn: words below 256
//   60  WORD and separator in turn
//   A0  WORD length, the text itself; the lower five bits of the head count 65,536 each
class CTokenCodedText {
public:
    // New words go into the store. What it cannot code becomes the text itself.
    void Encode(const CString &text, CTokenStore &store);
    const std::string &GetCode() const { return m_code; }
    // Take one code from the front of packed data; both return its length, or 0 when it is cut short. Unpacking also
    // refuses a code that no text has; without a text it only checks.
    static int Unpack(const BYTE *packed, int available, const CTokenStore &store, CString *text);
    static int SkipPacked(const BYTE *packed, int available);
    // FALSE when none of its words is marked. What is no list of words may hold any.
    static BOOL MayHoldWord(const BYTE *packed, int available, const std::vector<bool> &marked);

private:
    std::string m_code = std::string(1, '\0');
};
