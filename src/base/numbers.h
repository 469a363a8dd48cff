// Rounding and narrowing. Every rule names the one it uses; results reach saves and peers.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

// Brings a number into the range of a small stored type instead of wrapping around.
template <std::integral To, typename From>
constexpr To Saturate(From value) {
    using Limits = std::numeric_limits<To>;
    if constexpr (std::floating_point<From>) {
        if (value != value) return 0;
        if (value <= static_cast<From>(Limits::min())) return Limits::min();
        if (value >= static_cast<From>(Limits::max())) return Limits::max();
    } else {
        if (std::cmp_less(value, Limits::min())) return Limits::min();
        if (std::cmp_greater(value, Limits::max())) return Limits::max();
    }
    return static_cast<To>(value);
}

// To the nearest integer; a half goes to the even neighbour: 2.5 gives 2, 3.5 gives 4.
inline float RoundHalfEven(float value) {
    return std::nearbyintf(value);
}
inline double RoundHalfEven(double value) {
    return std::nearbyint(value);
}

// To the nearest integer; a half goes away from zero: 2.5 gives 3, -2.5 gives -3.
inline float RoundHalfAway(float value) {
    return std::roundf(value);
}
inline double RoundHalfAway(double value) {
    return std::round(value);
}

// Towards zero.
inline float Truncate(float value) {
    return std::truncf(value);
}
inline double Truncate(double value) {
    return std::trunc(value);
}

// The same, to an integer type: RoundHalfEven<int32_t>(2.5f) is 2.
template <std::integral To, std::floating_point From>
To RoundHalfEven(From value) {
    return Saturate<To>(RoundHalfEven(value));
}
template <std::integral To, std::floating_point From>
To RoundHalfAway(From value) {
    return Saturate<To>(RoundHalfAway(value));
}
template <std::integral To, std::floating_point From>
To Truncate(From value) {
    return Saturate<To>(Truncate(value));
}

// Adds to a stored number that stops at the end of its range: AddTo(unit.Morale, 5).
template <std::integral To, typename Amount>
void AddTo(To& number, Amount amount) {
    if constexpr (std::floating_point<Amount>) {
        number = Saturate<To>(static_cast<double>(number) + amount);
    } else {
        number = Saturate<To>(static_cast<int64_t>(number) + static_cast<int64_t>(amount));
    }
}
