#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <span>

#include "base/Numbers.h"
#include "base/Vec3.h"

/// Geometry of the drawn world: metres, Y up, left-handed (+X right, +Z forward).
namespace engine {

using base::Vec3;

inline constexpr Vec3 Right{1.0f, 0.0f, 0.0f};
inline constexpr Vec3 Up{0.0f, 1.0f, 0.0f};
inline constexpr Vec3 Forward{0.0f, 0.0f, 1.0f};
inline constexpr Vec3 One{1.0f, 1.0f, 1.0f};

inline constexpr float Radians(float degrees) { return degrees * (base::Pi / 180.0f); }
inline constexpr float Degrees(float radians) { return radians * (180.0f / base::Pi); }

/// 3t² - 2t³ of `t` clamped to 0..1.
inline constexpr float Smoothstep(float t) {
    const float x = t < 0.0f ? 0.0f : t > 1.0f ? 1.0f : t;
    return x * x * (3.0f - 2.0f * x);
}

/// Moves `from` towards `to` by at most `step`, and stops there.
inline constexpr float MoveTowards(float from, float to, float step) {
    const float way = to - from;
    return way > step ? from + step : way < -step ? from - step : to;
}

/// Component by component.
inline constexpr Vec3 Scale(Vec3 a, Vec3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
inline constexpr Vec3 Min(Vec3 a, Vec3 b) { return {std::min(a.X, b.X), std::min(a.Y, b.Y), std::min(a.Z, b.Z)}; }
inline constexpr Vec3 Max(Vec3 a, Vec3 b) { return {std::max(a.X, b.X), std::max(a.Y, b.Y), std::max(a.Z, b.Z)}; }
inline constexpr float LengthSquared(Vec3 v) { return Vec3::Dot(v, v); }
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);
/// Degrees between two directions, 0 to 180.
float Angle(Vec3 from, Vec3 to);
inline constexpr Vec3 ProjectOnPlane(Vec3 v, Vec3 normal) {
    const float square = LengthSquared(normal);
    return square > 0.0f ? v - normal * (Vec3::Dot(v, normal) / square) : v;
}

struct Vec2 {
    float X = 0.0f;
    float Y = 0.0f;

    float Length() const { return std::sqrt(X * X + Y * Y); }
    static float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
    static constexpr float Dot(Vec2 a, Vec2 b) { return a.X * b.X + a.Y * b.Y; }
    static constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

    friend constexpr bool operator==(const Vec2&, const Vec2&) = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr Vec2 operator*(Vec2 a, float s) { return {a.X * s, a.Y * s}; }
    friend constexpr Vec2 operator/(Vec2 a, float s) { return {a.X / s, a.Y / s}; }
};

/// Four numbers for a shader, taken as they are.
struct Vec4 {
    float X = 0.0f;
    float Y = 0.0f;
    float Z = 0.0f;
    float W = 0.0f;

    constexpr Vec4() = default;
    constexpr Vec4(float x, float y, float z = 0.0f, float w = 0.0f) : X(x), Y(y), Z(z), W(w) {}
    constexpr explicit Vec4(Vec3 v, float w = 0.0f) : X(v.X), Y(v.Y), Z(v.Z), W(w) {}
    constexpr explicit Vec4(Vec2 v) : X(v.X), Y(v.Y) {}

    constexpr Vec3 Xyz() const { return {X, Y, Z}; }
    constexpr Vec2 Xy() const { return {X, Y}; }
    friend constexpr bool operator==(const Vec4&, const Vec4&) = default;
};

/// A rotation, of length 1. In a product the right factor is applied first.
struct Quaternion {
    float X = 0.0f;
    float Y = 0.0f;
    float Z = 0.0f;
    float W = 1.0f;

    static const Quaternion Identity;

