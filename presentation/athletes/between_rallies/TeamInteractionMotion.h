#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/core/Math.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchEvent.h"
#include "gameplay/physics/Athlete.h"
#include "gameplay/tactics/TeamState.h"
#include "presentation/body/ImportedMotion.h"
#include "presentation/body/KillGesture.h"

namespace presentation {

/// What one athlete does between rallies: react, gather in a circle, cheer, change places with the libero, walk home.
/// The athletes of a team share one plan. Plain numbers; nothing of the scene is touched.
class TeamInteractionMotion {
public:
    static constexpr float Duration = 3.4f;
    static constexpr float PreServeSlack = 1.8f;
    static constexpr float CheerDuration = 1.666667f;
    static constexpr float ExchangeDuration = 1.2f;
    static constexpr float NeutralReactionDuration = 0.6f;
    /// The largest turn of the scorer towards the camera, in degrees.
    static constexpr float SoloTurn = 150.0f;
    static constexpr engine::Vec3 CameraFloor{0.0f, 0.0f, -18.0f};

    /// How to draw the athlete, in world coordinates.
    struct Frame {
        engine::Vec3 Position;
        engine::Vec3 LeftHand;
        engine::Vec3 RightHand;
        engine::Quaternion Facing;
        /// How far the hands are at their targets, 0 to 1.
        float ContactWeight = 0.0f;
        float Progress = 0.0f;
        /// Metres off the floor.
        float Jump = 0.0f;
        float NativeElapsed = 0.0f;
        bool Moving = false;
        bool BothHands = false;
        bool Waiting = false;
        bool Reaction = false;
        /// The scorer's own gesture, and the seconds left of it.
        bool Solo = false;
        float SoloLeft = 0.0f;
        ImportedMotion NativeMotion = ImportedMotion::SocialIdle;
        std::int32_t Style = 0;
        /// In style 0, on whose shoulders the hands lie.
        gameplay::AthleteId LeftPartner;
        gameplay::AthleteId RightPartner;
    };

    /// What the presenter knows when an event arrives.
    struct Circumstances {
        engine::Vec3 VisiblePosition;
        std::uint64_t Seed = 1;
        /// Seconds that the dead ball may last.
        float Budget = Duration;
        /// Who serves next, for a rotation of the serving team.
        std::optional<gameplay::AthleteId> NextServer;
        /// The point's celebration, for the team that won it.
        std::optional<std::int32_t> ChosenStyle;
        std::optional<KillGesture> Beat;
    };

    TeamInteractionMotion();
    ~TeamInteractionMotion();

    void Publish(const gameplay::MatchEventPtr& event, const gameplay::TeamState& team,
                 const gameplay::Athlete& athlete, const Circumstances& circumstances);
    /// False when the athlete is drawn as the match has him. `normal` is where that would be, `visible` where he was
    /// seen last. `returnForServe` sends everybody home before a serve.
    bool Sample(float time, gameplay::MatchPhase phase, engine::Vec3 normal, Frame& frame, bool returnForServe,
                std::optional<engine::Vec3> visible);
    void Clear();
    /// Seconds that the team needs for all of it.
    float RequiredDuration() const;

    static float TravelSeconds(float distance);
    static engine::Vec3 Travel(engine::Vec3 from, engine::Vec3 to, float elapsed, bool& moving);
    static float Contact(float progress);
    static engine::Quaternion Facing(engine::Vec3 direction);
    /// `side` is the sign of the team's half.
    static engine::Quaternion TowardCamera(engine::Vec3 at, float side);

private:
    struct Member;
    class Plan;
    struct Shared;

    std::shared_ptr<Shared> _shared;
    std::shared_ptr<Plan> _plan;
    Member* _member = nullptr;
};

} // namespace presentation
