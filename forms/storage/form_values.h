#pragma once

#include "persist/decimal.h"
#include "platform/data/base/geometry.h"

// The values that forms are made of.

inline constexpr double kLongestLength = 1000; // inches; what a text states beyond it is cut to it

inline CDecimal Inches(double value) { return {value, CDecimal::kMaxPlaces}; }
inline CDecimal Percent(double value) { return {value, 5}; }
inline bool IsAboveZero(const CDecimal &value) { return value.GetDouble() > 0; }
CDecimal LimitLength(const CDecimal &inches);

// To the nearest unit of a device with that many to the inch.
int ToDeviceLength(double inches, double resolution);
inline int ToDeviceLength(const CDecimal &inches, double resolution) {
    return ToDeviceLength(inches.GetDouble(), resolution);
}

// Times to / from. What has a width and a height keeps one unit of each at least.
CSize ScaleSize(CSize size, CSize to, CSize from);

// Units to the inch of a drawing, which a zoom makes fractions.
struct CResolution {
    double x = 0, y = 0;
};

// On or off, used like an int. A text may hold a third state, 2: it counts as on, and is written as it was read.
class CSwitch {
public:
    constexpr CSwitch() = default;
    constexpr explicit CSwitch(int state) : m_state(state) {}
    constexpr CSwitch &operator=(int state) { return m_state = state, *this; }
    constexpr operator int &() { return m_state; }
    constexpr operator int() const { return m_state; }
    friend constexpr bool operator==(const CSwitch &a, const CSwitch &b) { return !a.m_state == !b.m_state; }

private:
    int m_state = FALSE;
};
