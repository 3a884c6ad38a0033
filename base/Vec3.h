/*
 * Gives positions, directions and velocities one value type of three floats. Sums, products and
 * Lerp can be worked out at compile time, while lengths and distances need std::sqrt at run time.
 * The distances reduce to the length of a difference, and += and -= to the plain operators, so a
 * rule changed there changes for both.
 */
#pragma once

#include <cmath>
#include <cstddef>
#include <string>

namespace base {

/// A point, direction or velocity in the world: metres, X across the court, Y up, Z along it.
struct Vec3 {
    float X = 0.0f;
    float Y = 0.0f;
    float Z = 0.0f;

    // Declared here and defined below the struct, since a Vec3 constant needs the finished type.
    static const Vec3 Zero;
    static const Vec3 Up;

    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
    // Height is left out: (3, 10, 4) gives 5.
    float HorizontalLength() const { return std::sqrt(X * X + Z * Z); }
    constexpr Vec3 Horizontal() const { return {X, 0.0f, Z}; }
    constexpr Vec3 WithY(float y) const { return {X, y, Z}; }
    /// Zero when the vector is too short to have a direction.
    Vec3 Normalized() const;
    bool IsFinite() const { return std::isfinite(X) && std::isfinite(Y) && std::isfinite(Z); }
    /// Two decimals a component: "(1.00, 2.50, -3.00)".
    std::string ToString() const;

    static constexpr float Dot(Vec3 a, Vec3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
    // The order matters: X cross Y is Z, Y cross X is -Z.
    static constexpr Vec3 Cross(Vec3 a, Vec3 b) {
        return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
    }
    static float Distance(Vec3 a, Vec3 b);
    static float HorizontalDistance(Vec3 a, Vec3 b);
    /// `t` is not clamped.
    static constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t);

    // Exact, component by component, with no tolerance; a NaN makes a vector unequal to itself.
    friend constexpr bool operator==(const Vec3&, const Vec3&) = default;
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.X, -a.Y, -a.Z}; }
    friend constexpr Vec3 operator*(Vec3 a, float s) { return {a.X * s, a.Y * s, a.Z * s}; }
    friend constexpr Vec3 operator*(float s, Vec3 a) { return a * s; }
    friend constexpr Vec3 operator/(Vec3 a, float s) { return {a.X / s, a.Y / s, a.Z / s}; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
};

inline constexpr Vec3 Vec3::Zero{};
inline constexpr Vec3 Vec3::Up{0.0f, 1.0f, 0.0f};

inline float Vec3::Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline float Vec3::HorizontalDistance(Vec3 a, Vec3 b) { return (a - b).HorizontalLength(); }
// From 2 to 4, a `t` of 1.5 gives 5, past the end.
constexpr Vec3 Vec3::Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

} // namespace base
