#include "presentation/ball_and_cameras/ball/LimbCapsule.h"

namespace presentation {

using engine::Vec3;

namespace {

/// Square metres under which a line counts as a point.
constexpr float PointLength = 1e-8f;

/// Where on the way from `a` to `b` the point nearest to `p` lies, 0 to 1.
float ShareNearest(Vec3 a, Vec3 b, Vec3 p) {
    const float square = engine::LengthSquared(b - a);
    return square > PointLength ? base::Clamp01(Vec3::Dot(p - a, b - a) / square) : 0.0f;
}

} // namespace

Vec3 LimbCapsule::AxisPointNearest(Vec3 p) const { return Vec3::Lerp(From, To, ShareNearest(From, To, p)); }

float LimbCapsule::Overlap(const LimbCapsule& a, const LimbCapsule& b) {
    const Vec3 alongA = a.To - a.From, alongB = b.To - b.From, between = a.From - b.From;
    const float squareA = engine::LengthSquared(alongA), squareB = engine::LengthSquared(alongB);
    const float both = Vec3::Dot(alongA, alongB);
    // Positive unless they are parallel; then any point of `a` serves to begin with.
    const float spread = squareA * squareB - both * both;
    const float first =
        squareA > PointLength && squareB > PointLength && spread > 1e-6f * squareA * squareB
            ? base::Clamp01((both * Vec3::Dot(alongB, between) - squareB * Vec3::Dot(alongA, between)) / spread)
            : 0.0f;
    const Vec3 onB = b.AxisPointNearest(Vec3::Lerp(a.From, a.To, first));
    return a.Radius + b.Radius - Vec3::Distance(a.AxisPointNearest(onB), onB);
}

} // namespace presentation
