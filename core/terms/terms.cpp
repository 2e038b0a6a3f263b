/*
 * Keeps a table of named words and replaces the placeholders of a text by them. SetTerm fills the
 * table, with small-letter variants when asked, and FindTerm reads it. Both expanding functions go
 * through Expand, which walks the text once: ReadPlaceholder recognises a placeholder, ValueOf
 * looks for its value in the caller's maps and then in the table, and the value goes into the
 * result without being searched for placeholders again.
 */
#include "core/terms/terms.h"

#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <unordered_map>

namespace {

// Hashing and comparing by view lets FindTerm look up a string_view without building a
// std::string; the standard gives both the same hash.
struct CViewHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using CTermTable = std::unordered_map<std::string, std::string, CViewHash, std::equal_to<>>;

CTermTable &Terms() {
    static CTermTable terms;
    return terms;
}

// "Date Of Birth" to "date of birth", "DNA Profile" to "DNA profile".
std::string WithSmallWords(std::string value, bool firstToo) {
    for (std::size_t start = 0; start < value.size();) {
        const std::size_t end = std::min(value.find(' ', start), value.size());
        // A word with a capital after its first letter, such as "DNA", stays as it is. The max
        // keeps the range valid for an empty word between two blanks, where end equals start.
        const bool hasCapitals = std::any_of(value.begin() + start + 1, value.begin() + std::max(end, start + 1),
                                             [](char character) { return LowerChar(character) != character; });
        if (!hasCapitals && (start > 0 || firstToo))
            value[start] = LowerChar(value[start]);
        start = end + 1;
    }
    return value;
}

struct CPlaceholder {
    std::size_t size = 0; // with its delimiters; 0 for ordinary text
    std::string_view name;
    int line = -1; // the whole value
};

// Expects the opening delimiter at text[0]. Without the closing one size stays 0 even when a name
// was read, so callers test size and not name.
CPlaceholder ReadPlaceholder(std::string_view text, char close) {
    const auto isNameStart = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; };
    std::size_t end = 1;
    if (end < text.size() && text[end] == '@')
        ++end;
    else if (end < text.size() && isNameStart(text[end]))
        while (end < text.size() && (isNameStart(text[end]) || IsDigitChar(text[end])))
            ++end;
    CPlaceholder placeholder = {0, text.substr(1, end - 1)};
    if (placeholder.name.empty())
        return {};

    if (end + 1 < text.size() && text[end] == ',' && IsDigitChar(text[end + 1])) {
        constexpr int kMostLines = 10000;
        placeholder.line = 0;
        // The first step passes the comma. The cap keeps a long row of digits from overflowing
        // int.
        while (++end < text.size() && IsDigitChar(text[end]))
            placeholder.line = std::min(placeholder.line * 10 + (text[end] - '0'), kMostLines);
    }
    if (end < text.size() && text[end] == close)
        placeholder.size = end + 1;
    return placeholder;
}

std::string_view LineOf(std::string_view value, int line) {
    if (line < 0)
        return value;
    for (; line > 0; --line) {
        const std::size_t end = value.find('\n');
        if (end == value.npos)
            return {};
        value.remove_prefix(end + 1);
    }
    return value.substr(0, value.find('\n'));
}

std::string_view ValueOf(std::string_view name, int line, const CTermSources &sources) {
    for (const CTermMap *map : {sources.first, sources.second})
        if (const CString *value = map ? map->Find(CString(name)) : nullptr)
            return LineOf(*value, line);
    const std::string *value = FindTerm(name);
    return value ? LineOf(*value, line) : name;
}

CString Expand(std::string_view text, const CTermSources &sources, bool isFormat) {
    std::string result;
    result.reserve(text.size());
    auto argument = sources.arguments.begin();
    std::size_t copied = 0;
    for (std::size_t at = 0; (at = text.find(sources.open, at)) != text.npos;) {
        const CPlaceholder placeholder = ReadPlaceholder(text.substr(at), sources.close);
        if (placeholder.size == 0) {
            // Only the delimiter is passed, so in "5~~Animal~" the second "~" can still open a
            // placeholder. The passed text is copied later, as copied has not moved.
            ++at;
            continue;
        }
        std::string_view name = placeholder.name;
        if (name == "@")
            name = argument != sources.arguments.end() ? *argument++ : std::string_view();

        result.append(text, copied, at - copied);
        const std::string_view value = ValueOf(name, placeholder.line, sources);
        if (isFormat)
            result += ReplaceChar(value, '%', "%%").View();
        else
            result += value;
        copied = at += placeholder.size;
    }
    return CString(std::move(result.append(text, copied)));
}

} // namespace

CString ExpandTerms(std::string_view text, const CTermSources &sources) { return Expand(text, sources, false); }
CString ExpandFormatTerms(std::string_view format) { return Expand(format, {}, true); }

void SetTerm(std::string_view name, std::string_view value, bool withVariants) {
    const std::string whole(name), text(value);
    Terms().insert_or_assign(whole, text);
    if (!withVariants || name.empty())
        return;

    std::string smallFirst = whole, smallRest = whole;
    smallFirst[0] = LowerChar(whole[0]);
    std::transform(whole.begin() + 1, whole.end(), smallRest.begin() + 1, LowerChar);
    std::string small = smallRest;
    small[0] = smallFirst[0];

    Terms().insert_or_assign(smallFirst, WithSmallWords(text, true));
    Terms().insert_or_assign(small, WithSmallWords(text, true));
    // For a name like "Animal" smallRest is the name itself, and storing it would replace the text
    // set at the start.
    if (smallRest != whole)
        Terms().insert_or_assign(smallRest, WithSmallWords(text, false));
}

// The pointer leads into the table. It outlives later insertions, as unordered_map keeps its
// elements in place, but SetTerm for the same name changes the text behind it.
const std::string *FindTerm(std::string_view name) {
    const auto found = Terms().find(name);
    return found == Terms().end() ? nullptr : &found->second;
}
