#pragma once

#include <cstdint>
#include <string_view>

/// What the rings that close on a contact show, and what a touch at that moment is worth. Simulation seconds:
/// `remaining` until the planned contact, `lead` by which a touch came before it.
namespace presentation {

enum class PassRingPhase : std::int32_t {
    Early = 0,
    Perfect = 1,
    Late = 2,
    /// In time, but no longer perfect.
    Good = 3,
};

/// The ring of a reception. Grades are "EARLY", "PERFECT", "GOOD" and "LATE".
namespace PassRing {

/// A `lateRoom` of 0 or less knows no "late"; `settled` says that the receiver stands ready.
PassRingPhase Phase(float remaining, float window, float excellent, float lateRoom, bool settled);
std::string_view Grade(float lead, float window, float excellent, float lateRoom, bool settled);

// Where the quickest reaction is the best one.
PassRingPhase ReactionPhase(float remaining, float orangeStart, float lateRoom);
std::string_view ReactionGrade(float lead, float orangeStart, float lateRoom);

/// The best moment for a touch.
float Sweet(float excellent, float lateRoom);

} // namespace PassRing

/// Any other ring.
namespace TimingRing {

PassRingPhase Phase(float remaining, float open, float lastMoment);

} // namespace TimingRing
} // namespace presentation
