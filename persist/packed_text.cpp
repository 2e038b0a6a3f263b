#include "persist/packed_text.h"

#include "core/texts/numbers.h"

#include <zlib.h>

#include <algorithm>
#include <vector>

namespace {

constexpr uLong kLeastPackedLength = 100, kMostPackedLength = 1 << 24; // the last one with the closing 0
constexpr std::int64_t kMostInflation = 1032;                          // what deflate can reach
constexpr char kFirstCharacter = '!';

std::size_t PrintedLength(std::size_t bytes) { return (bytes + 2) / 3 * 4; }

// Both take whole groups: the bytes have room for up to two more.
void Print(const BYTE *bytes, char *text, std::size_t length) {
    for (char *const end = text + length; text != end; text += 4, bytes += 3) {
        const DWORD group = DWORD(bytes[0]) << 16 | DWORD(bytes[1]) << 8 | bytes[2];
        for (int i = 0; i < 4; ++i)
            text[i] = char(kFirstCharacter + (group >> (18 - 6 * i) & 63));
    }
}

void ReadPrinted(std::string_view text, BYTE *bytes) {
    for (std::size_t i = 0; i < text.size(); i += 4, bytes += 3) {
        DWORD group = 0;
        for (int j = 0; j < 4; ++j)
            group = group << 6 | ((text[i + j] - kFirstCharacter) & 63);
        bytes[0] = BYTE(group >> 16);
        bytes[1] = BYTE(group >> 8);
        bytes[2] = BYTE(group);
    }
}

bool TakeSize(std::string_view &rest, UINT &size) {
    const std::size_t comma = rest.find(',');
    if (comma == std::string_view::npos || !ParseUIntText(rest.substr(0, comma), size) || size == 0)
        return false;
    rest.remove_prefix(comma + 1);
    return true;
}

} // namespace

CString PackStoredText(const CString &text) {
    const uLong length = text.GetLength();
    if (length == 0)
        return {};
    const CString plain = "u" + text;
    if (length < kLeastPackedLength || length >= kMostPackedLength)
        return plain;

    uLongf packedSize = compressBound(length + 1);
    std::vector<BYTE> packed(packedSize + 2);
    if (compress(packed.data(), &packedSize, reinterpret_cast<const Bytef *>(text.GetString()), length + 1) != Z_OK)
        return plain;
    const std::size_t printedLength = PrintedLength(packedSize);
    if (length < printedLength + 24)
        return plain;
    packed[packedSize] = packed[packedSize + 1] = 0;

    const CString head = "c" + FormatUIntText(UINT(packedSize)) + "," + FormatUIntText(UINT(length + 1)) + ",";
    std::string result(head.View());
    result.resize(result.size() + printedLength);
    Print(packed.data(), result.data() + head.GetLength(), printedLength);
    return CString(std::move(result));
}

static CString Unpack(const CString &packedText, std::int64_t room) {
    if (packedText.IsEmpty() || packedText[0] == 'u')
        return packedText.Mid(1);
    std::string_view rest = packedText.View().substr(1);
    UINT packedSize, plainSize;
    if (packedText[0] != 'c' || !TakeSize(rest, packedSize) || !TakeSize(rest, plainSize) ||
        rest.size() != PrintedLength(packedSize) ||
        plainSize > std::min<std::int64_t>({kMostInflation * packedSize, kMostPackedLength, room}))
        return {};
    std::vector<BYTE> packed(rest.size() / 4 * 3);
    ReadPrinted(rest, packed.data());
    std::string plain(plainSize, '\0');
    uLongf size = plainSize;
    if (uncompress(reinterpret_cast<Bytef *>(plain.data()), &size, packed.data(), packedSize) != Z_OK || size == 0)
        return {};
    plain.resize(size - 1);
    return CString(std::move(plain));
}

CString UnpackStoredText(const CString &packed) { return Unpack(packed, kMostPackedLength); }

// Many together could still take all memory. They may grow to 64 times what they take in the file, and by the longest
// one more: honest ones never do.
void UnpackStoredTexts(CNamedStringMap &texts) {
    constexpr int kMostGrowth = 64;
    std::int64_t room = kMostPackedLength;
    for (const auto &[name, packed] : texts)
        room += std::int64_t(kMostGrowth) * packed.GetLength();
    for (const auto &[name, packed] : texts) {
        CString text = Unpack(packed, room);
        room -= text.GetLength();
        texts.SetAt(name, std::move(text));
    }
}
