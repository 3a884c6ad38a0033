/*
 * Does the longer calculations for directions, rotations, matrices, boxes and flat maps. Rotations
 * are built from an axis and an angle, from axes or from two directions, and most results pass
 * through `Normalized` so that rounding does not build up. Degenerate input gets a fixed answer
 * instead of a division by zero: a rotation without a usable direction becomes `Identity`, and a
 * map that flattens space has an inverse of zeros.
 */
#include "engine/core/Math.h"

#include "engine/core/Rect.h"

namespace engine {

using base::Pi;

// The test for zero length matters when `step` is negative, as it then prevents a division by
// zero. Over any other distance a negative step moves away from `to`.
Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
    const Vec3 way = to - from;
    const float length = way.Length();
    return length <= step || length == 0.0f ? to : from + way * (step / length);
}

float Angle(Vec3 from, Vec3 to) {
    const float lengths = std::sqrt(LengthSquared(from) * LengthSquared(to));
    if (lengths < 1e-15f) return 0.0f;
    // Rounding can push the cosine of parallel directions just past 1, where `acos` would give
    // NaN.
    return Degrees(std::acos(std::clamp(Vec3::Dot(from, to) / lengths, -1.0f, 1.0f)));
}

// A quaternion holds the sine and cosine of half the angle. Dividing by `length` lets the axis
// have any size: 90 degrees about (0, 2, 0) gives Y and W of about 0.707.
Quaternion Quaternion::AngleAxis(float degrees, Vec3 axis) {
    const float length = axis.Length();
    if (length < 1e-12f) return Identity;
    const float half = Radians(degrees) * 0.5f;
    const Vec3 v = axis * (std::sin(half) / length);
    return {v.X, v.Y, v.Z, std::cos(half)};
}

Quaternion Quaternion::Euler(float x, float y, float z) {
    return AngleAxis(y, engine::Up) * AngleAxis(x, engine::Right) * AngleAxis(z, engine::Forward);
}

