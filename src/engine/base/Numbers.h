#pragma once

#include <cstdint>
#include <limits>

// Without the fraction, and never beyond what an int holds; 0 for what is no number.
constexpr int32_t WholePart(float value)
{
    constexpr int32_t most = std::numeric_limits<int32_t>::max();
    if (value >= static_cast<float>(most))
        return most;
    if (value <= -static_cast<float>(most))
        return -most;
    return value == value ? static_cast<int32_t>(value) : 0;
}
