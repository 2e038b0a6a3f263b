#pragma once

#include "platform/data/files/archive.h"

#include <cstdint>

// An amount with two decimals, up to 9,999,999.99 either way; what lies beyond stays there.
//
//   DWORD: bit 31 negative | bits 24-30 hundredths | bits 0-23 whole units
class CMoney {
public:
    static constexpr int kMaximumUnits = 9999999;

    CMoney() = default;
    explicit CMoney(double amount) { SetDouble(amount); }
    CMoney(int units, int hundredths, bool negative);
    static CMoney FromWord(DWORD word);

    DWORD GetWord() const { return m_word; }
    bool IsNegative() const { return m_word >> 31; }
    int GetUnits() const { return m_word & 0xFFFFFF; } // without the sign
    int GetHundredths() const { return m_word >> 24 & 0x7F; }

    double GetDouble() const;
    CMoney &SetDouble(double amount);
    CMoney &Add(const CMoney &other);

    // A number that stands in the order of the amounts.
    int GetSortKey() const;
    int Compare(const CMoney &other) const;
    friend bool operator==(const CMoney &, const CMoney &) = default;

private:
    std::int64_t GetTotal() const;

    DWORD m_word = 0;
};

// Perhaps an amount.
class CCurrency {
public:
    CCurrency() = default;
    explicit CCurrency(CMoney amount) : m_amount(amount), m_hasValue(TRUE) {}
    void SetEmpty() { *this = CCurrency(); }
    friend bool operator==(const CCurrency &, const CCurrency &) = default;

    // BYTE 0 | BYTE 0, or BYTE 1 and the amount
    static void Write(CArchive &archive, const CCurrency &currency);
    static void Read(CArchive &archive, CCurrency &currency);

    // See currency_text.h for the patterns; the one for negative amounts writes the sign itself.
    CString Format(std::string_view positivePattern, std::string_view negativePattern) const;
    // The first pattern that fits counts; an empty one is that of the country. FALSE leaves the amount alone.
    BOOL Parse(std::string_view text, std::string_view positivePattern, std::string_view negativePattern);
    BOOL ParseWithPattern(std::string_view text, std::string_view pattern, BOOL positive);

    CMoney m_amount;
    BOOL m_hasValue = FALSE;
};