namespace {

/// From the directions that the three axes are turned to.
Quaternion FromAxes(Vec3 x, Vec3 y, Vec3 z) {
    // For a rotation the trace is 4W² - 1, so a positive one means that W is large enough to
    // divide by. Otherwise the largest diagonal cell picks X, Y or Z. In each branch `s` is four
    // times the picked component, which keeps the divisor away from zero.
    const float trace = x.X + y.Y + z.Z;
    Quaternion q;
    if (trace > 0.0f) {
        const float s = std::sqrt(trace + 1.0f) * 2.0f;
        q = {(y.Z - z.Y) / s, (z.X - x.Z) / s, (x.Y - y.X) / s, s * 0.25f};
    } else if (x.X > y.Y && x.X > z.Z) {
        const float s = std::sqrt(1.0f + x.X - y.Y - z.Z) * 2.0f;
        q = {s * 0.25f, (y.X + x.Y) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
    } else if (y.Y > z.Z) {
        const float s = std::sqrt(1.0f + y.Y - x.X - z.Z) * 2.0f;
        q = {(y.X + x.Y) / s, s * 0.25f, (z.Y + y.Z) / s, (z.X - x.Z) / s};
    } else {
        const float s = std::sqrt(1.0f + z.Z - x.X - y.Y) * 2.0f;
        q = {(z.X + x.Z) / s, (z.Y + y.Z) / s, s * 0.25f, (x.Y - y.X) / s};
    }
    return q.Normalized();
}

} // namespace

Quaternion Quaternion::Look(Vec3 forward, Vec3 up) {
    const float length = forward.Length();
    if (length < 1e-12f) return Identity;
    const Vec3 z = forward / length;
    const Vec3 x = Vec3::Cross(up, z);
    const float side = x.Length();
    // With `up` along `forward` no sideways axis can be found, so the shortest turn is taken and
    // the roll is whatever that leaves.
    if (side < 1e-6f * std::max(up.Length(), 1e-12f)) return FromTo(engine::Forward, z);
    return FromAxes(x / side, Vec3::Cross(z, x / side), z);
}

Quaternion Quaternion::FromTo(Vec3 from, Vec3 to) {
    const float lengths = std::sqrt(LengthSquared(from) * LengthSquared(to));
    if (lengths < 1e-15f) return Identity;
    const float cosine = Vec3::Dot(from, to) / lengths;
    // For opposite directions the cross product and `1 + cosine` both vanish, so a half turn about
    // a perpendicular axis is made instead. That axis comes from `Right`, or from `Up` when `from`
    // itself lies along X.
    if (cosine < -0.999999f) {
        const Vec3 axis = ProjectOnPlane(engine::Right, from);
        return AngleAxis(180.0f, LengthSquared(axis) > 1e-6f ? axis : ProjectOnPlane(engine::Up, from));
    }
    const Vec3 axis = Vec3::Cross(from, to) / lengths;
    // These four numbers are the wanted quaternion times twice the cosine of half the angle, so
    // normalising halves the angle without trigonometry. At 90 degrees W is 1, the axis part has
    // length 1, and both become 0.707.
    return Quaternion{axis.X, axis.Y, axis.Z, 1.0f + cosine}.Normalized();
}

Quaternion Quaternion::Slerp(Quaternion a, Quaternion b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    float cosine = Dot(a, b);
    // A quaternion and its negative are the same rotation; flipping one when the cosine is
    // negative takes the shorter way.
    if (cosine < 0.0f) {
        b = {-b.X, -b.Y, -b.Z, -b.W};
        cosine = -cosine;
    }
    // For nearly equal rotations `sine` comes close to zero and the divisions below would lose
    // their precision.
    if (cosine > 0.9995f) return Nlerp(a, b, t);
    const float angle = std::acos(cosine);
    const float sine = std::sin(angle);
    const float p = std::sin((1.0f - t) * angle) / sine;
    const float q = std::sin(t * angle) / sine;
    return Quaternion{a.X * p + b.X * q, a.Y * p + b.Y * q, a.Z * p + b.Z * q, a.W * p + b.W * q}.Normalized();
}

Quaternion Quaternion::Nlerp(Quaternion a, Quaternion b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    const float p = 1.0f - t;
    // A negative weight for `b` does the work of the flip in `Slerp`.
    const float q = Dot(a, b) < 0.0f ? -t : t;
    return Quaternion{a.X * p + b.X * q, a.Y * p + b.Y * q, a.Z * p + b.Z * q, a.W * p + b.W * q}.Normalized();
}

// The share of the way is the step over the whole angle: 30 of 90 degrees gives a third. As
// `Slerp` clamps it, a negative step stays at `from`.
Quaternion Quaternion::TurnTowards(Quaternion from, Quaternion to, float degrees) {
    const float angle = Angle(from, to);
    return angle <= degrees || angle == 0.0f ? to : Slerp(from, to, degrees / angle);
}

float Quaternion::Angle(Quaternion a, Quaternion b) {
    // From the turn between the two: the cosine alone is blind to small angles.
    const Quaternion turn = a.Inverse() * b;
    const float sine = std::sqrt(turn.X * turn.X + turn.Y * turn.Y + turn.Z * turn.Z);
    // The absolute value makes a quaternion and its negative count alike, which keeps the result
    // within 180 degrees.
    return Degrees(2.0f * std::atan2(sine, std::abs(turn.W)));
}

Quaternion Quaternion::Normalized() const {
    const float length = std::sqrt(Dot(*this, *this));
    if (length < 1e-12f) return Identity;
    return {X / length, Y / length, Z / length, W / length};
}

// Reads the angles off the turned axes. Roll comes first in `Euler` and leaves `forward` alone, so
// `forward` gives X and Y, while the heights of `right` and `up` give Z.
Vec3 Quaternion::EulerAngles() const {
    const Vec3 right = *this * engine::Right;
    const Vec3 up = *this * engine::Up;
    const Vec3 forward = *this * engine::Forward;
    const float sine = std::clamp(-forward.Y, -1.0f, 1.0f);
    // Looking straight up or down, yaw and roll turn about the same line and cannot be told apart.
    // Roll is then set to 0 and yaw read from `right`, as `forward` has no level part left.
    const bool upright = std::abs(sine) < 0.99999f;
    const auto whole = [](float radians) {
        const float degrees = Degrees(radians);
        return degrees < 0.0f ? degrees + 360.0f : degrees;
    };
    return {whole(std::asin(sine)), whole(upright ? std::atan2(forward.X, forward.Z) : std::atan2(-right.Z, right.X)),
            upright ? whole(std::atan2(right.Y, up.Y)) : 0.0f};
}

// The first three columns are the turned axes, each times its own scale, and the last is the
// position. The formulas hold for a quaternion of length 1 only.
Matrix4 Matrix4::Place(Vec3 position, Quaternion q, Vec3 scale) {
    const float x2 = q.X + q.X, y2 = q.Y + q.Y, z2 = q.Z + q.Z;
    const float xx = q.X * x2, yy = q.Y * y2, zz = q.Z * z2;
    const float xy = q.X * y2, xz = q.X * z2, yz = q.Y * z2;
    const float wx = q.W * x2, wy = q.W * y2, wz = q.W * z2;
    Matrix4 m;
    m.Cells = {(1.0f - yy - zz) * scale.X,
               (xy + wz) * scale.X,
               (xz - wy) * scale.X,
               0.0f,
               (xy - wz) * scale.Y,
               (1.0f - xx - zz) * scale.Y,
               (yz + wx) * scale.Y,
               0.0f,
               (xz + wy) * scale.Z,
               (yz - wx) * scale.Z,
               (1.0f - xx - yy) * scale.Z,
               0.0f,
               position.X,
               position.Y,
               position.Z,
               1.0f};
    return m;
}

Vec4 Matrix4::Apply(Vec4 v) const {
    const auto row = [&](std::size_t r) {
        return Cells[r] * v.X + Cells[r + 4] * v.Y + Cells[r + 8] * v.Z + Cells[r + 12] * v.W;
    };
    return {row(0), row(1), row(2), row(3)};
}

// Each column of the product is `a` applied to that column of `b`, so `b` acts first on a point.
Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    Matrix4 product;
    for (std::size_t column = 0; column < 4; ++column) {
        const float* from = &b.Cells[column * 4];
        float* to = &product.Cells[column * 4];
        for (std::size_t row = 0; row < 4; ++row)
            to[row] = a.Cells[row] * from[0] + a.Cells[row + 4] * from[1] + a.Cells[row + 8] * from[2] +
                      a.Cells[row + 12] * from[3];
    }
    return product;
}

