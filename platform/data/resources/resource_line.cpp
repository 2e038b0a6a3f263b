/*
 * Splits resource text into lines and takes each one apart from left to right. CResourceLines
 * drops blank and comment lines and keeps the rest in order. A CResourceLine has a position,
 * m_next, which Advance leaves on a character that is not blank or at the end. What does not fit
 * is thrown without a place; Guard catches it and AddError puts file name and line number in
 * front.
 */
#include "platform/data/resources/resource_line.h"

#include "platform/data/base/code_page.h"

#include <charconv>

static constexpr std::string_view kBlanks = " \t";

CResourceLine::CResourceLine(int number, const CString &line) : m_line(line), m_number(number) {
    // Passing over the leading blanks leaves their count in m_next. A tab counts as one, like a
    // space.
    Advance(0);
    m_indent = int(m_next);
}

void CResourceLine::Advance(std::size_t count) {
    // The search gives npos when only blanks are left; the minimum turns that into the line's
    // length, which substr in GetRest accepts.
    m_next = std::min(m_line.View().find_first_not_of(kBlanks, m_next + count), m_line.View().size());
}

bool CResourceLine::Skip(std::string_view word) {
    const std::string_view rest = GetRest();
    // Compares the whole word, so "menu" does not match a line that begins with "menus".
    if (rest.substr(0, rest.find_first_of(kBlanks)) != word)
        return false;
    Advance(word.size());
    return true;
}

CString CResourceLine::TakeWord() {
    if (!HasWord())
        ThrowResourceError(HasText() ? "a text stands too early" : "the line ends too early");
    const CString word(GetRest().substr(0, GetRest().find_first_of(kBlanks)));
    Advance(word.GetLength());
    return word;
}

CString CResourceLine::TakeText() {
    if (!HasText())
        return {};
    const std::string_view rest = GetRest();
    std::size_t end = 1;
    // A backslash takes the next character with it, so an escaped quote does not close the text.
    // In "a\"b" end goes 1, 2, 4, 5 and stops at the last quote. A backslash at the very end
    // carries it past the size, hence the >= below.
    while (end < rest.size() && rest[end] != '"')
        end += rest[end] == '\\' ? 2 : 1;
    if (end >= rest.size())
        ThrowResourceError("a text lacks its closing quote");
    const CString text = Unescape(rest.substr(1, end - 1));
    Advance(end + 1);
    return text;
}

void CResourceLine::ExpectEnd() const {
    if (!GetRest().empty())
        ThrowResourceError("unexpected \"%1\"", {GetRest()});
}

int CResourceLine::ParseNumber(const CString &word) {
    std::string_view digits = word.View();
    const bool hexadecimal = digits.starts_with("0x");
    if (hexadecimal)
        digits.remove_prefix(2);
    int number = 0;
    const char *end = digits.data() + digits.size();
    const auto [stop, error] = std::from_chars(digits.data(), end, number, hexadecimal ? 16 : 10);
    // The whole word must be digits: "12x" stops early, while a bare "0x" and a number too large
    // for int set error. A minus sign passes here; ParseId refuses it.
    if (error != std::errc() || stop != end)
        ThrowResourceError("\"%1\" is no number", {word.View()});
    return number;
}

UINT CResourceLine::ParseId(const CString &word) {
    const int id = ParseNumber(word);
    // 0 is refused because menu items and toolbars use it for separators.
    if (id <= 0 || UINT(id) >= kNoId)
        ThrowResourceError("\"%1\" is no id", {word.View()});
    return id;
}

CString CResourceLine::Unescape(std::string_view text) {
    CString result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\') {
            result += text[i];
            continue;
        }
        // A backslash as the last character yields 0 here and so ends in the error below. Strings
        // have no quotes around them, so this can happen there.
        const char escaped = ++i < text.size() ? text[i] : '\0';
        switch (escaped) {
        case 'n':
            result += '\n';
            break;
        case 't':
            result += '\t';
            break;
        case '"':
        case '\\':
            result += escaped;
            break;
        default:
            ThrowResourceError("\"\\\" stands before neither n, t, \" nor \\");
        }
    }
    return result;
}

void ThrowResourceError(const char *format, std::initializer_list<std::string_view> texts) {
    CResourceError error;
    error.text.FormatMessage(format, texts);
    throw error;
}

CResourceLines::CResourceLines(std::string_view fileName, std::string_view utf8, std::vector<CString> &errors)
    : m_fileName(fileName), m_errors(errors) {
    for (int number = 1; !utf8.empty(); ++number) {
        const std::string_view text = utf8.substr(0, utf8.find('\n'));
        // Also removes the line feed, which the last line may lack: for "a\nb" this takes 2
        // characters, then 1.
        utf8.remove_prefix(std::min(text.size() + 1, utf8.size()));
        const CResourceLine line(number, TextFromUtf8(text));
        if (line.GetRest().empty() || line.GetRest().front() == '#')
            continue;
        Guard(line, [&] {
            // Converting there and back must give the same bytes, otherwise the code page has lost
            // a letter. Comment lines have been passed over before this and may hold any letter.
            if (TextToUtf8(TextFromUtf8(text).View()) != text)
                ThrowResourceError("a letter is not in the code page");
            m_lines.push_back(line);
        });
    }
}

void CResourceLines::AddError(int line, const CResourceError &error) const {
    CString text;
    text.FormatMessage("%1:%2: %3", {m_fileName, std::to_string(line), error.text.View()});
    m_errors.push_back(text);
}
