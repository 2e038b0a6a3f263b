/*
 * Writes amounts by a pattern and reads them back by walking through the pattern and the typed
 * text together. Blanks are taken out of symbols, patterns and typed text before reading, save
 * those between digits, so spacing seldom matters. Parse tries the positive pattern and then the
 * negative one, and the pattern that fits decides the sign. The rest serves the choice of
 * patterns: their colour, their display and the list on offer.
 */
#include "fields/plain/currency_text.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/plain/money.h"
#include "fields/plain/regional_defaults.h"
#include "platform/data/base/code_page.h"

#include <algorithm>

namespace {

// 1234567 as "1,234,567".
CString GroupDigits(int units) {
    const CString digits = FormatIntText(units);
    const int group = g_nCurrencyGroupDigitsCount;
    // Also keeps a group size of 0 away from the remainder below.
    if (group <= 1 || digits.GetLength() <= group)
        return digits;
    // Gives the first group 1 to group digits, so it is not empty: with groups of 3, seven digits
    // start with 1 and six with 3.
    const int first = (digits.GetLength() - 1) % group + 1;
    CString text = digits.Left(first);
    for (int i = first; i < digits.GetLength(); i += group)
        text += g_strCurrencyGroupSymbol + digits.Mid(i, group);
    return text;
}

// Spreadsheets divide groups by protected ones.
bool IsBlank(char character) { return character == ' ' || character == '\xA0'; }

// Applied to symbols and patterns so that they match typed text that has lost its own blanks; a
// symbol stored with a space still fits.
CString WithoutBlanks(std::string_view text) {
    std::string result(text);
    std::erase_if(result, IsBlank);
    return CString(std::move(result));
}

// Those between two digits stay, for they may divide groups.
CString WithoutLooseBlanks(std::string_view text) {
    CString result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // "$ 1 234" becomes "$1 234". Of two blanks in a row neither has digits on both sides, so
        // both go.
        const bool divides = i > 0 && i + 1 < text.size() && IsDigitChar(text[i - 1]) && IsDigitChar(text[i + 1]);
        if (!IsBlank(text[i]))
            result += text[i];
        else if (divides)
            result += ' ';
    }
    return result;
}

// What is left of a typed amount, loose blanks removed.
class CAmountReader {
public:
    // Keeps a view and no copy, so the text must outlive the reader.
    explicit CAmountReader(const CString &text) : m_rest(text.View()) {}

    bool IsAtEnd() const { return m_rest.empty(); }
    bool IsAtDigit() const { return !m_rest.empty() && IsDigitChar(m_rest.front()); }
    // An empty symbol is never there.
    bool IsAt(const CString &symbol) const { return !symbol.IsEmpty() && m_rest.starts_with(symbol.View()); }
    bool Take(const CString &symbol) {
        const bool there = IsAt(symbol);
        if (there)
            m_rest.remove_prefix(symbol.GetLength());
        return there;
    }
    bool Take(char character) {
        const bool there = m_rest.starts_with(character);
        if (there)
            m_rest.remove_prefix(1);
        return there;
    }
    int TakeUnits() {
        int units = 0;
        while (IsAtDigit()) {
            // Stops at one above the maximum, however many digits follow, which lets
            // ParseWithPattern refuse the amount.
            units = std::min(units * 10 + TakeDigit(), CMoney::kMaximumUnits + 1);
            SkipGroupSymbol();
        }
        return units;
    }
    int TakeHundredths() {
        int hundredths = 0;
        // The weights run 10, 1, 0: "5" gives 50 hundredths, and digits after the second are
        // consumed but add nothing, so "999" gives 99.
        for (int weight = 10; IsAtDigit(); weight /= 10)
            hundredths += TakeDigit() * weight;
        return hundredths;
    }

private:
    int TakeDigit() {
        const int digit = m_rest.front() - '0';
        m_rest.remove_prefix(1);
        return digit;
    }
    // It counts only in front of a whole group of digits.
    void SkipGroupSymbol() {
        // With "," and groups of 3, the comma in "1,234" is skipped. In "1,50" two digits follow,
        // so the comma is put back and may still be read as the decimal symbol.
        const std::string_view before = m_rest;
        const bool isThere = Take(m_groupSymbol) || Take(' ');
        const auto end = std::find_if_not(m_rest.begin(), m_rest.end(), IsDigitChar);
        if (isThere && end - m_rest.begin() != g_nCurrencyGroupDigitsCount)
            m_rest = before;
    }

