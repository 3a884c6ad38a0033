#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSide.h"

/// What a tap meant. Screen values are GUI pixels, court values metres: across, and beyond the net.
namespace presentation {

enum class AttackTapZone : std::int32_t { None = 0, Tip = 1, SafeReturn = 2 };

namespace AttackTap {

/// A negative depth lies on the own half.
AttackTapZone Zone(float across, float depth);

} // namespace AttackTap

/// Which athlete a tap on the picture meant: his index, or -1.
namespace PlayerTap {

/// How far from a body a tap still counts: a share of the screen's height and one of the body's length.
inline constexpr float ReachShare = 0.045f;
inline constexpr float WidthShare = 0.25f;

struct BodyOnScreen {
    engine::Vec2 Feet;
    engine::Vec2 Head;
};

/// The nearest body within reach.
std::int32_t Body(engine::Vec2 tap, std::span<const BodyOnScreen> bodies, float screenHeight);
/// The nearest position across the screen; within half a pixel the leftmost.
std::int32_t Across(float x, std::span<const float> across);

} // namespace PlayerTap

/// What a short drag means while a set is chosen. `right` and `forward` are in gesture units.
namespace SetTap {

/// As `CourtDrag::TryLane`, but a swipe down counts as one up.
bool TryLane(float right, float forward, gameplay::Lane& lane);
bool IsTap(float right, float forward);
/// The screen lane whose set is struck nearest to the setter; the middle when all are free balls, -1 without options.
std::int32_t ClosestLane(gameplay::TeamSide team, std::span<const gameplay::PlayOption> options, float setterU,
                         const gameplay::GameplayTuning& tuning);

} // namespace SetTap
} // namespace presentation
