// [options letter argument]: the first letter outside {} is the function. Arguments are evaluated before use, except
// for xa, xd and xn. Whatever is not written like this gives nothing. \[ and \] are plain brackets.
//
//   a   separator            s or p, a type, then numbers: their sum, or the product of two. Types c d: money,
//                            f g: with decimals, n o: whole; c, f and n hide a zero
//   c                        l, u, s or t, then a text: lower, upper, sentence or title case
//   e   , % !                else,format,value: the format with the value in place of %, or behind it unless there is
//                            a "!"; the first part when there is no value
//   j   joiner               a text: its lines, without empty ones, joined
//   l r width                a text: with blanks in front or behind
//   m u                      a text: its commas or underscores protected
//   s   ,                    a,b,then,else: compares a and b
//   xa xd xn                 a text: only its letters, digits or both
//   xi  separator            a text: its initials
//   xl xr xm  ,              n,text or start,n,text: its left, right or middle part
//   xs  ,                    ,text,prefix: without the prefix

#include "db/text/template_functions.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/plain/money.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

// Templates come from files, too.
constexpr int kMostNesting = 100;
constexpr std::size_t kLongestText = 1 << 20;
constexpr int kGreatestWidth = 10000;

// Without accents, unlike those of words.
bool IsPlainLetter(char character) { return (character | 0x20) >= 'a' && (character | 0x20) <= 'z'; }

CString Evaluate(std::string_view text, int depth);

struct CFunctionCall {
    std::string_view options, argument;
    int depth;

    char GetOption(std::size_t position, char initial) const {
        return position < options.size() ? options[position] : initial;
    }
    char TakeLetter() { // the next one of a function with several
        if (argument.empty())
            return '\0';
        const char letter = argument[0];
        argument.remove_prefix(1);
        return letter;
    }
    CString Evaluate(std::string_view text) const { return ::Evaluate(text, depth + 1); }
    CString EvaluateArgument() const { return Evaluate(argument); }
    // FALSE unless there are that many items; the last one has the rest of the text.
    BOOL SplitArgument(int count, CStringArray &items) const {
        const char separator = GetOption(0, ',');
        return SplitText(argument, items, {&separator, 1}, kKeepEmptyItems, count, '[', ']') == count;
    }
    CStringArray SplitValues() const {
        CStringArray items;
        const char separator = GetOption(0, ' ');
        SplitText(EvaluateArgument(), items, {&separator, 1}, kTrimItems, -1, '(', ')');
        return items;
    }
};

// --- Numbers

BOOL ParseAmount(const CString &text, double &amount) {
    CCurrency currency;
    if (currency.Parse(text, g_outputCurrency.positive, g_outputCurrency.negative) && currency.m_hasValue) {
        amount = currency.m_amount.GetDouble();
        return TRUE;
    }
    return ParseDouble(text, amount);
}

CString ComputeMoney(const CStringArray &items, bool isSum, bool showsZero) {
    CMoney result;
    double first, amount;
    if (isSum) {
        for (const CString &item : items)
            if (ParseAmount(item, amount))
                result.Add(CMoney(amount));
    } else if (items.GetSize() == 2 && ParseDouble(items[0], first) && ParseAmount(items[1], amount)) {
        result.SetDouble(amount * first);
    }
    return result.GetWord() == 0 && !showsZero
               ? CString()
               : CCurrency(result).Format(g_outputCurrency.positive, g_outputCurrency.negative);
}

CString ComputeDecimal(const CStringArray &items, bool isSum, bool showsZero) {
    double result = 0, first, number;
    if (isSum) {
        for (const CString &item : items)
            if (ParseDouble(item, number))
                result += number;
    } else if (items.GetSize() == 2 && ParseDouble(items[0], first) && ParseDouble(items[1], number)) {
        result = first * number;
    }
    return std::abs(result) < 0.00001 && !showsZero ? CString() : FormatFixed(result, 6);
}

CString ComputeWhole(const CStringArray &items, bool isSum, bool showsZero) {
    DWORD result = 0;
    double first;
    int number;
    if (isSum) {
        for (const CString &item : items)
            if (ParseIntText(item, number))
                result += DWORD(number);
    } else if (items.GetSize() == 2 && ParseDouble(items[0], first) && ParseIntText(items[1], number)) {
        result = DWORD(int(std::clamp<double>(number * first + 0.5, INT_MIN, INT_MAX)));
    }
    return result == 0 && !showsZero ? CString() : FormatIntText(int(result));
}

