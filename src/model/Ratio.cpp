/*
 * Scales a whole number by the ratio, keeping the result within int32_t.
 */
#include "model/Ratio.h"

#include <limits>

int32_t Ratio::Apply(int32_t value) const
{
    const float result = Value() * static_cast<float>(value);
    constexpr auto most = std::numeric_limits<int32_t>::max();
    // As a float the limit rounds up to 2147483648, so equality must be caught too; casting that
    // value would overflow.
    if (result >= static_cast<float>(most))
        return most;
    if (result <= -static_cast<float>(most))
        return -most;
    // The cast drops the fraction: 7 at a ratio of 0.5 gives 3.
    return static_cast<int32_t>(result);
}
