/*
 * Turns numbers, codes and colours into text and back. Whole numbers pass through 64 bits in
 * FormatWhole and ParseWhole, so one routine covers both int and UINT. The named codes are
 * positions in a table of names, which CodeName and ParseCode read in opposite directions. The
 * parsers work on a local value or write only on success, so a failed call leaves the caller's
 * variable unchanged.
 */
#include "core/texts/numbers.h"

#include "core/texts/compare.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

// --- Whole numbers

static CString FormatWhole(std::int64_t value, int width) {
    constexpr int kMostDigits = 39;
    if (width > kMostDigits)
        return {};
    std::string text = std::to_string(value);
    // The zeros go behind the sign: -5 at width 4 becomes "-005".
    if (int(text.size()) < width)
        text.insert(value < 0 ? 1 : 0, width - text.size(), '0');
    return CString(std::move(text));
}

CString FormatIntText(int value, int width) { return FormatWhole(value, width); }
CString FormatUIntText(UINT value, int width) { return FormatWhole(value, width); }

static BOOL ParseWhole(std::string_view text, bool isSigned, std::int64_t &value) {
    std::int64_t number = 0;
    bool negative = false, hasDigits = false;
    for (char character : text) {
        if (IsDigitChar(character)) {
            hasDigits = true;
            number = number * 10 + (character - '0');
            // Checked after each digit, so number stays far below the limit of 64 bits however
            // long the text is.
            if (number > std::numeric_limits<UINT>::max())
                return FALSE;
        } else if (IsSpaceChar(character) && hasDigits) {
            break;
        } else if (character == '-' && isSigned && !negative && !hasDigits) {
            negative = true;
        } else if (!IsSpaceChar(character) || negative) {
            // Also reached by a blank between sign and digits, as in "- 5", and by a "-" when an
            // unsigned number is read.
            return FALSE;
        }
    }
    value = negative ? -number : number;
    // The loop has checked the digits against the upper limit, so besides an empty text only a
    // negative number can fail here.
    return !text.empty() && value >= std::numeric_limits<int>::min();
}

BOOL ParseIntText(std::string_view text, int &value) {
    std::int64_t number;
    if (!ParseWhole(text, true, number))
        return FALSE;
    value = int(number);
    return TRUE;
}

BOOL ParseUIntText(std::string_view text, UINT &value) {
    std::int64_t number;
    if (!ParseWhole(text, false, number))
        return FALSE;
    value = UINT(number);
    return TRUE;
}

BOOL ParseUIntText(std::string_view text, int &value) {
    UINT number;
    if (!ParseUIntText(text, number))
        return FALSE;
    value = int(number);
    return TRUE;
}

// --- Decimals

CString FormatFixed(double value, int decimals) {
    const int places = decimals == 0 ? 6 : std::min(std::abs(decimals), 99);

    // Exact halves would go to the even neighbour; a hair above, they go away from zero.
    const double power = std::pow(10.0, places), scaled = value * power;
    // 0.125 with two places gives exactly 12.5 and is moved up to print as 0.13. For 2.675 the
    // product only rounds to 267.5; fma, which rounds once, shows a rest, and the number prints as
    // 2.67.
    if (std::fabs(scaled - std::trunc(scaled)) == 0.5 && std::fma(value, power, -scaled) == 0)
        value = std::nextafter(value, std::copysign(HUGE_VAL, value));

    // Room for the 309 digits of the greatest double, a sign, a point and 99 decimals.
    char buffer[std::numeric_limits<double>::max_exponent10 + 110];
    const auto end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::fixed, places).ptr;
    std::string_view text(buffer, end - buffer);
    // A small negative number such as -0.001 can round to "-0.00"; it loses its sign.
    if (text.find_first_not_of("-0.") == text.npos && text.starts_with('-'))
        text.remove_prefix(1);
    // Zeros are cut only when there is a point, and then the point too if nothing follows it:
    // "2.50" becomes "2.5" and "3.00" becomes "3".
    if (decimals >= 0 && text.find('.') != text.npos) {
        text = text.substr(0, text.find_last_not_of('0') + 1);
        text.remove_suffix(text.ends_with('.'));
    }
    return CString(text);
}

