#pragma once

#include "platform/data/base/string.h"

#include <cstdint>
#include <span>

// Percentages and lengths: a number with a fixed count of decimal places, below 2^32. Lengths are held in inches and
// shown in the user's unit (g_nMeasurementUnits).
class CDecimal {
public:
    static constexpr int kMaxPlaces = 8;
    static constexpr int kLengthPlaces = 5;

    CDecimal() = default;
    explicit CDecimal(int places) : m_places(places) {}
    CDecimal(double value, int places) : m_places(places) { SetDouble(value); }
    static CDecimal CDecimalForLength(double inches = 0) { return CDecimal(inches, kLengthPlaces); }

    void Clear() { m_units = 0; }
    double GetDouble() const;
    void SetDouble(double value); // rounded, halves up
    int GetPlaces() const { return m_places; }
    void SetPlaces(int places); // cut, not rounded

    int Compare(const CDecimal &other) const; // -1, 0 or 1, whatever the places
    friend bool operator==(const CDecimal &a, const CDecimal &b) { return a.Compare(b) == 0; }
    void Add(const CDecimal &other);

    // "12.5"; "12.5%"
    CString FormatText() const;
    CString FormatPercent() const { return FormatText() + "%"; }
    // Reads the digits in front and ignores what follows; without any, the value is 0. FALSE leaves it alone.
    BOOL SetText(const CString &text);
    BOOL SetTypedText(const CString &text); // FALSE too when anything would be ignored

    // "297 mm". A length that was entered comes back as it was typed.
    CString FormatMeasurement() const;
    BOOL ParseMeasurement(const CString &text);      // an unknown unit counts as inches
    BOOL ParseTypedMeasurement(const CString &text); // FALSE when anything would be ignored

private:
    std::int64_t m_units = 0; // of the last place
    int m_places = kMaxPlaces;
};

CDecimal DecimalDifference(const CDecimal &a, const CDecimal &b);

// Empty when every share, the extra one too, is between 1 and 100 and all add up to 100; otherwise what is wrong.
CString ValidatePercentageShares(std::span<const CDecimal> shares, const CDecimal *extra, const CString &singular,
                                 const CString &plural);
