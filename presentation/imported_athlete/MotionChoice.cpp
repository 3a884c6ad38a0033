/*
 * Picks the motion for a body's pose and, for one on the move, its direction and gait.
 * `TravelMotion` makes a fresh choice from the velocity; `KeepSprint` and `HoldTravel` then weigh
 * such a choice against the motion that is playing, so that a way or speed near a limit does not
 * flicker. No state is kept here: the caller passes in what plays and for how long.
 */
#include "presentation/imported_athlete/MotionChoice.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation::MotionChoice {

using enum ImportedMotion;
using engine::Vec3;

namespace {

/// Clockwise.
constexpr std::array CompassOrder{Forward, ForwardRight, Right, BackRight, Back, BackLeft, Left, ForwardLeft};

/// By which a way may turn before its motion changes, and how long a neighbour of that motion has to wait.
constexpr float DirectionMargin = 15.0f;
constexpr float DirectionHold = 0.2f;

bool IsForwardGait(ImportedMotion motion) { return motion == Walk || motion == Sprint; }
bool SameTravel(ImportedMotion a, ImportedMotion b) { return a == b || (IsForwardGait(a) && IsForwardGait(b)); }

ImportedMotion ForwardGait(Vec3 velocity) {
    return engine::LengthSquared(velocity) < SprintFrom * SprintFrom ? Walk : Sprint;
}

/// How many directions of the compass lie between two travel motions, 0 to 4.
int Apart(ImportedMotion a, ImportedMotion b) {
    // Expects travel motions: one that is not in the list would get index 8 and count as forward.
    // The compass is a ring, so `ForwardLeft` at 7 and `Forward` at 0 lie min(7, 8 - 7) = 1 apart.
    const auto at = [](ImportedMotion motion) {
        return IsForwardGait(motion) ? 0 : std::ranges::find(CompassOrder, motion) - CompassOrder.begin();
    };
    const auto steps = static_cast<int>(std::abs(at(a) - at(b)));
    return std::min(steps, 8 - steps);
}

// With X 0.4 and Z 1 the way is straight; with X 0.5 it is diagonal. Straight sectors thus span
// about 48 degrees and diagonal ones about 42.
ImportedMotion Direction(Vec3 way) {
    /// A way is straight while the lesser part of it stays under this share of the greater.
    constexpr float Straight = 0.45f;
    if (engine::LengthSquared(way) < 1e-7f) return Ready;
    const float aside = std::abs(way.X), along = std::abs(way.Z);
    const bool right = way.X > 0.0f, forward = way.Z > 0.0f;
    if (aside <= Straight * along) return forward ? Forward : Back;
    if (along > Straight * aside)
        return forward ? (right ? ForwardRight : ForwardLeft) : (right ? BackRight : BackLeft);
    return right ? Right : Left;
}

} // namespace

ImportedMotion Choose(AthletePose pose, Vec3 travel, bool receiving, gameplay::ContactKind kind, bool airborne) {
    switch (pose) {
        case AthletePose::WindUp:
        case AthletePose::Spike:
            return Spike;
        case AthletePose::Tip:
            return Tip;
        case AthletePose::Block:
            return Block;
        case AthletePose::Dive:
            return Dive;
        case AthletePose::Landing:
            return Landing;
        case AthletePose::GetUp:
            return Recovery;
        case AthletePose::Serve:
            return airborne ? JumpServe : Serve;
        default:
            break;
    }
    // Comes after the poses above, so a dive or a spike is shown even while receiving, but before
    // running and setting.
    if (receiving) return kind == gameplay::ContactKind::Dig ? Dig : Receive;
    switch (pose) {
        case AthletePose::Run:
            return Direction(travel);
        case AthletePose::Set:
        case AthletePose::Save:
            return Set;
        case AthletePose::FreeBall:
            return Receive;
        default:
            return Ready;
    }
}

ImportedMotion TravelMotion(Vec3 velocity, bool chasing) {
    // The forward cone reaches about 51 degrees to either side when chasing, else about 27.
    const float cone = chasing ? 0.8f : 2.0f;
    return velocity.Z > std::abs(velocity.X) * cone ? ForwardGait(velocity) : Direction(velocity);
}

// At 2.6 m/s a body that walks goes on walking, while one that sprints goes on sprinting.
ImportedMotion KeepSprint(ImportedMotion wanted, std::optional<ImportedMotion> playing, Vec3 velocity) {
    const bool fast = engine::LengthSquared(velocity) >= WalkBelow * WalkBelow;
    return wanted == Walk && playing == Sprint && fast ? Sprint : wanted;
}

ImportedMotion HoldTravel(ImportedMotion chosen, std::optional<ImportedMotion> playing, float playingFor, Vec3 velocity,
                          bool chasing) {
    // Walk and sprint count as the same travel, so a change between them is not held up here.
    if (!playing || !IsTravel(chosen) || !IsTravel(*playing) || playingFor < 0.0f || SameTravel(chosen, *playing))
        return chosen;
    // Only a neighbouring direction has to wait; a turn of two steps or more does not. A held
    // forward motion still takes its gait from the present speed.
    if (playingFor < DirectionHold && Apart(chosen, *playing) < 2)
        return IsForwardGait(*playing) ? KeepSprint(ForwardGait(velocity), playing, velocity) : *playing;
    // Keeps the old direction if the way, turned 15 degrees to either side, would still give it.
    // For a walk without chasing, 35 degrees aside turns back to 20 and stays forward; 45 turns
    // back to 30 and changes.
    for (const float turn : {-DirectionMargin, DirectionMargin}) {
        const auto turned = TravelMotion(engine::Quaternion::AngleAxis(turn, engine::Up) * velocity, chasing);
        if (SameTravel(turned, *playing)) return turned;
    }
    return chosen;
}

bool IsRest(ImportedMotion motion) {
    return motion == Ready || motion == Idle || motion == IdleRelaxed || motion == IdleRest || motion == SocialIdle;
}

bool IsTravel(ImportedMotion motion) { return IsForwardGait(motion) || std::ranges::count(CompassOrder, motion) > 0; }
bool IsLocomotion(ImportedMotion motion) { return motion == Jog || IsTravel(motion); }
bool IsRunInClip(ImportedMotion motion) { return motion == FakeJump || motion == SpikeForward; }

// A mood clip counts only when it loops; a rest motion counts either way.
bool IsStanding(const MotionRecord& motion) {
    return IsRest(motion.Kind) || (motion.Loop && ImportedAthleteLibrary::IsMood(motion.Kind));
}

} // namespace presentation::MotionChoice
