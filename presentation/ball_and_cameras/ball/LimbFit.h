#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchEvent.h"
#include "presentation/ball_and_cameras/ball/LimbCapsule.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class AthletePresenter;
class DrawnAthletes;

/// Keeps the drawn ball out of the arms, hands, legs and head of whoever plays it. It gives way and comes back at a
/// certain speed, so that the ball never jumps.
class LimbFit {
public:
    /// What of a drawn body the ball must not enter.
    struct Body {
        const AthletePresenter* Athlete = nullptr;
        std::vector<LimbCapsule> Limbs;
        std::optional<engine::Vec3> Head;

        /// Empty for another figure than the modelled body.
        void Read(const AthletePresenter& athlete);
        /// Metres from the ball to the nearest limb; negative inside.
        float Gap(engine::Vec3 ball, float radius) const;
        /// The centre of the ball once it is out; it goes back to the side from which it `came`.
        engine::Vec3 PushOut(engine::Vec3 ball, float radius, engine::Vec3 came) const;
    };

    LimbFit(const gameplay::MatchSimulation& match, DrawnAthletes& athletes) : _match(match), _athletes(athletes) {}

    void Hear(const gameplay::ContactResolvedEvent& touch);
    /// `came` is where the ball was drawn last.
    engine::Vec3 Correct(engine::Vec3 ball, float radius, engine::Vec3 came, float simTime);
    /// Whose limbs the ball touches where it was put last; null for nobody's.
    const AthletePresenter* Touched() const { return _touched; }

private:
    struct Touch {
        gameplay::TeamSide Side;
        std::vector<gameplay::AthleteId> Athletes;
        float SimTime;
    };
    struct Touchers {
        gameplay::TeamSide Side{};
        std::span<const gameplay::AthleteId> Athletes;
    };

    /// Nobody when no touch is near.
    Touchers TouchersAt(float simTime);
    void FindTouched(engine::Vec3 ball, float radius);
    void ReadBodies(const Touchers& touchers);
    engine::Vec3 PushOut(engine::Vec3 ball, float radius, engine::Vec3 came) const;

    const gameplay::MatchSimulation& _match;
    DrawnAthletes& _athletes;
    std::optional<Touch> _touch;
    gameplay::AthleteId _next{};
    /// Those of the touchers come first; the others are kept for their memory.
    std::vector<Body> _bodies;
    std::size_t _near = 0;
    engine::Ref<const AthletePresenter> _touched;
    /// From where the match has the ball to where it is drawn.
    engine::Vec3 _offset;
    std::optional<float> _time;
};

} // namespace presentation
