/*
 * Provides the string helpers for trimming, joining, splitting, replacing, changing case, taking
 * names apart and formatting. Splitting works on views into the caller's text and copies an item
 * only when it goes into an array or a result. The comma-list functions share TakeItem, and
 * SplitPersonName combines SplitText, JoinStringArray and FindCommaListItem to recognise titles.
 * No function keeps state between calls; results go into the return value or into arguments passed
 * by non-const reference.
 */
#include "core/texts/texts.h"

#include "core/terms/terms.h"
#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "platform/data/base/code_page.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/system.h"

#include <algorithm>

static constexpr std::string_view kWhiteSpace = " \t\n\v\f\r";
static constexpr std::string_view kWordDelimiters = " ;.:\n\r\t-/?&'`";

// The result points into the argument and must not outlive it. A text of white space alone gives
// an empty view.
static std::string_view Trimmed(std::string_view text) {
    const std::size_t first = text.find_first_not_of(kWhiteSpace);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(kWhiteSpace) + 1 - first);
}

// --- Trimming

int TrimString(CString &text) { return text.Trim(), text.GetLength(); }
int TrimRightString(CString &text) { return text.TrimRight(), text.GetLength(); }

int TrimNewlines(CString &text) {
    // Only line feeds go, so a carriage return stops the trimming: "a\r\n" becomes "a\r".
    text.TrimRight("\n");
    text.TrimLeft("\n");
    return text.GetLength();
}

int StripNewline(CString &text) {
    const std::string_view view = text;
    // CR LF has to be tested first, since it ends with a line feed too. Only one line end goes:
    // "a\n\n" keeps its first.
    const int ending = view.ends_with("\r\n") ? 2 : view.ends_with('\n') ? 1 : 0;
    return text.Delete(text.GetLength() - ending, ending);
}

void TrimStringArray(CStringArray &texts) {
    for (CString &text : texts)
        text.Trim();
}

void RemoveEmptyStrings(CStringArray &texts) {
    // The strings that stay move forward in their order; SetSize then drops the leftover places at
    // the end.
    const auto end = std::remove_if(texts.begin(), texts.end(), [](const CString &text) { return text.IsEmpty(); });
    texts.SetSize(int(end - texts.begin()));
}

// --- Joining

void AppendWithSeparator(CString &text, std::string_view part, std::string_view separator) {
    if (part.empty())
        return;
    if (!text.IsEmpty())
        text += separator;
    text += part;
}

void AppendWithComma(CString &text, std::string_view part) { AppendWithSeparator(text, part, ", "); }
void AppendWithSpace(CString &text, std::string_view part) { AppendWithSeparator(text, part, " "); }

CString JoinWithSpaces(std::string_view first, std::string_view second, std::string_view third) {
    CString text(first);
    AppendWithSpace(text, second);
    AppendWithSpace(text, third);
    return text;
}

CString JoinStringArray(const CStringArray &texts, std::string_view separator, int first, int last) {
    // An empty array has the upper bound -1, so the loop does not run. A last index given by the
    // caller is not checked against the array.
    if (last < 0)
        last = texts.GetUpperBound();
    std::string joined;
    for (int i = first; i <= last; ++i) {
        // The test goes by position, not by content, so an empty item keeps its place: "a", "" and
        // "b" give "a,,b".
        if (i > first)
            joined += separator;
        joined += texts[i].View();
    }
    return CString(std::move(joined));
}

// --- Splitting

int SplitText(std::string_view text, CStringArray &items, std::string_view separators, int flags, int maximum,
              char openBracket, char closeBracket) {
    const bool trims = (flags & kTrimItems) && separators.find(' ') == separators.npos;
    // The whole text is trimmed before the test for emptiness, so blanks alone give no items, even
    // with kKeepEmptyItems.
    if (trims)
        text = Trimmed(text);
    if (text.empty())
        return 0;

    // The array may hold items already; only those added here are counted in the result.
    const int before = items.GetSize();
    const auto add = [&](std::string_view item) {
        if (trims)
            item = Trimmed(item);
        if (!item.empty() || (flags & kKeepEmptyItems))
            items.Add(CString(item));
    };
    const bool hasBrackets = openBracket != 0;
    std::size_t start = 0;
    int depth = 0, cuts = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        // Where one character both opens and closes, such as a quote, it opens at depth 0 and
        // otherwise falls through to the closing branch. Brackets stay part of the item.
        if (hasBrackets && character == openBracket && (openBracket != closeBracket || depth <= 0)) {
            ++depth;
        } else if (hasBrackets && character == closeBracket) {
            --depth;
        } else if (depth <= 0 && separators.find(character) != separators.npos) {
            // With a maximum of 2, "a,b,c" is cut at the first comma only: the second comma ends
            // the loop and "b,c" stays whole. The default of -1 is never reached, as the count
            // starts at 1.
            if (++cuts == maximum)
                break;
            add(text.substr(start, i - start));
            start = i + 1;
        }
    }
    // What follows the last cut is an item too, so with kKeepEmptyItems "a," gives "a" and an
    // empty one.
    add(text.substr(start));
    return items.GetSize() - before;
}

