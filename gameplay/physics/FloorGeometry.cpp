/*
 * Works on X and Z alone to give the nearest points, distances, crossings and sides that the
 * handling of lying bodies rests on. SegmentDistance relies on SegmentsCross, which in turn relies
 * on the sign of Side.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/physics/FloorBody.h"

namespace gameplay::FloorBody {

Vec3 NearestOnSegment(Vec3 a, Vec3 b, Vec3 p) {
    const Vec3 d = (b - a).Horizontal();
    const float square = d.X * d.X + d.Z * d.Z;
    // Coinciding ends leave no length to divide by, so the start answers for the whole segment.
    if (square < 1e-9f) return a.Horizontal();
    const float s = base::Clamp01((d.X * (p.X - a.X) + d.Z * (p.Z - a.Z)) / square);
    return {a.X + d.X * s, 0.0f, a.Z + d.Z * s};
}

float SegmentDistance(Vec3 p1, Vec3 q1, Vec3 p2, Vec3 q2) {
    if (SegmentsCross(p1, q1, p2, q2)) return 0.0f;
    const auto distance = [](Vec3 a, Vec3 b, Vec3 p) { return Vec3::HorizontalDistance(p, NearestOnSegment(a, b, p)); };
    // Segments that do not cross are closest at one of their four ends, so four point distances
    // suffice.
    return std::min(std::min(distance(p2, q2, p1), distance(p2, q2, q1)),
                    std::min(distance(p1, q1, p2), distance(p1, q1, q2)));
}

bool SegmentsCross(Vec3 p1, Vec3 q1, Vec3 p2, Vec3 q2) {
    const auto apart = [](float a, float b) { return (a > 0.0f && b < 0.0f) || (a < 0.0f && b > 0.0f); };
    return apart(Side(p2, q2, p1), Side(p2, q2, q1)) && apart(Side(p1, q1, p2), Side(p1, q1, q2));
}

float Side(Vec3 a, Vec3 b, Vec3 p) { return (b.X - a.X) * (p.Z - a.Z) - (b.Z - a.Z) * (p.X - a.X); }

float Wrap(float a) {
    while (a > base::Pi) a -= 2.0f * base::Pi;
    while (a < -base::Pi) a += 2.0f * base::Pi;
    return a;
}

} // namespace gameplay::FloorBody