Matrix4 Matrix4::Inverse() const {
    const auto& m = Cells;
    Matrix4 out;
    auto& r = out.Cells;
    // With a last row of 0, 0, 0, 1 the map is affine and a shorter way will do. The cross
    // products of the columns, divided by the determinant, are the rows of the inverse; the
    // position is taken through them and negated.
    if (m[3] == 0.0f && m[7] == 0.0f && m[11] == 0.0f && m[15] == 1.0f) {
        const Vec3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]};
        const Vec3 yz = Vec3::Cross(y, z), zx = Vec3::Cross(z, x), xy = Vec3::Cross(x, y);
        const float size = Vec3::Dot(x, yz);
        // Only an exact zero counts as flat; a tiny determinant is still divided by.
        if (size == 0.0f) {
            r.fill(0.0f);
            return out;
        }
        const float k = 1.0f / size;
        const Vec3 a = yz * k, b = zx * k, c = xy * k;
        const Vec3 p = Position();
        r = {a.X,
             b.X,
             c.X,
             0.0f,
             a.Y,
             b.Y,
             c.Y,
             0.0f,
             a.Z,
             b.Z,
             c.Z,
             0.0f,
             -Vec3::Dot(a, p),
             -Vec3::Dot(b, p),
             -Vec3::Dot(c, p),
             1.0f};
        return out;
    }
    // Cofactors from the six 2 x 2 determinants of the upper and of the lower two rows.
    const float s0 = m[0] * m[5] - m[1] * m[4], s1 = m[0] * m[9] - m[1] * m[8], s2 = m[0] * m[13] - m[1] * m[12];
    const float s3 = m[4] * m[9] - m[5] * m[8], s4 = m[4] * m[13] - m[5] * m[12], s5 = m[8] * m[13] - m[9] * m[12];
    const float c0 = m[2] * m[7] - m[3] * m[6], c1 = m[2] * m[11] - m[3] * m[10], c2 = m[2] * m[15] - m[3] * m[14];
    const float c3 = m[6] * m[11] - m[7] * m[10], c4 = m[6] * m[15] - m[7] * m[14], c5 = m[10] * m[15] - m[11] * m[14];
    const float size = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
    if (size == 0.0f) {
        r.fill(0.0f);
        return out;
    }
    // Listed column after column, like `Cells`; the division by the determinant follows.
    r = {m[5] * c5 - m[9] * c4 + m[13] * c3,   -m[1] * c5 + m[9] * c2 - m[13] * c1, m[1] * c4 - m[5] * c2 + m[13] * c0,
         -m[1] * c3 + m[5] * c1 - m[9] * c0,   -m[4] * c5 + m[8] * c4 - m[12] * c3, m[0] * c5 - m[8] * c2 + m[12] * c1,
         -m[0] * c4 + m[4] * c2 - m[12] * c0,  m[0] * c3 - m[4] * c1 + m[8] * c0,   m[7] * s5 - m[11] * s4 + m[15] * s3,
         -m[3] * s5 + m[11] * s2 - m[15] * s1, m[3] * s4 - m[7] * s2 + m[15] * s0,  -m[3] * s3 + m[7] * s1 - m[11] * s0,
         -m[6] * s5 + m[10] * s4 - m[14] * s3, m[2] * s5 - m[10] * s2 + m[14] * s1, -m[2] * s4 + m[6] * s2 - m[14] * s0,
         m[2] * s3 - m[6] * s1 + m[10] * s0};
    for (float& cell : r) cell /= size;
    return out;
}

