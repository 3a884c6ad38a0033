#pragma once

#include <cstdint>

#include "gameplay/core/MatchTerms.h"

/// What a touch means. Distances are in the display's gesture units, times in real seconds.
namespace gameplay {

enum class AttackGestureKind : std::int32_t { None = 0, Tip = 1, Spike = 2 };

namespace AttackGesture {

inline constexpr float DragThreshold = 0.025f;
/// So far a finger may roll on the glass during a quick tap.
inline constexpr float TapRoll = 0.045f;
inline constexpr float TapMaxSeconds = 0.35f;

/// A swipe is a spike, a tap on the other court a tip. The distances are from the touch's start: where the finger left,
/// and the furthest it went.
AttackGestureKind Classify(float releaseDistance, float furthestDistance, double heldSeconds, bool tapOnOpponentCourt);

} // namespace AttackGesture

/// A drag read as an aim on the other court.
struct CourtDrag {
    static constexpr float LaneThreshold = 0.04f;

    float U = 0.0f; ///< metres across that court, on the attacker's own axis
    float V = 0.0f; ///< metres beyond the net
    float Power = 0.0f;
    bool CanCommit = false; ///< long enough to act on
    AttackDirection Direction = AttackDirection::Line;

    CourtDrag WithAim(float u, float v) const { return {u, v, Power, CanCommit, Direction}; }

    /// `forward` points toward the net.
    static CourtDrag Evaluate(float right, float forward, ShotKind kind);
    /// A spike aimed by direction, from a hitter `hitterU` metres across his own court.
    static CourtDrag EvaluateAttack(float right, float forward, float hitterU);
    /// `lane` is `Middle` when the drag names none.
    static bool TryLane(float right, float forward, Lane& lane);
};

namespace ReceptionCue {

/// How full the ring is drawn; -1 while it is not shown yet.
float ArcFraction(float remaining, float window);

} // namespace ReceptionCue
} // namespace gameplay
