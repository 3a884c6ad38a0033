#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Turns a head to what its athlete watches, and knows where the eyes look.
class Gaze {
public:
    explicit Gaze(const ImportedBody& body);

    /// Lays a turn over the posed head, by a weight of 0 to 1. It begins at once, and then follows as fast as a head
    /// turns; 0 seconds, or a look after one of weight 0, does not wait.
    void LookAt(const ImportedBody& body, engine::Vec3 target, float weight, float dt);
    /// In the world.
    engine::Vec3 Direction(const ImportedBody& body) const;

    /// The head's next yaw, in degrees, for something that lies `wanted` to the right. It never swings across the back.
    static float LookYaw(float previous, float wanted, float dt);

private:
    /// As the head sees it.
    engine::Vec3 _eyesForward = engine::Forward;
    float _yaw = 0.0f;
    bool _looking = false;
};

} // namespace presentation
