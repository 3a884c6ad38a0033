#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "presentation/hud/rules/CourtAim.h"

namespace presentation {

struct HudSkin;
class HudState;
class Sketch;

/// Shows how to serve: where to, and with which swipe.
class ServeGuides {
public:
    /// The swipe that serves somewhere.
    struct Swipe {
        /// On the screen, of length 1.
        engine::Vec2 Direction;
        /// Share of a gesture's span.
        float Length;
    };

    ServeGuides(const HudState& state, const HudSkin& skin, const Sketch& sketch)
        : _state(state), _skin(skin), _sketch(sketch) {}

    /// A dashed curve to a place on the other court.
    void DrawPlain(engine::Vec2 from, CourtAim target) const;
    /// The swipe itself, as an arrow that grows, and the ball that it serves.
    void DrawAimed(engine::Vec2 thumb, CourtAim target) const;

    /// None without a camera or a server.
    static std::optional<Swipe> Picture(const HudState& state, CourtAim aim, engine::Vec2 origin);
    /// Pixels at which a swipe is drawn, shorter than it is made; `scale` is that of the layout.
    static float DrawnReach(float length, float scale);

private:
    const HudState& _state;
    const HudSkin& _skin;
    const Sketch& _sketch;
};

} // namespace presentation
