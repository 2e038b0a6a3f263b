// A text in a packed record; the first byte tells its form.
//
//   00           no value
//   01 to 7F     byte - 1 characters in codes of 6 bits, highest first
//   80 to FE     byte - 80 bytes as they are
//   FF DWORD n   n bytes as they are
//
// Codes are written for 5 characters or more. A field with a token store has the code of that store instead, in which
// an empty text is no value.

#include "core/containers/token_store.h"
#include "fields/text/text_field_value.h"
#include "persist/flex_buffer.h"

#include <algorithm>
#include <array>

static constexpr std::string_view kAlphabet = " abcdefghijklmnopqrstuvwyABCDEFGHIJKLMNOPRSTUVWY0123456789,.+;\n\r";
static_assert(kAlphabet.size() == 64);
static constexpr int kShortestCoded = 5, kLongestShort = 126;
static constexpr BYTE kPlain = 0x80, kLongPlain = 0xFF, kNoCode = 0xFF;

// Line ends have codes, but are never written in them.
static constexpr auto kCodes = [] {
    std::array<BYTE, 256> codes{};
    codes.fill(kNoCode);
    for (std::size_t i = 0; i < kAlphabet.size(); ++i)
        if (kAlphabet[i] >= ' ')
            codes[BYTE(kAlphabet[i])] = BYTE(i);
    return codes;
}();

static constexpr int CodedSize(int characters) { return (6 * characters + 7) / 8; }

static bool CanBeCoded(std::string_view text) {
    return int(text.size()) >= kShortestCoded && int(text.size()) <= kLongestShort &&
           std::none_of(text.begin(), text.end(), [](char c) { return kCodes[BYTE(c)] == kNoCode; });
}

static void AppendCoded(std::string_view text, CFlexBuffer &packed) {
    std::array<BYTE, 1 + CodedSize(kLongestShort)> bytes;
    BYTE *end = bytes.data();
    *end++ = BYTE(text.size() + 1);
    unsigned bits = 0;
    int count = 0;
    for (char character : text) {
        bits = bits << 6 | kCodes[BYTE(character)];
        count += 6;
        if (count >= 8) {
            count -= 8;
            *end++ = BYTE(bits >> count);
        }
    }
    if (count > 0)
        *end++ = BYTE(bits << (8 - count));
    packed.Append(bytes.data(), DWORD(end - bytes.data()));
}

// Into the text's own memory: whoever reads one field of many records passes the same text again.
static void DecodeCharacters(const BYTE *codes, int available, int characters, CString &text) {
    characters = int(std::min<std::int64_t>(characters, std::int64_t(available) * 8 / 6));
    char *const letters = text.GetBufferSetLength(characters);
    unsigned bits = 0;
    for (int i = 0, count = 0; i < characters; ++i) {
        if (count < 6) {
            bits = bits << 8 | *codes++;
            count += 8;
        }
        count -= 6;
        letters[i] = kAlphabet[bits >> count & 0x3F];
    }
}

// What stands at the front of packed data.
struct CPackedHead {
    int size = 0;             // head included; 0: no head is there
    std::uint64_t length = 0; // of the text
    bool coded = false;

    CPackedHead(const BYTE *packed, int available) {
        if (available < 1)
            return;
        size = 1;
        coded = packed[0] < kPlain;
        if (packed[0] != kLongPlain)
            length = coded ? packed[0] - 1 : packed[0] - kPlain;
        else if (available < 5)
            size = 0;
        else {
            size = 5;
            length = packed[1] | packed[2] << 8 | packed[3] << 16 | DWORD(packed[4]) << 24;
        }
    }
    // 0 when the data is cut short.
    int GetPackedSize(int available) const {
        const std::uint64_t bytes = coded ? CodedSize(int(length)) : length;
        return size > 0 && bytes <= std::uint64_t(available - size) ? size + int(bytes) : 0;
    }
};

void CTextFieldValue::Pack(CFieldRegister &reg, CFlexBuffer &packed) const {
    if (CTokenStore *store = reg.TokenStore(m_fieldId)) {
        CTokenCodedText coded;
        coded.Encode(HasValue() ? m_text : CString(), *store);
        packed.Append(coded.GetCode().data(), DWORD(coded.GetCode().size()));
        return;
    }
    const std::string_view text = m_text.View();
    if (!HasValue())
        return packed.Append(BYTE(0));
    if (CanBeCoded(text))
        return AppendCoded(text, packed);
    if (int(text.size()) <= kLongestShort)
        packed.Append(BYTE(kPlain + text.size()));
    else {
        const DWORD length = DWORD(text.size());
        const BYTE head[] = {kLongPlain, BYTE(length), BYTE(length >> 8), BYTE(length >> 16), BYTE(length >> 24)};
        packed.Append(head, sizeof head);
    }
    packed.Append(text.data(), DWORD(text.size()));
}

int CTextFieldValue::Unpack(CFieldRegister &reg, const BYTE *packed, int available) {
    if (const CTokenStore *store = reg.TokenStore(m_fieldId)) {
        const int used = CTokenCodedText::Unpack(packed, available, *store, &m_text);
        if (used > 0)
            m_noValue = m_text.IsEmpty();
        return used;
    }
    const CPackedHead head(packed, available);
    if (head.size == 0)
        return 0;
    if (packed[0] == 0) {
        m_noValue = TRUE;
        return 1;
    }
    const int used = head.GetPackedSize(available);
    if (head.coded)
        DecodeCharacters(packed + 1, available - 1, int(head.length), m_text);
    else if (used > 0)
        m_text = CString(reinterpret_cast<const char *>(packed) + head.size, int(head.length));
    if (used > 0)
        m_noValue = FALSE;
    return used;
}

int CTextFieldValue::Skip(CFieldRegister &reg, const BYTE *packed, int available, int fieldId) {
    if (reg.TokenStore(fieldId))
        return CTokenCodedText::SkipPacked(packed, available);
    if (available > 0 && packed[0] == 0)
        return 1;
    return CPackedHead(packed, available).GetPackedSize(available);
}
