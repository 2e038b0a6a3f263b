#pragma once

#include "forms/storage/form_values.h"

class CForm;

// No box lies further from the first page's corner, in layout units; sums of a few of these still fit an int.
inline constexpr int kFarthestInLayout = 200'000'000;

// A width, a height or a distance. Other boxes are known by their numbers, never by name or place.
//
//   "aa0.5 in"   "ap50%" of the printable page   "ab3,50%" of box 3
class CBoxMeasure {
public:
    enum EMode : int { kFixed, kOfPage, kOfBox };

    static CBoxMeasure Fixed(double inches) { return {kFixed, Percent(0), Inches(inches)}; }
    static CBoxMeasure OfPage(double percent) { return {kOfPage, Percent(percent)}; }
    static CBoxMeasure OfBox(int number, double percent) { return {kOfBox, Percent(percent), Inches(0), number}; }

    void Reset() { *this = CBoxMeasure(); }
    void SetAmount(const CDecimal &inches) { *this = {kFixed, Percent(0), inches}; }
    BOOL IsEqual(const CBoxMeasure &other) const; // in what the mode uses
    friend bool operator==(const CBoxMeasure &a, const CBoxMeasure &b) { return a.IsEqual(b); }

    CString ToText() const;
    BOOL FromText(const CString &text);

    // While the form is laid out. A rule that is not 0 gives one unit at least.
    BOOL IsWidthResolvable(const CForm &form) const;
    BOOL IsHeightResolvable(const CForm &form) const;
    int ToDeviceWidth(const CForm &form) const;
    int ToDeviceHeight(const CForm &form) const;

    int m_mode = kOfPage;
    CDecimal m_percentage = Percent(0);
    CDecimal m_amount = Inches(0);
    int m_referenceNumber = 0;
};

// Where a box stands, across or down: at a distance from a margin or from a side of another box.
//
//   anchor letter, number of the other box, ":", distance: "U4:aa0.1 in"
class CBoxPosition {
public:
    enum EAnchor : int {
        kFromStartMargin, // p: the left or top one
        kFromEndMargin,   // P
        kBeforeBox,       // l: to its left, or above it
        kAtBoxStart,      // L: aligned with its left or top side
        kAtBoxEnd,        // u
        kAfterBox,        // U: to its right, or below it
    };

    void Reset() { *this = CBoxPosition(); }
    void Set(int anchor, const CBoxMeasure &offset, int referenceNumber) { *this = {anchor, offset, referenceNumber}; }
    bool IsAtBox() const { return m_anchor >= kBeforeBox; }
    friend bool operator==(const CBoxPosition &, const CBoxPosition &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text);

    int m_anchor = kFromStartMargin;
    CBoxMeasure m_offset = {};
    int m_referenceNumber = 0;
};

// For whoever builds forms: 0 to 100 are that much of the page; from 101 on, 0, 0.02, 0.1, 0.25, 0.5 and 1 to 6 inches.
std::span<const CBoxMeasure> StandardBoxMeasures();

// In the order of the modes and anchors.
inline constexpr char WidthModeChoices[] =
    "Fixed amount,Percentage of printable page width,Percentage of the width of another box";
inline constexpr char HeightModeChoices[] =
    "Fixed amount,Percentage of printable page height,Percentage of the height of another box";
inline constexpr char HorizontalAnchorChoices[] =
    "From the left margin of the printable page,From the right margin of the printable page,"
    "To the left of another box,Align to the right of another box's left side,"
    "Align to the left of another box's right side,To the right of another box";
inline constexpr char VerticalAnchorChoices[] =
    "From the top margin of the printable page,From the bottom margin of the printable page,"
    "Above another box,Align below another box's top side,Align above another box's bottom side,Below another box";