Bounds Bounds::Around(std::span<const Vec3> points) {
    if (points.empty()) return {};
    Vec3 low = points.front(), high = low;
    for (const Vec3 p : points) {
        low = engine::Min(low, p);
        high = engine::Max(high, p);
    }
    return Between(low, high);
}

// A box of zero size still counts as a point, so joining with an empty `Around` pulls in the
// origin.
Bounds Bounds::With(const Bounds& other) const {
    return Between(engine::Min(Min(), other.Min()), engine::Max(Max(), other.Max()));
}

// Absolute values add up the farthest reach of the corners on each axis without visiting all
// eight. A box with extents of 1, turned 45 degrees about Y, reaches 1.414 along X and Z. The last
// row is ignored, so the matrix must be affine.
Bounds Bounds::Moved(const Matrix4& by) const {
    const auto& m = by.Cells;
    const auto reach = [&](std::size_t row) {
        return std::abs(m[row]) * Extents.X + std::abs(m[row + 4]) * Extents.Y + std::abs(m[row + 8]) * Extents.Z;
    };
    return {by.Point(Center), {reach(0), reach(1), reach(2)}};
}

// Points on the surface count as inside.
bool Bounds::Contains(Vec3 p) const {
    const Vec3 way = p - Center;
    return std::abs(way.X) <= Extents.X && std::abs(way.Y) <= Extents.Y && std::abs(way.Z) <= Extents.Z;
}

// The last two numbers are the move that holds `about` in place: doubling about X = 3 moves by 3 -
// 6 = -3, and 3 lands on 3 again.
Affine2 Affine2::Scale(Vec2 by, Vec2 about) {
    return {by.X, 0.0f, 0.0f, by.Y, about.X - by.X * about.X, about.Y - by.Y * about.Y};
}

// The move again holds `about` in place: 90 degrees about (1, 0) gives a move of (1, -1).
Affine2 Affine2::Turn(float degrees, Vec2 about) {
    const float sine = std::sin(Radians(degrees)), cosine = std::cos(Radians(degrees));
    return {cosine,
            sine,
            -sine,
            cosine,
            about.X - cosine * about.X + sine * about.Y,
            about.Y - sine * about.X - cosine * about.Y};
}

Affine2 Affine2::Inverse() const {
    const float size = A * D - B * C;
    if (size == 0.0f) return {0.0f, 0.0f, 0.0f, 0.0f, 0.0f, 0.0f};
    const Affine2 turned{D / size, -B / size, -C / size, A / size, 0.0f, 0.0f};
    // `turned` has no move yet, so this takes the old move through the inverse of the other four
    // numbers alone; negated, it becomes the new move.
    const Vec2 back = turned.Point({X, Y});
    return {turned.A, turned.B, turned.C, turned.D, -back.X, -back.Y};
}

} // namespace engine
