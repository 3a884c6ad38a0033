/*
 * Finds a centre where a ball touches an athlete's skin without sinking in, counted in a space
 * where the ball has radius 1 and its wanted centre is the origin. Place gathers the skin, then
 * runs its searches within a short limit and again within a long one. They propose centres one
 * radius off the skin, and IsClear accepts or refuses them. Skin, sunken places and the count of
 * tests are shared, so Place sets them up first.
 */
#include "presentation/ball_and_cameras/ball/SkinFit.h"

#include <algorithm>

#include "presentation/body/SkinnedContactSurface.h"

namespace presentation {

using engine::Vec3;

namespace {

/// Metres that the ball may be moved: at first, and when it finds no room there.
constexpr float ShortWay = 0.15f;
constexpr float LongWay = 0.22f;
/// Radii of the ball by which it may lie in the skin.
constexpr float Tolerance = 0.0001f;
constexpr int Steps = 8;
constexpr float Arrived = 1e-5f;
/// What one search may cost.
constexpr int MostTests = 128;

/// From the surface to a ball that touches it there, and came from `ball`.
Vec3 Outwards(const BodySkin::Spot& spot, Vec3 ball) {
    const Vec3 way = ball - spot.At;
    // From behind the surface, the way to the ball leads into the body, and within about 0.0003
    // radii it is too short to give a direction.
    const bool isOutside = Vec3::Dot(spot.Normal, way) >= 0.0f && engine::LengthSquared(way) > 1e-7f;
    return isOutside ? way.Normalized() : spot.Normal;
}

} // namespace

float SkinFit::Way(Vec3 at) const { return Vec3::Distance(_skin.ToWorld(at), _skin.ToWorld({})); }

Vec3 SkinFit::Within(float limit, Vec3 at) const {
    const Vec3 center = _skin.ToWorld({});
    return _skin.ToBall(engine::MoveTowards(center, _skin.ToWorld(at), limit));
}

/// First straight to the skin; then from all sides; and last to every triangle.
std::optional<Vec3> SkinFit::Place(const engine::Node& athlete, Vec3 center, const BallShape& ball, Goal goal) {
    if (std::min({ball.Radii.X, ball.Radii.Y, ball.Radii.Z}) < 0.01f) return std::nullopt;
    _skin.Gather(athlete, center, ball, LongWay);
    const auto nearest = _skin.Nearest({});
    if (goal == Goal::Leave && (!nearest || nearest->Distance >= 1.0f)) return center;
    // Approach and SearchAround use the answer of Nearest unchecked, so they must not run without
    // skin in reach.
    if (!nearest) return std::nullopt;

    for (const float limit : {ShortWay, LongWay}) {
        _sunk.clear();
        _tests = 0;
        if (const auto found = Approach(limit)) return _skin.ToWorld(*found);
        auto best = SearchAround(limit);
        if (!best && limit > ShortWay) best = SearchTriangles(limit);
        if (best) return _skin.ToWorld(best->At);
    }
    return std::nullopt;
}

// A centre 0.7 from the skin is 0.2999 deep. One that lies 0.2 from it is at most 0.9 from the
// skin, so it is refused without a new query.
bool SkinFit::IsClear(Vec3 at) {
    for (const Sunk& sunk : _sunk)
        if (Vec3::Distance(at, sunk.At) < sunk.Depth) return false;
    // After 128 tests in a round even a clear place is refused.
    if (++_tests > MostTests) return false;
    const auto spot = _skin.Nearest(at);
    if (!spot) return true;
    const float depth = 1.0f - Tolerance - spot->Distance;
    if (depth > 0.0f) {
        _sunk.push_back({at, depth});
        return false;
    }
    // A centre far inside the body can also be a radius away from the skin, so its side counts
    // too.
    return Vec3::Dot(spot->Normal, at - spot->At) >= -Tolerance;
}

std::optional<Vec3> SkinFit::Approach(float limit) {
    Vec3 at;
    // Stepping a radius out from the nearest spot may bring another one nearer, so it repeats
    // until the ball settles or the steps run out.
    for (int step = 0; step < Steps; ++step) {
        const auto spot = _skin.Nearest(at);
        const Vec3 next = Within(limit, spot->At + Outwards(*spot, at));
        const bool isThere = Vec3::Distance(next, at) < Arrived;
        at = next;
        if (isThere) break;
    }
    return IsClear(at) ? std::optional(at) : std::nullopt;
}

std::optional<SkinFit::Found> SkinFit::SearchAround(float limit) {
    std::optional<Found> best;
    const Vec3 center = _skin.ToWorld({});
    // Counts through a 3x3x3 grid of directions: 5 gives (-1, 0, 1), and 13 is the zero that is
    // skipped.
    for (int side = 0; side < 27; ++side) {
        const Vec3 way{static_cast<float>(side / 9 - 1), static_cast<float>(side / 3 % 3 - 1),
                       static_cast<float>(side % 3 - 1)};
        if (way == Vec3{}) continue;
        const Vec3 from = _skin.ToBall(center + way.Normalized() * limit);
        const auto spot = _skin.Nearest(from);
        const Vec3 at = spot->At + Outwards(*spot, from);
        const float metres = Way(at);
        if (metres <= limit && (!best || metres < best->Way) && IsClear(at)) best = {metres, at};
    }
    return best;
}

std::optional<SkinFit::Found> SkinFit::SearchTriangles(float limit) {
    _candidates.clear();
    const auto corners = _skin.Corners();
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const Vec3 a = corners[i], b = corners[i + 1], c = corners[i + 2];
        Vec3 face = Vec3::Cross(b - a, c - a).Normalized();
        if (Vec3::Dot(face, _skin.NormalOf(i)) < 0.0f) face = -face;
        const Vec3 at = SkinnedContactSurface::ClosestPoint({}, a, b, c) + face;
        const float metres = Way(at);
        if (metres <= limit) _candidates.push_back({metres, at});
    }
    // Far ones are more likely to be clear, and not all can be tried.
    std::ranges::sort(_candidates, std::greater(), &Found::Way);
    // The first clear one is taken, so this gives the farthest that the remaining tests find.
    for (const Found& candidate : _candidates) {
        if (_tests >= MostTests) break;
        if (IsClear(candidate.At)) return candidate;
    }
    return std::nullopt;
}

} // namespace presentation