    std::string_view m_rest;
    // A group symbol that is itself a blank becomes empty here and is then met by Take(' ').
    CString m_groupSymbol = WithoutBlanks(g_strCurrencyGroupSymbol.View());
};

} // namespace

CString CCurrency::Format(std::string_view positivePattern, std::string_view negativePattern) const {
    CString text;
    if (!m_hasValue)
        return text;
    const std::string_view pattern = m_amount.IsNegative() ? negativePattern : positivePattern;
    // Tells y whether the decimal symbol was just written. For 5.00, "X.y" first gives "5." and
    // then takes the symbol off again, leaving "5".
    char previous = 0;
    // The colour mark from '#' on is not part of the text; without one, find gives npos and the
    // whole pattern is used.
    for (char character : pattern.substr(0, pattern.find('#'))) {
        const int hundredths = m_amount.GetHundredths();
        if (character == 'S')
            text += g_strCurrencySymbol;
        else if (character == '.')
            text += g_strCurrencyFractionalSymbol;
        else if (character == 'X' || character == 'x')
            text += GroupDigits(m_amount.GetUnits());
        else if (character == 'Y' || (character == 'y' && hundredths != 0))
            text += FormatIntText(hundredths, 2);
        else if (character != 'y')
            text += character;
        else if (previous == '.')
            text = text.Left(text.GetLength() - g_strCurrencyFractionalSymbol.GetLength());
        previous = character;
    }
    return text;
}

// Returns FALSE with the currency unchanged when the text doesn't fit. By "SX.Y", "$1,234.5" gives
// the symbol, 1234 units, the decimal symbol and 50 hundredths.
BOOL CCurrency::ParseWithPattern(std::string_view text, std::string_view pattern, BOOL positive) {
    CString typed = WithoutLooseBlanks(text);
    TrimString(typed);
    // Blank text fits whatever the pattern is and means no value, not zero.
    if (typed.IsEmpty()) {
        SetEmpty();
        return TRUE;
    }
    const CString currencySymbol = WithoutBlanks(g_strCurrencySymbol.View());
    const CString decimalSymbol = WithoutBlanks(g_strCurrencyFractionalSymbol.View());
    CAmountReader reader(typed);
    int units = 0, hundredths = 0;
    bool hasDecimals = false;
    const CString items = WithoutBlanks(pattern.substr(0, pattern.find('#')));
    for (char character : items.View()) {
        if (character == 'S') {
            // The symbol may be left out where a digit, the decimal symbol or the end comes
            // instead. Before another character it is required, so "-5" fails by "SX.Y" and is
            // left to the negative pattern.
            const bool mayLack =
                currencySymbol.IsEmpty() || reader.IsAtEnd() || reader.IsAtDigit() || reader.IsAt(decimalSymbol);
            if (!reader.Take(currencySymbol) && !mayLack)
                return FALSE;
        } else if (character == '.')
            hasDecimals |= reader.Take(decimalSymbol);
        else if (character == 'X' || character == 'x')
            units = reader.TakeUnits();
        else if (character == 'Y' || character == 'y')
            hundredths = hasDecimals ? reader.TakeHundredths() : 0;
        else if (!reader.Take(character))
            return FALSE;
    }
    // Text left over is a refusal: "5.50" doesn't fit "X", as nothing there takes the decimals.
    if (!reader.IsAtEnd() || units > CMoney::kMaximumUnits)
        return FALSE;
    *this = CCurrency(CMoney(units, hundredths, !positive));
    return TRUE;
}

