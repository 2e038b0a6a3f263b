#include "core/xml_text.h"

#include "core/texts.h"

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

// Where ISO-8859-15 has the letters that Windows-1252 keeps below 0xA0.
static char ToLatin9(char character) {
    static constexpr std::string_view kWindows = "\x80\x8A\x9A\x8E\x9E\x8C\x9C\x9F";
    static constexpr std::string_view kLatin9 = "\xA4\xA6\xA8\xB4\xB8\xBC\xBD\xBE";
    const std::size_t found = kWindows.find(character);
    return found == kWindows.npos ? character : kLatin9[found];
}

// No document may hold them, escaped or not: with one of them no reader would take the file.
static bool IsForbidden(char character) { return BYTE(character) < 0x20 && character != '\t'; }

CString EscapeXmlText(std::string_view text) {
    CStringArray lines;
    SplitLines(text, lines);
    std::string result;
    const CString joined = JoinStringArray(lines, "\n");
    for (char character : joined.View()) {
        if (const std::string_view escaped = Escaped(character); !escaped.empty())
            result += escaped;
        else if (!IsForbidden(character))
            result += ToLatin9(character);
    }
    return CString(std::move(result));
}
