#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/models/Clip.h"
#include "engine/models/Rig.h"

namespace engine {

/// Mixes clips into the pose of one figure. Nothing runs by itself: its owner sets times and weights, then evaluates.
/// A slot without weight or without a clip costs nothing.
class PoseMixer {
public:
    struct Slot {
        std::shared_ptr<const engine::Clip> Clip;
        /// Seconds on the clip. Outside it the first or last pose holds: the owner wraps the time of a loop.
        float Time = 0.0f;
        float Weight = 0.0f;
    };

    /// The whole body. Weights count as shares of their sum; at a sum of 0 the rest pose holds.
    std::vector<Slot> Body;
    /// Blended over all that by its weight, 0 to 1.
    Slot Splice;
    /// Mixed as `Body` is, and blended over the legs by `LegWeight`, 0 to 1.
    std::vector<Slot> Legs;
    float LegWeight = 0.0f;
    /// Blended over arms and fingers by its weight, 0 to 1.
    Slot Arms;

    /// `Body` and `Legs` each get a slot for every clip.
    PoseMixer(engine::Rig rig, std::span<const std::shared_ptr<const Clip>> clips);

    const engine::Rig& Rig() const { return _rig; }
    /// Poses the figure.
    void Evaluate() const;

private:
    HumanPose Mix(std::span<const Slot> slots) const;

    engine::Rig _rig;
};

} // namespace engine