int SplitLines(std::string_view text, CStringArray &lines) {
    lines.RemoveAll();
    if (text.empty())
        return 0;
    for (std::size_t end; (end = text.find_first_of("\r\n")) != text.npos;) {
        lines.Add(CString(text.substr(0, end)));
        // CR LF counts as one line end; taken singly, its two characters would leave an empty line
        // between.
        text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
    }
    // The rest is added even when it is empty, so "a\n" gives two lines, "a" and "".
    lines.Add(CString(text));
    return lines.GetSize();
}

int WrapTextLines(std::string_view text, CStringArray &lines, int lineLength) {
    // With a length below 1 the lines stay split but unwrapped.
    if (SplitLines(text, lines) == 0 || lineLength < 1)
        return lines.GetSize();
    const std::size_t most = lineLength;
    CStringArray wrapped;
    for (const CString &line : lines) {
        std::string_view rest = line;
        while (rest.size() > most) {
            // The search includes the position just past the limit, because the blank itself is
            // dropped: with a limit of 5, "hello world" is cut at position 5 into "hello" and
            // "world".
            std::size_t blank = rest.rfind(' ', most);
            // A blank with nothing but blanks before it would give a blank line, so it does not
            // count. The cut then moves on to the first blank at or after the limit: with a limit
            // of 3, "abcdef gh" becomes "abcdef" and "gh".
            if (blank == rest.npos || rest.find_first_not_of(' ') > blank)
                blank = rest.find(' ', most);
            if (blank == rest.npos)
                break;
            wrapped.Add(CString(rest.substr(0, blank)));
            // Only the blank at the cut goes; further ones begin the next line.
            rest.remove_prefix(blank + 1);
        }
        wrapped.Add(CString(rest));
    }
    lines = std::move(wrapped);
    return lines.GetSize();
}

// Takes the first item off a comma list.
static std::string_view TakeItem(std::string_view &list) {
    const std::string_view item = list.substr(0, list.find(','));
    // The comma goes with the item. The last item has none, and the minimum keeps the step within
    // the list.
    list.remove_prefix(std::min(item.size() + 1, list.size()));
    return item;
}

CString GetCommaListItem(std::string_view list, int position) {
    // Past the end the list is empty and TakeItem goes on giving empty items. A position below 0
    // gives the first item.
    while (position-- > 0)
        TakeItem(list);
    return CString(TakeItem(list));
}

int FindCommaListItem(std::string_view list, std::string_view item, bool allowPrefix) {
    int prefix = -1;
    for (int position = 0; !list.empty(); ++position) {
        const std::string_view candidate = TakeItem(list);
        // Comparing only the beginning of the candidate serves both cases: equal sizes mean a full
        // match, a longer candidate a prefix match.
        if (!EqualNoCase(candidate.substr(0, item.size()), item))
            continue;
        if (candidate.size() == item.size())
            return position;
        // The first prefix match is only remembered, since a full match further on takes
        // precedence: "red" in "Reddish,Red" gives 1, not 0.
        if (prefix < 0)
            prefix = position;
    }
    return allowPrefix ? prefix : -1;
}

// --- Replacing

CString ReplaceAll(std::string_view text, std::string_view find, std::string_view replacement) {
    std::string result;
    // An empty search text would be found at position 0 for ever without using up any text, so the
    // text is returned unchanged.
    if (!find.empty())
        for (std::size_t found; (found = text.find(find)) != text.npos;) {
            result.append(text.substr(0, found)).append(replacement);
            // The search goes on behind the match and never looks into the replacement, so a
            // replacement may contain the text it replaces.
            text.remove_prefix(found + find.size());
        }
    return CString(std::move(result.append(text)));
}

CString ReplaceChar(std::string_view text, char find, std::string_view replacement) {
    return ReplaceAll(text, {&find, 1}, replacement);
}

void RemoveChar(CString &text, char character) { text.Remove(character); }

