#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "presentation/hud/rules/CourtAim.h"

namespace presentation {

struct CourtHudLayout;
struct HudSkin;
class HudState;
class Sketch;

/// Shows how to serve: where to, and with which swipe.
class ServeGuides {
public:
    /// GUI pixels.
    struct Swipe {
        engine::Vec2 From, To;
    };

    ServeGuides(const HudState& state, const HudSkin& skin, const Sketch& sketch)
        : _state(state), _skin(skin), _sketch(sketch) {}

    /// A dashed curve to a place on the other court.
    void DrawPlain(engine::Vec2 from, CourtAim target) const;
    /// The swipe itself, as an arrow that grows, and the ball that it serves.
    void DrawAimed(CourtAim target) const;

    /// The swipe that serves there, made from above the buttons: a long one onto the place itself, a short one towards
    /// it. None without a camera or a server.
    static std::optional<Swipe> Picture(const HudState& state, const CourtHudLayout& layout, CourtAim aim);
    /// For how long a button is held to serve so deep.
    static float HoldSeconds(const HudState& state, float depth);

private:
    const HudState& _state;
    const HudSkin& _skin;
    const Sketch& _sketch;
};

} // namespace presentation
