#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Turns a head, and the eyes with it, to what its athlete watches.
class Gaze {
public:
    /// Lays a turn over the posed head, by a weight of 0 to 1. It begins at once, and then follows as fast as a head
    /// turns; 0 seconds, or a look after one of weight 0, does not wait.
    void LookAt(const ImportedBody& body, engine::Vec3 target, float weight, float dt);

    /// The head's next yaw, in degrees, for something that lies `wanted` to the right. It never swings across the back.
    static float LookYaw(float previous, float wanted, float dt);

private:
    float _yaw = 0.0f;
    bool _looking = false;
};

} // namespace presentation
