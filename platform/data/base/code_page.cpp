/*
 * Converts between Windows-1252 texts, Unicode, UTF-8 and the bytes of file names. A letter
 * outside the code page either becomes a near one through AppendNearest, which loses it, or is
 * kept in raw form, three characters for each of its UTF-8 bytes. PathFromDisk and TextFromShown
 * write the raw form, PathToDisk and TextToUnicode read it back. The tables are fixed at compile
 * time, so the locale has no influence on them.
 */
#include "platform/data/base/code_page.h"

#include <QString>

#include <algorithm>
#include <array>

namespace {

constexpr int kFirstSpecial = 0x80; // the only bytes whose letter differs from their number
// Indexed by byte - 0x80. ExactByte searches it for the way back, which needs every value to stand
// here only once.
constexpr std::array<char16_t, 32> kSpecials = {
    0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178,
};

constexpr std::array<BYTE, 256> MakeLowerTable() {
    std::array<BYTE, 256> table{};
    for (int i = 0; i < 256; ++i) {
        // Here a small letter lies 0x20 above its capital. 0xD7 is the multiplication sign and has
        // no small form.
        const bool capital = (i >= 'A' && i <= 'Z') || (i >= 0xC0 && i <= 0xDE && i != 0xD7);
        table[i] = BYTE(capital ? i + 0x20 : i);
    }
    // These pairs are not 0x20 apart, so they are set one by one.
    table[0x8A] = 0x9A;
    table[0x8C] = 0x9C;
    table[0x8E] = 0x9E;
    table[0x9F] = 0xFF;
    return table;
}
constexpr std::array<BYTE, 256> kLower = MakeLowerTable();

constexpr std::array<BYTE, 256> MakeUpperTable() {
    std::array<BYTE, 256> table{};
    for (int i = 0; i < 256; ++i)
        table[i] = BYTE(i);
    // Turns kLower round. What is no small letter of a pair, such as 0xDF, keeps the value from
    // the first loop.
    for (int i = 0; i < 256; ++i)
        if (kLower[i] != i)
            table[kLower[i]] = BYTE(i);
    return table;
}
constexpr std::array<BYTE, 256> kUpper = MakeUpperTable();

// Letters that neither stand in the code page nor fall apart into one that does and its accents.
struct CNearLetter {
    char16_t letter;
    // A byte of the code page and not a Unicode number: 0x91 means U+2018.
    BYTE near;
};
constexpr CNearLetter kNearLetters[] = {
    {0x0110, 'D'},  {0x0111, 'd'},  {0x0126, 'H'},  {0x0127, 'h'},  {0x0131, 'i'},  {0x0138, 'k'},  {0x0141, 'L'},
    {0x0142, 'l'},  {0x014A, 'N'},  {0x014B, 'n'},  {0x0166, 'T'},  {0x0167, 't'},  {0x0180, 'b'},  {0x0197, 'I'},
    {0x019A, 'l'},  {0x01B5, 'Z'},  {0x01B6, 'z'},  {0x01E4, 'G'},  {0x01E5, 'g'},  {0x0243, 'B'},  {0x0268, 'i'},
    {0x02B9, '\''}, {0x02BA, '"'},  {0x02BB, 0x91}, {0x02BC, 0x92}, {0x03BC, 0xB5}, {0x1E9E, 0xDF}, {0x2010, '-'},
    {0x2012, 0x96}, {0x2015, 0x97}, {0x201B, 0x91}, {0x201F, 0x93}, {0x2032, '\''}, {0x2033, '"'},  {0x2044, '/'},
    {0x2212, '-'},  {0x2215, '/'},  {0x2219, 0xB7}, {0x22C5, 0xB7}, {0x25CF, 0x95},
};

// Gives the byte of a letter, or -1. Outside 0x80 to 0x9F the two numbers are equal; U+20AC is
// found first in the table and gives 0x80.
int ExactByte(char32_t letter) {
    if (letter < 0x80 || (letter >= 0xA0 && letter <= 0xFF))
        return int(letter);
    const auto found = std::find(kSpecials.begin(), kSpecials.end(), letter);
    return found == kSpecials.end() ? -1 : kFirstSpecial + int(found - kSpecials.begin());
}

// Tries the exact byte, then the table, then the parts of the Unicode decomposition without their
// accents: U+0105 falls apart into "a" and a mark, and gives "a". After a failure the text may
// already hold some parts, so a caller that goes on must cut it back.
bool AppendNearest(char32_t letter, std::string &text) {
    if (const int exact = ExactByte(letter); exact >= 0) {
        text += char(exact);
        return true;
    }
    for (const CNearLetter &row : kNearLetters)
        if (row.letter == letter) {
            text += char(row.near);
            return true;
        }
    const QString parts = QChar::decomposition(letter);
    for (char32_t part : parts.toStdU32String())
        if (!QChar::isMark(part) && !AppendNearest(part, text))
            return false;
    // A letter without parts has nothing near it, which also ends the recursion.
    return !parts.isEmpty();
}

void AppendUtf8(char32_t letter, std::string &text) {
    if (letter < 0x80) {
        text += char(letter);
        return;
    }
    // Counts the bytes after the lead. U+20AC has 2, and is written as E2 82 AC.
    const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    constexpr int kLead[] = {0, 0xC0, 0xE0, 0xF0};
    text += char(kLead[following] | int(letter >> 6 * following));
    for (int i = following; i-- > 0;)
        text += char(0x80 | int(letter >> 6 * i & 0x3F));
}

// The letter at the start of the bytes, and how many it takes; size 0 when there is none.
struct CUtf8Letter {
    char32_t letter = 0;
    int size = 0;
};
// The bytes must not be empty, as the first is read at once.
CUtf8Letter ReadUtf8(std::string_view bytes) {
    const BYTE lead = BYTE(bytes[0]);
    if (lead < 0x80)
        return {lead, 1};
    // 0x80 to 0xBF only follow a lead, and 0xF8 and above don't occur in UTF-8, so both give size
    // 0.
    const int size = lead < 0xC0 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : lead < 0xF8 ? 4 : 0;
    if (size == 0 || bytes.size() < std::size_t(size))
        return {};
    // Strips the length bits from the lead: for three bytes the mask is 0x0F.
    char32_t letter = lead & (0x7F >> size);
    for (int i = 1; i < size; ++i) {
        if ((BYTE(bytes[i]) & 0xC0) != 0x80)
            return {};
        letter = letter << 6 | (BYTE(bytes[i]) & 0x3F);
    }
    // Refuses letters written longer than needed, such as C0 AF for "/", surrogates and numbers
    // beyond Unicode. Each letter thus has one spelling, and writing it again gives the same
    // bytes.
    constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
    if (letter < kLeast[size] || letter > 0x10FFFF || (letter >= 0xD800 && letter <= 0xDFFF))
        return {};
    return {letter, size};
}

constexpr char kRawByteMark = '\x81';
constexpr std::size_t kRawByteSize = 3;

void AppendRawBytes(std::string_view bytes, std::string &text) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    for (BYTE byte : bytes) {
        text += kRawByteMark;
        text += kDigits[byte >> 4];
        text += kDigits[byte & 0xF];
    }
}

