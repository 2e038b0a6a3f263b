/*
 * Implements fixed-point decimals for percentages and lengths as a whole count of the last decimal
 * place. Doubles are the way in and out: text is parsed to a double, converted from the unit to
 * inches where needed, and rounded by SetDouble. The typed variants first run SplitTyped, which
 * refuses input that the lenient readers would partly ignore. Measurements depend on the shared
 * g_nMeasurementUnits, both for display and for numbers typed without a unit.
 */
#include "persist/decimal.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"

#include <algorithm>
#include <cmath>

namespace {

// Indexed by a count of places, so it must reach kMaxPlaces. With 8 places and values below 2^32
// the units stay below about 4.3e17, which fits 64 bits.
constexpr std::int64_t kPowers[] = {1, 10, 100, 1000, 10000, 100000, 1000000, 10000000, 100000000};
constexpr double kLimit = 4294967296.0;

struct Unit {
    const char *suffix;
    double perInch;
};
// The first four as g_nMeasurementUnits counts them, then what else people type.
constexpr Unit kUnits[] = {{"in", 1}, {"mm", 25.4}, {"cm", 2.54}, {"pt", 72}, {"inch", 1}, {"inches", 1}, {"\"", 1}};

// No suffix means the user's own unit, while an unknown suffix gives null. Callers decide what
// null means: ParseMeasurement takes inches, ParseTypedMeasurement refuses.
const Unit *FindUnit(CString suffix) {
    TrimString(suffix);
    if (suffix.IsEmpty())
        return &kUnits[g_nMeasurementUnits];
    const auto unit =
        std::ranges::find_if(kUnits, [&](const Unit &each) { return suffix.CompareNoCase(each.suffix) == 0; });
    return unit != std::end(kUnits) ? unit : nullptr;
}

// The number in front of a text, 0 when it has none, and what follows it.
BOOL TakeNumber(const CString &text, double &number, CString &rest) {
    CString trimmed = text;
    TrimString(trimmed);
    const CString digits = trimmed.SpanIncluding("-.0123456789");
    rest = trimmed.Mid(digits.GetLength());
    number = 0;
    return digits.IsEmpty() || ParseDouble(digits.View(), number);
}

// Gives a typed number the form that TakeNumber reads to its end. False when it has none.
bool SplitTyped(CString text, CString &number, CString &suffix) {
    TrimString(text);
    number = text.SpanIncluding("-.,0123456789");
    suffix = text.Mid(number.GetLength());
    TrimString(suffix);
    // Blank input is accepted and later read as 0; a suffix without a number is refused.
    if (number.IsEmpty())
        return suffix.IsEmpty();
    const int point = number.FindOneOf(".,");
    const CString decimals = number.Mid(point + 1);
    // With a comma as group symbol, "1,234" could mean a thousand or a fraction, so it is refused,
    // while "12,50" passes. This must be settled before the commas are replaced below.
    const bool isThousand =
        point > 0 && number[point] == ',' && g_strCurrencyGroupSymbol == "," && decimals.GetLength() == 3;
    number.Replace(',', '.');
    // Refuses a minus sign after the first character and a second separator, as in "1.2.3".
    return number.Find('-', 1) < 0 && (point < 0 || decimals.FindOneOf(".,") < 0) && !isThousand;
}

} // namespace

double CDecimal::GetDouble() const {
    const std::int64_t power = kPowers[m_places];
    // Whole part and remainder are converted separately because a large unit count exceeds the 53
    // bits that a double holds exactly. Both carry the sign: -250 at 2 places gives -2 + -0.5.
    return double(m_units / power) + double(m_units % power) / double(power);
}

void CDecimal::SetDouble(double value) {
    const double power = double(kPowers[m_places]), half = 5 / (10 * power);
    const double magnitude = std::min(std::abs(value), kLimit - 1);
    m_units = 0;
    // Written as a negation so that NaN, for which comparisons are false, also ends as 0.
    if (!(magnitude > half))
        return;
    const double whole = std::floor(magnitude);
    // Adding half a unit before the cut rounds the magnitude. At 2 places, 2.346 gives 200 + 35 =
    // 235, and 1.999 gives 100 + 100 = 200, so a carry needs no special case. The sign is put back
    // afterwards.
    m_units = std::int64_t(whole) * kPowers[m_places] + std::int64_t((magnitude - whole + half) * power);
    if (value < 0)
        m_units = -m_units;
}

void CDecimal::SetPlaces(int places) {
    if (places > m_places)
        m_units *= kPowers[places - m_places];
    else
        m_units /= kPowers[m_places - places];
    m_places = places;
}

