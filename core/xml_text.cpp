#include "core/xml_text.h"

#include "core/texts.h"
#include "platform/data/code_page.h"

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
static void AppendLatin9(char character, std::string &text) {
    static constexpr std::string_view kWindows = "\x80\x8A\x9A\x8E\x9E\x8C\x9C\x9F";
    static constexpr std::string_view kLatin9 = "\xA4\xA6\xA8\xB4\xB8\xBC\xBD\xBE";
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
    SplitLines(text, lines);
    std::string result;
    const CString joined = JoinStringArray(lines, "\n");
    for (char character : joined.View()) {
        if (const std::string_view escaped = Escaped(character); !escaped.empty())
            result += escaped;
        else if (!IsForbidden(character))
            AppendLatin9(character, result);
    }
    return CString(std::move(result));
}
