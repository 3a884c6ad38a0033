#pragma once

#include "engine/core/Math.h"

namespace engine {

/// A rectangle in pixels or in shares of the screen. Whether Y counts up or down is said where it is used: screen,
/// touches and viewports from the bottom left, GUI and menus from the top left.
struct Rect {
    float X = 0.0f;
    float Y = 0.0f;
    float Width = 0.0f;
    float Height = 0.0f;

    constexpr float XMax() const { return X + Width; }
    constexpr float YMax() const { return Y + Height; }
    constexpr Vec2 Center() const { return {X + Width * 0.5f, Y + Height * 0.5f}; }
    constexpr Vec2 Position() const { return {X, Y}; }
    constexpr Vec2 Size() const { return {Width, Height}; }
    /// The edges at X and Y belong to it, the other two do not.
    constexpr bool Contains(Vec2 p) const { return p.X >= X && p.X < XMax() && p.Y >= Y && p.Y < YMax(); }
    constexpr Rect Moved(Vec2 way) const { return {X + way.X, Y + way.Y, Width, Height}; }
    constexpr Rect Grown(float by) const { return {X - by, Y - by, Width + 2.0f * by, Height + 2.0f * by}; }

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

/// Turns a rectangle that counts from the bottom left into one that counts from the top left, and back.
constexpr Rect FlippedY(Rect r, float screenHeight) { return {r.X, screenHeight - r.YMax(), r.Width, r.Height}; }
constexpr Vec2 FlippedY(Vec2 p, float screenHeight) { return {p.X, screenHeight - p.Y}; }

/// Moves, turns and scales in the plane of the screen.
struct Affine2 {
    float A = 1.0f, B = 0.0f, C = 0.0f, D = 1.0f, X = 0.0f, Y = 0.0f;

    static Affine2 Move(Vec2 way) { return {1.0f, 0.0f, 0.0f, 1.0f, way.X, way.Y}; }
    static Affine2 Scale(Vec2 by, Vec2 about);
    /// Degrees; positive turns +X towards +Y.
    static Affine2 Turn(float degrees, Vec2 about);

    constexpr Vec2 Point(Vec2 p) const { return {A * p.X + C * p.Y + X, B * p.X + D * p.Y + Y}; }
    /// All zero when the map flattens the plane.
    Affine2 Inverse() const;

    friend constexpr bool operator==(const Affine2&, const Affine2&) = default;
    /// The right factor is applied first.
    friend constexpr Affine2 operator*(const Affine2& a, const Affine2& b) {
        return {a.A * b.A + a.C * b.B, a.B * b.A + a.D * b.B,       a.A * b.C + a.C * b.D,
                a.B * b.C + a.D * b.D, a.A * b.X + a.C * b.Y + a.X, a.B * b.X + a.D * b.Y + a.Y};
    }
};

} // namespace engine
