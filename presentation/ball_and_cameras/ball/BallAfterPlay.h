#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "presentation/ball_and_cameras/ball/BallKeepOff.h"
#include "presentation/ball_and_cameras/ball/BallSquash.h"
#include "presentation/ball_and_cameras/ball/DrawnAthletes.h"
#include "presentation/venues/bounce/LooseBall.h"

namespace gameplay {
class BallFlightPlan;
class MatchSimulation;
class TeamState;
} // namespace gameplay

namespace presentation {

class AthletePresenter;
class CourtAudio;
class ImpactFeedback;

/// The ball once nobody can play it any more: it bounces through the hall, and then gives way to that of the next
/// serve.
class BallAfterPlay {
public:
    /// Everything must outlive it. Athletes, sound and obstacles are looked for below `hall`.
    BallAfterPlay(const gameplay::MatchSimulation& match, const engine::Node& hall, ImpactFeedback& feedback,
                  BallSquash& squash, DrawnAthletes& athletes, BallKeepOff& keepOff);

    /// Whether the ball is loose; if so, it has moved on to `simTime`.
    bool Follow(float simTime, float radius);
    bool IsLoose() const { return _followed.has_value(); }
    /// Null until a ball got loose.
    const LooseBall* Ball() const { return _ball ? &*_ball : nullptr; }

    struct Change {
        /// Times the ball's own size.
        float Size = 1.0f;
        /// Still the old ball.
        bool IsLeaving = false;
    };
    /// The old ball shrinks away and the new one grows; `position` is where the new one belongs, and becomes that of
    /// the one to be drawn.
    Change HandOver(float simTime, bool reducedMotion, float radius, engine::Vec3& position);
    bool HandingOver() const { return _handOverFrom.has_value(); }

private:
    struct Flight {
        std::int32_t Segment;
        std::int32_t Rally;

        bool operator==(const Flight&) const = default;
    };
    struct HallContact {
        Flight Of;
        std::optional<float> Time;
    };

    LooseBall& InHall();
    Flight FlightOf(const gameplay::BallFlightPlan& plan) const;
    /// When the flight first touches the hall.
    std::optional<float> HallContactOf(const gameplay::BallFlightPlan& plan);
    bool IsOutOfPlay(const gameplay::BallFlightPlan& plan, float simTime);
    void LetGo(const gameplay::BallFlightPlan& plan, float simTime);
    void AddBodies(const gameplay::TeamState& team);
    void Knock(const LooseBall::Impact& impact, float simTime);

    const gameplay::MatchSimulation& _match;
    const engine::Node& _hall;
    ImpactFeedback& _feedback;
    BallSquash& _squash;
    DrawnAthletes& _athletes;
    BallKeepOff& _keepOff;

    std::optional<LooseBall> _ball;
    std::optional<HallContact> _hallContact;
    std::optional<Flight> _followed;
    /// Up to which the loose ball has moved.
    float _time = 0.0f;
    /// Its next bounce is the landing that the match has heard already.
    bool _isLanding = false;
    std::optional<float> _handOverFrom;

    engine::Ref<CourtAudio> _audio;
    std::vector<LooseBall::Body> _bodies;
    /// Who draws each of the bodies; null for nobody.
    std::vector<AthletePresenter*> _bodyAthletes;
    std::vector<LooseBall::Impact> _impacts;
};

} // namespace presentation
