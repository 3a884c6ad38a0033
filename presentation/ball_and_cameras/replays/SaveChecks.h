#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/models/HumanBone.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/ball_and_cameras/replays/SaveWatch.h"

namespace presentation {

/// The bodies of a recorded save, as far as one has to know whether it can be shown: a few bones of everybody on court,
/// frame by frame.
struct SaveBodies {
    static constexpr std::array Bones{
        engine::HumanBone::Hips,          engine::HumanBone::Chest,         engine::HumanBone::Head,
        engine::HumanBone::LeftUpperLeg,  engine::HumanBone::LeftLowerLeg,  engine::HumanBone::LeftFoot,
        engine::HumanBone::RightUpperLeg, engine::HumanBone::RightLowerLeg, engine::HumanBone::RightFoot,
        engine::HumanBone::LeftUpperArm,  engine::HumanBone::LeftLowerArm,  engine::HumanBone::LeftHand,
        engine::HumanBone::RightUpperArm, engine::HumanBone::RightLowerArm, engine::HumanBone::RightHand};
    using Body = std::array<engine::Vec3, Bones.size()>;

    struct Owner {
        gameplay::TeamSide Side{};
        gameplay::AthleteId Id;
    };
    struct Frame {
        /// From the moment of the save.
        float Time;
        /// One for each of `Owners`.
        std::vector<Body> Bodies;
    };

    std::vector<Owner> Owners;
    /// Who made the save, or fell; none when his body is not known.
    std::optional<std::size_t> Digger;
    std::vector<Frame> Frames;
};

/// What may speak against showing a save.
namespace SaveChecks {

struct Finding {
    float Metres;
    /// Who and when, for tools; empty when there is nothing to tell.
    std::string Between;
};

/// How deep two bodies near the digger lie in each other; of a knock-down only his own counts. Negative while all keep
/// apart, 0 without a digger.
Finding Overlap(const SaveBodies& bodies, bool isKnockdown);
/// How far others keep from the lines between the eye and the digger. Negative when somebody stands before the lens or
/// fills the foreground. `eyeAt` takes the time from the save. The first finding below `needed` is enough.
Finding Sight(const SaveBodies& bodies, float needed, const std::function<engine::Vec3(float)>& eyeAt);

} // namespace SaveChecks
} // namespace presentation
