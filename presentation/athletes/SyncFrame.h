#pragma once

#include <limits>
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "gameplay/physics/Athlete.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamState.h"
#include "presentation/athletes/between_rallies/TeamInteractionMotion.h"
#include "presentation/body/AthletePose.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

class AthleteFacing;

/// The last point has not been played yet.
inline bool GoesOn(const gameplay::MatchSimulation& match) { return !match.Rules().IsMatchOver() || match.IsWarmUp(); }

/// One athlete of a match, as the drawing reads him.
struct MatchAthlete {
    const gameplay::Athlete& Athlete;
    const gameplay::TeamState& Team;
    /// Null for a figure without a match.
    const gameplay::MatchSimulation* Match = nullptr;

    const gameplay::AthleteAction& Action() const { return Athlete.Action(); }
    gameplay::MatchPhase Phase() const { return Match ? Match->Phase() : gameplay::MatchPhase::PreServe; }
    bool InPlay() const { return Match && Match->Phase() == gameplay::MatchPhase::InPlay; }
    /// Serves this rally, or the next one.
    bool IsServer() const {
        return Match && GoesOn(*Match) && Match->Rules().ServingTeam() == Team.Side() && Team.Lineup().HasServer() &&
               Team.Lineup().ServerId() == Athlete.Id();
    }
    const gameplay::GameplayTuning& Tuning() const {
        static const gameplay::GameplayTuning standard;
        return Match ? Match->Tuning() : standard;
    }
};

/// An athlete's last touch of the ball.
struct OwnContact {
    float At = -100.0f;
    gameplay::ContactKind Kind = gameplay::ContactKind::Serve;
    /// The ball's centre, and its velocity afterwards.
    Vec3 Position;
    Vec3 Outgoing;
};

/// A ball that the figure is seen playing, or about to play.
struct DrawnTouch {
    /// The ball's centre, where it is known.
    std::optional<Vec3> Ball;
    /// From the contact, negative before it.
    float Time;
};

/// One frame of one athlete: what all parts of the drawing are given, and what each adds for those after it. Seconds
/// and metres; `Time` is the simulation time that is drawn, which lags behind the simulation.
struct SyncFrame : MatchAthlete {
    explicit SyncFrame(const MatchAthlete& who) : MatchAthlete(who) {}

    // ---- Known from the start
    float Time = 0.0f;
    /// Since the last frame, at least 0.
    float Dt = 0.0f;
    /// A point is replayed: what was remembered of later times no longer holds.
    bool ClockWentBack = false;
    bool ReducedMotion = false;
    /// On court, not on the bench.
    bool Active = true;
    /// Seconds into the action as it is drawn. Use it, never `Action().Elapsed`, which is ahead by `Lag`.
    float ActionTime = 0.0f;
    float Lag = 0.0f;
    OwnContact Contact;
    /// Negative before the athlete's first touch.
    float SinceContact = -100.0f;
    /// The touch that the match expects next, by whomever; null for none.
    const gameplay::PlannedContact* Planned = nullptr;
    /// The same when it is this athlete's and still to come.
    const gameplay::PlannedContact* Own = nullptr;
    /// How a running attack ends, `Spike` or `Tip`.
    std::optional<gameplay::AthleteActionKind> AttackFinish;
    /// The opponent attacks, or is about to.
    bool UnderThreat = false;
    /// When the team last won a rally; long ago when it lost the last one.
    float WonAt = -100.0f;
    /// Drawn by a modelled body, which falls and gets up as its clips do.
    bool Modelled = false;

    // ---- The body's place (DrawnRoot)
    /// The floor point under the body.
    Vec3 Root;
    /// How it moved since the last frame, across the floor, and how fast.
    Vec3 Moved;
    Vec3 Velocity;
    /// Height of the feet in a jump.
    float Air = 0.0f;
    /// What the athlete does between rallies; null when nothing.
    const TeamInteractionMotion::Frame* Social = nullptr;
    /// Metres left on the way back from that; 0 when not walking.
    float WalkHome = 0.0f;
    /// An action runs, and the body has not left it to run on.
    bool InAction = false;
    /// In a dive, a dig on the floor or a knock-down.
    bool FloorAction = false;
    /// On the floor or getting up; `Rise` tells how far, 0 to 1.
    bool FloorRecovery = false;
    float Rise = 0.0f;

    // ---- What it is seen doing
    AthletePose Pose = AthletePose::Ready;
    /// The ball's centre that a prepared touch from the floor reaches for, while there is one.
    std::optional<Vec3> Reach;
    /// How far the hands are on their way there, 0 to 1.
    float ReachWeight = 0.0f;
    /// Waits with the ball in the hand, standing at the service spot.
    bool HoldsServe = false;
    /// When the last point was won by athletes in the supporters' kit.
    float CelebratedAt = -100.0f;

    // ---- What the procedural pose found out
    bool DrawsReception = false;
    /// A set, an emergency set, a free ball.
    bool DrawsSet = false;
    /// A serve, spike or tip.
    std::optional<DrawnTouch> Shot{};
    /// A reception or a set.
    std::optional<DrawnTouch> Touch{};

    /// What the athlete's action is, or `None` once the body has left it.
    gameplay::AthleteActionKind Acting() const {
        return InAction ? Action().Kind() : gameplay::AthleteActionKind::None;
    }
    /// Seconds until the athlete's own planned touch; infinite without one.
    float UntilOwnContact() const { return Own ? Own->SimTime - Time : std::numeric_limits<float>::infinity(); }
    /// The last touch was made in the action that runs now.
    bool ContactInAction() const { return SinceContact >= 0.0f && Contact.At >= Time - ActionTime - 0.001f; }
};

} // namespace presentation