BOOL CCurrency::Parse(std::string_view text, std::string_view positivePattern, std::string_view negativePattern) {
    const CString positive = positivePattern.empty() ? GetLocalePositiveCurrencyFormat() : CString(positivePattern);
    const CString negative = negativePattern.empty() ? GetLocaleNegativeCurrencyFormat() : CString(negativePattern);
    // The order matters: text that fits both patterns counts as positive.
    return ParseWithPattern(text, positive.View(), TRUE) || ParseWithPattern(text, negative.View(), FALSE);
}

COLORREF GetCurrencyColour(std::string_view pattern) {
    static constexpr struct {
        std::string_view mark;
        COLORREF colour;
    } kColours[] = {{"#red", RGB(255, 0, 0)}, {"#blue", RGB(0, 0, 255)}, {"#green", RGB(0, 147, 0)}};
    // Without '#' the start is the pattern's end, as substr would throw for npos. The empty mark
    // then matches no colour.
    const std::string_view mark = pattern.substr(std::min(pattern.find('#'), pattern.size()));
    for (const auto &colour : kColours)
        if (mark == colour.mark)
            return colour.colour;
    return kAutomaticColour;
}

// X, Y and the colour mark stay as they are; just the user's two symbols are filled in.
CString GetCurrencyPatternDisplay(std::string_view pattern) {
    CString text;
    for (char character : pattern)
        if (character == 'S')
            text += g_strCurrencySymbol;
        else if (character == '.')
            text += g_strCurrencyFractionalSymbol;
        else
            text += character;
    return text;
}

static CCurrencyFormatChoices BuildCurrencyFormatChoices() {
    CCurrencyFormatChoices choices;
    choices.positive = {"SX.Y", "SX.y", "S X.Y", "S X.y", "X.Y", "X.y", "X.YS", "X.yS", "XS", "S X", "X", "SX"};
    for (const char *coloured :
         {"X.YS", "X.yS", "S X.Y", "S X.y", "X.Y", "X.y", "SX.Y", "SX.y", "XS", "S X", "X", "SX"})
        choices.positive.Add(CString(coloured) + "#blue");

    // Each with decimals, with decimals unless 00, and without; then all of them in red. With the symbol, and without.
    const CStringArray withSymbol{"-SX.Y", "S-X.Y",  "SX.Y-",  "(X.YS)", "-X.YS", "X.Y-S",
                                  "X.YS-", "-X.Y S", "-S X.Y", "S X.Y-", "(SX.Y)"};
    for (const CStringArray &patterns : {withSymbol, CStringArray{"-X.Y", "X.Y-", "(X.Y)"}}) {
        // Marks where this round begins, so that the red copies are made of its own patterns and
        // not of the round before. The 11 patterns with a symbol give 33 and then 66 entries, the
        // 3 without give 18.
        const int first = choices.negative.GetSize();
        for (const CString &pattern : patterns) {
            choices.negative.Add(pattern);
            choices.negative.Add(ReplaceChar(pattern.View(), 'Y', "y"));
        }
        for (const CString &pattern : patterns)
            choices.negative.Add(ReplaceAll(pattern.View(), ".Y", ""));
        // The end is taken once, before the loop, because each step makes the array longer.
        for (int i = first, end = choices.negative.GetSize(); i < end; ++i)
            choices.negative.Add(choices.negative[i] + "#red");
    }
    return choices;
}

const CCurrencyFormatChoices &GetCurrencyFormatChoices() {
    // Built at the first call and kept until the program ends, so callers may hold on to the
    // reference.
    static const CCurrencyFormatChoices choices = BuildCurrencyFormatChoices();
    return choices;
}
