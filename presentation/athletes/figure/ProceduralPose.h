#pragma once

#include <array>

#include "engine/scene/Node.h"
#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/motion/AthleteFacing.h"
#include "presentation/body/AthleteShotMotion.h"

namespace presentation {

/// A pose with the joints that a figure of boxes needs; index 0 is left, 1 is right.
struct FigurePose {
    AthleteShotMotion::Frame Targets;
    Vec3 Head;
    std::array<Vec3, 2> Shoulders{};
    std::array<Vec3, 2> Hips{};
    std::array<Vec3, 2> Knees{};
    /// Standing feet stay where they are.
    bool PlantFeet = false;
    /// Metres for two steps of a run.
    float Stride = 1.6f;
};

/// Where hands, feet and trunk of the procedural figure go in each frame, in the frame of its rig.
class ProceduralPose {
public:
    /// Also sets `frame.Pose` for shots and sets, and `DrawsReception` and `DrawsSet`. `rig` has been turned for this
    /// frame.
    const FigurePose& Step(SyncFrame& frame, const engine::Node& rig, const AthleteFacing& facing);
    const FigurePose& Last() const { return _pose; }

private:
    /// What the figure is shown doing; another thing is begun from the pose in which it ended.
    struct Motion {
        int Shot = 0;
        int Touch = 0;
        std::int64_t Action = 0;
        AthletePose Pose = AthletePose::Ready;
        bool OnFloor = false;
        bool Landed = false;

        bool operator==(const Motion&) const = default;
    };

    void StepRun(const SyncFrame& frame, Vec3 forward, bool chasing);
    void Ease(const Motion& motion, const SyncFrame& frame);

    FigurePose _pose;
    Motion _motion;
    /// What is left of the last pose of the motion before, and for how long.
    AthleteShotMotion::Frame _last;
    AthleteShotMotion::Frame _rest;
    float _restFor = 0.0f;
    /// 0 standing, 1 running.
    float _runBlend = 0.0f;
    /// 0 in a rally, 1 between them.
    float _calm = 1.0f;
    /// Radians.
    float _stridePhase = 0.0f;
};

} // namespace presentation