void RemoveCharsInPlace(CString &text, std::string_view characters) {
    for (char character : characters)
        text.Remove(character);
}

int FindFirstNotOf(std::string_view text, std::string_view characters) {
    const std::size_t found = text.find_first_not_of(characters);
    return found == text.npos ? -1 : int(found);
}

CString ToCrLf(std::string_view text) {
    std::string result;
    for (char character : text) {
        // Looking at the result so far keeps an existing CR LF from getting a second carriage
        // return.
        if (character == '\n' && !result.ends_with('\r'))
            result += '\r';
        result += character;
    }
    return CString(std::move(result));
}

CString ToLf(std::string_view text) { return ReplaceAll(text, "\r\n", "\n"); }

// --- Capitals, names and sentences

bool IsLowerCaseChar(char character) { return UpperChar(character) != character; }

bool IsWordDelimiter(char character) { return kWordDelimiters.find(character) != kWordDelimiters.npos; }

CString CapitaliseName(std::string_view text) {
    std::string name(text);
    // The text begins as if a delimiter stood before it, so its first letter becomes a capital and
    // a quote at the start opens a word.
    bool startsWord = true, afterDelimiter = true;
    for (char &character : name) {
        const bool delimits = IsWordDelimiter(character);
        if (BYTE(character) < 0x80)
            character = startsWord ? UpperChar(character) : LowerChar(character);
        // The apostrophe of "dog's" stands inside its word.
        startsWord = delimits && (afterDelimiter || (character != '\'' && character != '`'));
        // A quote right after another delimiter does open a word: "the 'red' door" becomes "The
        // 'Red' Door", while "dog's" becomes "Dog's".
        afterDelimiter = delimits;
    }
    return CString(std::move(name));
}

CString ConvertTextCase(std::string_view text, int mode) {
    CString result(text);
    switch (mode) {
    case kCaseUnchanged:
        return result;
    case kCaseUpper:
        result.MakeUpper();
        return result;
    case kCaseLower:
        result.MakeLower();
        return result;
    case kCaseSentence:
        result.MakeLower();
        // An empty text has no first character to change.
        if (!result.IsEmpty())
            result.SetAt(0, UpperChar(result[0]));
        return result;
    case kCaseTitle:
        return CapitaliseName(text);
    case kCaseToggle:
        for (int i = 0; i < result.GetLength(); ++i) {
            // A character that differs from its small form is a capital and becomes small; the
            // others are raised, which leaves those without case as they are.
            const char lower = LowerChar(result[i]);
            result.SetAt(i, lower != result[i] ? lower : UpperChar(result[i]));
        }
        return result;
    }
    return {};
}

CString GetTextCaseModeName(int mode) {
    static constexpr const char *kNames[] = {
        "", "make UPPER CASE", "make lower case", "make Sentence case.", "make Title Case", "tOGGLE cASE"};
    return mode >= 0 && mode < int(std::size(kNames)) ? kNames[mode] : "";
}

CString NormaliseLetters(std::string_view text) {
    std::string letters;
    for (char character : text)
        if (IsDigitChar(character) || (BYTE(character) < 0x80 && IsLetterChar(character)))
            letters += UpperChar(character);
    return CString(std::move(letters));
}

static bool IsSalutation(CString text) {
    if (text.GetLength() > 2 && text[1] == '.' && LowerChar(text[2]) != text[2]) // first letters: "M.R.", not "M.me"
        return false;
    // The text is a copy, so the caller keeps its full stops, while "Dr." is found as "Dr".
    RemoveChar(text, '.');
    return FindCommaListItem(kSalutations, text) >= 0;
}

BOOL SplitPersonName(std::string_view name, CString &surname, CString &title, CString &forenames) {
    surname.Empty();
    title.Empty();
    forenames.Empty();
    CStringArray words;
    if (SplitText(name, words, kWhiteSpace) == 0)
        return FALSE;

    const int last = words.GetUpperBound();
    // The longest run of words is tried first, at most three. Starting with one word, "Mr and Mrs
    // John Smith" would stop at "Mr". The test for 0 comes before the join, where a last index of
    // -1 would mean all words.
    int first = std::min(words.GetSize(), 3); // "Mr and Mrs"
    while (first > 0 && !IsSalutation(JoinStringArray(words, " ", 0, first - 1)))
        --first;
    // This runs only when the title took up every word. "Lord" alone thus becomes a surname, while
    // "Mr" alone stays a title and gives FALSE.
    for (int i = 0; first > last && i <= last; ++i)
        if (FindCommaListItem("Lord,De heer", JoinStringArray(words, " ", i)) >= 0) // those that are surnames as well
            first = i;
    if (first > 0)
        title = JoinStringArray(words, " ", 0, first - 1);
    if (first > last)
        return FALSE;
    surname = words[last];
    // From "Dr John Paul Smith" the title is "Dr" and the surname "Smith"; the words between,
    // "John Paul", are the forenames.
    if (first < last)
        forenames = JoinStringArray(words, " ", first, last - 1);
    return TRUE;
}