BOOL ParseDouble(std::string_view text, double &value) {
    // from_chars skips no white space and takes no "+", so both are removed first. A digit or
    // point must follow the sign, so "+-5" fails.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    const bool negative = text.starts_with('-');
    text.remove_prefix(negative || text.starts_with('+'));
    if (text.empty() || !(IsDigitChar(text[0]) || text[0] == '.')) // "nan", "inf"
        return FALSE;
    double number;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc())
        return FALSE;
    value = negative ? -number : number;
    return TRUE;
}

CString Hex64ToString(std::uint64_t value) {
    CString text;
    text.Format("%llX", static_cast<unsigned long long>(value));
    return text;
}

BOOL ParseHex64(std::string_view text, std::uint64_t &value) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    if (text.starts_with("0x") || text.starts_with("0X"))
        text.remove_prefix(2);
    return std::from_chars(text.data(), text.data() + text.size(), value, 16).ec == std::errc();
}

// --- Codes

static constexpr std::string_view kCompassNames[] = {"c", "n", "s", "e", "w", "ne", "nw", "se", "sw"};
static constexpr std::string_view kNwtNames[] = {"n", "w", "t"};

// The place of a name is its code. A code outside the table gets the first name, so 9 becomes "c"
// among the nine compass names.
static CString CodeName(std::span<const std::string_view> names, int code) {
    return CString(names[code >= 0 && code < int(names.size()) ? code : 0]);
}

static BOOL ParseCode(std::span<const std::string_view> names, std::string_view text, int &code) {
    const auto found =
        std::find_if(names.begin(), names.end(), [text](std::string_view name) { return EqualNoCase(name, text); });
    if (found == names.end())
        return FALSE;
    code = int(found - names.begin());
    return TRUE;
}

CString CompassPositionName(int position) { return CodeName(kCompassNames, position); }
BOOL ParseCompassPosition(std::string_view text, int &position) { return ParseCode(kCompassNames, text, position); }
CString NwtName(int value) { return CodeName(kNwtNames, value); }
BOOL ParseNwt(std::string_view text, int &value) { return ParseCode(kNwtNames, text, value); }

CString TriStateName(int value) { return value == 0 ? "f" : value == 1 ? "t" : "i"; }

BOOL ParseTriState(std::string_view text, int &value) {
    static constexpr std::string_view kLetters = "0FN1TY2IU"; // three for each state
    // "y" is found as "Y" at 5, and 5 / 3 gives state 1.
    const std::size_t found = text.size() == 1 ? kLetters.find(UpperChar(text[0])) : kLetters.npos;
    if (found == kLetters.npos)
        return FALSE;
    value = int(found / 3);
    return TRUE;
}

CString ColourToText(COLORREF colour) {
    if (colour == kAutomaticColour)
        return "Default";
    CString text;
    text.Format("#%02x%02x%02x", GetRValue(colour), GetGValue(colour), GetBValue(colour));
    return text;
}

BOOL ParseColour(std::string_view text, COLORREF &colour) {
    if (EqualNoCase(text, "Default")) {
        colour = kAutomaticColour;
        return TRUE;
    }
    if (text.size() != 7 || text[0] != '#')
        return FALSE;
    const auto part = [text](int at) {
        UINT value = 0;
        const char *end = text.data() + at + 2;
        return std::from_chars(end - 2, end, value, 16).ptr == end ? int(value) : 0;
    };
    colour = RGB(part(1), part(3), part(5));
    return TRUE;
}

// --- Arrays

int CommonArrayValue(std::span<const int> values) {
    // 0 can mean an empty array, differing values or zeros throughout; the caller can't tell these
    // apart.
    return !values.empty() && std::count(values.begin(), values.end(), values[0]) == std::ptrdiff_t(values.size())
               ? values[0]
               : 0;
}

int FillArithmeticSequence(std::span<int> values, int start, int step) {
    for (int &value : values) {
        value = start;
        // Also done after the last item, so one value beyond the sequence has to fit in int.
        start += step;
    }
    return int(values.size());
}
