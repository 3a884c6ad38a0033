/*
 * Translates between bones and the names that files give them. One table serves both directions: a
 * name's place in it is the number of its bone, so it must keep the order of the enum.
 */
#include "engine/models/HumanBone.h"

#include <algorithm>

namespace engine {

namespace {

// clang-format off
constexpr PerBone<std::string_view> BoneNames{{
    "pelvis", "thigh_L", "thigh_R", "shin_L", "shin_R", "foot_L", "foot_R", "spine", "chest", "neck",
    "head", "shoulder_L", "shoulder_R", "upperArm_L", "upperArm_R", "foreArm_L", "foreArm_R", "hand_L",
    "hand_R", "toes_L",
    "toes_R", "eye_L", "eye_R", "jaw",
    "thumb1_L", "thumb2_L", "thumb3_L", "index1_L", "index2_L", "index3_L", "middle1_L", "middle2_L", "middle3_L",
    "ring1_L", "ring2_L", "ring3_L", "little1_L", "little2_L", "little3_L",
    "thumb1_R", "thumb2_R", "thumb3_R", "index1_R", "index2_R", "index3_R", "middle1_R", "middle2_R",
    "middle3_R", "ring1_R", "ring2_R", "ring3_R", "little1_R", "little2_R", "little3_R",
    "upperChest",
}};
// clang-format on

} // namespace

std::string_view NameInFiles(HumanBone bone) { return BoneNames[bone]; }

std::optional<HumanBone> HumanBoneNamed(std::string_view name) {
    // A linear search, exact to the letter: "shin_L" stands at place 3, which is LeftLowerLeg. A
    // name that is not in the table gives nothing.
    const auto found = std::ranges::find(BoneNames, name);
    return found != BoneNames.end() ? std::optional(static_cast<HumanBone>(found - BoneNames.begin())) : std::nullopt;
}

} // namespace engine
