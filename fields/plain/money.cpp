/*
 * Does the arithmetic of amounts packed into one DWORD, and stores them in archives. Sums go
 * through GetTotal in whole hundredths, so no rounding creeps in, and results return through the
 * constructor, which caps the units and packs the word again.
 */
#include "fields/plain/money.h"

#include "core/program/errors.h"

#include <algorithm>
#include <cmath>

// The hundredths must be 0 to 99 here, as only the units are capped. Zero never gets the sign, so
// that == on the words finds both zeros equal.
CMoney::CMoney(int units, int hundredths, bool negative)
    : m_word(DWORD(std::min(units, kMaximumUnits)) | DWORD(hundredths) << 24) {
    if (negative && m_word != 0)
        m_word |= 1u << 31;
}

CMoney CMoney::FromWord(DWORD word) {
    CMoney money;
    money.m_word = word;
    return money;
}

double CMoney::GetDouble() const {
    const double amount = GetUnits() + GetHundredths() / 100.0;
    return IsNegative() ? -amount : amount;
}

CMoney &CMoney::SetDouble(double amount) {
    // Written as a negation so that NaN becomes zero as well.
    if (!(std::abs(amount) > 0.005))
        return *this = CMoney();
    double units;
    const double fraction = std::modf(std::abs(amount), &units);
    // Rounds to the nearest hundredth: 1.999 gives 100, which is carried and makes 2.00. At the
    // maximum there is no carry, and 99 stays.
    int hundredths = int((fraction + 0.005) * 100);
    if (hundredths == 100 && units < kMaximumUnits) {
        hundredths = 0;
        ++units;
    }
    return *this = CMoney(int(std::min<double>(units, kMaximumUnits)), std::min(hundredths, 99), amount < 0);
}

std::int64_t CMoney::GetTotal() const {
    const std::int64_t total = std::int64_t(GetUnits()) * 100 + GetHundredths();
    return IsNegative() ? -total : total;
}

CMoney &CMoney::Add(const CMoney &other) {
    constexpr std::int64_t most = std::int64_t(kMaximumUnits) * 100 + 99;
    const std::int64_t sum = GetTotal() + other.GetTotal();
    const int total = int(std::min(std::abs(sum), most));
    return *this = CMoney(total / 100, total % 100, sum < 0);
}

int CMoney::GetSortKey() const {
    // Seven bits hold the hundredths, so 5.25 is 5 * 128 + 25 = 665. The complement turns the
    // order round for negative amounts: -0.01 is -2, below -1 and zero.
    const int magnitude = GetUnits() << 7 | GetHundredths();
    return IsNegative() ? ~magnitude : magnitude;
}

int CMoney::Compare(const CMoney &other) const {
    const int key = GetSortKey(), otherKey = other.GetSortKey();
    return key < otherKey ? -1 : key > otherKey;
}

void CCurrency::Write(CArchive &archive, const CCurrency &currency) {
    archive << BYTE(0) << BYTE(currency.m_hasValue != FALSE);
    if (currency.m_hasValue)
        archive << currency.m_amount.GetWord();
}

void CCurrency::Read(CArchive &archive, CCurrency &currency) {
    constexpr UINT kCurrencyExpected = 8074;
    BYTE version, hasValue;
    archive >> version >> hasValue;
    if (version != 0)
        ThrowFileFormatError(kCurrencyExpected, 0);
    if (hasValue > 1)
        ThrowFileFormatError(kCurrencyExpected, 1);
    if (hasValue) {
        DWORD word;
        archive >> word;
        currency.m_amount = CMoney::FromWord(word);
    }
    currency.m_hasValue = hasValue;
}