int CDecimal::Compare(const CDecimal &other) const {
    CDecimal a = *this, b = other;
    // Both copies go to the larger number of places, so nothing is cut: 1.5 as 15 and 1.50 as 150
    // both become 150.
    const int places = std::max(m_places, other.m_places);
    a.SetPlaces(places);
    b.SetPlaces(places);
    return (a.m_units > b.m_units) - (a.m_units < b.m_units);
}

void CDecimal::Add(const CDecimal &other) { SetDouble(GetDouble() + other.GetDouble()); }

CDecimal DecimalDifference(const CDecimal &a, const CDecimal &b) {
    return CDecimal(a.GetDouble() - b.GetDouble(), std::max(a.GetPlaces(), b.GetPlaces()));
}

CString CDecimal::FormatText() const {
    const std::int64_t power = kPowers[m_places], magnitude = std::abs(m_units);
    CString text = FormatUIntText(UINT(magnitude / power));
    if (m_places > 0) {
        text += "." + FormatIntText(int(magnitude % power), m_places);
        // Two separate trims keep the zeros of the whole part: "100.00" becomes "100." and then
        // "100", whereas trimming both characters at once would leave "1".
        text.TrimRight("0");
        text.TrimRight(".");
    }
    return m_units < 0 ? "-" + text : text;
}

BOOL CDecimal::SetText(const CString &text) {
    double number;
    CString rest;
    if (!TakeNumber(text, number, rest) || std::abs(number) >= kLimit)
        return FALSE;
    SetDouble(number);
    return TRUE;
}

BOOL CDecimal::SetTypedText(const CString &text) {
    CString number, suffix;
    return SplitTyped(text, number, suffix) && (suffix.IsEmpty() || suffix == "%") && SetText(number);
}

CString CDecimal::FormatMeasurement() const {
    const Unit &unit = kUnits[g_nMeasurementUnits];
    const double value = GetDouble() * unit.perInch;
    double shown;
    int places = 0;
    // Looks for the fewest places that convert back to the same stored value. 297 mm is held as
    // 11.69291 inches, which is 296.99991 mm; rounded to 297 it gives 11.69291 again, so the loop
    // stops at 0 places. It ends at m_places at the latest.
    for (;; ++places) {
        const double power = double(kPowers[places]);
        shown = std::round(value * power) / power;
        if (places == m_places || CDecimal(shown / unit.perInch, m_places) == *this)
            break;
    }
    return FormatFixed(shown, std::max(places, 1)) + " " + unit.suffix;
}

BOOL CDecimal::ParseMeasurement(const CString &text) {
    double number;
    CString suffix;
    if (!TakeNumber(text, number, suffix))
        return FALSE;
    const Unit *unit = FindUnit(suffix);
    number /= unit ? unit->perInch : 1;
    // The limit is checked after the conversion because it applies to the stored inches, not to
    // the typed figure.
    if (std::abs(number) >= kLimit)
        return FALSE;
    SetDouble(number);
    return TRUE;
}

BOOL CDecimal::ParseTypedMeasurement(const CString &text) {
    CString number, suffix;
    // The parts are joined again because SplitTyped has turned a decimal comma into a point: "12,5
    // cm" is parsed as "12.5cm".
    return SplitTyped(text, number, suffix) && FindUnit(suffix) && ParseMeasurement(number + suffix);
}

CString ValidatePercentageShares(std::span<const CDecimal> shares, const CDecimal *extra, const CString &singular,
                                 const CString &plural) {
    const CDecimal one(1, CDecimal::kLengthPlaces), hundred(100, CDecimal::kLengthPlaces);
    std::vector<CDecimal> all(shares.begin(), shares.end());
    if (extra)
        all.push_back(*extra);
    CDecimal total(CDecimal::kLengthPlaces);
    CString text;
    for (const CDecimal &share : all) {
        if (share.Compare(one) < 0 || share.Compare(hundred) > 0) {
            text.Format("All %s should be positive amounts between 1 and 100", plural.GetString());
            return text;
        }
        total.Add(share);
    }
    // The comparison is exact at five places: 33.33 three times makes 99.99 and is refused, while
    // 33.33, 33.33 and 33.34 pass. An empty set totals 0 and is refused too.
    if (total != hundred)
        text.Format("The %s given here must add up to 100.\n(each %s is expressed as a percentage of the total %s "
                    "available)",
                    plural.GetString(), singular.GetString(), singular.GetString());
    return text;
}
