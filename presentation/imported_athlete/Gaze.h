#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

class BodyDressing;

/// Turns head and eyes to what an athlete watches.
class Gaze {
public:
    explicit Gaze(const ImportedBody& body);

    /// A weight of 0 lets go; the next look begins at once. Otherwise the head turns as fast as a head does.
    void LookAt(const ImportedBody& body, engine::Vec3 target, float weight, float dt);
    /// Where the eyes look with the head as it is, in the world.
    engine::Vec3 Direction(const ImportedBody& body) const;

    /// The head's next yaw, in degrees, towards what lies at `local`. It never swings behind the back.
    static float LookYaw(float previous, float local, float dt);

private:
    /// As the head sees it.
    engine::Vec3 _eyesForward = engine::Forward;
    float _yaw = 0.0f;
    bool _looking = false;
};

} // namespace presentation