int HexDigit(char digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    const char letter = LowerChar(digit);
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

// The raw byte that is written at the start of the text, or -1. No name holds 0 or "/", so neither is taken from a
// text: it would change which folder a stored name means.
int ReadRawByte(std::string_view text) {
    if (text.size() < kRawByteSize || text[0] != kRawByteMark)
        return -1;
    const int high = HexDigit(text[1]), low = HexDigit(text[2]);
    // Means something only if both digits are valid: "C" and "3" give 0xC3.
    const int byte = high * 16 + low;
    return high < 0 || low < 0 || byte == 0 || byte == '/' ? -1 : byte;
}

// A letter outside the code page that is written in raw bytes at the start of the text; size counts their text.
CUtf8Letter ReadRawLetter(std::string_view text) {
    std::string bytes;
    // Four bytes are the longest letter in UTF-8; more raw bytes belong to the next one.
    for (int byte; bytes.size() < 4 && (byte = ReadRawByte(text)) >= 0; text.remove_prefix(kRawByteSize))
        bytes += char(byte);
    if (bytes.empty())
        return {};
    const CUtf8Letter read = ReadUtf8(bytes);
    // A letter that the code page has stays spelled out. Shown as itself, it would come back from
    // TextFromShown as its plain byte, and the stored name would have changed.
    if (read.size == 0 || ExactByte(read.letter) >= 0 || read.letter < 0xA0)
        return {};
    return {read.letter, read.size * int(kRawByteSize)};
}

bool IsControl(char32_t letter) { return letter < 0x20 || (letter >= 0x7F && letter < 0xA0); }

void AppendComponentFromDisk(std::string_view name, std::string &path) {
    const std::size_t start = path.size();
    for (std::size_t at = 0; at < name.size();) {
        const CUtf8Letter read = ReadUtf8(name.substr(at));
        // A byte that starts no valid letter is taken alone, so names that aren't UTF-8 get
        // through too.
        const std::size_t size = std::max(read.size, 1);
        const int exact = read.size ? ExactByte(read.letter) : -1;
        const bool atEnd = at == 0 || at + size == name.size();
        // "c:name" would be taken for a path on a drive.
        const bool afterDriveLetter = path.size() == start + 1 && IsLetterChar(path[start]);
        // IsControl also catches U+0081, so the mark never enters a path as a plain character that
        // PathToDisk could misread.
        if (exact < 0 || IsControl(read.letter) || exact == '\\' || (exact == ' ' && atEnd) ||
            (exact == ':' && afterDriveLetter))
            AppendRawBytes(name.substr(at, size), path);
        else
            path += char(exact);
        at += size;
    }
}

} // namespace

