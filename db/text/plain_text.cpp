/*
 * Turns markup into what a person reads by dropping the tags and putting plain characters in place
 * of protected ones. StripMarkup asks FindTagEnd at each opening brace; a plain brace needs just a
 * closing one, while the content behind a typed brace must also pass IsTag.
 */
#include "db/text/plain_text.h"

#include "core/files/file_kinds.h"
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "db/text/template_functions.h"

// The underscore is tested first, so a protected one comes out as an underscore and not as a
// blank.
char GetShownCharacter(char character) { return character == '_' ? ' ' : UnprotectChar(character); }

static bool IsTag(std::string_view text) {
    const auto hasOnly = [&](std::string_view characters) {
        // The search starts behind the letter, so a letter alone passes.
        return text.find_first_not_of(characters, 1) == text.npos;
    };
    COLORREF colour;
    switch (text.empty() ? '\0' : text[0]) {
    case 'b':
    case 'i':
    case 'u':
    case 's':
    case 'c':
    case 'k':
    case 'H':
        return text.size() <= 2 && hasOnly("+-");
    case 'h':
        return hasOnly("+-%0123456789");
    case 'r':
        return text.size() == 1 || ParseColour(text.substr(1), colour);
    case 't':
        return text.size() == 1;
    case 'T':
    case 'L':
    case 'v':
        return text.size() > 1 && hasOnly(", 0123456789");
    case 'p': {
        // In "plogo.bmp|20" the bar is at 9, so the 8 characters "logo.bmp" are taken; without a
        // bar the count exceeds any text and the rest is taken.
        const CString path = UnprotectText(text.substr(1, text.find('|') - 1));
        return FileKindFromName(path) != kAnyFile || path == g_strDefaultLogoPath; // "<$Logo>" may have any name
    }
    }
    // Empty text ends up here too and is no tag.
    return text.starts_with('f');
}

std::size_t FindTagEnd(std::string_view text, std::size_t begin) {
    if (text[begin] == '{')
        return text.find('}', begin);
    // Not beyond another brace: in a pasted file, each would be looked for through all that follows.
    constexpr char kBraces[] = {kTypedBrace, kTypedBraceEnd};
    const std::size_t end = text.find_first_of(std::string_view(kBraces, 2), begin + 1);
    const bool isClosed = end != text.npos && text[end] == kTypedBraceEnd;
    return isClosed && IsTag(text.substr(begin + 1, end - begin - 1)) ? end : text.npos;
}

CString StripMarkup(std::string_view text) {
    CString plain;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const bool isBrace = text[at] == '{' || text[at] == kTypedBrace;
        const std::size_t end = isBrace ? FindTagEnd(text, at) : text.npos;
        // The loop's own step then passes the closing brace. An unclosed plain brace instead drops
        // the rest of the text, and a typed one is shown.
        if (end != text.npos)
            at = end;
        else if (text[at] == '{')
            break;
        else
            plain += GetShownCharacter(text[at]);
    }
    return plain;
}
