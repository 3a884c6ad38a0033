#pragma once

#include "engine/core/Math.h"

namespace presentation {

/// Where the joint and the end of a limb of two bones go.
struct ChainSolution {
    engine::Vec3 Joint;
    engine::Vec3 End;
};

/// Reaches for `target` from `start`, bent towards `pole`. A target out of reach straightens the limb, one too near
/// folds it.
ChainSolution SolveTwoBone(engine::Vec3 start, engine::Vec3 target, engine::Vec3 pole, float upper, float lower);

} // namespace presentation