CString Compute(CFunctionCall call) {
    const char operation = call.TakeLetter(), type = call.TakeLetter();
    if (operation != 's' && operation != 'p')
        return {};
    const bool isSum = operation == 's';
    switch (type) {
    case 'c':
    case 'd':
        return ComputeMoney(call.SplitValues(), isSum, type == 'd');
    case 'f':
    case 'g':
        return ComputeDecimal(call.SplitValues(), isSum, type == 'g');
    case 'n':
    case 'o':
        return ComputeWhole(call.SplitValues(), isSum, type == 'o');
    }
    return {};
}

// --- Texts

CString ConvertCase(CFunctionCall call) {
    switch (call.TakeLetter()) {
    case 'l':
        return ConvertTextCase(call.EvaluateArgument(), kCaseLower);
    case 'u':
        return ConvertTextCase(call.EvaluateArgument(), kCaseUpper);
    case 's':
        return ConvertTextCase(call.EvaluateArgument(), kCaseSentence);
    case 't':
        return ConvertTextCase(call.EvaluateArgument(), kCaseTitle);
    }
    return {};
}

CString FormatIfNotEmpty(CFunctionCall call) {
    CStringArray items;
    if (!call.SplitArgument(3, items))
        return {};
    const CString value = call.Evaluate(items[2]);
    if (value.IsEmpty())
        return call.Evaluate(items[0]);
    const std::string_view format = items[1];
    const char placeholder = call.GetOption(1, '%');
    CString out;
    std::size_t start = 0;
    int depth = 0;
    bool hasPlaceholder = false;
    for (std::size_t i = 0; i < format.size(); ++i) {
        depth += (format[i] == '[') - (format[i] == ']');
        if (format[i] != placeholder || depth > 0)
            continue;
        if (std::size_t(out.GetLength()) > kLongestText)
            return {};
        out += call.Evaluate(format.substr(start, i - start)) + value;
        start = i + 1;
        hasPlaceholder = true;
    }
    out += call.Evaluate(format.substr(start));
    return hasPlaceholder || call.GetOption(2, ' ') == '!' ? out : out + value;
}

CString JoinLines(CFunctionCall call) {
    const CString joiner = call.options.empty() ? CString(", ") : CString(call.options);
    CStringArray lines;
    SplitLines(call.EvaluateArgument(), lines);
    TrimStringArray(lines);
    for (const char *separator : {",", ";", ":"})
        if (joiner.Find(separator) >= 0)
            for (CString &line : lines)
                line.TrimRight(separator);
    RemoveEmptyStrings(lines);
    if (std::size_t(lines.GetSize()) * joiner.GetLength() > kLongestText)
        return {};
    return JoinStringArray(lines, joiner);
}

CString GetPadding(const CFunctionCall &call, const CString &text) {
    int width = 1;
    ParseIntText(call.options, width);
    return CString(' ', std::clamp(width, 1, kGreatestWidth) - text.GetLength());
}
CString PadLeft(CFunctionCall call) {
    const CString text = call.EvaluateArgument();
    return GetPadding(call, text) + text;
}
CString PadRight(CFunctionCall call) {
    const CString text = call.EvaluateArgument();
    return text + GetPadding(call, text);
}

CString ProtectCommas(CFunctionCall call) {
    CString text = call.EvaluateArgument();
    text.Replace(',', kProtectedComma);
    return text;
}
CString ProtectUnderscores(CFunctionCall call) {
    CString text = call.EvaluateArgument();
    text.Replace('_', kProtectedUnderscore);
    return text;
}

CString Choose(CFunctionCall call) {
    CStringArray items;
    if (!call.SplitArgument(4, items))
        return {};
    const bool isEqual = UnprotectText(call.Evaluate(items[0])) == UnprotectText(call.Evaluate(items[1]));
    return call.Evaluate(isEqual ? items[2] : items[3]);
}

// --- Filters

CString Keep(std::string_view text, bool letters, bool digits) {
    std::string kept;
    std::copy_if(text.begin(), text.end(), std::back_inserter(kept),
                 [=](char c) { return (letters && IsPlainLetter(c)) || (digits && IsDigitChar(c)); });
    return CString(std::move(kept));
}

// Takes a number of at least 1 and the separator behind it off the front.
BOOL TakeNumber(CString &text, char separator, int &number) {
    const int end = text.Find(separator);
    if (end < 1 || !ParseIntText(text.Left(end), number) || number < 1)
        return FALSE;
    text = text.Mid(end + 1);
    return TRUE;
}

