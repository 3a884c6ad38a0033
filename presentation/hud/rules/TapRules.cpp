/*
 * Decides what a tap or short drag refers to, from geometry alone and without keeping state. The
 * searches for a body, a position or a lane share one pattern: start at -1 with an infinite best
 * distance and replace it by a nearer candidate. They differ in how they settle near ties, which
 * keeps the choice steady when two candidates are almost equally far.
 */
#include "presentation/hud/rules/TapRules.h"

#include <cmath>
#include <limits>

#include "base/Numbers.h"
#include "gameplay/simulation/CourtGestures.h"
#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/tactics/PlayPlanner.h"

namespace presentation {

using engine::Vec2;

namespace {

constexpr float Infinity = std::numeric_limits<float>::infinity();

float DistanceToBody(Vec2 tap, const PlayerTap::BodyOnScreen& body, float length) {
    const Vec2 up = body.Head - body.Feet;
    // Projects the tap on the line from feet to head, clamped to its ends. A body of almost no
    // length is treated as its feet, which avoids dividing by zero.
    const float along = length <= 0.0001f ? 0.0f : base::Clamp01(Vec2::Dot(tap - body.Feet, up) / (length * length));
    return Vec2::Distance(tap, body.Feet + up * along);
}

} // namespace

AttackTapZone AttackTap::Zone(float across, float depth) {
    // The tip zone is bounded by the court, net and lines included. On the own half only depth
    // counts, and the strip less than 3 metres from the net means nothing.
    if (depth >= 0.0f) return depth <= 9.0f && std::abs(across) <= 4.5f ? AttackTapZone::Tip : AttackTapZone::None;
    return depth <= -3.0f ? AttackTapZone::SafeReturn : AttackTapZone::None;
}

std::int32_t PlayerTap::Body(Vec2 tap, std::span<const BodyOnScreen> bodies, float screenHeight) {
    std::int32_t result = -1;
    float best = Infinity;
    for (std::size_t i = 0; i < bodies.size(); ++i) {
        const float length = Vec2::Distance(bodies[i].Feet, bodies[i].Head);
        const float distance = DistanceToBody(tap, bodies[i], length);
        // On a screen 1000 high, a body 200 long is reached from 45 + 50 = 95 pixels. The negated
        // comparison also drops a distance that is no number, and on a tie the earlier body stays.
        if (distance > screenHeight * ReachShare + length * WidthShare || !(distance < best)) continue;
        best = distance;
        result = static_cast<std::int32_t>(i);
    }
    return result;
}

std::int32_t PlayerTap::Across(float x, std::span<const float> across) {
    std::int32_t result = -1;
    float best = Infinity;
    for (std::size_t i = 0; i < across.size(); ++i) {
        const float distance = std::abs(across[i] - x);
        const bool level = result >= 0 && std::abs(distance - best) <= 0.5f;
        // For a tap at 100, positions 110 and 90.2 are 10 and 9.8 away, so they are level and the
        // left one wins. `level` requires a result, which guards the index.
        if (!(distance < best - 0.5f) && !(level && across[i] < across[static_cast<std::size_t>(result)])) continue;
        best = distance;
        result = static_cast<std::int32_t>(i);
    }
    return result;
}

bool SetTap::TryLane(float right, float forward, gameplay::Lane& lane) {
    return gameplay::CourtDrag::TryLane(right, std::abs(forward), lane);
}

bool SetTap::IsTap(float right, float forward) {
    constexpr float Longest = gameplay::CourtDrag::LaneThreshold;
    // Both parts must stay below the threshold, so the area of a tap is a square and not a circle.
    return std::abs(right) < Longest && std::abs(forward) < Longest;
}

std::int32_t SetTap::ClosestLane(gameplay::TeamSide team, std::span<const gameplay::PlayOption> options, float setterU,
                                 const gameplay::GameplayTuning& tuning) {
    if (options.empty()) return -1;
    std::int32_t result = -1;
    float best = Infinity;
    for (const auto& option : options) {
        if (option.Template == gameplay::PlayTemplateKind::FreeBall) continue;
        const float distance = std::abs(gameplay::PlayPlanner::TargetU(option, tuning) - setterU);
        const std::int32_t lane = gameplay::LaneChoiceChips::ScreenLaneIndex(team, option.Lane);
        const bool level = std::abs(distance - best) <= 0.001f;
        // Of sets equally near within a millimetre, the lower screen lane wins, whatever the order
        // of the options.
        if (!(distance < best - 0.001f) && !(level && lane < result)) continue;
        best = distance;
        result = lane;
    }
    // Reached without a result when the options were skipped as free balls; 1 is the middle lane.
    return result >= 0 ? result : 1;
}

} // namespace presentation
