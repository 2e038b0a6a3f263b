/*
 * Carries text between the program's code page and XML. On the way out, EscapeXmlText unifies line
 * ends, escapes markup and writes ISO-8859-15 bytes or numeric references. On the way back,
 * TextFromXml decodes UTF-8 and finds the matching code page byte. Both directions of the
 * ISO-8859-15 exchange use the same two tables.
 */
#include "core/texts/xml_text.h"

#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <bit>

static std::string_view Escaped(char character) {
    switch (character) {
    case '\n':
        return "&#013;";
    case '&':
        return "&#038;";
    case '<':
        return "&#060;";
    case '>':
        return "&#062;";
    }
    return {};
}

// ISO-8859-15 has some letters of Windows-1252 elsewhere; those that it lacks travel by their number.
static constexpr std::string_view kWindows = "\x80\x8A\x9A\x8E\x9E\x8C\x9C\x9F";
// The tables match by position, so they must keep equal length and order: the euro sign, 0x80 in
// the first, is 0xA4 here.
static constexpr std::string_view kLatin9 = "\xA4\xA6\xA8\xB4\xB8\xBC\xBD\xBE";

static void AppendLatin9(char character, std::string &text) {
    const char32_t letter = CharToUnicode(character);
    if (const std::size_t found = kWindows.find(character); found != kWindows.npos)
        text += kLatin9[found];
    else if (letter > 0xFF || kLatin9.find(character) != kLatin9.npos)
        text += "&#" + std::to_string(letter) + ';';
    else
        text += character;
}

// No document may hold them, escaped or not: with one of them no reader would take the file.
static bool IsForbidden(char character) { return BYTE(character) < 0x20 && character != '\t'; }

CString EscapeXmlText(std::string_view text) {
    CStringArray lines;
    // Splitting and joining again leaves one line feed for each line end, so a CR LF gives one
    // reference, not two.
    SplitLines(text, lines);
    std::string result;
    const CString joined = JoinStringArray(lines, "\n");
    for (char character : joined.View()) {
        // This test has to come first, since a line feed is also below 0x20 and would be dropped
        // as forbidden.
        if (const std::string_view escaped = Escaped(character); !escaped.empty())
            result += escaped;
        else if (!IsForbidden(character))
            AppendLatin9(character, result);
    }
    return CString(std::move(result));
}

char32_t Latin9ToUnicode(char byte) {
    const std::size_t found = kLatin9.find(byte);
    return found == kLatin9.npos ? BYTE(byte) : CharToUnicode(kWindows[found]);
}

static char FindByte(char32_t letter) {
    if (letter <= 0xFF)
        return char(letter);
    // Above 0xFF only the bytes 0x80 to 0x9F can match, so U+20AC is found at 0x80.
    for (int byte = 0x80; byte < 0xA0; ++byte)
        if (CharToUnicode(char(byte)) == letter)
            return char(byte);
    return '\xA1';
}

CString TextFromXml(std::string_view utf8) {
    // Printable ASCII is the same in both encodings. Control characters take the long way, because
    // line ends change there.
    if (std::ranges::all_of(utf8, [](BYTE byte) { return byte >= ' ' && byte < 0x80; }))
        return CString(utf8);
    CString text;
    for (std::size_t i = 0; i < utf8.size();) {
        const BYTE lead = utf8[i++];
        // The shift binds first and gives a mask for the lead byte: 0xC3 begins with two ones, so
        // 0x1F leaves 3. With 0xA9 after it, the letter becomes 3 << 6 | 0x29, which is 0xE9.
        char32_t letter = lead & 0x7F >> std::countl_one(lead);
        for (; i < utf8.size() && (utf8[i] & 0xC0) == 0x80; ++i)
            letter = letter << 6 | (utf8[i] & 0x3F);
        if (letter == '\r' || letter == '\n')
            text += "\r\n";
        else
            text += FindByte(letter);
    }
    return text;
}
