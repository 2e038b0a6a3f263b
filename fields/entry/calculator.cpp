/*
 * Works as a pocket calculator driven by single keys. Digits build up m_entry as text; an operator
 * key first applies the pending operation to m_value and that entry, then becomes pending itself.
 * There is no precedence: 2 + 3 * 4 = gives 20. ShowValue writes the result back as the entry,
 * rounded to fit the display, and a failure blocks all but the clear keys.
 */
#include "fields/entry/calculator.h"

#include "core/texts/numbers.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kExactDigits = 15; // of a double
constexpr int kMostWholeDigits = 13;

struct CDigits {
    explicit CDigits(const CString &text) {
        const int point = text.Find('.');
        // The sign is not a digit: "-12.5" has 2 whole digits and 1 decimal.
        whole = (point < 0 ? text.GetLength() : point) - (text.Left(1) == "-");
        decimals = point < 0 ? 0 : text.GetLength() - point - 1;
    }
    int whole, decimals;
};

CString FormatNumber(double value, int decimals) { // "12.5", "12."
    CString text;
    // The # keeps the point even without decimals, so trimming turns "100." into itself and not
    // into "1".
    text.Format("%#.*f", decimals, value);
    text.TrimRight("0");
    return text == "-0." ? "0." : text;
}

} // namespace

int CCalculator::GetMostDecimals() const { return std::min(m_capacity, kExactDigits); }
// Below one the leading zero takes a place without adding precision, hence the extra digit.
int CCalculator::GetMostDigits(bool isBelowOne) const { return std::min(m_capacity, kExactDigits + isBelowOne); }

void CCalculator::SetValue(double value) {
    Reset();
    m_value = value;
    ShowValue();
}

void CCalculator::ShowValue() {
    const int mostDigits = GetMostDigits(std::abs(m_value) < 1);
    for (int decimals = GetMostDecimals();;) { // rounding may add a whole digit
        const CString text = FormatNumber(m_value, decimals);
        const CDigits digits(text);
        // Checked again after each rounding: with a capacity of 8, 99999999.9 is cut to no
        // decimals, becomes "100000000." and fails.
        if (digits.whole > std::min(mostDigits, kMostWholeDigits)) {
            m_hasFailed = true;
            return;
        }
        if (digits.whole + digits.decimals <= mostDigits) {
            m_entry = text;
            return;
        }
        decimals = mostDigits - digits.whole;
    }
}

CString CCalculator::GetDisplay() const {
    if (m_hasFailed)
        return "Error ";
    if (m_entry.IsEmpty())
        return "0.";
    return m_entry.Find('.') < 0 ? m_entry + "." : m_entry;
}

bool CCalculator::Press(char key) {
    // Tested before the failure check, as otherwise nothing could end the error state.
    if (key == kClear || (key == kClearEntry && m_hasFailed))
        return Reset(), true;
    if (m_hasFailed)
        return false;
    if (IsDigitChar(key))
        return AddDigit(key);
    switch (key) {
    case '.':
        AddPoint();
        break;
    case kDelete:
        // A result cannot be shortened, only a number being typed.
        if (!m_isEntryDone)
            m_entry = m_entry.Left(m_entry.GetLength() - 1);
        break;
    case kClearEntry:
        // The pending operation survives: 5 + 3, clear entry, 4 = gives 9.
        m_entry.Empty();
        m_isEntryDone = true;
        break;
    default:
        Operate(key);
    }
    return true;
}

void CCalculator::BeginEntry() {
    // A result stays on display until the next digit or point; only that first key empties it.
    if (std::exchange(m_isEntryDone, false))
        m_entry.Empty();
}

bool CCalculator::AddDigit(char digit) {
    BeginEntry();
    // Leading zeros are accepted but not kept, since an empty entry already shows as "0.".
    if (digit == '0' && m_entry.IsEmpty())
        return true;
    const CDigits digits(m_entry);
    if (digits.decimals >= GetMostDecimals() || (m_entry.Find('.') < 0 && digits.whole >= kMostWholeDigits) ||
        digits.whole + digits.decimals >= GetMostDigits(m_entry.Left(1) == "0"))
        return false;
    m_entry += digit;
    return true;
}

void CCalculator::AddPoint() {
    BeginEntry();
    if (m_entry.Find('.') < 0)
        m_entry += m_entry.IsEmpty() ? "0." : ".";
}

void CCalculator::Operate(char key) {
    double entry = 0;
    ParseDouble(m_entry, entry);
    if (key == '%')
        m_value = m_pending == '*' || m_pending == '/' ? entry * m_value / 100 : 0;
    else if (m_pending == '+')
        m_value += entry;
    else if (m_pending == '-')
        m_value -= entry;
    else if (m_pending == '*')
        m_value *= entry;
    else if (m_pending != '/')
        m_value = entry;
    else if (entry != 0)
        m_value /= entry;
    else
        m_hasFailed = true;
    m_isEntryDone = true;
    // After = or % nothing is pending, so the next operator takes the displayed number as its
    // starting value.
    m_pending = key == '=' || key == '%' ? 0 : key;
    ShowValue();
}
