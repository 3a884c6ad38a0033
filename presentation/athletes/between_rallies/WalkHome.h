#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "gameplay/tactics/TeamState.h"

namespace presentation {

/// The way back to where the match has the athlete, after the team's interaction has drawn him elsewhere.
class WalkHome {
public:
    struct Pace {
        float Speed;
        float Acceleration;
        float Braking;
    };
    /// A team that hurries into its formation runs.
    static Pace HomePace(const gameplay::TeamState& team);

    /// How far the drawn body still is from where it belongs.
    engine::Vec3 Exit() const { return _exit; }
    /// Starts from there, at the speed at which the body was last seen.
    void Begin(engine::Vec3 exit, engine::Vec3 velocity);
    void Clear() { _exit = _velocity = {}; }
    /// Walks on. An offset beyond 20 m, or none at all, is dropped at once; its length is the answer.
    std::optional<float> Step(const gameplay::TeamState& team, float dt);

private:
    engine::Vec3 _exit;
    engine::Vec3 _velocity;
};

} // namespace presentation
