/*
 * Reads, writes and evaluates the rules by which a form states lengths and positions. A rule is
 * kept as a mode with its value and turned into layout units only when the form is laid out. The
 * resolvable tests must succeed before the conversions are called, because those take it for
 * granted that a box referred to exists and has its size.
 */
#include "forms/box/box_measure.h"

#include "core/texts/numbers.h"
#include "forms/form/form.h"

#include <algorithm>
#include <vector>

namespace {

// Indexed by EAnchor in both directions: 'U' is at 5, which is kAfterBox.
constexpr std::string_view kAnchorLetters = "pPlLuU";

bool IsResolvable(const CBoxMeasure &measure, const CForm &form, UINT needed) {
    if (measure.m_mode != CBoxMeasure::kOfBox)
        return true;
    const CBox *box = form.FindBoxByNumber(measure.m_referenceNumber);
    return box && (box->m_layoutState & needed);
}

int Evaluate(const CBoxMeasure &measure, const CForm &form, int CSize::*axis) {
    const bool isFixed = measure.m_mode == CBoxMeasure::kFixed;
    const double stated = (isFixed ? measure.m_amount : measure.m_percentage).GetDouble();
    double units;
    if (isFixed)
        units = ToDeviceLength(stated, form.m_layout.resolution.*axis);
    else if (measure.m_mode == CBoxMeasure::kOfPage)
        units = stated * form.m_layout.printableSize.*axis / 100;
    else
        units = stated * form.FindBoxByNumber(measure.m_referenceNumber)->m_layoutSize.*axis / 100;
    // Half of a printable width of 2400 gives 1200, while 0.01% gives 0.24 and is raised to 1.
    // Clamping before the cast keeps the value within the range of an int.
    return int(std::clamp<double>(units, stated == 0 ? 0 : 1, kFarthestInLayout));
}

} // namespace

// A value left over from another mode does not count: two rules for 50% of the page are equal
// whatever their m_amount.
BOOL CBoxMeasure::IsEqual(const CBoxMeasure &other) const {
    if (m_mode != other.m_mode)
        return FALSE;
    if (m_mode == kFixed)
        return m_amount == other.m_amount;
    return m_percentage == other.m_percentage && (m_mode != kOfBox || m_referenceNumber == other.m_referenceNumber);
}

CString CBoxMeasure::ToText() const {
    if (m_mode == kFixed)
        return "aa" + m_amount.FormatMeasurement();
    return (m_mode == kOfBox ? "ab" + FormatIntText(m_referenceNumber) + "," : "ap") + m_percentage.FormatPercent();
}

// Reset leaves the mode at kOfPage, so "ap" need not set it.
BOOL CBoxMeasure::FromText(const CString &text) {
    Reset();
    const CString kind = text.Left(2), value = text.Mid(2);
    if (kind == "ap")
        return m_percentage.SetText(value);
    if (kind == "aa") {
        m_mode = kFixed;
        const BOOL isRead = m_amount.ParseMeasurement(value);
        m_amount = LimitLength(m_amount);
        return isRead;
    }
    // In "ab3,50%" the value is "3,50%", the digits are "3", the comma is at index 1 and the
    // percentage starts at 2. The mode changes only after number and comma are accepted.
    const CString digits = value.SpanIncluding("0123456789");
    if (kind != "ab" || !ParseIntText(digits.View(), m_referenceNumber) || m_referenceNumber <= 0 ||
        value[digits.GetLength()] != ',')
        return FALSE;
    m_mode = kOfBox;
    return m_percentage.SetText(value.Mid(digits.GetLength() + 1));
}

BOOL CBoxMeasure::IsWidthResolvable(const CForm &form) const { return IsResolvable(*this, form, CBox::kHasWidth); }
BOOL CBoxMeasure::IsHeightResolvable(const CForm &form) const { return IsResolvable(*this, form, CBox::kHasHeight); }
int CBoxMeasure::ToDeviceWidth(const CForm &form) const { return Evaluate(*this, form, &CSize::cx); }
int CBoxMeasure::ToDeviceHeight(const CForm &form) const { return Evaluate(*this, form, &CSize::cy); }

CString CBoxPosition::ToText() const {
    return kAnchorLetters[m_anchor] + FormatIntText(m_referenceNumber) + ":" + m_offset.ToText();
}

BOOL CBoxPosition::FromText(const CString &text) {
    const std::size_t anchor = kAnchorLetters.find(text[0]);
    const int colon = text.Find(':');
    if (anchor == kAnchorLetters.npos || colon < 0)
        return FALSE;
    // Set before the number is checked, since IsAtBox depends on it: a margin anchor accepts 0,
    // the others need a box number from 1.
    m_anchor = int(anchor);
    return ParseIntText(text.Mid(1, colon - 1).View(), m_referenceNumber) && m_referenceNumber >= (IsAtBox() ? 1 : 0) &&
           m_offset.FromText(text.Mid(colon + 1));
}

std::span<const CBoxMeasure> StandardBoxMeasures() {
    static const std::vector<CBoxMeasure> measures = [] {
        std::vector<CBoxMeasure> all;
        // These must stay in front, so that an index equals its percentage;
        // CBoxSettings::SetFullPage takes index 100.
        for (int percent = 0; percent <= 100; ++percent)
            all.push_back(CBoxMeasure::OfPage(percent));
        for (const double inches : {0.0, 0.02, 0.1, 0.25, 0.5, 1.0, 2.0, 3.0, 4.0, 5.0, 6.0})
            all.push_back(CBoxMeasure::Fixed(inches));
        return all;
    }();
    return measures;
}
