/*
 * Reads swipes on the court: how large gestures are on a screen, which lane a swipe points at, and
 * which option lies in that lane. Lanes are numbered 0 to 2 as the user sees them. The options
 * found are pointers into the caller's span, or null.
 */
#include "presentation/hud/rules/GestureRules.h"

#include <algorithm>
#include <cmath>

#include "gameplay/simulation/LaneChoiceChips.h"
#include "presentation/hud/rules/CourtHudLayout.h"

namespace presentation {

using gameplay::LaneChoiceChips::ScreenLaneIndex;

namespace {

/// Degrees from straight up to the right.
float Bearing(engine::Vec2 way) { return engine::Degrees(std::atan2(way.X, std::abs(way.Y))); }

/// Degrees between a bearing and the arrow of a lane.
float FromArrow(float bearing, std::int32_t lane) { return std::abs(bearing - 90.0f * static_cast<float>(lane - 1)); }

} // namespace

float GestureRules::Gestures(float width, float height, float dpi) {
    if (width >= height) width = UprightAspect * height;
    const float shortSide = std::max(std::min(width, height), 1.0f);
    if (!CourtHudLayout::IsTablet(width, height)) return shortSide;
    const bool known = dpi >= 100.0f && dpi <= 800.0f;
    // Without a plausible dpi the longer side decides: 768 by 1024 gives 576. The short side is
    // the limit either way.
    return std::min(shortSide, known ? dpi * TabletGestureInches : std::max(width, height) * 0.5625f);
}

engine::Vec2 GestureRules::TurnSwipe(engine::Vec2 drag, float yawDegrees) {
    const float yaw = engine::Radians(yawDegrees);
    // A rotation that keeps the length: at a yaw of 90 degrees, (0, 1) becomes (1, 0).
    return {drag.X * std::cos(yaw) + drag.Y * std::sin(yaw), drag.Y * std::cos(yaw) - drag.X * std::sin(yaw)};
}

std::int32_t GestureRules::PointedLane(engine::Vec2 way, std::int32_t arrowLane, const LaneSights& sights) {
    const float swiped = Bearing(way);
    // The arrow's distance counts half, so a sight wins only if the swipe is more than twice as
    // near to it. With the arrow at 0, a clear sight at 40 and a swipe at 30, 10 beats 15.
    float nearest = 0.5f * FromArrow(swiped, arrowLane);
    std::int32_t pointed = arrowLane;
    for (const std::int32_t lane : {0, 1, 2}) {
        const auto& sight = sights[static_cast<std::size_t>(lane)];
        if (!sight) continue;
        const float seen = Bearing(*sight);
        const auto isClear = [&](std::int32_t arrow) {
            return arrow == lane || FromArrow(seen, arrow) >= ClearOfArrows;
        };
        // A sight too close to another lane's arrow is left out, because a swipe there could mean
        // either.
        if (!isClear(0) || !isClear(1) || !isClear(2) || std::abs(swiped - seen) >= nearest) continue;
        nearest = std::abs(swiped - seen);
        pointed = lane;
    }
    return pointed;
}

const gameplay::PlayOption* GestureRules::SetInLane(std::span<const gameplay::PlayOption> options,
                                                    gameplay::TeamSide user, std::int32_t screenLane) {
    bool onlyFreeBalls = true;
    for (const auto& option : options) {
        if (option.Template == gameplay::PlayTemplateKind::FreeBall) continue;
        if (ScreenLaneIndex(user, option.Lane) == screenLane) return &option;
        onlyFreeBalls = false;
    }
    // Free balls are passed over above whatever their lane; the middle lane gets the first one
    // when nothing else is on offer.
    return screenLane == 1 && onlyFreeBalls && !options.empty() ? &options.front() : nullptr;
}

const gameplay::ThreatOption* GestureRules::ThreatInLane(std::span<const gameplay::ThreatOption> threats,
                                                         gameplay::TeamSide user, std::int32_t screenLane) {
    // Threats belong to the other team, so their lanes are converted from the opponent's side.
    for (const auto& threat : threats)
        if (ScreenLaneIndex(Opponent(user), threat.Lane) == screenLane) return &threat;
    return nullptr;
}

} // namespace presentation
