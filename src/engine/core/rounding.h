// The ways in which the game makes whole numbers. Each has its own name, since prices and map cells hang on them.
#pragma once

#include <cmath>
#include <concepts>

// 0.5 gives 0, 1.5 and 2.5 give 2. What the game does where nothing else is said.
template <std::floating_point Number>
Number RoundHalfEven(Number value) {
    return std::nearbyint(value);
}

// 0.5 gives 1, -0.5 gives -1.
template <std::floating_point Number>
Number RoundHalfAway(Number value) {
    return std::round(value);
}

// -0.5 gives -1.
template <std::floating_point Number>
Number RoundDown(Number value) {
    return std::floor(value);
}

// -0.5 and 0.5 give 0.
template <std::floating_point Number>
Number Truncate(Number value) {
    return std::trunc(value);
}

// Truncates too. What no int can hold gives the nearest one, and what is no number gives 0.
inline int ToInt(double value) {
    if (value >= 2147483647.0)
        return 2147483647;
    if (value <= -2147483648.0)
        return -2147483647 - 1;
    return std::isnan(value) ? 0 : int(value);
}