BOOL SplitSurnameFirst(std::string_view name, CString &surname, CString &title, CString &forenames) {
    const std::size_t comma = name.find(", ");
    // Exactly one comma, with something in front of it, is accepted. The refusals here and below
    // come before any output changes.
    if (comma == 0 || comma == std::string_view::npos || name.find(',', comma + 1) != std::string_view::npos)
        return FALSE;
    constexpr std::string_view kPrefixes = "da,de,del,della,den,der,di,dos,du,la,le,ten,ter,van,vom,von,zu,zum,zur";
    const CString first(name.substr(0, comma));
    const int blank = first.Find(' ');
    const bool isCapital = LowerChar(first[0]) != first[0];
    // Several words before the comma pass as a surname only if they begin with a small letter or a
    // listed prefix. Case is ignored, so "De La Rue" passes too.
    if (blank >= 0 && isCapital && FindCommaListItem(kPrefixes, first.Left(blank)) < 0) // "John Smith"
        return FALSE;
    // SplitPersonName takes the last word as the surname; without the dash, "Dr John" would lose
    // its forename. It also empties the surname, which is therefore set afterwards.
    SplitPersonName(CString(name.substr(comma + 2)) + " -", surname, title, forenames); // the dash is the surname
    surname = first;
    return TRUE;
}

void FinishSentence(CString &text) {
    text.Trim();
    if (text.IsEmpty())
        return;
    text.SetAt(0, UpperChar(text[0]));
    if (std::string_view(".?!").find(text[text.GetLength() - 1]) == std::string_view::npos)
        text += ". ";
}

// --- Formatting

CString FormatTextV(const char *format, va_list arguments) {
    CString text;
    text.FormatV(format, arguments);
    return text;
}

CString FormatResourceV(UINT id, va_list arguments) {
    // Terms are expanded before the arguments go in, so the text of an argument is not searched
    // for terms. An id without a text gives an empty result.
    const CString *format = FindStringSource(id);
    return format ? FormatTextV(ExpandFormatTerms(*format), arguments) : CString();
}

// Sizes are cut, not rounded: 2047 gives "1Kb". From 1048576 bytes on, the remainder gives one
// decimal, so 1572864 gives "1.5Mb".
CString FormatByteSize(std::uint64_t size) {
    constexpr std::uint64_t kKb = 1024, kMb = kKb * kKb;
    CString text;
    if (size < kKb)
        text.Format("%u bytes", unsigned(size));
    else if (size < kMb)
        text.Format("%uKb", unsigned(size / kKb));
    else
        text.Format("%llu.%uMb", static_cast<unsigned long long>(size / kMb), unsigned(size % kMb * 10 / kMb));
    return text;
}

// The order of the pieces is fixed here, whatever the values of the flags; only the time is set
// off by a comma.
CString FormatNowText(int parts) {
    static constexpr std::string_view kWeekdays = "Sun,Mon,Tue,Wed,Thu,Fri,Sat";
    static constexpr std::string_view kMonths = "Jan,Feb,Mar,Apr,May,Jun,Jul,Aug,Sep,Oct,Nov,Dec";
    const CLocalTime now = GetLocalTime();
    CString text;
    if (parts & kNowWeekday)
        AppendWithSpace(text, GetCommaListItem(kWeekdays, now.weekday));
    // GetCommaListItem counts from 0, hence the month less one; the weekday is used as it is, with
    // Sunday as 0.
    if (parts & kNowMonth)
        AppendWithSpace(text, GetCommaListItem(kMonths, now.month - 1));
    if (parts & kNowDay)
        AppendWithSpace(text, FormatIntText(now.day, 2));
    if (parts & kNowYear)
        AppendWithSpace(text, FormatIntText(now.year));
    // For 2004 this gives 20.
    if (parts & kNowCentury)
        AppendWithSpace(text, FormatIntText(now.year / 100));
    if (parts & kNowTime)
        AppendWithComma(text, FormatIntText(now.hour, 2) + ":" + FormatIntText(now.minute, 2));
    return text;
}