char UpperChar(char character) { return char(kUpper[BYTE(character)]); }
char LowerChar(char character) { return char(kLower[BYTE(character)]); }
bool IsLetterChar(char character) {
    return UpperChar(character) != LowerChar(character) || BYTE(character) == 0xDF; // sharp s has no capital
}

char32_t CharToUnicode(char character) {
    const BYTE byte = BYTE(character);
    return byte >= kFirstSpecial && byte < 0xA0 ? kSpecials[byte - kFirstSpecial] : byte;
}

QString TextToUnicode(std::string_view text) {
    QString unicode;
    unicode.reserve(qsizetype(text.size()));
    while (!text.empty()) {
        // Tried first at each place; a mark that starts no such letter is converted like any other
        // character.
        if (const CUtf8Letter raw = ReadRawLetter(text); raw.size) {
            unicode.append(QChar::fromUcs4(raw.letter));
            text.remove_prefix(raw.size);
            continue;
        }
        unicode.append(QChar(char16_t(CharToUnicode(text[0]))));
        text.remove_prefix(1);
    }
    return unicode;
}

CString TextFromShown(const QString &shown) {
    std::string text;
    for (char32_t letter : shown.toStdU32String()) {
        if (const int exact = ExactByte(letter); exact >= 0) {
            text += char(exact);
            continue;
        }
        // Takes no near letter, or the text would come back changed: U+0142 becomes the raw form
        // of C5 and 82, six characters, and not "l".
        std::string bytes;
        AppendUtf8(letter, bytes);
        AppendRawBytes(bytes, text);
    }
    return CString(std::move(text));
}

// Gives 6 characters for a raw letter of two bytes, 1 for a plain one and none for an empty text.
std::string_view GetFirstLetter(std::string_view text) { return text.substr(0, std::max(ReadRawLetter(text).size, 1)); }

BOOL TextFromUnicode(const QString &unicode, CString &text) {
    std::string result;
    BOOL complete = TRUE;
    // Normalising first joins a letter and its accents: "e" and U+0301 become U+00E9, which has a
    // byte.
    for (char32_t letter : unicode.normalized(QString::NormalizationForm_C).toStdU32String()) {
        const std::size_t length = result.size();
        if (AppendNearest(letter, result) || QChar::isMark(letter)) // an accent that its letter cannot carry
            continue;
        // Removes parts that AppendNearest added before it failed.
        result.resize(length);
        complete = FALSE;
    }
    text = CString(std::move(result));
    return complete;
}

int CharFromUnicode(char32_t character) {
    std::string text;
    if (!AppendNearest(character, text) || text.size() > 4)
        return -1;
    DWORD bytes = 0;
    // U+FB03 gives "ffi", which is packed as 0x696666.
    for (std::size_t i = 0; i < text.size(); ++i)
        bytes |= DWORD(BYTE(text[i])) << 8 * i;
    return int(bytes);
}

// Raw forms are not read here: the mark and its digits are converted as plain characters. File
// names need PathToDisk.
std::string TextToUtf8(std::string_view text) {
    std::string utf8;
    utf8.reserve(text.size());
    for (char character : text)
        AppendUtf8(CharToUnicode(character), utf8);
    return utf8;
}

CString TextFromUtf8(std::string_view utf8) {
    CString text;
    // The result is dropped, so letters without a near one vanish without a report.
    TextFromUnicode(QString::fromUtf8(utf8.data(), qsizetype(utf8.size())), text);
    return text;
}

CString PathFromDisk(std::string_view diskName) {
    std::string path;
    path.reserve(diskName.size());
    for (;;) {
        const std::size_t slash = diskName.find('/');
        // Taken one by one, since the rules for blanks and "c:" hold for each component. Empty
        // ones add nothing, so doubled slashes stay.
        AppendComponentFromDisk(diskName.substr(0, slash), path);
        if (slash == std::string_view::npos)
            return CString(std::move(path));
        path += '/';
        diskName.remove_prefix(slash + 1);
    }
}

std::string PathToDisk(std::string_view path) {
    std::string diskName;
    diskName.reserve(path.size());
    while (!path.empty()) {
        // Raw bytes go out without a test for UTF-8, so that even an invalid name gets its own
        // bytes back.
        const int raw = ReadRawByte(path);
        if (raw >= 0)
            diskName += char(raw);
        else
            AppendUtf8(CharToUnicode(path[0]), diskName);
        path.remove_prefix(raw >= 0 ? kRawByteSize : 1);
    }
    return diskName;
}
