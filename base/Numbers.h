#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <numbers>

#include "base/Errors.h"

/// Arithmetic whose exact result is part of the game's rules.
namespace base {

inline constexpr float Pi = std::numbers::pi_v<float>;

/// Raises when the bounds are crossed. A not-a-number value passes through.
template <typename T>
requires std::integral<T> || std::floating_point<T>
constexpr T Clamp(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    if (low > high) throw ArgumentError("Clamp bounds are crossed");
    return value < low ? low : value > high ? high : value;
}

constexpr float Clamp01(float value) { return Clamp(value, 0.0f, 1.0f); }

/// -1, 0 or +1.
constexpr float Sign(float value) { return value > 0.0f ? 1.0f : value < 0.0f ? -1.0f : 0.0f; }

/// `t` is not clamped.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }

/// How far a value is on its way from `from` to `to`, 0 to 1; 0 where the two are equal.
constexpr float Share(float value, float from, float to) {
    return from == to ? 0.0f : Clamp01((value - from) / (to - from));
}

/// To the nearest whole number; halves go to the even one.
inline float RoundHalfEven(float value) {
    const float floor = std::floor(value);
    const float rest = value - floor;
    if (rest != 0.5f) return rest < 0.5f ? floor : floor + 1.0f;
    return std::fmod(floor, 2.0f) == 0.0f ? floor : floor + 1.0f;
}

inline double RoundHalfEven(double value) {
    const double floor = std::floor(value);
    const double rest = value - floor;
    if (rest != 0.5) return rest < 0.5 ? floor : floor + 1.0;
    return std::fmod(floor, 2.0) == 0.0 ? floor : floor + 1.0;
}

/// Raises instead of wrapping round.
template <std::integral T>
constexpr T CheckedAdd(T a, std::type_identity_t<T> b) {
    T sum{};
    if (__builtin_add_overflow(a, b, &sum)) throw InvalidOperationError("Arithmetic overflow");
    return sum;
}

/// Towards zero. Values that the integer cannot hold, and not-a-number, give its nearest bound, and 0.
template <std::integral To, std::floating_point From>
constexpr To Truncate(From value) {
    if (__builtin_isnan(value)) return To{0};
    if (value <= static_cast<From>(std::numeric_limits<To>::min())) return std::numeric_limits<To>::min();
    if (value >= static_cast<From>(std::numeric_limits<To>::max())) return std::numeric_limits<To>::max();
    return static_cast<To>(value);
}

} // namespace base