    /// Degrees about an axis of any length; positive turns +Z towards +X about +Y. A zero axis turns nothing.
    static Quaternion AngleAxis(float degrees, Vec3 axis);
    static Quaternion Yaw(float degrees) { return AngleAxis(degrees, engine::Up); }
    /// Degrees about X, Y and Z, applied Z first, then X, then Y.
    static Quaternion Euler(float x, float y, float z);
    static Quaternion Euler(Vec3 degrees) { return Euler(degrees.X, degrees.Y, degrees.Z); }
    /// Turns +Z onto `forward` and +Y as near to `up` as that allows. A zero direction turns nothing.
    static Quaternion Look(Vec3 forward, Vec3 up = engine::Up);
    /// The shortest turn that takes one direction onto the other.
    static Quaternion FromTo(Vec3 from, Vec3 to);
    /// Along the shorter way round, `t` clamped to 0..1.
    static Quaternion Slerp(Quaternion a, Quaternion b, float t);
    /// As `Slerp`, straight across and normalised: cheaper, and near enough for small turns.
    static Quaternion Nlerp(Quaternion a, Quaternion b, float t);
    static Quaternion TurnTowards(Quaternion from, Quaternion to, float degrees);
    /// Degrees between two rotations, 0 to 180.
    static float Angle(Quaternion a, Quaternion b);
    static constexpr float Dot(Quaternion a, Quaternion b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W; }

    constexpr Quaternion Inverse() const { return {-X, -Y, -Z, W}; }
    Quaternion Normalized() const;
    /// The three angles that `Euler` takes, each 0 to 360.
    Vec3 EulerAngles() const;

    friend constexpr bool operator==(const Quaternion&, const Quaternion&) = default;
    friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
                a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
    }
    friend constexpr Vec3 operator*(Quaternion q, Vec3 v) {
        const Vec3 axis{q.X, q.Y, q.Z};
        const Vec3 twice = Vec3::Cross(axis, v) * 2.0f;
        return v + twice * q.W + Vec3::Cross(axis, twice);
    }
};

inline constexpr Quaternion Quaternion::Identity{};

/// An affine or projective map. Columns lie one after the other, as the graphics card reads them.
struct Matrix4 {
    std::array<float, 16> Cells{1.0f, 0.0f, 0.0f, 0.0f, 0.0f, 1.0f, 0.0f, 0.0f,
                                0.0f, 0.0f, 1.0f, 0.0f, 0.0f, 0.0f, 0.0f, 1.0f};

    static const Matrix4 Identity;

    /// Scale first, then rotation, then the move.
    static Matrix4 Place(Vec3 position, Quaternion rotation, Vec3 scale = One);
    static Matrix4 Move(Vec3 way) { return Place(way, Quaternion::Identity); }

    float& At(std::size_t row, std::size_t column) { return Cells[column * 4 + row]; }
    float At(std::size_t row, std::size_t column) const { return Cells[column * 4 + row]; }

    Vec3 Point(Vec3 p) const {
        return {Cells[0] * p.X + Cells[4] * p.Y + Cells[8] * p.Z + Cells[12],
                Cells[1] * p.X + Cells[5] * p.Y + Cells[9] * p.Z + Cells[13],
                Cells[2] * p.X + Cells[6] * p.Y + Cells[10] * p.Z + Cells[14]};
    }
    /// Without the move.
    Vec3 Direction(Vec3 d) const {
        return {Cells[0] * d.X + Cells[4] * d.Y + Cells[8] * d.Z, Cells[1] * d.X + Cells[5] * d.Y + Cells[9] * d.Z,
                Cells[2] * d.X + Cells[6] * d.Y + Cells[10] * d.Z};
    }
    Vec4 Apply(Vec4 v) const;
    Vec3 Position() const { return {Cells[12], Cells[13], Cells[14]}; }
    /// All zero when the matrix flattens space.
    Matrix4 Inverse() const;

    friend bool operator==(const Matrix4&, const Matrix4&) = default;
    friend Matrix4 operator*(const Matrix4& a, const Matrix4& b);
};

inline constexpr Matrix4 Matrix4::Identity{};

struct Ray {
    Vec3 Origin;
    /// Of length 1.
    Vec3 Direction;

    Vec3 At(float distance) const { return Origin + Direction * distance; }
};

/// A box along the axes.
struct Bounds {
    Vec3 Center;
    /// Half of the size.
    Vec3 Extents;

    static Bounds Between(Vec3 low, Vec3 high) { return {(low + high) * 0.5f, (high - low) * 0.5f}; }
    /// Of no points: zero.
    static Bounds Around(std::span<const Vec3> points);

    Vec3 Min() const { return Center - Extents; }
    Vec3 Max() const { return Center + Extents; }
    Vec3 Size() const { return Extents * 2.0f; }
    Bounds With(const Bounds& other) const;
    /// The box around this one once it has been moved by the matrix.
    Bounds Moved(const Matrix4& by) const;
    bool Contains(Vec3 point) const;

    friend bool operator==(const Bounds&, const Bounds&) = default;
};

} // namespace engine
