#pragma once

#include "engine/core/Math.h"

namespace presentation {

/// How the ball gives way when it is struck, and springs back.
class BallSquash {
public:
    /// Flattens the ball by that share along a direction of any length; the last blow counts.
    void Strike(engine::Vec3 along, float amount, float simTime);
    /// How much shorter the ball is along `Normal`; negative while it is longer.
    float At(float simTime) const;
    /// Of length 1.
    engine::Vec3 Normal() const { return _normal; }

private:
    float _from = -10.0f;
    float _amount = 0.0f;
    engine::Vec3 _normal = engine::Up;
};

} // namespace presentation
