#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "gameplay/simulation/CourtGestures.h"
#include "presentation/hud/HudState.h"

namespace presentation {

/// What the gesture in progress would play if its finger were lifted now.
struct Swipe {
    /// Only during a gesture.
    explicit Swipe(const HudState& state);

    /// Where a tap there would tip the ball; none outside the other court.
    static std::optional<CourtAim> TryTipTarget(gameplay::TeamSide user, engine::Vec2 gui);
    /// From green over yellow to red.
    static engine::Color PowerColour(float power);
    /// Red when the ball would go into the net or out.
    engine::Color RouteColour() const;

    /// Its direction, and whether it is long enough; `Aim` and `Power` are what would be sent.
    gameplay::CourtDrag Drag;
    CourtAim Aim;
    float Power = 0.0f;
    bool Misses = false;
    /// A serve that is aimed by where its line points in the picture.
    bool ThroughPicture = false;
};

} // namespace presentation