CString WithoutPrefix(const CFunctionCall &call) {
    CStringArray items;
    if (!call.SplitArgument(3, items))
        return {};
    const CString text = call.Evaluate(items[1]), prefix = call.Evaluate(items[2]);
    const bool isThere = UnprotectText(text.Left(prefix.GetLength())) == UnprotectText(prefix);
    return call.Evaluate(isThere ? text.Mid(prefix.GetLength()) : text);
}

CString GetInitials(const CFunctionCall &call) {
    CString initials;
    for (const CString &item : call.SplitValues())
        initials += item[0];
    return initials;
}

CString Filter(CFunctionCall call) {
    const char filter = call.TakeLetter();
    if (filter == 'a' || filter == 'd' || filter == 'n')
        return Keep(call.argument, filter != 'd', filter != 'a');
    if (filter == 'i')
        return GetInitials(call);
    if (filter == 's')
        return WithoutPrefix(call);
    if (filter != 'l' && filter != 'r' && filter != 'm')
        return {};
    const char separator = call.GetOption(0, ',');
    CString text = call.EvaluateArgument();
    int start = 1, count;
    if ((filter == 'm' && !TakeNumber(text, separator, start)) || !TakeNumber(text, separator, count))
        return {};
    return filter == 'r' ? text.Right(count) : text.Mid(start - 1, count);
}

constexpr struct {
    char letter;
    CString (*evaluate)(CFunctionCall call);
} kFunctions[] = {
    {'a', Compute},       {'c', ConvertCase}, {'e', FormatIfNotEmpty},   {'j', JoinLines}, {'l', PadLeft},
    {'m', ProtectCommas}, {'r', PadRight},    {'u', ProtectUnderscores}, {'s', Choose},    {'x', Filter},
};

CString EvaluateTemplateFunction(std::string_view text, int depth) {
    std::size_t place = 0;
    for (int braces = 0; place + 1 < text.size() && (braces > 0 || !IsPlainLetter(text[place])); ++place)
        braces += (text[place] == '{') - (text[place] == '}');
    for (const auto &function : kFunctions)
        if (function.letter == text[place])
            return function.evaluate({text.substr(0, place), text.substr(place + 1), depth});
    return {};
}

CString Evaluate(std::string_view text, int depth) {
    if (text.find('[') == text.npos)
        return CString(text);
    std::string out, function;
    int brackets = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        if (brackets == 0 && character == '[') {
            brackets = 1;
            function.clear();
        } else if (brackets == 0) {
            out += character;
        } else {
            brackets += (character == '[') - (character == ']');
            if (brackets > 0)
                function += character;
            else if (!function.empty() && depth < kMostNesting)
                out += EvaluateTemplateFunction(function, depth).View();
        }
        if (out.size() > kLongestText)
            return {};
    }
    return CString(std::move(out));
}

} // namespace

CString EvaluateMarkupFunctions(const CString &text) {
    if (text.Find('[') < 0)
        return text;
    if (text.Find('\\') < 0)
        return Evaluate(text, 0);
    constexpr char kOpen[] = {kProtectedOpen, 0}, kClose[] = {kProtectedClose, 0};
    return Evaluate(ReplaceAll(ReplaceAll(text, "\\[", kOpen), "\\]", kClose), 0);
}

CString EvaluateTemplateFunctions(const CString &text) { return UnprotectText(EvaluateMarkupFunctions(text)); }

char UnprotectChar(char character) {
    constexpr std::string_view kPlain = "_,[]\\{}"; // in the order of their stand-ins
    const std::size_t place = std::size_t(BYTE(character)) - kProtectedUnderscore;
    return place < kPlain.size() ? kPlain[place] : character;
}

CString UnprotectText(std::string_view text) {
    std::string plain(text);
    std::transform(plain.begin(), plain.end(), plain.begin(), UnprotectChar);
    return CString(std::move(plain));
}

void ProtectValue(CString &value) {
    value.Replace('_', kProtectedUnderscore);
    value.Replace('[', kProtectedOpen);
    value.Replace(']', kProtectedClose);
    value.Replace('{', kTypedBrace);
    value.Replace('}', kTypedBraceEnd);
    if (value.Right(1) == "\\")
        value.SetAt(value.GetLength() - 1, kProtectedBackslash);
}
