/*
 * Limits lengths, and turns them and sizes into whole units.
 */
#include "forms/storage/form_values.h"

#include <algorithm>
#include <cmath>

CDecimal LimitLength(const CDecimal &inches) {
    const double value = inches.GetDouble();
    return std::abs(value) > kLongestLength ? Inches(std::copysign(kLongestLength, value)) : inches;
}

int ToDeviceLength(double inches, double resolution) {
    // The extra 1e-9 lifts a product just under 1.5 over the edge, so 0.005 x 300 gives 2.
    constexpr double kHalf = 0.5 + 1e-9; // 0.005 x 300 is one and a half, whatever a double makes of it
    return int(std::clamp(inches, -kLongestLength, kLongestLength) * resolution + kHalf);
}

CSize ScaleSize(CSize size, CSize to, CSize from) {
    const CSize scaled(MulDiv(size.cx, to.cx, from.cx), MulDiv(size.cy, to.cy, from.cy));
    // At a hundredth, 3 x 200 becomes 1 x 2, not 0 x 2.
    return size.cx > 0 && size.cy > 0 ? CSize(std::max(scaled.cx, 1), std::max(scaled.cy, 1)) : scaled;
}
