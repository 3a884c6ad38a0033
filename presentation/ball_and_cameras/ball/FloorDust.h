#pragma once

#include "engine/core/Math.h"

namespace engine {
class Node;
class ParticleSystem;
} // namespace engine

namespace presentation {

/// What a ball throws up from the floor: clouds of dust that spread along it, and droplets.
class FloorDust {
public:
    explicit FloorDust(engine::Node& parent);

    /// `at` lies on the floor. `strength` is 0 to 1, `size` a factor of all it throws up.
    void Raise(engine::Vec3 at, float strength, float size);
    void Clear();
    /// Clouds and droplets in the air.
    int Count() const;

private:
    /// 0 to 1, the same after every start.
    float Roll();

    engine::ParticleSystem* _clouds = nullptr;
    engine::ParticleSystem* _drops = nullptr;
    int _rolls = 0;
};

} // namespace presentation
