#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "gameplay/core/Contact.h"
#include "presentation/body/AthletePose.h"
#include "presentation/imported_athlete/MotionRecord.h"

/// Which motion shows a pose, and in which gait a body travels. Directions and velocities are seen by the body: x to
/// the right, z forward; metres a second.
namespace presentation::MotionChoice {

/// From this speed on a way forward is run; a run goes on until it is slower than `WalkBelow`.
inline constexpr float SprintFrom = 2.8f;
inline constexpr float WalkBelow = 2.5f;

ImportedMotion Choose(AthletePose pose, engine::Vec3 travel, bool receiving, gameplay::ContactKind kind, bool airborne);

/// A chasing body runs forward even when it goes quite far aside.
ImportedMotion TravelMotion(engine::Vec3 velocity, bool chasing);
/// A walk that is asked of a body that runs, and is still fast, stays a run.
ImportedMotion KeepSprint(ImportedMotion wanted, std::optional<ImportedMotion> playing, engine::Vec3 velocity);
/// Keeps a travel motion, played for so many seconds, against one in nearly the same direction.
ImportedMotion HoldTravel(ImportedMotion chosen, std::optional<ImportedMotion> playing, float playingFor,
                          engine::Vec3 velocity, bool chasing);

/// Stands about.
bool IsRest(ImportedMotion motion);
/// Goes somewhere while the match goes on.
bool IsTravel(ImportedMotion motion);
/// Any gait.
bool IsLocomotion(ImportedMotion motion);
/// The clip with which a spiker runs in.
bool IsRunInClip(ImportedMotion motion);
/// Can be held for any time.
bool IsStanding(const MotionRecord& motion);

} // namespace presentation::MotionChoice
