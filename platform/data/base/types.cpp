/*
 * Scales a whole number by a fraction in 64 bits, on absolute values, and puts the sign back at
 * the end.
 */
#include "platform/data/base/types.h"

#include <cstdlib>
#include <limits>

int MulDiv(int value, int numerator, int denominator) {
    if (denominator == 0)
        return -1;
    const std::int64_t product = std::int64_t(value) * numerator;
    const std::int64_t divisor = std::llabs(denominator);
    // Half the divisor added rounds to the nearest: 7 * 1 / 2 becomes (7 + 1) / 2 = 4, and -7
    // gives -4.
    const std::int64_t size = (std::llabs(product) + divisor / 2) / divisor;
    const std::int64_t result = (product < 0) == (denominator < 0) ? size : -size;
    if (result > std::numeric_limits<int>::max() || result < std::numeric_limits<int>::min())
        return -1;
    return int(result);
}
