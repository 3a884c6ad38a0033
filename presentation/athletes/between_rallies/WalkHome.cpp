/*
 * Shrinks the offset between the drawn body and its place in the match to zero, by steering a
 * remembered velocity towards home, so that pace and direction change gradually.
 */
#include "presentation/athletes/between_rallies/WalkHome.h"

#include <algorithm>
#include <cmath>

#include "gameplay/tactics/TeamCoordinator.h"

using engine::Vec3;

namespace presentation {
namespace {

constexpr WalkHome::Pace Walk{2.4f, 4.5f, 2.5f};
constexpr WalkHome::Pace Run{4.5f, 7.5f, 6.0f};
/// Metres; nobody has a longer way back.
constexpr float Farthest = 20.0f;
constexpr float Arrived = 0.005f;

} // namespace

WalkHome::Pace WalkHome::HomePace(const gameplay::TeamState& team) {
    return team.Coordinator().HurryingToFormation() ? Run : Walk;
}

void WalkHome::Begin(Vec3 exit, Vec3 velocity) {
    _exit = exit;
    _velocity = velocity;
}

std::optional<float> WalkHome::Step(const gameplay::TeamState& team, float dt) {
    const float left = _exit.Length();
    // Written as a negation so that a NaN length is dropped too.
    if (!(left <= Farthest)) {
        Clear();
        return left;
    }
    if (left <= Arrived) {
        Clear();
        return std::nullopt;
    }
    const Pace pace = HomePace(team);
    const Vec3 home = -_exit / left;
    if (const float speed = _velocity.Length(); speed > Run.Speed) _velocity = _velocity * (Run.Speed / speed);
    // The highest speed from which he can still brake within what is left: walking, 0.5 m allows
    // about 1.6 m/s instead of 2.4.
    const float wanted = std::min(pace.Speed, std::sqrt(2.0f * pace.Braking * left));
    _velocity = engine::MoveTowards(_velocity, home * wanted, pace.Acceleration * dt);

    const Vec3 step = _velocity * dt;
    // A long step ends the walk only if it leads homewards; one that still carries him away is
    // added.
    if (Vec3::Dot(home, step) < 0.0f || step.Length() < left)
        _exit += step;
    else
        Clear();
    return std::nullopt;
}

} // namespace presentation
